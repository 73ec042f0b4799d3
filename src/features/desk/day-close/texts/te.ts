/*
 * Telugu labels, word first; the keys must match the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  cash: (amount: string) => `నగదు ${amount}`,
  upi: (amount: string) => `UPI ${amount}`,
  expenses: (amount: string) => `ఖర్చులు ${amount}`,
} satisfies SameAs<typeof en>
