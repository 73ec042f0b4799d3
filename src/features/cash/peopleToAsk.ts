import { sharedNames } from '#core/text/sharedNames.ts'
import type { TenantUser } from '#data/cash/TenantUser.ts'

interface PersonToAsk {
  readonly id: string
  readonly name: string
  readonly role: string
  /** Only of people who share their name: nothing else tells whose cash it would be. */
  readonly shop?: string
}

/** Everybody else who is still there and has a name, each once, by name. */
export function peopleToAsk(users: readonly TenantUser[], me: string | undefined, gone: ReadonlySet<string>) {
  const people = new Map<string, TenantUser>()
  for (const user of users) {
    const { id, fullName, isActive } = user
    if (id && fullName && isActive && id !== me && !gone.has(id) && !people.has(id)) people.set(id, user)
  }
  const inLower = ({ fullName }: TenantUser) => fullName.toLowerCase()
  const isShared = sharedNames([...people.values()].map(({ fullName }) => fullName))
  return [...people.values()]
    .sort((a, b) => (inLower(a) < inLower(b) ? -1 : 1))
    .map((user): PersonToAsk => {
      const { id, fullName: name, role, shopName: shop } = user
      return { id, name, role, ...(isShared(name) && { shop }) }
    })
}
