import { istTimestamp } from './wireTime.ts'

/** What the shop's clock shows, for calls that name no zone: the evening of a phone abroad would end before the shop's. */
export const shopTime = (time: Date): string => istTimestamp(time).slice(0, -'+05:30'.length)
