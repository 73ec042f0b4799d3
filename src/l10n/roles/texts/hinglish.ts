/*
 * Names the roles in Latin letters; `owner` alone differs from the English wording, as "Maalik".
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  staff: 'Staff',
  salesman: 'Salesman',
  executive: 'Executive',
  assistantManager: 'Assistant Manager',
  manager: 'Manager',
  owner: 'Maalik',
  admin: 'Admin',
} satisfies SameAs<typeof en>
