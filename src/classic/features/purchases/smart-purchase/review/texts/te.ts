/*
 * Telugu labels for a bill's details, held to the English shape.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.bill_details': 'బిల్లు వివరాలు',
  'purchase.vendor': 'సరఫరాదారు',
  'purchase.date': 'తేదీ',
} satisfies SameAs<typeof en>
