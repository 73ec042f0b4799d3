/*
 * Gives the bank screens their wording in Telugu. The type of the English texts is the measure, so
 * the compiler reports a missing key.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAllowed: 'బ్యాంక్ ఖాతాలను మార్చడానికి మీకు అనుమతి లేదు — యజమానిని అడగండి',
  amount: 'అమౌంట్',
  validAmount: 'సరైన అమౌంట్ రాయండి, ఉదా. 1250 లేదా 1250.50',
  date: 'తేదీ',
  referenceNo: 'రిఫరెన్స్ నంబర్',
  note: 'గమనిక',
  thisMonth: 'ఈ నెల',
  odRepayment: 'OD తీర్చింది',
  adjustment: 'సవరణ',
  entry: 'నమోదు',
  balanceAfter: (amount) => `బ్యాలెన్స్ ${amount}`,
} satisfies SameAs<typeof en>
