/*
 * Follows one form across midnight on a clock the test moves by hand. The note is absent at first,
 * then a full sentence, and hours later only the date.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { FormDay } from '#core/pending/FormDay.ts'
import { testView } from '#kit/testView.tsx'
import { testClock } from '#platform/clock/testClock.ts'
import { DayNote } from './DayNote.tsx'

test('a form without a field for its day names it once midnight has passed', async () => {
  const clock = testClock(new Date('2026-01-15T23:50+05:30'))
  const { app, redraw } = testView(null, { clock })
  // Begun at 23:50, before the clock moves, so the form belongs to 15 January.
  redraw(<DayNote of={new FormDay(app).begin()} />)
  const note = page.getByText('It is past midnight: this still counts for 15 January.')
  await expect.element(note).not.toBeInTheDocument()
  // Ten minutes: exactly 00:00 on the 16th.
  await clock.move(600_000)
  await expect.element(note).toBeVisible()
  // By noon nobody would take it for the night before.
  await clock.move(4 * 3_600_000)
  // Without exact, the longer sentence, which contains the same words, would match too.
  await expect.element(page.getByText('15 January', { exact: true })).toBeVisible()
})
