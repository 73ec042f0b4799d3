/*
 * Hindi wording for expense heads and the expense form, held to the English keys by `satisfies`,
 * so that a mismatch shows up when types are checked.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  repairs: 'मरम्मत',
  transport: 'ढुलाई',
  teaAndSnacks: 'चाय-पानी',
  wages: 'तनख़्वाह / मज़दूरी',
  electricity: 'बिजली',
  rent: 'किराया',
  other: 'अन्य',
  writeExpense: 'ख़र्च लिखें',
  // `amount` needs no type here: it comes from the English function through `SameAs`.
  writeAmount: (amount) => `${amount} का ख़र्च लिखें`,
  paidFromCash: 'नकद से ख़र्च',
  whichShops: 'किस दुकान का',
  chooseShop: 'दुकान चुनिए',
  spentOn: 'किस चीज़ पर',
  chooseWhatFor: 'किस चीज़ पर ख़र्च हुआ, चुनिए',
  writeWhatFor: 'ख़र्च किस पर हुआ, लिखें',
  paidBy: 'कैसे दिया',
  note: 'ख़ास बात (अगर चाहें)',
  headNotCreated: 'ख़र्च का यह नाम नहीं जुड़ा। मालिक या मैनेजर से जुड़वाएँ।',
  written: (amount) => `${amount} का ख़र्च लिखा गया`,
  notWritten: 'ख़र्च नहीं लिखा गया। थोड़ी देर में फिर कोशिश करें।',
  // The amount given here is the old one.
  changed: (amount) => `ख़र्च बदला, पुराने ${amount} वापस`,
  deleted: (amount) => `ख़र्च हटाया, ${amount} वापस`,
} satisfies SameAs<typeof en>
