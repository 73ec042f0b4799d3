/**
 * English words of the supplier screens. The examples in validAmount show both accepted forms,
 * whole rupees and rupees with paise.
 */
export default {
  supplier: 'Supplier',
  inactive: 'Inactive',
  supplierNotFound: 'This supplier was not found',
  cannotAdd: "Your account can't add suppliers — ask the owner",
  cannotPay: "Your account can't record payments — ask the owner",
  enterName: 'Enter a name',

  // Paying
  amount: 'Amount',
  validAmount: 'Enter a valid amount, like 1250 or 1250.50',
  paidBy: 'Paid by',
  cash: 'Cash',
  creditCard: 'Credit card',
  note: 'Note',
}
