/*
 * Hindi status names in Latin letters, checked against the type of the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approved: 'Manzoor',
  pending: 'Manzoori baaki',
  rejected: 'Namanzoor',
  draft: 'Adhoora',
  completed: 'Poora hua',
  running: 'Chal raha hai',
  cancelled: 'Radd',
  missed: 'Chhoot gaya',
  other: 'Darj',
} satisfies SameAs<typeof en>
