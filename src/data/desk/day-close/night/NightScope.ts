/*
 * Names one person's night by group, shop, user and business day, and checks that the ids are
 * UUIDs and the day reads back unchanged.
 */
import { isUuid } from '#core/ids/uuid.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'

/** Whose night it is, and which one. */
export interface NightScope {
  readonly groupId: string
  readonly shopId: string
  readonly userId: string
  readonly businessDay: IsoDay
}

export const isValidNight = ({ groupId, shopId, userId, businessDay }: NightScope): boolean =>
  [groupId, shopId, userId].every(isUuid) && readIsoDay(businessDay) === businessDay
