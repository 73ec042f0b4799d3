/*
 * Hindi labels in Latin letters, with the word before the amount.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  cash: (amount: string) => `Nakad ${amount}`,
  upi: (amount: string) => `UPI ${amount}`,
  expenses: (amount: string) => `Kharch ${amount}`,
} satisfies SameAs<typeof en>
