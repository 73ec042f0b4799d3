/*
 * Kannada words for the question about a repeated entry. The button isTheSame is the dialog's
 * "yes" although its text begins with a no: it answers the title, not the code.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  isAnotherPayment: 'ನಿಮ್ಮದು ಬೇರೆ ಪಾವತಿಯೇ?',
  isAnotherExpense: 'ನಿಮ್ಮದು ಬೇರೆ ಖರ್ಚೇ?',
  isAnotherDeposit: 'ನಿಮ್ಮದು ಬೇರೆ ಜಮೆಯೇ?',
  isAnotherBankEntry: 'ನಿಮ್ಮದು ಬೇರೆ ವಹಿವಾಟೇ?',
  isAnotherBill: 'ನಿಮ್ಮದು ಬೇರೆ ಬಿಲ್ಲೇ?',
  paymentThere: (amount) => `ಈ ಪೂರೈಕೆದಾರರಿಗೆ ${amount} ಪಾವತಿ ಈಗಾಗಲೇ ದಾಖಲಾಗಿದೆ:`,
  // Says that somebody else wrote it, as do the deposit and the bank entry; payment, cash expense
  // and bill only say that it is recorded.
  expenseThere: (amount) => `ಈ ದಿನಕ್ಕೆ ${amount} ಖರ್ಚನ್ನು ಬೇರೆಯವರು ಈಗಾಗಲೇ ಬರೆದಿದ್ದಾರೆ:`,
  cashExpenseThere: (amount) => `ಈ ದಿನಕ್ಕೆ ${amount} ನಗದು ಖರ್ಚು ಈಗಾಗಲೇ ದಾಖಲಾಗಿದೆ:`,
  depositThere: (amount) => `ಈ ದಿನಕ್ಕೆ ${amount} ಜಮೆಯನ್ನು ಬೇರೆಯವರು ಈಗಾಗಲೇ ದಾಖಲಿಸಿದ್ದಾರೆ:`,
  bankEntryThere: (amount) => `ಈ ದಿನಕ್ಕೆ ${amount} ವಹಿವಾಟನ್ನು ಬೇರೆಯವರು ಈಗಾಗಲೇ ದಾಖಲಿಸಿದ್ದಾರೆ:`,
  billThere: (amount) => `ಈ ಪೂರೈಕೆದಾರರ ${amount} ಬಿಲ್ ಈಗಾಗಲೇ ದಾಖಲಾಗಿದೆ:`,
  recordToo: 'ಹೌದು, ಇದನ್ನೂ ದಾಖಲಿಸಿ',
  isTheSame: 'ಅಲ್ಲ, ಎರಡೂ ಒಂದೇ',
  notRecordedAgain: 'ಎರಡನೇ ಬಾರಿ ದಾಖಲಾಗಿಲ್ಲ.',
} satisfies SameAs<typeof en>
