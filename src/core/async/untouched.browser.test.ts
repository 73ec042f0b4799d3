/*
 * Sends real window events while a test clock moves, to see how touches lengthen the wait.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { untouched } from './untouched.ts'

test('it waits for whoever touches the app, but not for ever', async () => {
  const clock = testClock()
  const [late, never] = [vi.fn(), vi.fn()]
  void untouched(clock, 2000).then(late)
  await clock.move(1900)
  dispatchEvent(new Event('pointerdown'))
  // The touch at 1900 spoils the wait that ends at 2000. The next one runs to 4000, and this move
  // reaches only 3900.
  await clock.move(2000)
  expect(late).not.toHaveBeenCalled()
  await clock.move(100)
  expect(late).toHaveBeenCalled()

  void untouched(clock, 2000).then(never)
  // Every wait of 2000 hears a key, until the one that ends at 20 000 meets the limit.
  for (let second = 0; second < 19; second++) {
    dispatchEvent(new Event('keydown'))
    await clock.move(1000)
  }
  expect(never).not.toHaveBeenCalled()
  dispatchEvent(new Event('keydown'))
  await clock.move(1000)
  expect(never).toHaveBeenCalled()
})
