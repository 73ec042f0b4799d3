/*
 * Hindi status names; `satisfies` checks them against the English ones without widening their own
 * type.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  approved: 'मंज़ूर',
  pending: 'मंज़ूरी बाक़ी',
  rejected: 'नामंज़ूर',
  draft: 'अधूरा',
  completed: 'पूरा हुआ',
  running: 'चल रहा है',
  cancelled: 'रद्द',
  missed: 'छूट गया',
  other: 'दर्ज',
} satisfies SameAs<typeof en>
