/*
 * Hindi words of the bank screens, held to the shape of the English ones by `satisfies`.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAllowed: 'आपको बैंक खाते बदलने की इजाज़त नहीं है — मालिक से कहिए',
  amount: 'रकम',
  validAmount: 'सही रकम लिखें, जैसे 1250 या 1250.50',
  date: 'तारीख़',
  referenceNo: 'रेफ़रेंस नंबर',
  note: 'ख़ास बात',
  thisMonth: 'इस महीने',
  odRepayment: 'OD की वापसी',
  adjustment: 'सुधार',
  entry: 'लेन-देन',
  // `amount` needs no type here, as it takes it from the English function.
  balanceAfter: (amount) => `बैलेंस ${amount}`,
} satisfies SameAs<typeof en>
