/*
 * Runs signing in, restoring, registering proofs and signing out against a simulated server, with
 * a fresh phone for each test. `phone.order` makes that server fail, delay or end sessions,
 * `phone.clock` moves time by hand, and `phone.sent` lists the requests that went out.
 * `phone.open()` gives a further app on the same phone, which serves as the next start or as a
 * second window. Many tests empty `phone.sent` just before the step they judge, so that an empty
 * list proves that nothing was asked.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { testPhone } from '#backend/testPhone.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import { verifyTwoFactor } from '#unopened/people/account/verifyTwoFactor.ts'
import { AuthProvider } from './AuthProvider.ts'
import { readDeviceLimitError, readVerifyOtpResponse } from './authRecords.ts'
import { DeviceLimitException } from './DeviceLimitException.ts'
import { LogoutService } from './LogoutService.ts'
import { userDisplayName } from './userDisplayName.ts'
import { watchRole } from './watchRole.ts'

const MANAGER = '9000000003'
let phone: ReturnType<typeof testApp>
let auth: AuthProvider

beforeEach(() => {
  phone = testApp()
  auth = phone.app.get(AuthProvider)
})

/**
 * Gives the token that proves the number, ready for `verifyFirebaseToken`.
 */
const prove = (number: string) => testPhone(phone.world).prove(number)
/**
 * The server's own list, so a test can tell a session ended there from one that was just forgotten
 * on the phone.
 */
const sessionsOnServer = () => phone.world.holds().sessions as { id: string; phone: string }[]

test('a proved number signs in, and the next start knows the user without asking the server', async () => {
  const heard = vi.fn()
  auth.onSignedIn(heard)
  const answer = await auth.verifyFirebaseToken(await prove(MANAGER))
  expect([answer?.isLogin, auth.user?.role, auth.user?.phone, auth.failure]).toEqual([
    true,
    'manager',
    MANAGER,
    undefined,
  ])
  expect(heard).toHaveBeenCalledExactlyOnceWith(auth.user, 'firebase_phone')
  expect(auth.may('manageFirm')).toBe(true)

  // Forget the requests of the sign-in, so the list shows what the restore alone sends.
  phone.sent.length = 0
  const next = phone.open().get(AuthProvider)
  await next.restoreSession()
  const { id, firstName, lastName, tenantId } = auth.user!
  expect([next.initialized, next.user, phone.sent]).toMatchObject([true, { id, firstName, lastName, tenantId }, []])
})

test('answers that sign nobody in: a new number, a second factor, a phone too many, a refusal', async () => {
  expect(await auth.verifyFirebaseToken(await prove('9111111111'))).toMatchObject({ needsRegistration: true })
  expect(await auth.verifyFirebaseToken(await prove('9000000009'))).toMatchObject({ requires2fa: true, isLogin: false })
  await expect(auth.verifyFirebaseToken(await prove('9000000008'))).rejects.toThrow(DeviceLimitException)
  // A refusal doesn't reject here: the answer is undefined and the reason stands in
  // `auth.failure`. A phone too many, above, is the case that does reject.
  expect(await auth.verifyFirebaseToken('wrong')).toBeUndefined()
  expect([auth.user, auth.failure?.said, auth.failure?.statusCode]).toEqual([
    undefined,
    'The phone number is not proved',
    401,
  ])
  // `askForCode` throws before it posts, so the list has to stay empty while the failure is still
  // told.
  phone.sent.length = 0
  await auth.sendOtp(MANAGER)
  expect([auth.failure?.isBackendSmsOff, phone.sent]).toEqual([true, []])
})

test('a login that the phone can’t store is no login', async () => {
  const proof = await prove(MANAGER)
  // Set after the proof is there, so the one rejected write falls within the sign-in.
  vi.spyOn(phone.platform.secrets, 'write').mockRejectedValueOnce(new Error('No room left'))
  expect(await auth.verifyFirebaseToken(proof)).toBeUndefined()
  expect([auth.user, auth.failure, phone.app.session.owner]).toEqual([
    undefined,
    { error: 'Error: No room left' },
    undefined,
  ])
})

test('whom another window signs out while he signs in here is on no screen', async () => {
  const other = phone.open().session
  const { write } = phone.platform.secrets
  // Wraps the real write, so the other window clears the session right after its id is stored, in
  // the middle of this sign-in.
  phone.platform.secrets.write = async (name, value) => {
    await write(name, value)
    // Not awaited: the two windows run side by side, as they would on a phone.
    if (name === 'session_id') void other.clearSession()
  }
  expect(await auth.verifyFirebaseToken(await prove(MANAGER))).toBeUndefined()
  expect([auth.user, phone.app.session.owner]).toEqual([undefined, undefined])
})

test('a phone that has no room for the session’s id only is signed in all the same', async () => {
  const { setString } = phone.platform.preferences
  // Answers false for the session's id and passes other keys on, so a single preference is refused
  // and the rest is stored as usual.
  phone.platform.preferences.setString = (key, value) => key !== 'session_id' && setString(key, value)
  await auth.verifyFirebaseToken(await prove(MANAGER))
  expect([auth.user?.phone, auth.failure]).toEqual([MANAGER, undefined])
})

test('a phone left alone for a month: a lost line keeps the session, a refusal ends it', async () => {
  await signIn(phone, MANAGER)
  // 31 days in milliseconds. The restore that follows has to go by way of the refresh path, which
  // the next order makes fail.
  await phone.clock.move(31 * 86_400_000)
  await phone.order('fail', { path: '/api/auth/refresh' })
  const offline = phone.open().get(AuthProvider)
  await offline.restoreSession()
  // The user comes from what the phone has stored, role included, as the server couldn't be asked.
  expect([offline.initialized, offline.user?.role]).toEqual([true, 'manager'])
  // Now the server does answer, and refuses. That clears the stored session, where the lost line
  // above left it alone.
  await phone.order('sessions/end', { phone: MANAGER })
  const ended = phone.open()
  await ended.get(AuthProvider).restoreSession()
  expect([ended.get(AuthProvider).initialized, ended.get(AuthProvider).user, ended.session.owner]).toEqual([
    true,
    undefined,
    undefined,
  ])
})

test('signing out ends the session on the server too, and in the other window', async () => {
  await signIn(phone, MANAGER)
  const other = phone.open().get(AuthProvider)
  await other.restoreSession()
  const logout = phone.app.get(LogoutService)
  // A step that answers with a call: it is sent before the DELETE, while the token still holds.
  logout.beforeLeaving(() => ({ method: 'GET', path: '/api/shops' }))
  // `quietly` turns this throw into undefined, which is filtered out, so the other calls still go.
  logout.beforeLeaving(() => {
    throw new Error('push is broken')
  })
  const before = sessionsOnServer().length
  await logout.logout()
  expect([auth.user, other.user, sessionsOnServer().length]).toEqual([undefined, undefined, before - 1])
  expect(phone.sent).toContain('GET /api/shops')
  // Both calls were answered, so `tell` has deleted the sealed record that `logout` wrote.
  expect(Object.keys(await phone.platform.secrets.readAll()).filter((name) => name.startsWith('left'))).toEqual([])
})

test('who signs out without a network, with a token that has run out, leaves the server with the next start', async () => {
  await signIn(phone, MANAGER)
  const before = sessionsOnServer().length
  // The phone still holds this token and doesn't know that the server will refuse it.
  await phone.order('tokens/expire', { phone: MANAGER })
  await phone.order('fail', { path: '/api/auth' })
  const leaving = phone.app.get(LogoutService).logout()
  // `logout` waits for the server or for 3000 ms on this clock, whichever comes first. Without the
  // move it could hang here.
  await phone.clock.move(3000)
  await leaving
  // The phone has let go of the user while the server still counts the session; the record in the
  // secrets is what is left to settle it.
  expect([auth.user, sessionsOnServer().length]).toEqual([undefined, before])
  const next = phone.open()
  // The old token gets a 401, so `isHeard` asks for a fresh one with the stored refresh token and
  // sends the DELETE again.
  await next.get(LogoutService).tellRest()
  expect(sessionsOnServer()).toHaveLength(before - 1)
  phone.sent.length = 0
  await next.get(LogoutService).tellRest()
  // The first round deleted the record, so a second one finds nothing to tell.
  expect(phone.sent).toEqual([])
})

test('who is back under the session that he left without a network stays signed in', async () => {
  await signIn(phone, MANAGER)
  const sessionId = phone.app.session.getSessionId()!
  // Leaves the DELETE unanswered, so the record of the leaving stays on the phone.
  await phone.order('fail', { path: '/api/auth/sessions' })
  await phone.app.get(LogoutService).logout()
  await signIn(phone, MANAGER)
  // Puts the old id back, as if the server had taken up the same session again. The stored DELETE
  // now names the session in use.
  await phone.app.session.saveSessionId(sessionId)
  phone.sent.length = 0
  await phone.app.get(LogoutService).tellRest()
  // `isHeard` finds the current session's path among the stored calls and drops the record unsent.
  // Sending it would sign the user out.
  expect(phone.sent).toEqual([])
})

test('a last call without a sign-in of its own isn’t sent in the name of whoever is signed in now', async () => {
  await signIn(phone, MANAGER)
  const calls = [{ method: 'PUT', path: '/api/auth/profile', json: { tag_line: 'Not mine' } }]
  // The name begins with `left `, so `tellRest` picks it up, and the record has no credentials and
  // no refresh token.
  await phone.platform.secrets.write('left x', JSON.stringify({ userId: 'x', calls }))
  await phone.app.get(LogoutService).tellRest()
  expect(phone.world.get(People).known(MANAGER)?.tagLine).not.toBe('Not mine')
  // A 401 without a refresh token counts as heard, so the record goes and isn't tried at each
  // start.
  expect(Object.keys(await phone.platform.secrets.readAll())).not.toContain('left x')
})

test('signing out waits three seconds for a slow server', async () => {
  await signIn(phone, MANAGER)
  await phone.order('delay', { path: '/api/auth/sessions', ms: 60_000 })
  const notice = vi.fn()
  phone.app.session.onExpired(notice)
  const done = vi.fn()
  const leaving = phone.app.get(LogoutService).logout().then(done)
  await phone.clock.move(2999)
  // One millisecond short of the limit: the user is already gone, because the session is cleared
  // before the wait, but `logout` hasn't ended.
  expect([auth.user, done.mock.calls.length]).toEqual([undefined, 0])
  await phone.clock.move(1)
  await leaving
  // Lets the delayed answer come in after the user has left; it must not raise the notice of an
  // expired session.
  await phone.clock.move(60_000)
  expect(notice).not.toHaveBeenCalled()
})

test('who was given another role has its rights soon after the start, and after the first refusal', async () => {
  await signIn(phone, MANAGER)
  // The server's own record of the user, so setting the role here changes it behind the phone's
  // back.
  const me = phone.world.get(People).known(MANAGER)
  me.role = 'salesman'
  await watchRole(phone.app)
  expect([auth.may('seeBanks'), phone.app.session.getUserRole()]).toEqual([false, 'salesman'])

  me.role = 'executive'
  // The answer itself doesn't matter; being refused is what makes the app look up the role again.
  await phone.app.get(ApiClient).get('/api/admin/users')
  // The new role may arrive after `get` has answered, hence the waiting.
  await vi.waitFor(() => expect(auth.user?.role).toBe('executive'))
})

test('records of signing in', () => {
  const read = (json: object) => readVerifyOtpResponse(new JsonFields(json))
  const user = { id: 'u', role: 'owner' }
  // The tenant's id comes as the number 7 and is kept as the text '7', on the user.
  expect(read({ token: 't', user, tenant: { id: 7, name: 'Sri' } }).user).toMatchObject({
    tenantId: '7',
    tenantName: 'Sri',
  })
  // A token without a user is no login, and the text 'true' isn't taken for the flag `true`.
  expect([read({ token: 't' }).isLogin, read({ requires_2fa: 'true' }).requires2fa]).toEqual([false, false])
  // There is no month 13: a date that can't be read makes the whole record fail, and the error
  // names the field.
  expect(() => read({ user: { ...user, created_at: '2026-13-01' } })).toThrow('created_at')
  const limit = (json: object) => readDeviceLimitError(new JsonFields(json))
  expect(limit({})).toMatchObject({ error: 'device_limit_reached', activeDevices: [], maxDevices: 2 })
  expect(limit({ active_devices: [{ id: 'a' }], max_devices: 3.0 })).toMatchObject({
    activeDevices: [{ id: 'a' }],
    maxDevices: 3,
  })
  const name = (firstName: string, lastName: string) => userDisplayName({ firstName, lastName, username: 'asha' })
  // Blank names fall back to the username, a last name that differs just in case isn't repeated,
  // and spaces at the edges are trimmed.
  expect([name(' ', ''), name('Asha', 'ASHA'), name('Asha', ' Rao')]).toEqual(['asha', 'Asha', 'Asha Rao'])
})

test('the proof for a new account lives a quarter of an hour, for its own number and until somebody signs in', async () => {
  const store = phone.app.get(RegistrationTokenStore)
  // Kept with country code and spaces, yet found below by the bare ten digits.
  store.keep('+91 98123 45678', 'proof')
  await phone.clock.move(899_000)
  expect([store.tokenOf('9812345678'), store.tokenOf('9812345679')]).toEqual(['proof', undefined])
  // 899 and 1 make 900 seconds: at exactly a quarter of an hour the proof is already gone.
  await phone.clock.move(1000)
  expect(store.tokenOf('9812345678')).toBeUndefined()
  store.keep('9812345678', 'proof')
  await auth.verifyFirebaseToken(await prove(MANAGER))
  expect(store.tokenOf('9812345678')).toBeUndefined()
})

test('a second factor signs in; a wrong code and a phone too many are told in the server’s words', async () => {
  const ask = async () => (await auth.verifyFirebaseToken(await prove('9000000009')))!.pendingToken!
  // The same pending token serves the three tries that follow: a wrong code and a 409 don't use it
  // up.
  const pending = await ask()
  expect(await verifyTwoFactor(phone.app, '000000', pending)).toBeUndefined()
  expect([auth.failure?.said, auth.user]).toEqual(['Invalid two-factor code', undefined])
  await phone.order('fail', { path: '/api/auth/verify-2fa', status: 409, body: { message: 'Too many phones' } })
  expect(await verifyTwoFactor(phone.app, '000000', pending)).toBeUndefined()
  expect(auth.failure?.said).toBe('Too many phones')
  const { code } = (await testPhone(phone.world).call('GET /standin/code?phone=9000000009&recovery=1')).json
  expect(code).toMatch(/^[a-z0-9]{5}-[a-z0-9]{5}$/)
  await verifyTwoFactor(phone.app, code, pending)
  expect(auth.user?.phone).toBe('9000000009')
  // A new pending token, but the recovery code has been used once and isn't taken again.
  expect(await verifyTwoFactor(phone.app, code, await ask())).toBeUndefined()
})

test('whom a phone too many keeps out gets in with the same code, in place of the phone that he chooses', async () => {
  // The steps of `prove` are done by hand here, because the code itself is needed again for
  // `forceLoginOtp`.
  const { call } = testPhone(phone.world)
  const { verification_id } = (await call('POST /standin/phone/send', { phone: '+919000000008' })).json
  const { code } = (await call('GET /standin/code?phone=9000000008')).json
  const proof = (await call('POST /standin/phone/check', { verification_id, code })).json.id_token
  await expect(auth.verifyFirebaseToken(proof)).rejects.toThrow(DeviceLimitException)
  const own = () => sessionsOnServer().filter((session) => session.phone === '9000000008')
  const [first, second] = own()
  await auth.forceLoginOtp('+919000000008', code, undefined, second!.id)
  expect(auth.user?.phone).toBe('9000000008')
  // The chosen second session has made room for this phone's new one, and the first is untouched.
  expect(own().map(({ id }) => id)).toEqual([first!.id, phone.app.session.getSessionId()])
  // The code has done its work and doesn't sign in a second time.
  expect(await auth.forceLoginOtp('+919000000008', code, undefined, first!.id)).toBeUndefined()
})
