/*
 * Telugu words for the question about a repeated entry. Titles and buttons are combined freely,
 * one pair of buttons for all five titles, so a title must stay a question that both answers fit.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isAnotherPayment: 'మీది వేరే చెల్లింపా?',
  isAnotherExpense: 'మీది వేరే ఖర్చా?',
  isAnotherDeposit: 'మీది వేరే జమా?',
  isAnotherBankEntry: 'మీది వేరే లావాదేవీయా?',
  isAnotherBill: 'మీది వేరే బిల్లా?',
  // Names the supplier instead of the day, as billThere does; the other sentences speak of the
  // date.
  paymentThere: (amount) => `ఈ సరఫరాదారుకు ${amount} చెల్లింపు ఇప్పటికే నమోదైంది:`,
  expenseThere: (amount) => `ఈ తేదీకి ${amount} ఖర్చును వేరొకరు ఇప్పటికే రాశారు:`,
  cashExpenseThere: (amount) => `ఈ తేదీకి ${amount} నగదు ఖర్చు ఇప్పటికే నమోదైంది:`,
  depositThere: (amount) => `ఈ తేదీకి ${amount} జమను వేరొకరు ఇప్పటికే నమోదు చేశారు:`,
  bankEntryThere: (amount) => `ఈ తేదీకి ${amount} లావాదేవీని వేరొకరు ఇప్పటికే నమోదు చేశారు:`,
  billThere: (amount) => `ఈ సరఫరాదారు ${amount} బిల్లు ఇప్పటికే నమోదైంది:`,
  recordToo: 'అవును, దీన్నీ నమోదు చేయండి',
  isTheSame: 'కాదు, రెండూ ఒకటే',
  notRecordedAgain: 'రెండోసారి నమోదు కాలేదు.',
} satisfies SameAs<typeof en>
