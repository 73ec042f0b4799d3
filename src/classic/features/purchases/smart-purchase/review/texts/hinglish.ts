/*
 * The bill's labels as Hindi in Latin letters, with English keys.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.bill_details': 'Bill ka byora',
  'purchase.vendor': 'Supplier',
  'purchase.date': 'Taareekh',
} satisfies SameAs<typeof en>
