import { maskedPhone } from '#core/phone/maskedPhone.ts'
import { sharedNames } from '#core/text/sharedNames.ts'
import type { TenantUser } from '#data/money/cash/TenantUser.ts'

interface PersonToAsk {
  readonly id: string
  readonly name: string
  readonly role: string
  /** Only for people who share a name: shop and end of the phone number, so that the user asks the right one. */
  readonly details?: string
}

/** All active colleagues who have a name, each once, sorted by name. */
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
      // The user name of whoever was added by his phone number is that number.
      const details = [shopName, maskedPhone(username)].filter(Boolean).join(' · ')
      return { id, name, role, ...(isShared(name) && { details }) }
    })
}
