/*
 * Works out what is shown beside the raw figures: short amounts, the state of the cash count,
 * progress in percent and one score for the whole business. All of it is pure calculation on what
 * the dashboard's reader returns. The score is computed first, and healthOf then gives it a name
 * and a colour.
 */
import { crores, formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import type { CashSummary, ExpensesSummary, FinanceMatrixDashboard, SalesSummary } from './FinanceMatrixDashboard.ts'

/**
 * The argument is the number of decimals: 25,000,000 becomes "2.50Cr" and 1000 becomes "1.0K",
 * while 999 stays whole.
 */
const STEPS = [crores(2), lakhs(2), thousands(1)]

/** "12.50L". What is below zero is written out. */
export const formatCompactAmount = (rupees: number): string => formatCompact(rupees, STEPS)

type Variance = Pick<CashSummary, 'variance'>

export const hasVariance = ({ variance }: Variance): boolean => Math.abs(variance) > 0.01

/** One paisa is "over", and yet no variance. */
export function varianceStatus({ variance }: Variance): 'balanced' | 'over' | 'short' {
  if (Math.abs(variance) < 0.01) return 'balanced'
  return variance > 0 ? 'over' : 'short'
}

/**
 * Only the plus has to be added, since a negative number brings its own minus: -2500 gives
 * "₹-2,500".
 */
export const varianceText = (cash: Variance): string =>
  varianceStatus(cash) === 'balanced' ? '₹0' : `${cash.variance > 0 ? '+' : ''}₹${formatCompactAmount(cash.variance)}`

const clamp = (value: number, most: number) => Math.min(most, Math.max(0, value))
/**
 * Not capped at 100, so that a passed target or budget shows by how much.
 */
const percentOf = (part: number, whole: number) => (whole > 0 ? Math.max(0, (part / whole) * 100) : 0)

export const targetProgress = ({ totalAmount, target }: Pick<SalesSummary, 'totalAmount' | 'target'>): number =>
  percentOf(totalAmount, target)

export const budgetUsage = ({ totalSpent, budgeted }: Pick<ExpensesSummary, 'totalSpent' | 'budgeted'>): number =>
  percentOf(totalSpent, budgeted)

/** How a business stands, from 0 to 100. A part that can't be measured counts as mostly well. */
export function healthScore({ sales, cash, inventory, expenses }: FinanceMatrixDashboard): number {
  const { totalItems, lowStockCount, outOfStockCount } = inventory
  const { budgeted, totalSpent } = expenses
  // percent is a function so that its division runs only once whole is known to be above zero.
  const part = (weight: number, whole: number, percent: () => number, otherwise: number) =>
    whole > 0 ? clamp(percent(), 100) * weight : otherwise
  // The weights add up to 1, so the score can't pass 100. Spending exactly the budget still earns
  // 50 percent of its part, so 10 of 20 points.
  return (
    part(0.3, sales.target, () => (sales.totalAmount / sales.target) * 100, 21) +
    part(0.25, cash.expectedBalance, () => (1 - Math.abs(cash.variance) / cash.expectedBalance) * 100, 25) +
    part(0.25, totalItems, () => ((totalItems - lowStockCount - outOfStockCount) / totalItems) * 100, 20) +
    part(0.2, budgeted, () => ((budgeted - totalSpent) / budgeted) * 50 + 50, 16)
  )
}

/**
 * Must stay ordered from the highest down, because healthOf takes the first entry that the score
 * reaches.
 */
const HEALTH = [
  { from: 90, name: 'excellent', tone: 'var(--green-live)' },
  { from: 75, name: 'good', tone: 'var(--green)' },
  { from: 60, name: 'fair', tone: 'var(--warn)' },
  { from: 40, name: 'needsAttention', tone: 'var(--orange)' },
  { from: 0, name: 'critical', tone: 'var(--red)' },
] as const

/** What the score is called, and its colour. */
export const healthOf = (score: number): (typeof HEALTH)[number] =>
  HEALTH.find(({ from }) => score >= from) ?? HEALTH[4]
