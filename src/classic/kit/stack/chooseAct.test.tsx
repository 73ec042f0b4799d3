/*
 * Plays a double tap on a menu whose entry acts at once, and checks that the first pick is dropped
 * and the second one counts.
 */
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { chooseAct } from './chooseAct.ts'

test('a second tap on what opens a menu doesn’t act, but the next one does', async () => {
  // Nobody moves this clock on, so the first pick falls within `DOUBLE_TAP_MS` of the opening.
  const clock = testClock()
  const { app } = testView(null, { clock })
  const acted = vi.fn()
  void chooseAct(app, 'lock', { title: 'Asha', options: [{ value: 'lock', label: 'Lock' }] }).then(acted)
  await page.getByText('Lock').click()
  // The menu stands there once more.
  await vi.waitFor(() => expect(pageStack.entries.map(({ isOpen }) => isOpen)).toEqual([true]))
  // The promise is still pending here, as it now waits for the second menu. What is picked there
  // is returned without another look at the clock.
  expect(acted).not.toHaveBeenCalled()
  await page.getByText('Lock').click()
  await vi.waitFor(() => expect(acted).toHaveBeenCalledWith('lock'))
})
