import type { JsonFields } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'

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

/** Each person once: he may be listed for every shop whose cash he has ever held. */
export function byPerson(team: readonly TeamCashBalance[]): TeamCashBalance[] {
  const people = new Map<string, TeamCashBalance>()
  for (const one of team) {
    const known = people.get(one.userId)
    people.set(one.userId, known ? joined(known, one) : one)
  }
  return [...people.values()]
}

const joined = (a: TeamCashBalance, b: TeamCashBalance): TeamCashBalance => ({
  ...a,
  currentBalance: sumRupees([a.currentBalance, b.currentBalance]),
  lastUpdatedAt:
    (a.lastUpdatedAt?.getTime() ?? 0) > (b.lastUpdatedAt?.getTime() ?? 0) ? a.lastUpdatedAt : b.lastUpdatedAt,
})
