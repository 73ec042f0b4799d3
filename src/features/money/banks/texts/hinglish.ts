/*
 * Gives the bank screens their wording in Hindi written in Latin letters. `satisfies` has the
 * compiler check it against the type of the English texts.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  notAllowed: 'Aapko bank khaate badalne ki ijaazat nahi hai — maalik se kahiye',
  amount: 'Rakam',
  validAmount: 'Sahi rakam likhein, jaise 1250 ya 1250.50',
  date: 'Taareekh',
  referenceNo: 'Reference number',
  note: 'Khaas baat',
  thisMonth: 'Is mahine',
  odRepayment: 'OD ki wapasi',
  adjustment: 'Sudhaar',
  entry: 'Len-den',
  balanceAfter: (amount) => `Balance ${amount}`,
} satisfies SameAs<typeof en>
