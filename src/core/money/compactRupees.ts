/*
 * Shortens an amount by the first step whose `from` it reaches, and writes it out with Indian
 * grouping when it reaches none. Callers build the steps and pass them largest first.
 */
import { groupIndian } from '#core/money/rupees.ts'

interface CompactStep {
  readonly from: number
  readonly dividedBy: number
  readonly decimals: number
  readonly unit: string
}

export const crores = (decimals: number): CompactStep => step(10_000_000, decimals, 'Cr')
export const lakhs = (decimals: number): CompactStep => step(100_000, decimals, 'L')
/**
 * `from` moves only the threshold: with 10,000 here, 9,999 is written out, while 10,000 is still
 * divided by 1000.
 */
export const thousands = (decimals: number, from = 1000): CompactStep => ({ ...step(1000, decimals, 'K'), from })

const step = (size: number, decimals: number, unit: string) => ({ from: size, dividedBy: size, decimals, unit })

/** The first step that fits, largest first: "2.5L". Smaller and negative amounts are written out: "9,999". No ₹. */
export function formatCompact(x: number, steps: readonly CompactStep[], below = 0): string {
  if (!Number.isFinite(x)) return '—'
  const fitting = steps.find(({ from }) => x >= from)
  if (fitting) return (x / fitting.dividedBy).toFixed(fitting.decimals) + fitting.unit
  return x.toFixed(below).replace(/\d+/, groupIndian)
}
