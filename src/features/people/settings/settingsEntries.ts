import type { RoleText } from '#core/access/permissions.ts'
import { type RoleId, readRole } from '#core/access/roles.ts'

type RoleEntry = 'bhasha' | 'team' | 'bank' | 'godam' | 'nakad'
export type SettingId = 'profile' | 'notifications' | RoleEntry | 'tools' | 'desktop' | 'log' | 'bahar'

const RUNS_THE_SHOP = ['bhasha', 'team', 'bank', 'godam'] as const
const OF_ROLE: Partial<Record<RoleId, readonly RoleEntry[]>> = {
  owner: RUNS_THE_SHOP,
  admin: RUNS_THE_SHOP,
  manager: RUNS_THE_SHOP,
  assistant_manager: ['bhasha', 'bank', 'godam', 'nakad'],
  executive: ['bhasha', 'godam', 'nakad'],
  salesman: ['bhasha', 'nakad'],
}

export const settingsEntriesForRole = (role: RoleText): readonly RoleEntry[] =>
  OF_ROLE[readRole(role)?.id ?? 'saas_admin'] ?? ['bhasha']

/** All entries of a role, from the top. */
export const settingsEntries = (role: RoleText): readonly SettingId[] => [
  'profile',
  'notifications',
  ...settingsEntriesForRole(role),
  'tools',
  'desktop',
  'log',
  'bahar',
]
