import type { JsonFields } from '#core/json/JsonFields.ts'
import { readCashPerson } from './cashPeople.ts'
import { readUnconfirmed } from './TeamCashBalance.ts'

/** What one person holds of one shop's cash. */
export type CashHolding = Readonly<ReturnType<typeof readHeld>>

const readHeld = (holding: JsonFields) => ({
  userId: holding.text('user_id') ?? '',
  shopId: holding.text('shop_id'),
  /** In rupees. Without it the answer tells nothing: read as 0, somebody's cash would seem gone. */
  currentBalance: holding.required('number', 'current_balance', 'balance'),
  lastUpdatedAt: holding.dateTime('last_updated_at'),
  createdAt: holding.dateTime('created_at'),
  user: holding.object('user', readCashPerson),
  shop: holding.object('shop', (shop) => ({ id: shop.required('text', 'id'), name: shop.required('text', 'name') })),
  ...readUnconfirmed(holding),
})

/** Some servers answer the holding itself, others have it under a key: null there for somebody who has never held any. */
export const readCashHolding = (answer: JsonFields): CashHolding | null =>
  answer.json.holding === null ? null : (answer.object('holding', readHeld) ?? readHeld(answer))
