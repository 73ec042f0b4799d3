import type { JsonFields } from '#core/json/JsonFields.ts'

/** What one member of the team holds. */
export type TeamCashBalance = Readonly<ReturnType<typeof readTeamCashBalance>>

export const readTeamCashBalance = (balance: JsonFields) => ({
  userId: balance.text('user_id') ?? '',
  userName: balance.text('user_name') ?? '',
  fullName: balance.text('full_name') ?? '',
  role: balance.text('role') ?? '',
  shopId: balance.text('shop_id') ?? '',
  shopName: balance.text('shop_name') ?? '',
  /** In rupees. */
  currentBalance: balance.number('current_balance') ?? 0,
  lastUpdatedAt: balance.dateTime('last_updated_at'),
  ...readUnconfirmed(balance),
})

/** Since when and why nobody has confirmed a balance. */
export const readUnconfirmed = (balance: JsonFields) => ({
  unconfirmedSince: balance.text('unconfirmed_since'),
  unconfirmedReason: balance.text('unconfirmed_reason'),
})
