import type { TenantUser } from '#data/money/cash/TenantUser.ts'
import { tellUsersApart } from '#data/money/cash/tellApart.ts'

interface PersonToAsk {
  readonly id: string
  readonly name: string
  readonly role: string
  /** Only for people who share a name: shop and end of the phone number, so that the user asks the right one. */
  readonly details: string | undefined
}

/** All active colleagues who have a name, each once, sorted by name. */
export function peopleToAsk(
  users: readonly TenantUser[],
  me: string | undefined,
  gone: ReadonlySet<string>,
): readonly PersonToAsk[] {
  const people = new Map<string, TenantUser>()
  for (const user of users) {
    const { id, fullName, isActive } = user
    if (id && fullName && isActive && id !== me && !gone.has(id) && !people.has(id)) people.set(id, user)
  }
  const inLower = ({ fullName }: TenantUser) => fullName.toLowerCase()
  const details = tellUsersApart([...people.values()])
  return [...people.values()]
    .sort((a, b) => (inLower(a) < inLower(b) ? -1 : 1))
    .map(({ id, fullName: name, role }) => ({ id, name, role, details: details.get(id) }))
}
