/**
 * English texts of the supplier screens. The other languages are checked against the type of this
 * object.
 */
export default {
  supplier: 'Supplier',
  inactive: 'Inactive',
  supplierNotFound: 'This supplier was not found',
  enterName: 'Enter a name',

  // Paying
  amount: 'Amount',
  validAmount: 'Enter a valid amount, like 1250 or 1250.50',
  paidBy: 'Paid by',
  creditCard: 'Credit card',
  note: 'Note',
  lookingForLast: 'Checking whether your last payment has arrived…',
}
