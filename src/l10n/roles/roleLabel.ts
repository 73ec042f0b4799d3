import { type RoleId, readRole } from '#core/access/roles.ts'
import type { Bhasha } from '../Bhasha.ts'
import type { TextsOf } from '../texts.ts'
import { roleTexts } from './texts/index.ts'

const NAMES: Readonly<Partial<Record<RoleId, keyof TextsOf<typeof roleTexts>>>> = {
  owner: 'owner',
  admin: 'admin',
  manager: 'manager',
  assistant_manager: 'assistantManager',
  executive: 'executive',
  salesman: 'salesman',
}

/** undefined for a role that this version of the app doesn't know. */
export function knownRole(bhasha: Bhasha, role: string): string | undefined {
  const known = readRole(role)
  const name = known && NAMES[known]
  return name && bhasha.of(roleTexts)[name]
}

/** What people call a role. */
export const roleLabel = (bhasha: Bhasha, role: string): string => knownRole(bhasha, role) ?? bhasha.of(roleTexts).staff
