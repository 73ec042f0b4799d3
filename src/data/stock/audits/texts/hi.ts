/*
 * The Hindi wording, held to the shape of the English one; the numbers arrive already rounded down
 * by `nextDueLabel`.
 */
import { plural, type SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notScheduled: 'तारीख़ तय नहीं',
  overdue: 'देर हो गई',
  inDays: (n) => `${n} दिन में`,
  inHours: (n) => plural(n, `${n} घंटे में`, '1 घंटे में'),
  inMinutes: (n) => `${n} मिनट में`,
  notStarted: 'जाँच शुरू नहीं हुई',
  expectedNotLoaded: 'किताब का नकद नहीं खुला',
} satisfies SameAs<typeof en>
