export interface Person {
  readonly tenantId: string
  readonly userId: string
}

/**
 * Tells one person's entries among those of a shared phone, by their keys: "…tenant/user…" or "user:…". One that only
 * names him, as a colleague's payment to him may, isn't his.
 */
export function isEntryOf({ tenantId, userId }: Person): (key: string) => boolean {
  const own = tenantId ? ['/', '|', ':', '::'].map((between) => tenantId + between + userId) : []
  return (key) => key.startsWith(`${userId}:`) || own.some((part) => key.includes(part))
}
