/*
 * Checks when the update gate closes and opens, and how long a snoozed version stays quiet. The
 * gate tests order what the public file answers, run a check and read what the gate then holds as
 * needed. The snooze test moves the phone's clock instead of waiting.
 */
import { beforeEach, expect, test } from 'vitest'
import { AppConfig } from '#core/config/AppConfig.ts'
import { testApp } from '#core/testApp.ts'
import { UpdateGate } from './UpdateGate.ts'
import { UpdateSnooze } from './UpdateSnooze.ts'

const HOUR_MS = 3_600_000

let phone: ReturnType<typeof testApp>
beforeEach(() => {
  phone = testApp()
})

// An empty latest version falls back to the trimmed minimum, so ' 2.2.84 ' yields 2.2.84. A
// minimum of 2.2.83 asks for nothing, and with an empty minimum even a latest of 9.0.0 does not
// close the gate.
test.each([
  [{ min_version: ' 2.2.84 ', latest_version: '', apk_url: 'x', release_notes: 7 }, '2.2.84'],
  [{ min_version: '2.3', latest_version: '2.4.0' }, '2.4.0'],
  [{ min_version: '2.2.83' }, undefined],
  [{ min_version: '', latest_version: '9.0.0' }, undefined],
])('without a document the public file decides: %j', async (file, latest) => {
  await phone.order('versions', { file })
  const gate = phone.app.get(UpdateGate)
  await gate.check()
  expect(gate.needed?.latest).toBe(latest)
})

test('the gate opens when the file takes its word back, but not when it cannot be read', async () => {
  await phone.order('versions', { file: { min_version: '9.0.0' } })
  const gate = phone.app.get(UpdateGate)
  await gate.check()
  await phone.order('fail', { path: '/app/downloads' })
  await gate.check()
  // A failed read must leave the earlier answer standing, or losing the network would open the
  // gate.
  expect(gate.needed).toBeDefined()
  await phone.order('versions', { file: { min_version: '2.0.0' } })
  await gate.check()
  expect(gate.needed).toBeUndefined()
})

test('a document opens the gate, and keeps it from being asked', async () => {
  await phone.order('versions', { file: { min_version: '9.0.0' } })
  const gate = phone.app.get(UpdateGate)
  await gate.check()
  expect(gate.needed).toBeDefined()
  phone.app.get(AppConfig).apply({})
  expect(gate.needed).toBeUndefined()
  // Forgets the earlier requests, so that the empty list below speaks for this check alone.
  phone.sent.length = 0
  await gate.check()
  expect(phone.sent).toEqual([])

  const other = testApp()
  await other.order('fail', { path: '/app/downloads', status: 200, body: ['no file'] })
  await other.app.get(UpdateGate).check()
  expect(other.app.get(UpdateGate).needed).toBeUndefined()
})

test('each version sleeps for its own time, also after a restart', async () => {
  const config = phone.app.get(AppConfig)
  const rule = (snooze_hours: unknown) => {
    config.apply({ rules: { 'update.soft_banner': { show: true, carry: { snooze_hours } } } })
    return config.reviewAction('update.soft_banner')
  }
  const snooze = phone.app.get(UpdateSnooze)
  snooze.snooze('9.0.0', rule(1))
  // The 721 here and the 0 below are not taken as they stand: both outlast the first hour and have
  // ended at 24 hours.
  snooze.snooze('9.1.0', rule(721))
  snooze.snooze('9.2.0', rule(0))
  const asleep = () => {
    // Opens the app anew on the same phone, so the answers must come from what was stored.
    const again = phone.open().get(UpdateSnooze)
    return ['9.0.0', '9.1.0', '9.2.0', '9.3.0'].map((version) => again.isSnoozed(version))
  }
  expect(asleep()).toEqual([true, true, true, false])
  await phone.clock.move(HOUR_MS)
  expect(asleep()).toEqual([false, true, true, false])
  await phone.clock.move(23 * HOUR_MS)
  expect(asleep()).toEqual([false, false, false, false])
})
