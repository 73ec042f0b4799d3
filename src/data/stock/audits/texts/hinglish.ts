/*
 * Hindi in Latin letters; one wording serves for every number, so it does without `plural`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notScheduled: 'Taareekh tay nahi',
  overdue: 'Der ho gayi',
  inDays: (n) => `${n} din mein`,
  inHours: (n) => `${n} ghante mein`,
  inMinutes: (n) => `${n} minute mein`,
  notStarted: 'Jaanch shuru nahi hui',
  expectedNotLoaded: 'Kitaab ka nakad nahi khula',
} satisfies SameAs<typeof en>
