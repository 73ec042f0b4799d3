/*
 * Pins down how small differences are rounded, and that text and colour change at the same
 * amounts. Tones are compared with those of clear cases, 0 and ±500, so a change of colour doesn't
 * break the test.
 */
import { expect, test } from 'vitest'
import { signedRupees, varianceTone } from './auditLooks.ts'

test.each([
  [-0.5, '+₹0', varianceTone(0)],
  [0.99, '+₹0', varianceTone(0)],
  [-1, '-₹1', varianceTone(-500)],
  [1.5, '+₹2', varianceTone(500)],
])('a drawer that differs by %s from the books shows %s', (variance, text, tone) => {
  expect([signedRupees(variance), varianceTone(variance)]).toEqual([text, tone])
})
