/**
 * Puts an already formatted amount before its English word.
 */
export default {
  cash: (amount: string) => `${amount} cash`,
  upi: (amount: string) => `${amount} UPI`,
  expenses: (amount: string) => `${amount} expenses`,
}
