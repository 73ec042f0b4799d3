/*
 * The same question in Hindi written with Latin letters. The titles ask whether the entry is
 * "alag", so "Haan" must go on meaning that it is recorded too.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isAnotherPayment: 'Kya aapka bhugtaan alag hai?',
  isAnotherExpense: 'Kya aapka kharch alag hai?',
  isAnotherDeposit: 'Kya aapka jama alag hai?',
  isAnotherBankEntry: 'Kya aapka len-den alag hai?',
  isAnotherBill: 'Kya aapka bill alag hai?',
  // The amount has no type of its own here; it comes from the satisfies clause below.
  paymentThere: (amount) => `Is supplier ko ${amount} ka bhugtaan pehle hi likha ja chuka hai:`,
  expenseThere: (amount) => `Is din ${amount} ka kharch koi aur pehle hi likh chuka hai:`,
  cashExpenseThere: (amount) => `Is din ${amount} ke nakad kharch pehle hi likhe ja chuke hain:`,
  depositThere: (amount) => `Is din bank mein ${amount} jama koi aur pehle hi likh chuka hai:`,
  bankEntryThere: (amount) => `Is din ${amount} ka len-den koi aur pehle hi likh chuka hai:`,
  // Ends in a colon like the others, since the supplier's details or the moment are put on the
  // line below.
  billThere: (amount) => `Is supplier ka ${amount} ka bill pehle hi likha ja chuka hai:`,
  recordToo: 'Haan, ise bhi likhein',
  isTheSame: 'Nahi, wahi hai',
  notRecordedAgain: 'Dobara nahi likha gaya.',
} satisfies SameAs<typeof en>
