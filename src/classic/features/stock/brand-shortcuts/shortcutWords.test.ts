/*
 * Checks the wording of ages and sources in English, against a fixed now, so that the day of the
 * run doesn't matter.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { lastUsedLabel, sourceLabel } from './shortcutWords.ts'
import t from './texts/en.ts'

const { app } = testApp()
const now = new Date('2026-06-01T10:00:00Z')
/**
 * Minutes in each unit: [3, 'd'] is 3 × 1440 = 4320 minutes before now.
 */
const MINUTES = { m: 1, h: 60, d: 1440 }

test.each([
  [0.5, 'm', 'just now'],
  [45, 'm', '45m ago'],
  [23, 'h', '23h ago'],
  [3, 'd', 'last used 3d ago'],
  [29, 'd', 'last used 29d ago'],
  [359, 'd', 'last used 11mo ago'],
  [800, 'd', 'last used 2y ago'],
] as const)('used %s%s before is "%s"', (count, unit, label) => {
  expect(lastUsedLabel(app, new Date(now.getTime() - count * MINUTES[unit] * 60_000), now)).toBe(label)
})

test('names who has taught it, also one that is new here', () => {
  // Case is ignored for known sources, but 'old_Import' keeps its capital, since the fallback
  // starts from the text as given.
  expect(['USER_manual', 'ai_auto', 'old_Import'].map((source) => sourceLabel(t, source))).toEqual([
    'manual',
    'auto learned',
    'old Import',
  ])
  expect(lastUsedLabel(app, undefined, now)).toBe('never used')
})
