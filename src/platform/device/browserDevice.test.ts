/*
 * Checks that the device id is made once, under a lock, and that a failing store is not mistaken
 * for an empty one.
 */
import { expect, test } from 'vitest'
import { testLocks } from '../locks/testLocks.ts'
import { testSecrets } from '../secrets/testSecrets.ts'
import { browserDevice } from './browserDevice.ts'

test('a phone keeps one id, also when two windows ask for the first time', async () => {
  // 'unknown' counts as no id, so both callers want to make one.
  const secrets = testSecrets({ device_id: 'unknown' })
  const locks = testLocks()
  const [first, second] = [browserDevice(secrets, locks), browserDevice(secrets, locks)]
  const ids = await Promise.all([first.deviceId(), second.deviceId()])
  // The random part stays below 1048576, hence at most seven digits.
  expect(ids[0]).toMatch(/^dev_\d{16}_\d{1,7}$/)
  expect(ids).toEqual([ids[0], await secrets.read('device_id')])
})

test('a store that can’t be read makes no new phone', async () => {
  const secrets = testSecrets({ device_id: 'dev_1_1' })
  const device = browserDevice(secrets, testLocks())
  secrets.failing = true
  await expect(device.deviceId()).rejects.toThrow()
  secrets.failing = false
  expect(await device.deviceId()).toBe('dev_1_1')
})
