/*
 * Hindi words for the question that askWhetherAnother puts before an entry is recorded a second
 * time. A title, a sentence with the amount and two buttons make up the dialog; notRecordedAgain
 * follows once it is closed.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isAnotherPayment: 'क्या आपका भुगतान अलग है?',
  isAnotherExpense: 'क्या आपका ख़र्च अलग है?',
  isAnotherDeposit: 'क्या आपका जमा अलग है?',
  isAnotherBankEntry: 'क्या आपका लेन-देन अलग है?',
  isAnotherBill: 'क्या आपका बिल अलग है?',
  paymentThere: (amount) => `इस सप्लायर को ${amount} का भुगतान पहले ही लिखा जा चुका है:`,
  expenseThere: (amount) => `इस दिन ${amount} का ख़र्च कोई और पहले ही लिख चुका है:`,
  // Speaks of expenses in the plural and, unlike expenseThere, doesn't say that somebody else
  // wrote them.
  cashExpenseThere: (amount) => `इस दिन ${amount} के नकद ख़र्च पहले ही लिखे जा चुके हैं:`,
  depositThere: (amount) => `इस दिन बैंक में ${amount} जमा कोई और पहले ही लिख चुका है:`,
  bankEntryThere: (amount) => `इस दिन ${amount} का लेन-देन कोई और पहले ही लिख चुका है:`,
  billThere: (amount) => `इस सप्लायर का ${amount} का बिल पहले ही लिखा जा चुका है:`,
  recordToo: 'हाँ, इसे भी लिखें',
  isTheSame: 'नहीं, वही है',
  notRecordedAgain: 'दोबारा नहीं लिखा गया।',
} satisfies SameAs<typeof en>
