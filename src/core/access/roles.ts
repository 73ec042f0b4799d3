export type RoleId = 'saas_admin' | 'owner' | 'admin' | 'manager' | 'assistant_manager' | 'executive' | 'salesman'

/** Whoever has the higher level assigns, manages and deletes those below. */
export interface AppRole {
  readonly id: RoleId
  readonly level: number
  readonly displayName: string
  readonly description: string
}

const role = (id: RoleId, level: number, displayName: string, description: string): AppRole =>
  Object.freeze({ id, level, displayName, description })

/** Highest first; pickers show them in this order. */
export const ROLES: readonly AppRole[] = [
  role('saas_admin', 100, 'SaaS Admin', 'Platform administrator with global access'),
  role('owner', 95, 'Owner', 'Business owner - full access to all shops and staff'),
  role('admin', 90, 'Admin', 'Full access to all features and settings'),
  role('manager', 70, 'Manager', 'Can manage users, inventory, and operations'),
  role('assistant_manager', 50, 'Assistant Manager', 'Access to finance and assistant operations'),
  role('executive', 30, 'Executive', 'Access to finance and reporting features'),
  role('salesman', 10, 'Salesman', 'Access to sales operations only'),
]

/** "Assistant Manager" and "assistant_manager" are the same role; nothing for a text that names none. */
export function readRole(text: string | null | undefined): AppRole | undefined {
  const id = text?.trim().toLowerCase().replace(/\s/g, '_')
  return ROLES.find((known) => known.id === id)
}

export type PermissionResult = { readonly allowed: true } | { readonly allowed: false; readonly reason: string }

const ALLOWED: PermissionResult = { allowed: true }
const refused = (reason: string): PermissionResult => ({ allowed: false, reason })

/** Who may manage whom. */
export const RolePermissionService = {
  assignableRoles: (current: AppRole | undefined): readonly AppRole[] =>
    ROLES.filter(({ level }) => current && level < current.level),

  hasManagerLevel: (current: AppRole | undefined): boolean => current !== undefined && current.level >= 70,

  isAdmin: (current: AppRole | undefined): boolean => current !== undefined && current.level >= 90,

  canManageUser(current: AppRole | undefined, target: AppRole | undefined): PermissionResult {
    if (!current) return refused('Not authenticated')
    if (!target || target.level < current.level) return ALLOWED
    return refused(
      `Cannot manage users with equal or higher role level. Your role: ${current.displayName}, Target: ${target.displayName}`,
    )
  },

  canDeleteUser(current: AppRole | undefined, target: AppRole | undefined): PermissionResult {
    if (!current) return refused('Not authenticated')
    if (current.level < 90) return refused('Only administrators can delete users')
    if (!target) return refused('Target user role not specified')
    if (target.level < current.level) return ALLOWED
    return refused(`Cannot delete user with role '${target.displayName}'. You can only delete users below your level.`)
  },
}
