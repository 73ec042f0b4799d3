import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { sharedNames } from '#core/text/sharedNames.ts'
import type { TeamCashBalance } from './TeamCashBalance.ts'
import type { TenantUser } from './TenantUser.ts'

interface Colleague {
  readonly id: string
  readonly name: string
  readonly shopName: string
  /** The user name of whoever was added by his phone number is that number. */
  readonly username: string
}

/**
 * Shop and end of the phone number of people who share a name, by their ids: otherwise cash goes to the wrong one.
 * Nothing for the others.
 */
function tellApart(people: readonly Colleague[]): ReadonlyMap<string, string> {
  // Somebody may be listed for each of his shops.
  const each = [...new Map(people.map((one) => [one.id, one])).values()]
  const isShared = sharedNames(each.map(({ name }) => name))
  return new Map(
    each
      .filter(({ name }) => name && isShared(name))
      .map(({ id, shopName, username }) => [id, [shopName, maskedPhone(username)].filter(Boolean).join(' · ')]),
  )
}

export const tellUsersApart = (users: readonly TenantUser[]): ReadonlyMap<string, string> =>
  tellApart(users.map((user) => ({ ...user, name: user.fullName })))

export const tellHoldersApart = (team: readonly TeamCashBalance[]): ReadonlyMap<string, string> =>
  tellApart(team.map((one) => ({ id: one.userId, name: one.fullName, shopName: one.shopName, username: one.userName })))
