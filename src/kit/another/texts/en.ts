/**
 * English words for the question whether an entry repeats one already recorded. Every title asks
 * whether yours is another one, so "Yes" has to stay with recordToo and "No" with isTheSame.
 */
export default {
  isAnotherPayment: 'Is yours another payment?',
  isAnotherExpense: 'Is yours another expense?',
  isAnotherDeposit: 'Is yours another deposit?',
  isAnotherBankEntry: 'Is yours another bank entry?',
  isAnotherBill: 'Is yours another bill?',
  // The amount arrives formatted; the colon leads to the details on the next line.
  paymentThere: (amount: string) => `A payment of ${amount} to this supplier is already recorded:`,
  expenseThere: (amount: string) => `Somebody else has already written an expense of ${amount} for this day:`,
  depositThere: (amount: string) => `Somebody else has already recorded a deposit of ${amount} for this day:`,
  bankEntryThere: (amount: string) => `Somebody else has already recorded ${amount} for this day:`,
  billThere: (amount: string) => `A bill of ${amount} from this supplier is already recorded:`,
  recordToo: 'Yes, record it too',
  isTheSame: 'No, it is the same',
}
