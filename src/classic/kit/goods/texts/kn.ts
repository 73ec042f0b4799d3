/*
 * The Kannada words, held to the keys of the English ones by `satisfies`. The audit trail is
 * worded as "who did what".
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  purchase: 'ಖರೀದಿ',
  items: 'ಸರಕು',
  totalQty: 'ಒಟ್ಟು ಬಾಟಲಿ',
  tcs: 'TCS (2%)',
  roundOff: 'ರೌಂಡ್ ಆಫ್',
  shopNamed: (shop) => `ಅಂಗಡಿ: ${shop}`,
  auditTrail: 'ಯಾರು ಏನು ಮಾಡಿದರು',
  createdBy: 'ದಾಖಲಿಸಿದವರು',
  invoiceNumber: 'ಬಿಲ್ ಸಂಖ್ಯೆ',
  receiptDate: 'ರಸೀದಿ ದಿನಾಂಕ',
  photoNotLoaded: 'ಫೋಟೋ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
  historyNotLoaded: 'ಖರೀದಿ ಪಟ್ಟಿ ಲೋಡ್ ಆಗಲಿಲ್ಲ',
} satisfies SameAs<typeof en>
