/*
 * Plays a fee payment whose answer is lost, then further payments of the same licence, against the
 * test server. What counts is the list of amounts the server holds: a repeated send must not add a
 * second one, while a fee that was agreed to must.
 */
import { expect, test } from 'vitest'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { MANAGER, signIn, testApp } from '#core/testApp.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { FeeState } from './FeeState.ts'

const PAY = '/api/excise/licenses/pay-fee'

test('a fee in doubt goes out again as it was, and another one of that month is asked about', async () => {
  const phone = testApp()
  await signIn(phone, MANAGER)
  const { app, order, world, clock } = phone
  const { licenses } = app.get(ExciseProvider)
  await licenses.load()
  const paid = () => (world.holds().excise_payments as { amount: number }[]).map(({ amount }) => amount)
  // Waits for the entry to be ready, since only then does the form hold what an earlier one left
  // unsettled.
  const open = async (window = app) => {
    const form = new FeeState(window, licenses.value![0]!)
    await form.entry.ready
    return form
  }
  // The cut leaves the outcome unknown. A second window then finds the same amount, locked, and
  // sending it again leaves one payment of 50,000 and not two.
  const first = await open()
  first.change({ amount: '50,000' })
  await order('fail', { path: PAY, cut: true })
  expect(await first.entry.save()).toBe('unknown')
  const later = phone.open()
  await later.session.isAuthenticated()
  const again = await open(later)
  expect([again.amount, again.entry.saving.locked, await again.entry.save(), paid()]).toEqual([
    ...['50,000', true, 'saved'],
    [50_000],
  ])

  // June's and July's may be paid on one day.
  const asked = answerWritten(app, false)
  const july = await open()
  july.change({ amount: '50,000' })
  expect([await july.entry.save(), asked.length, paid()]).toEqual(['saved', 1, [50_000, 50_000]])
  // No month is longer than 31 days, so this always lands in a later one, and the count of
  // questions stays at 1.
  await clock.move(31 * 86_400_000)
  expect([await (await open()).entry.save(), asked.length]).toEqual(['saved', 1])
})
