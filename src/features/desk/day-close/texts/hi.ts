/*
 * Hindi labels; here the word comes before the formatted amount.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  cash: (amount: string) => `नकद ${amount}`,
  upi: (amount: string) => `UPI ${amount}`,
  expenses: (amount: string) => `ख़र्च ${amount}`,
} satisfies SameAs<typeof en>
