/*
 * Checks which step an amount takes and how it is rounded there. The step is chosen before
 * rounding, so 9,999,999.99 is still below a crore and reads 100.00L.
 */
import { expect, test } from 'vitest'
import { crores, formatCompact, lakhs, thousands } from './compactRupees.ts'

test('compact amounts take the first step that they reach', () => {
  const cards = [crores(2), lakhs(2), thousands(2)]
  const shown = [9_999_999.99, 250_000, 1000, 0].map((x) => formatCompact(x, cards, 2))
  expect(shown).toEqual(['100.00L', '2.50L', '1.00K', '0.00'])
  const totals = [crores(1), lakhs(1), thousands(1, 10_000)]
  const written = [20_000_000, 99_999.9, 9999.6, -150_000].map((x) => formatCompact(x, totals))
  expect(written).toEqual(['2.0Cr', '100.0K', '10,000', '-1,50,000'])
})
