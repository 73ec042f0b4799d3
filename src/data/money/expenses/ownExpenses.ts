import type { App } from '#core/App.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import type { Expense } from './Expense.ts'

/**
 * Whether one of the wanted expenses may be the user's own. One by another author is a colleague's for certain only if
 * the server knows the user by the session's id: otherwise the user's own would never be recognised, and be written
 * twice. undefined: nobody can say now.
 */
export async function hasOwn(
  app: App,
  listed: readonly Expense[],
  isWanted: (one: Expense) => boolean,
): Promise<boolean | undefined> {
  const me = app.session.getUserId()
  const authors = listed.filter(isWanted).map(({ createdBy }) => createdBy)
  if (!authors.every((author) => isColleagues(author, me))) return true
  if (authors.length === 0 || listed.some(({ createdBy }) => createdBy === me)) return false
  // No other expense of that day shows by which id the server knows the user. The list of the team does.
  const { data, statusCode } = await app.get(CashClient).getTenantUsers()
  // The line that has lost the answer to the expense may fail here, too.
  if (!data && !isRefusal(statusCode)) return undefined
  const team = new Set(data?.map(({ id }) => id))
  return !team.has(me ?? '') || !authors.every((author) => team.has(author ?? ''))
}
