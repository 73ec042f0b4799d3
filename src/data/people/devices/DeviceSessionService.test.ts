/*
 * Tests the list of signed-in phones and the linking of computers from both sides: the phone under
 * test acts through DeviceSessionService, while other devices of the same world sign in or ask to
 * be let in. Whether a step worked is seen in what the next call lists, or in the state that the
 * computer itself is told. Broken answers are ordered for one path just before the call that is to
 * meet them.
 */
import { expect, test } from 'vitest'
import { testPhone } from '#backend/testPhone.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { linkErrorCode } from './DesktopLink.ts'
import { DeviceSessionService } from './DeviceSessionService.ts'

const ADMIN = '9000000002'

test('other phones are listed and signed out, one by one or together', async () => {
  const phone = testApp()
  await testPhone(phone.world, 'counter').signIn(ADMIN)
  await signIn(phone, ADMIN)
  const devices = phone.app.get(DeviceSessionService)
  const listed = async () => (await devices.sessions()).data?.sessions.map(({ deviceId }) => deviceId)
  expect(await listed()).toEqual(['counter', 'dev_1_1'])
  const other = (await devices.sessions()).data?.sessions.find(({ isCurrent }) => !isCurrent)
  expect((await devices.logoutSession(other!.id)).success).toBe(true)
  expect(await listed()).toEqual(['dev_1_1'])

  // The other phone was signed out above, so it has to come back before there is anything for
  // logoutOtherDevices to end.
  await testPhone(phone.world, 'counter').signIn(ADMIN)
  await devices.logoutOtherDevices()
  expect(await listed()).toEqual(['dev_1_1'])
  await devices.logoutAllDevices()
  // The order in this array matters: the list is asked for first, and that call finds the session
  // ended. Only after it is the owner read, who is gone by then.
  expect([await listed(), phone.app.session.owner]).toEqual([undefined, undefined])
})

test('a computer is let in by its code, once, and thrown out at once', async () => {
  const phone = testApp()
  await signIn(phone, ADMIN)
  const devices = phone.app.get(DeviceSessionService)
  const computer = testPhone(phone.world, 'computer')
  const asking = { browser: 'Firefox', os: 'Linux', ip: '10.0.0.7' }
  const { qr } = (await computer.call('POST /standin/desktop', asking)).json
  // Asked by the computer, not by the phone, so it shows what the approval has changed on the
  // other side.
  const state = async () => (await computer.call(`GET /standin/desktop/state?qr=${encodeURIComponent(qr)}`)).json.state
  expect((await devices.previewDesktopLink(qr)).data).toMatchObject(asking)
  // Looking at who asks doesn't let him in yet.
  expect(await state()).toBe('waiting')
  expect((await devices.approveDesktopLink(qr)).success).toBe(true)
  const [linked] = (await devices.linkedDesktops()).data!
  expect([linked, await state()]).toEqual([expect.objectContaining(asking), 'in'])
  // A code works once, and the second approval is refused with the server's own code.
  expect(linkErrorCode(await devices.approveDesktopLink(qr))).toBe('link_already_used')
  await devices.unlinkDesktop(linked!.id)
  expect([(await devices.linkedDesktops()).data, await state()]).toEqual([[], 'out'])
})

// A code in the body wins over the status: 410 with 'link_used' stays 'link_used', and only
// without a code does 410 mean 'link_expired'.
test.each([
  ['link_expired', { status: 410, body: {} }],
  ['link_needs_phone', { status: 403, body: { code: 'link_needs_phone' } }],
  ['link_used', { status: 410, body: { code: 'link_used' } }],
  ['link_failed', { status: 400, body: { error: 'No' } }],
])('why a link fails: %s', async (code, answer) => {
  const phone = testApp()
  await signIn(phone, ADMIN)
  await phone.order('fail', { path: '/api/auth/link/preview', ...answer })
  expect(linkErrorCode(await phone.app.get(DeviceSessionService).previewDesktopLink('bv-link:1:x'))).toBe(code)
})

test('one odd field hides no phone and no computer, and null says that there is none', async () => {
  const phone = testApp()
  await signIn(phone, ADMIN)
  const devices = phone.app.get(DeviceSessionService)
  // Each field but the id is of a wrong kind. The number is read as the text '14', and 'no' counts
  // as not current, but the phone stays in the list.
  const sessions = [{ id: 'lost', os_version: 14, last_active_at: 'yesterday', is_current: 'no' }]
  await phone.order('fail', { path: '/api/auth/sessions', status: 200, body: { data: { sessions } } })
  expect((await devices.sessions()).data?.sessions).toMatchObject([{ id: 'lost', osVersion: '14', isCurrent: false }])
  await phone.order('fail', { path: '/api/auth/link/devices', status: 200, body: { data: { devices: null } } })
  expect((await devices.linkedDesktops()).data).toEqual([])
})

test('a list that can’t be read is a failure, not an empty one', async () => {
  const phone = testApp()
  await signIn(phone, ADMIN)
  // Here the key devices is absent, where the test above has null. readDesktops throws for it, and
  // the call reports that as a failure.
  await phone.order('fail', { path: '/api/auth/link/devices', status: 200, body: { data: {} } })
  expect((await phone.app.get(DeviceSessionService).linkedDesktops()).success).toBe(false)
})
