/*
 * Signs one owner in on two phones and follows the session list while sessions are ended singly,
 * then all but the current one, then all.
 */
import { expect, test } from 'vitest'
import { testPhone } from '#backend/testPhone.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { DeviceSessionService } from './DeviceSessionService.ts'

const OWNER = '9000000001'

test('other phones are listed and signed out, one by one or together', async () => {
  const phone = testApp()
  await testPhone(phone.world, 'counter').signIn(OWNER)
  await signIn(phone, OWNER)
  const devices = phone.app.get(DeviceSessionService)
  const listed = async () => (await devices.sessions()).data?.sessions.map(({ deviceId }) => deviceId)
  expect(await listed()).toEqual(['counter', 'dev_1_1'])
  const other = (await devices.sessions()).data?.sessions.find(({ isCurrent }) => !isCurrent)
  expect((await devices.logoutSession(other!.id)).isSuccess).toBe(true)
  expect(await listed()).toEqual(['dev_1_1'])

  // The counter phone was signed out above; without a new sign-in there would be no other session
  // to end.
  await testPhone(phone.world, 'counter').signIn(OWNER)
  await devices.logoutOtherDevices()
  expect(await listed()).toEqual(['dev_1_1'])
  await devices.logoutAllDevices()
  // The list is asked for first, since that call finds the session ended; then the owner is gone.
  expect([await listed(), phone.app.session.owner]).toEqual([undefined, undefined])
})
