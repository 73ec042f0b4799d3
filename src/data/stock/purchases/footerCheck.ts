import { toPaise } from '#core/money/rupees.ts'
import { purchaseTotals } from './newPurchase.ts'

export type FooterState = 'unknown' | 'match' | 'short' | 'over'

export interface FooterCheck {
  readonly state: FooterState
  /** What the lines lack to the printed total, in rupees; below zero when they are more. */
  readonly diff: number
  /** They match only with the tax that the supplier collects. */
  readonly tcs: boolean
}

/** Whether the lines of a bill come to the total at its foot. Amounts in rupees. */
export function footerCheck(lines: readonly number[], footer: number | undefined): FooterCheck {
  if (footer === undefined) return { state: 'unknown', diff: 0, tcs: false }
  const { subtotal, total } = purchaseTotals(lines)
  const diff = toPaise(footer) - toPaise(subtotal)
  if (diff === 0) return { state: 'match', diff: 0, tcs: false }
  // Some suppliers print the tax to the paisa. Whether they round it or cut it off is theirs.
  const isExact = Math.abs(toPaise(footer) * 100 - toPaise(subtotal) * 102) < 100
  if (isExact || toPaise(footer) === toPaise(total)) return { state: 'match', diff: 0, tcs: true }
  return { state: diff > 0 ? 'short' : 'over', diff: diff / 100, tcs: false }
}
