import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { sharedNames } from '#core/text/sharedNames.ts'
import type { TenantUser } from '#data/money/cash/TenantUser.ts'

interface PersonToAsk {
  readonly id: string
  readonly name: string
  readonly role: string
  /** Only of people who share their name: his shop and the end of his number, or nobody could tell whose cash it would be. */
  readonly details?: string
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
      const { id, fullName: name, role, shopName, username } = user
      // Who was added by his number signs in with it.
      const details = [shopName, maskedPhone(username)].filter(Boolean).join(' · ')
      return { id, name, role, ...(isShared(name) && { details }) }
    })
}
