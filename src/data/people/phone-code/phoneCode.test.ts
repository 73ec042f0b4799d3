/*
 * Plays requests for codes, their pauses and their proofs against a phone service, a clock and
 * preferences made for tests, so a minute passes as soon as the clock is moved. `start` gives each
 * test its own set. The senders of one `App` share its `OtpRequestPolicy`, while the preferences
 * belong to the platform: a second `App` over the same platform therefore stands for a restart.
 */
import { expect, test, vi } from 'vitest'
import { App } from '#core/App.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { PhoneSignInError } from '#platform/phoneSignIn/PhoneSignIn.ts'
import { testPhoneSignIn } from '#platform/phoneSignIn/testPhoneSignIn.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { FirebaseV2PhoneOtp, V2OtpGalti } from './FirebaseV2PhoneOtp.ts'
import { MembershipPhoneOtp } from './MembershipPhoneOtp.ts'
import { OtpRequestPolicy } from './OtpRequestPolicy.ts'

const PHONE = '+919876543210'
const KEY = 'v2_otp_request_pause'

function start() {
  const phone = testPhoneSignIn()
  const given = { clock: testClock(), preferences: testPreferences(), phoneSignIn: async () => phone }
  const platform = testPlatform(given)
  const open = () => new App(platform)
  const app = open()
  return { ...given, phone, platform, open, app, otp: new FirebaseV2PhoneOtp(app), policy: app.get(OtpRequestPolicy) }
}

// After 18.001 seconds 41.999 are left, which rounds up to 42. Another 41.999 make exactly 60,
// where nothing is left and the next code may go. The membership number was held back before it
// reached the service, so `sent` has only the two requests for `PHONE`.
test('a code is followed by a minute’s pause, for everybody on this phone and after a restart', async () => {
  const { otp, app, open, clock, phone } = start()
  expect(await otp.sendCode(PHONE)).toEqual({ verificationId: 'sms-1' })
  const paused = { error: 'request-paused', pause: { seconds: 60, limited: false } }
  expect(await new MembershipPhoneOtp(app).send('+919000000001')).toEqual(paused)
  await clock.move(18_001)
  expect(open().get(OtpRequestPolicy).currentPause).toEqual({ seconds: 42, limited: false })
  await clock.move(41_999)
  expect(await otp.sendCode(PHONE)).toEqual({ verificationId: 'sms-2' })
  expect(phone.sent).toEqual([PHONE, PHONE])
})

test('too many requests pause for five minutes, which no shorter pause cuts short', async () => {
  const { otp, phone, policy, preferences, clock } = start()
  // Nothing can be stored from here on, so the pause has to hold by what the policy keeps in
  // memory.
  preferences.refuse = true
  phone.refuse('too-many-requests')
  expect(await otp.sendCode(PHONE)).toEqual({ error: 'too-many-requests' })
  policy.pauseAfterCodeSent()
  expect(policy.currentPause).toEqual({ seconds: 300, limited: true })
  await clock.move(245_000)
  // Of the 300 seconds 55 are left, so this time the 60 of a sent code are longer and replace
  // them, `limited` included.
  policy.pauseAfterCodeSent()
  expect(policy.currentPause).toEqual({ seconds: 60, limited: false })
})

test.each([
  ['longer than its kind allows', { until: 90_000, limited: false }, undefined],
  ['of the long kind', { until: 90_000, limited: true }, 90],
  ['that has passed', { until: 0, limited: true }, undefined],
  ['of wrong types', { until: '1', limited: 1 }, undefined],
  ['that is no object', 7, undefined],
])('a stored pause %s', (_what, stored, seconds) => {
  const { policy, preferences, clock } = start()
  const now = clock.now().getTime()
  // The table gives `until` in milliseconds from now: 90,000 is 90 seconds, too long for a pause
  // after a code (60) but allowed after a refusal (300). Only a number is shifted; the text '1'
  // has to stay text, to be turned down for its type.
  const until = typeof stored === 'object' && typeof stored.until === 'number' ? { until: now + stored.until } : {}
  preferences.setString(KEY, JSON.stringify(typeof stored === 'object' ? { ...stored, ...until } : stored))
  expect(policy.currentPause?.seconds).toBe(seconds)
})

test('two requests never run at once, and one without an answer ends after 75 seconds', async () => {
  const { otp, phone, clock } = start()
  const send = vi.spyOn(phone, 'sendCode').mockReturnValue(new Promise(() => {}))
  const first = otp.sendCode(PHONE)
  // The first request reserves its place only after it has prepared the service and looked for a
  // known proof. Once the service is called, the place is surely taken.
  await vi.waitUntil(() => send.mock.calls.length === 1)
  expect(await otp.sendCode(PHONE)).toEqual({ error: 'request-paused', pause: { seconds: 1, limited: false } })
  await clock.move(75_000)
  expect(await first).toEqual({ error: 'network-request-failed' })
  send.mockRestore()
  // The lost request gave its place back and left no pause, as that follows only a sent code or a
  // refusal for asking too often. So this one goes at once.
  expect(await otp.sendCode(PHONE)).toEqual({ verificationId: 'sms-1' })
})

test('a number that was just proved needs no second code, until somebody signs out', async () => {
  const { otp, phone, clock } = start()
  await otp.sendCode(PHONE)
  await expect(otp.verify('sms-1', '000000')).rejects.toEqual(new V2OtpGalti('invalid-verification-code'))
  const idToken = await otp.verify('sms-1', '123456')
  // The minute after the first code still runs, yet no pause is answered: a known proof is looked
  // for before the policy is asked.
  expect(await otp.sendCode(PHONE)).toEqual({ idToken })
  phone.refuse('user-disabled')
  expect(await otp.sendCode(PHONE)).toEqual({ error: 'user-disabled' })
  await clock.move(60_000)
  // An expired sign-in counts as nobody's, so a new code goes out where 'user-disabled' ended the
  // request.
  phone.refuse('user-token-expired')
  expect(await otp.sendCode(PHONE)).toEqual({ verificationId: 'sms-2' })
  await otp.signOut()
  await clock.move(60_000)
  expect(await otp.sendCode(PHONE)).toEqual({ verificationId: 'sms-3' })
})

test('a phone service that can’t be loaded is a lost line, one that isn’t set up says so', async () => {
  const { platform } = start()
  const refusedWith = (error: Error) =>
    new FirebaseV2PhoneOtp(new App({ ...platform, phoneSignIn: () => Promise.reject(error) })).sendCode(PHONE)
  expect(await refusedWith(new TypeError('Failed to fetch'))).toEqual({ error: 'network-request-failed' })
  expect(await refusedWith(new PhoneSignInError('not-set-up'))).toEqual({ error: 'not-set-up' })
})

test('on a slow line the phone service’s own code may take longer than a lost one is waited for', async () => {
  const { clock, phone, platform } = start()
  // 20 seconds are more than the 10 that a known proof is waited for, but within the 75 that
  // `sendCode` gives to loading, which it awaits first.
  const loading = clock.wait(20_000).then(() => phone)
  const sending = new FirebaseV2PhoneOtp(new App({ ...platform, phoneSignIn: () => loading })).sendCode(PHONE)
  await clock.move(20_000)
  expect(await sending).toEqual({ verificationId: 'sms-1' })
})
