/*
 * Counts a list of members by activity and by role, going through it once for each figure.
 */
import type { UserItem } from './UserItem.ts'

const ROLES = ['admin', 'manager', 'executive', 'salesman', 'assistant_manager'] as const

export type UserStats = Readonly<Record<'total' | 'active' | 'inactive' | (typeof ROLES)[number], number>>

export function countUsers(users: readonly UserItem[]): UserStats {
  const active = users.filter((user) => user.isActive).length
  // A role outside `ROLES` counts only in the total and by activity, so the roles may add up to
  // less.
  const ofRoles = ROLES.map((role) => [role, users.filter((user) => user.role === role).length])
  return { total: users.length, active, inactive: users.length - active, ...Object.fromEntries(ofRoles) }
}
