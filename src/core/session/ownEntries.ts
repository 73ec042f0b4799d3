export interface Person {
  readonly tenantId: string
  readonly userId: string
}

const BETWEEN = /[/|:\n]+/

/**
 * Tells one person's entries among those of a shared phone, by their keys: "…tenant/user…" or "user:…". One that only
 * names him, as a colleague's payment to him may, isn't his, nor that of somebody whose id begins like his.
 */
export const isEntryOf =
  ({ tenantId, userId }: Person) =>
  (key: string): boolean => {
    const parts = key.split(BETWEEN)
    const isHis = parts.some((part, at) => part === tenantId && parts[at + 1] === userId)
    return key.startsWith(`${userId}:`) || (tenantId !== '' && isHis)
  }
