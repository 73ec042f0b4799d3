/*
 * Runs the theft state and its service in a test app against a simulated server. `order` makes
 * that server fail or find something new, `found` shows what it has recorded, and `sent` lists the
 * calls made. So the tests can compare what the app believes with what has really happened, above
 * all when an answer is lost on its way.
 */
import { expect, test } from 'vitest'
import { TheftFindings } from '#backend/theft/TheftFindings.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { TheftDetectionService } from './TheftDetectionService.ts'
import { TheftState } from './TheftState.ts'
import { isCaseOverdue, readAnomaly, variancePercent } from './theftRecords.ts'

async function start() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const found = phone.world.get(TheftFindings)
  const state = phone.app.get(TheftState)
  return { ...phone, found, state, theft: phone.app.get(TheftDetectionService) }
}

test('words, figures and dates of a record', () => {
  const read = (json: object) => readAnomaly(new JsonFields(json))
  // A type that isn't known is read as "sales_pattern" instead of failing, and the severity may
  // come in capitals.
  expect(read({ type: 'other', severity: 'HIGH' })).toMatchObject({ type: 'sales_pattern', severity: 'high' })
  expect(read({ detected_at: 'soon' }).detectedAt).toBeInstanceOf(Date)
  // An id that is a number and a score that is text are refused, not converted.
  for (const wrong of [{ id: 5 }, { z_score: '2' }]) expect(() => read(wrong)).toThrow()
  // The difference as a share of what was expected: (1500 - 1000) / 1000 is 50 percent, and 500
  // gives -50. With 0 expected there is nothing to divide by, and the result is 0.
  const percents = [
    [1500, 1000],
    [500, 1000],
    [5, 0],
  ].map(([value, expectedValue]) => variancePercent({ value: value!, expectedValue: expectedValue! }))
  expect(percents).toEqual([50, -50, 0])
  const [now, dueDate] = [new Date(2), new Date(1)]
  // All three were due one millisecond ago, but only the escalated case is late: resolved and
  // closed ones are over. Without a due date even an open case is not late.
  const late = (['escalated', 'resolved', 'closed'] as const).map((status) => isCaseOverdue({ dueDate, status }, now))
  expect([...late, isCaseOverdue({ dueDate: undefined, status: 'open' }, now)]).toEqual([true, false, false, false])
})

test('a list is read from each of its envelopes; an answer without one is a failure', async () => {
  const { theft, order } = await start()
  // The list may come bare, under `data`, or under `data` twice. `{}` has none, and must give
  // undefined rather than a length of 0, which would read as no alerts.
  for (const [body, length] of [
    [[{}], 1],
    [{ data: [{}] }, 1],
    [{ data: { data: [{}] } }, 1],
    [{}, undefined],
  ] as const) {
    await order('fail', { path: '/api/theft/alerts', status: 200, body })
    expect((await theft.getUnreadAlerts()).data?.length).toBe(length)
  }
  // Status 204 brings no body, and that is not taken as a confirmation.
  await order('fail', { path: '/api/theft/anomalies', status: 204 })
  expect((await theft.acknowledgeAnomaly('a')).success).toBe(false)
})

test('the critical one comes first, although twelve harmless ones are newer; a failure is no empty list', async () => {
  const { state, order, world } = await start()
  // One load asks once for each of two severities; 20 failures are more than enough for both, and
  // `clear` below takes away what is left.
  await order('fail', { path: '/api/theft/anomalies', times: 20 })
  await state.worst.load()
  expect([state.worst.value, state.worst.hasFailed]).toEqual([undefined, true])
  world.switches.clear()
  await state.worst.load()
  expect(state.worst.value![0]).toMatchObject({ severity: 'critical' })
  expect(state.worst.value!.length).toBeGreaterThan(3)
})

test('weeks later, today’s theft is shown', async () => {
  const { state, order, clock } = await start()
  await state.anomalies.load()
  // 21 days are well past the period of seven, so the earlier anomalies drop out. The new one is
  // found only if the period is worked out again at each load, not once at the start.
  await clock.move(21 * 86_400_000)
  await order('anomaly', { type: 'void_pattern', severity: 'low' })
  await state.refresh()
  expect(state.anomalies.value).toMatchObject([{ type: 'void_pattern' }])
})

test('an anomaly is answered once, with its reason, also when the answer is lost', async () => {
  const { state, order, found, sent } = await start()
  await state.refresh()
  const [first, second] = state.anomalies.value!
  // The server records this answer, but the reply is cut off, so the app has to find out by asking
  // for the open anomalies.
  await order('fail', { path: '/api/theft/anomalies', method: 'POST', cut: true })
  expect(await state.answerTo(first!).give('acknowledge')).toBe('saved')
  expect(await state.answerTo(second!).give('dismiss', ' Counted twice ')).toBe('saved')
  expect(found.all.slice(0, 2).map(({ answer }) => answer)).toMatchObject([
    { kind: 'acknowledged' },
    { kind: 'dismissed', reason: 'Counted twice' },
  ])
  // Two answers, two calls: the lost one was looked up and not sent again.
  expect(sent.filter((call) => call.startsWith('POST /api/theft'))).toHaveLength(2)
  await state.refresh()
  expect(state.anomalies.value!.map(({ id }) => id)).not.toContain(first!.id)
})

test('alerts leave the list one by one, then all', async () => {
  const { state, order } = await start()
  await state.alerts.load()
  expect(state.alerts.value).toHaveLength(12)
  await order('fail', { path: '/api/theft/alerts', method: 'POST', status: 500 })
  // The refused attempt leaves all 12 in the list. The same alert is then dismissed again, which
  // shows that a failure doesn't block its key.
  await state.dismissAlert(state.alerts.value![0]!.id)
  expect(state.alerts.value).toHaveLength(12)
  await state.dismissAlert(state.alerts.value![0]!.id)
  expect(state.alerts.value).toHaveLength(11)
  // Marking all of them leaves an empty list, not undefined: it was loaded again and had nothing
  // unread.
  await state.markAllAlertsRead()
  expect(state.alerts.value).toEqual([])
})
