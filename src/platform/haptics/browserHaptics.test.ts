/*
 * Checks the pause between pulses with a clock set by hand.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { browserHaptics } from './browserHaptics.ts'

afterEach(() => vi.unstubAllGlobals())

test('gives one pulse in 50 ms, whatever its kind', () => {
  const vibrate = vi.fn()
  vi.stubGlobal('navigator', { vibrate })
  let now = 0
  const haptics = browserHaptics(() => now)
  haptics.medium()
  // 49 ms after the first pulse is too early; at 50 ms the next one passes.
  now = 49
  haptics.light()
  expect(vibrate).toHaveBeenCalledTimes(1)
  now = 50
  haptics.selection()
  expect(vibrate).toHaveBeenCalledTimes(2)
})
