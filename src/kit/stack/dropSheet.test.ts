/*
 * Runs dropSheet through a table in which each row overrides a few fields of a resting sheet.
 */
import { expect, test } from 'vitest'
import { dropSheet } from './dropSheet.ts'

const heights = [0.5, 0.85, 0.95]
const sized = { heights, step: 0, distance: 0, speed: 0, height: 500, screen: 1000 }
/**
 * Without heights a third of the sheet decides: 300 / 3 = 100, so 60 springs back and 120 closes.
 */
const plain = { ...sized, heights: undefined, height: 300 }

test.each([
  ['a short pull springs back', plain, { distance: 60 }, 0],
  ['a long one closes', plain, { distance: 120 }, 'closed'],
  ['a quick one closes', plain, { distance: 60, speed: 1 }, 'closed'],
  ['left between two heights, it takes the nearer one', sized, { height: 720 }, 1],
  ['a quick push up takes the next one', sized, { height: 540, speed: -1 }, 1],
  ['a quick pull down takes the one below', sized, { step: 2, height: 900, speed: 1 }, 1],
  ['a quick pull at the lowest closes', sized, { height: 450, speed: 1 }, 'closed'],
  ['far below the lowest closes', sized, { height: 300 }, 'closed'],
])('%s', (_, sheet, drop, expected) => {
  expect(dropSheet({ ...sheet, ...drop })).toBe(expected)
})
