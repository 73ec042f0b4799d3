/*
 * Checks how `TimelineState` counts new rows while one reads further up, without a list attached.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { TimelineState } from './TimelineState.ts'

const rows = (...keys: string[]) => keys.map((key) => ({ key, before: [], main: { key, child: null } }))

test('what comes counts also above a message that still waits to be sent; older ones and one that goes do not', () => {
  const state = new TimelineState(testClock())
  state.show(rows('3', '4', 'waiting'))
  // With no scroller, nothing measures the bottom again, so this stays false.
  runInAction(() => {
    state.atBottom = false
  })
  // Added in turn: 5 - 0 - 3 = 2, 7 - 2 - 5 = 0, -1 held at 0, and 8 - 1 - 6 = 1.
  const counts = [
    rows('3', '4', '5', '6', 'waiting'),
    rows('1', '2', '3', '4', '5', '6', 'waiting'),
    rows('1', '2', '3', '4', '5', '6'),
    rows('0', '1', '2', '3', '4', '5', '6', '7'),
  ].map((shown) => {
    state.show(shown)
    return state.newCount
  })
  expect(counts).toEqual([2, 2, 2, 3])
})
