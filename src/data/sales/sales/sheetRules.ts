import { may } from '#core/access/permissions.ts'
import type { RoleText } from '#core/access/roles.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'

/** Whether somebody of this role may approve the sheet now, or send it back. */
export const mayDecideOn = (role: RoleText, { status }: Pick<DailySalesRecord, 'status'>): boolean =>
  status === 'pending' && may(role, 'approveSales')

/** Lists cut long sheets. */
export const hasAllItems = ({ items, totalItems }: Pick<DailySalesRecord, 'items' | 'totalItems'>): boolean =>
  items.length >= totalItems

/** Who has entered the sheet: older ones name only whose sale it is. */
export const creatorOf = ({
  createdByName,
  salesmanName,
}: Pick<DailySalesRecord, 'createdByName' | 'salesmanName'>): string => createdByName || salesmanName

const GIVEN_UP = ['rejected', 'draft', 'returned', 'reverted', 'cancelled']

/** Wider than what sums hold: a sale in a state that this app doesn't know must not be entered a second time. */
export const mayStand = ({ status }: Pick<DailySalesRecord, 'status'>): boolean => !GIVEN_UP.includes(status)
