/*
 * Hindi in Latin letters for the checklist, with the English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  undone: 'Baaki',
  done: 'Poore',
  viewDetails: 'Kaam dekhein',
  noTasks: 'Koi kaam nahi',
} satisfies SameAs<typeof en>
