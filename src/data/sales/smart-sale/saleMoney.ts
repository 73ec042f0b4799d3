import { sumRupees, toPaise } from '#core/money/rupees.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'

/** In whole paise: a price that was read may have more places, and nobody can pay them. */
export const timesRate = (quantity: number, rate: number): number => toPaise(quantity * rate) / 100

export interface SaleExpense {
  readonly header_id: string
  readonly header_name: string
  /** In rupees. */
  readonly amount: number
}

/** What a review says of a sale's money. */
export interface SaleMoney extends SalePayment {
  /** Paid out of the till. */
  readonly expenses: readonly SaleExpense[]
  readonly notes: string
}

export const paidOf = ({ cash, card, upi, credit }: SalePayment): number => sumRupees([cash, card, upi, credit])

export const expensesOf = ({ expenses }: SaleMoney): number => sumRupees(expenses.map(({ amount }) => amount))

/** What is still to be paid; below 0 when it is too much. */
export const balanceOf = (total: number, payment: SaleMoney): number =>
  sumRupees([total, -expensesOf(payment), -paidOf(payment)])

export const isBalanced = (total: number, payment: SaleMoney): boolean => Math.abs(balanceOf(total, payment)) < 0.01

/** The cash that makes up what the other ways of payment leave. */
export const cashFor = (total: number, payment: SaleMoney): number =>
  Math.max(0, balanceOf(total, { ...payment, cash: 0 }))
