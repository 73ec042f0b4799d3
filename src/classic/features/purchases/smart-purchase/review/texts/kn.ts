/*
 * Kannada labels for a bill's details, under the same keys as English.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  'purchase.bill_details': 'ಬಿಲ್ ವಿವರ',
  'purchase.vendor': 'ಪೂರೈಕೆದಾರ',
  'purchase.date': 'ದಿನಾಂಕ',
} satisfies SameAs<typeof en>
