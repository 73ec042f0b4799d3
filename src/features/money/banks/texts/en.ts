/**
 * English words of the bank screens; the Hindi ones are checked against the type of this object,
 * so a new key is needed there too.
 */
export default {
  notAllowed: "Your account can't change bank accounts — ask the owner",
  amount: 'Amount',
  validAmount: 'Enter a valid amount, like 1250 or 1250.50',
  date: 'Date',
  referenceNo: 'Reference no.',
  note: 'Note',
  thisMonth: 'This month',
  odRepayment: 'OD repayment',
  adjustment: 'Adjustment',
  entry: 'Entry',
  balanceAfter: (amount: string) => `Balance ${amount}`,
}
