import { compareText } from '#core/text/compareText.ts'
import type { TenantUser } from '#data/money/cash/TenantUser.ts'

/** In the order of the page. Owners aren't asked. */
const ROLES = ['admin', 'manager', 'assistant_manager', 'executive', 'salesman']

export const nameOf = ({ fullName, username }: TenantUser): string => fullName || username || 'Unknown User'

/** Everybody else who is still in the firm. */
export const colleagues = (users: readonly TenantUser[], me: string | undefined): TenantUser[] =>
  users.filter(({ id, isActive }) => id && id !== me && isActive)

/** The same, those with cash first. */
export const candidates = (users: readonly TenantUser[], me: string | undefined): TenantUser[] =>
  colleagues(users, me).toSorted(
    (a, b) => Number(b.currentBalance > 0) - Number(a.currentBalance > 0) || compareText(a.fullName, b.fullName),
  )

export const byRole = (members: readonly TenantUser[]): (readonly [role: string, members: readonly TenantUser[]])[] =>
  ROLES.map((role) => [role, members.filter((one) => one.role === role)] as const).filter(([, all]) => all.length > 0)
