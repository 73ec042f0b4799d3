/*
 * The Telugu words, held to the English type. "TCS (2%)" stays in Latin letters, as it does in the
 * other languages.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  purchase: 'కొనుగోలు',
  items: 'సరుకులు',
  totalQty: 'మొత్తం బాటిళ్లు',
  tcs: 'TCS (2%)',
  roundOff: 'రౌండ్ ఆఫ్',
  shopNamed: (shop) => `దుకాణం: ${shop}`,
  auditTrail: 'ఎవరు ఏం చేశారు',
  createdBy: 'నమోదు చేసినవారు',
  invoiceNumber: 'బిల్లు నంబర్',
  receiptDate: 'రసీదు తేదీ',
  photoNotLoaded: 'ఫోటో లోడ్ కాలేదు',
  historyNotLoaded: 'కొనుగోళ్ల జాబితా లోడ్ కాలేదు',
} satisfies SameAs<typeof en>
