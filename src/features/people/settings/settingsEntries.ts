/*
 * Lists the settings entries for a role: a fixed beginning and end, and between them what the
 * role's permissions allow.
 */
import { may, type Permission } from '#core/access/permissions.ts'
import type { RoleText } from '#core/access/roles.ts'

/**
 * The order of these keys is the order of the rows, as Object.keys keeps it.
 */
const OF_ROLE = {
  team: 'openTeam',
  bank: 'seeBanks',
  godam: 'openSuppliers',
  nakad: 'holdCash',
} as const satisfies Record<string, Permission>
type RoleEntry = keyof typeof OF_ROLE
export type SettingId = 'profile' | 'notifications' | 'bhasha' | RoleEntry | 'tools' | 'desktop' | 'log' | 'bahar'

/** All entries of a role, from the top. */
export const settingsEntries = (role: RoleText): readonly SettingId[] => [
  'profile',
  'notifications',
  'bhasha',
  ...(Object.keys(OF_ROLE) as RoleEntry[]).filter((entry) => may(role, OF_ROLE[entry])),
  'tools',
  'desktop',
  'log',
  'bahar',
]
