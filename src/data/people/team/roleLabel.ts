/*
 * Turns a role's text into its label in the given language, ignoring case and outer spaces: '
 * Owner ' finds the owner's, and an unlisted role counts as staff.
 */
import type { Bhasha } from '#l10n/Bhasha.ts'
import { roleTexts } from './roles/texts/index.ts'

/** What people call a role. */
export function roleLabel(bhasha: Bhasha, role: string): string {
  const t = bhasha.of(roleTexts)
  switch (role.trim().toLowerCase()) {
    case 'owner':
      return t.owner
    case 'admin':
      return t.admin
    case 'manager':
      return t.manager
    case 'assistant_manager':
      return t.assistantManager
    case 'executive':
      return t.executive
    case 'salesman':
      return t.salesman
    default:
      return t.staff
  }
}
