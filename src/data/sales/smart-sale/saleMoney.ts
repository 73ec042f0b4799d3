/** Sums of rupees end in noise: 1000 − 999.99 is a little less than 0.01. A tenth of a paisa is below any price. */
const withoutNoise = (rupees: number): number => Math.round(rupees * 1000) / 1000 + 0

export const timesRate = (quantity: number, rate: number): number => withoutNoise(quantity * rate)

export const sumOf = (amounts: readonly number[]): number =>
  withoutNoise(amounts.reduce((sum, amount) => sum + amount, 0))

export interface SaleExpense {
  readonly header_id: string
  readonly header_name: string
  /** In rupees. */
  readonly amount: number
}

/** How the day's sale was paid, in rupees. NaN: what somebody has typed there is no amount, and the sale can't be booked. */
export interface SalePayment {
  readonly cash: number
  readonly card: number
  readonly upi: number
  readonly credit: number
  /** Paid out of the till. */
  readonly expenses: readonly SaleExpense[]
  readonly notes: string
}

export const paidOf = ({ cash, card, upi, credit }: SalePayment): number => sumOf([cash, card, upi, credit])

export const expensesOf = ({ expenses }: SalePayment): number => sumOf(expenses.map(({ amount }) => amount))

/** What is still to be paid; below 0 when it is too much. */
export const balanceOf = (total: number, payment: SalePayment): number =>
  withoutNoise(total - expensesOf(payment) - paidOf(payment))

export const isBalanced = (total: number, payment: SalePayment): boolean => Math.abs(balanceOf(total, payment)) < 0.01

/** The cash that makes up what the other ways of payment leave. */
export const cashFor = (total: number, payment: SalePayment): number =>
  Math.max(0, balanceOf(total, { ...payment, cash: 0 }))
