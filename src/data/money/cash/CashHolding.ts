import type { JsonFields } from '#core/json/JsonFields.ts'
import { readCashPerson } from './cashPeople.ts'
import { readUnconfirmed } from './TeamCashBalance.ts'

/** What one person holds of one shop's cash. */
export type CashHolding = Readonly<ReturnType<typeof readCashHolding>>

export const readCashHolding = (holding: JsonFields) => ({
  id: holding.required('text', 'id'),
  userId: holding.text('user_id') ?? '',
  shopId: holding.text('shop_id'),
  /** In rupees. */
  currentBalance: holding.number('current_balance') ?? 0,
  lastUpdatedAt: holding.dateTime('last_updated_at'),
  createdAt: holding.dateTime('created_at'),
  user: holding.object('user', readCashPerson),
  shop: holding.object('shop', (shop) => ({ id: shop.required('text', 'id'), name: shop.required('text', 'name') })),
  ...readUnconfirmed(holding),
})
