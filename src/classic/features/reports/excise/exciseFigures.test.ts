/*
 * Pins down how figures are rounded and worded at the edges of their bands. Scores are cut and not
 * rounded, so 89.9 reads 89 and stays "good", while whole rupees are rounded, so 18,000.5 becomes
 * ₹18,001.
 */
import { expect, test } from 'vitest'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { percentOf, scoreBand, shownScore, TONES, trendText } from './exciseFigures.ts'

test('a score is cut, and judged by its band', () => {
  const shown = [90, 89.9, 70, 69.9, 49.9].map((score) => [shownScore(score), scoreBand(score).word])
  expect(shown).toEqual([
    ['90', 'excellent'],
    ['89', 'good'],
    ['70', 'good'],
    ['69', 'needsAttention'],
    ['49', 'critical'],
  ])
  // The trend is the score less 85, cut towards zero: 84.5 gives -0.5 and so "0%". The plus sign
  // starts only at 90, hence "3%" for 88 but "+10%" for 95.
  expect([90, 89.9, 69.9].map((score) => scoreBand(score).tone)).toEqual([TONES.green, TONES.orange, TONES.red])
  expect([80, 84.5, 88, 95].map(trendText)).toEqual(['-5%', '0%', '3%', '+10%'])
  expect([percentOf(3, 0), percentOf(1, 4)]).toEqual([0, 25])
})

test('dates and fees are written as the excise office does', () => {
  expect([formatPaperDay('2026-03-05'), formatWholeRupees(61_700), formatWholeRupees(18_000.5)]).toEqual([
    '5/3/2026',
    '₹61,700',
    '₹18,001',
  ])
})
