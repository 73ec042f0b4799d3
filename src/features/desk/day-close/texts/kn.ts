/*
 * Kannada labels, word first; the keys must match the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  cash: (amount: string) => `ನಗದು ${amount}`,
  upi: (amount: string) => `UPI ${amount}`,
  expenses: (amount: string) => `ಖರ್ಚು ${amount}`,
} satisfies SameAs<typeof en>
