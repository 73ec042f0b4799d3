/*
 * Hindi labels for a bill's details, checked against the English ones.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.bill_details': 'बिल का ब्योरा',
  'purchase.vendor': 'सप्लायर',
  'purchase.date': 'तारीख़',
} satisfies SameAs<typeof en>
