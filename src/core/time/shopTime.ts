import type { IsoDay } from './businessDay.ts'
import { readDateTime } from './readTime.ts'
import { istTimestamp } from './wireTime.ts'

const ZONE = '+05:30'

/** What the shop's clock shows, for calls that name no zone: the evening of a phone abroad would end before the shop's. */
export const shopTime = (time: Date): string => istTimestamp(time).slice(0, -ZONE.length)

/** The moment at which the shop's clock shows this; undefined for what is no time. */
export const readShopTime = (text: string): Date | undefined => readDateTime(text + ZONE)

/** That of a phone in Singapore is still the evening before at the shop. */
export const shopMidnight = (day: IsoDay): Date => new Date(`${day}T00:00:00${ZONE}`)
