import type { TenantUser } from '#data/cash/TenantUser.ts'

/** Everybody else who is still there and has a name, each once, by name. */
export function peopleToAsk(users: readonly TenantUser[], me: string | undefined, gone: ReadonlySet<string>) {
  const people = new Map<string, { readonly id: string; readonly name: string; readonly role: string }>()
  for (const { id, fullName: name, role, isActive } of users) {
    if (id && name && isActive && id !== me && !gone.has(id) && !people.has(id)) people.set(id, { id, name, role })
  }
  const inLower = ({ name }: { name: string }) => name.toLowerCase()
  return [...people.values()].sort((a, b) => (inLower(a) < inLower(b) ? -1 : 1))
}
