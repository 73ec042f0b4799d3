import type { JsonFields } from '#core/json/JsonFields.ts'
import { readCashPerson } from './cashPeople.ts'
import { readUnconfirmed } from './TeamCashBalance.ts'

/** What one person holds of one shop's cash. */
export type CashHolding = Readonly<ReturnType<typeof readHeld>>

const FIGURES = ['current_balance', 'balance']

const readHeld = (holding: JsonFields) => ({
  userId: holding.text('user_id') ?? '',
  shopId: holding.text('shop_id'),
  /** In rupees. A holding without it can't be read: as 0, somebody's cash would seem gone. */
  currentBalance: holding.required('number', ...FIGURES),
  lastUpdatedAt: holding.dateTime('last_updated_at'),
  createdAt: holding.dateTime('created_at'),
  user: holding.object('user', readCashPerson),
  shop: holding.object('shop', (shop) => ({ id: shop.required('text', 'id'), name: shop.required('text', 'name') })),
  ...readUnconfirmed(holding),
})

/** Some servers answer the holding itself, others have it under a key. null: he has never held any. */
export const readCashHolding = (answer: JsonFields): CashHolding | null =>
  answer.object('holding', readHeld) ?? (answer.value(...FIGURES) === undefined ? null : readHeld(answer))
