/*
 * Drives the states behind the login pages against a test backend and a clock that moves on
 * command, without drawing a page. The helpers bring a state to the point where a code can be
 * checked. Where a check opens a further page, the test keeps the pending promise, answers through
 * `pageStack` and awaits the promise only then. `phone`, `auth` and `close` are shared by the
 * tests and set up anew before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { testPhone } from '#backend/testPhone.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { settle, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { readDeviceLimitError } from '#data/people/account/authRecords.ts'
import { FirebaseV2PhoneOtp } from '#data/people/phone-code/FirebaseV2PhoneOtp.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snacks } from '#kit/stack/snack.ts'
import { RegistrationTokenStore } from '#unopened/people/account/RegistrationTokenStore.ts'
import type { DeviceLimitInput } from '#unopened/people/device-limit/screens.ts'
import { idlestSession } from './afterProof.ts'
import { FirebaseRegistrationState } from './FirebaseRegistrationState.ts'
import { classifyOtpError, OtpVerificationState } from './OtpVerificationState.ts'
import { PreRegistrationState } from './PreRegistrationState.ts'
import { namesOf, RegistrationFormState, tenantNameOf } from './RegistrationFormState.ts'
import { SalesmanLoginState } from './SalesmanLoginState.ts'
import { TwoFactorState } from './TwoFactorState.ts'

/**
 * Has no account when a test begins, so proving it leads on to registration and not to a login.
 */
const NEW = '9812345678'
let phone: ReturnType<typeof testApp>
let auth: AuthProvider
const close = vi.fn()

// `close` and `pageStack` outlive a test. A page left open by one would be taken by `opened` in
// the next for its own.
beforeEach(() => {
  phone = testApp()
  auth = phone.app.get(AuthProvider)
  close.mockClear()
  pageStack.closeAll()
})

const ask = async (what: string, json?: object) => (await testPhone(phone.world).call(what, json)).json
/**
 * The number goes into the query as it stands, so `9000000009&recovery=1` adds a second parameter
 * and fetches a recovery code.
 */
const codeOf = async (number: string) => (await ask(`GET /standin/code?phone=${number}`)).code
const sends = () => phone.sent.filter((call) => call === 'POST /standin/phone/send').length

/**
 * Stops just before `verify`, with the right code typed. The code can be fetched only after
 * `sendCode`, because sending creates it.
 */
async function loginOf(number: string) {
  const login = new SalesmanLoginState(phone.app, close)
  login.start()
  login.setPhone(number)
  await login.sendCode()
  login.setCode(await codeOf(number))
  return login
}

/** What lies on top, once it is there. */
async function opened<Input>() {
  // The page opens some asynchronous steps after the call that wants it, so its input cannot be
  // read at once.
  await vi.waitFor(() => expect(pageStack.open.length).toBeGreaterThan(0))
  return pageStack.top!.input as Input
}

test('a code signs in; when the server fails first, the next tap does, without a second message', async () => {
  const login = await loginOf('9000000001')
  expect([login.stage, login.countdown.secondsLeft]).toEqual(['otpSent', 60])
  // The order spoils one call only, which is why the second `verify` gets through with the same
  // code.
  await phone.order('fail', { path: '/api/auth/verify-firebase-token' })
  await login.verify()
  expect([login.stage, login.error === '', auth.user]).toEqual(['otpSent', false, undefined])
  await login.verify()
  expect([auth.user?.phone, sends()]).toEqual(['9000000001', 1])
  // Exactly once: the failed check before must not have led on to another page.
  expect(close).toHaveBeenCalledExactlyOnceWith({ to: 'home' })
})

test('what a login page says, and what it leaves to the next tap', async () => {
  const login = new SalesmanLoginState(phone.app, close)
  login.start()
  // Nine digits are refused on the phone itself, so no message is asked for and `sends` stays 0.
  login.setPhone('900000000')
  await login.sendCode()
  expect([login.error, sends()]).toEqual(['Enter a valid 10-digit phone number', 0])
  login.setPhone('9000000001')
  await phone.order('fail', { path: '/standin/phone/send' })
  // Keeps the expected failure out of the test output.
  vi.spyOn(console, 'error').mockReturnValue()
  await login.sendCode()
  expect([login.stage, login.error]).toEqual(['idle', 'OTP नहीं भेज पाए, दोबारा कोशिश करें।'])
  await login.sendCode()
  // Nothing is typed yet, so the page asks for six digits instead of checking anything.
  await login.verify()
  expect(login.error).toBe('Enter the complete 6-digit OTP')
  login.setCode('000000')
  await login.verify()
  expect(login.error).toBe('Invalid OTP. Please check and try again.')
  login.changeNumber()
  // Another number clears code and error but leaves the countdown at 60, so changing the number is
  // no way around the wait.
  expect([login.stage, login.code, login.error, login.countdown.secondsLeft]).toEqual(['idle', '', '', 60])
})

test('a second factor opens its page; whoever goes back is signed in nowhere', async () => {
  const login = await loginOf('9000000009')
  // Not awaited: the promise settles only after the second page has closed, and awaiting it here
  // would hang.
  const checking = login.verify()
  await opened()
  pageStack.closeAll()
  await checking
  // Going back is no failure, so the error stays empty and the stage allows another try.
  expect([login.stage, login.error, auth.user]).toEqual(['otpSent', '', undefined])

  const again = login.verify()
  const { pendingToken } = await opened<{ pendingToken: string }>()
  const factor = new TwoFactorState(phone.app, pendingToken)
  // The `x` is dropped and six zeros remain. With fewer digits `verify` would return before asking
  // the server, and no error would appear.
  factor.type('00000x0')
  await factor.verify()
  expect([factor.code, factor.error]).toEqual(['', 'Invalid two-factor code'])
  factor.switchMode()
  // Capitals and the space are no part of a recovery code; they are dropped before the cut, so the
  // code behind them keeps its full length.
  factor.type(`AB ${await codeOf('9000000009&recovery=1')}`)
  const answer = await factor.verify()
  // `TwoFactorState` only returns the login. Closing the page with it is what lets the waiting
  // `verify` go on.
  pageStack.close(pageStack.open[0]!, answer)
  await again
  expect(auth.user?.phone).toBe('9000000009')
})

test('a number that was proved before the app died gets a code when there is a phone too many', async () => {
  // Proves the number through the service alone, as if the app had ended between the proof and the
  // login.
  const otp = new FirebaseV2PhoneOtp(phone.app)
  const { verificationId = '' } = await otp.sendCode('+919000000008')
  await otp.verify(verificationId, await codeOf('9000000008'))
  await phone.clock.move(60_000)
  const login = new SalesmanLoginState(phone.app, close)
  login.start()
  login.setPhone('9000000008')
  // The number is proved already, so this tap sends nothing and comes straight to the page about
  // too many phones.
  const checking = login.sendCode()
  const { onForceLogin } = await opened<DeviceLimitInput>()
  // `closeAll` serves as the `end` of the callback. The session is answered before it runs, so the
  // `undefined` that follows the closing comes too late to count.
  onForceLogin(pageStack.closeAll)
  await checking
  // The one message is that of the earlier proof. Only the next tap asks for a second.
  expect([login.stage, login.error, sends()]).toEqual(['idle', 'Please enter the 6-digit code first', 1])
  await login.sendCode()
  expect([login.stage, sends()]).toEqual(['otpSent', 2])
})

test('a phone too many: the chosen one is signed out, and no other', async () => {
  // Reads the backend anew at each call, so the lists before and after the login can differ.
  const sessions = () =>
    (phone.world.holds().sessions as { id: string; phone: string }[]).filter((one) => one.phone === '9000000008')
  const [kept, chosen] = sessions()
  const login = await loginOf('9000000008')
  const checking = login.verify()
  const { onLogoutDevice } = await opened<DeviceLimitInput>()
  await onLogoutDevice(chosen!.id, () => pageStack.closeAll())
  await checking
  // The chosen session is gone, the other is untouched, and the one of this phone has joined at
  // the end.
  expect(sessions().map(({ id }) => id)).toEqual([kept!.id, phone.app.session.getSessionId()])
  expect(close).toHaveBeenCalledWith({ to: 'home' })
})

test('the phone that was idle longest goes first; without times the first of the list', () => {
  // The ids are the positions in the list, so `1` means the second phone.
  const limit = (...times: (string | undefined)[]) =>
    readDeviceLimitError(
      new JsonFields({ active_sessions: times.map((at, id) => ({ id: `${id}`, last_active_at: at })) }),
    )
  // The second phone was used a day before the first. The third has no time and is left out of the
  // comparison.
  expect(idlestSession(limit('2026-03-05T10:00:00Z', '2026-03-04T10:00:00Z', undefined))).toBe('1')
  expect(idlestSession(limit(undefined, undefined))).toBe('0')
  expect(idlestSession(limit())).toBeUndefined()
})

/**
 * 900 000 ms are 15 minutes, longer than the page lets a code live, so the cut to ten can be seen.
 */
async function codePage(number: string, lives = 900_000) {
  await ask('POST /standin/phone/send', { phone: `+91${number}` })
  const expiresAt = new Date(phone.clock.now().getTime() + lives)
  const page = new OtpVerificationState(phone.app, { phone: number, sessionId: '', expiresAt }, close)
  return { page, end: page.start() }
}

test('a sent code lives ten minutes at most, also while the browser stops its timers', async () => {
  const { page } = await codePage(NEW)
  expect([page.timer.remainingSeconds, page.timer.cooldownSeconds, page.timer.state]).toEqual([600, 30, 'cooldown'])
  // The jump of 479 s and the move of 1 s make 480, and 600 less 480 leaves 120. Counting ticks
  // instead of reading the clock would miss the jump.
  phone.clock.set(new Date(phone.clock.now().getTime() + 479_000))
  await phone.clock.move(1000)
  expect([page.timer.remainingSeconds, page.timer.state]).toEqual([120, 'canResend'])
  await phone.clock.move(120_000)
  expect(page.state).toBe('expired')
  // A code that ends now has expired at once; no tick is needed.
  page.timer.start(phone.clock.now())
  expect(page.timer.state).toBe('expired')
  // This phone is an hour fast.
  const now = new Date(phone.clock.now().getTime() - 3_600_000)
  // Tells the app the server's time. By the phone's own clock the code started next would have
  // ended 50 minutes ago.
  phone.app.get(ServerClock).hear(new Headers({ Date: now.toUTCString() }))
  page.timer.start(new Date(now.getTime() + 600_000))
  // Not exactly 600, because a `Date` header carries whole seconds only.
  expect(page.timer.remainingSeconds).toBeGreaterThan(590)
})

test('a refused code goes by itself, but not what was typed since; after five the page asks for a new one', async () => {
  const { page } = await codePage(NEW)
  const wrong = async () => {
    page.type('000000')
    await page.verify()
  }
  await wrong()
  expect([page.state, page.message, page.failures]).toEqual(['error', 'Incorrect code. Please try again.', 1])
  // Five new digits stand in the field when the refused code is due to be cleared, and they must
  // survive.
  page.type('00000')
  await phone.clock.move(500)
  expect(page.code).toBe('00000')
  await phone.order('fail', { path: '/api/auth/verify-otp' })
  await wrong()
  // A failing server says nothing about the code, so the failure is not counted and the digits
  // stay.
  expect([page.failures, page.code]).toEqual([1, '000000'])
  // Four more refusals on top of the first make five.
  for (let more = 0; more < 4; more++) await wrong()
  await phone.clock.move(500)
  expect(page.code).toBe('')
  page.type('1')
  // After the fifth, typing no longer clears the message.
  expect([page.state, page.message]).toEqual(['error', 'Too many attempts. Please request a new code.'])
  await phone.clock.move(60_000)
  await page.resend()
  expect(snacks.shown?.text).toMatch(/SMS OTP is turned off/)
})

test('the server says how long to wait for another code', async () => {
  const { page } = await codePage(NEW)
  // The first wait is 30 s; before it is over no other code can be asked for.
  await phone.clock.move(30_000)
  // The mock leaves its refusal in `auth.failure` and returns undefined, since the page learns the
  // reason from there.
  vi.spyOn(auth, 'sendOtp').mockImplementation(async () => {
    auth.failure = { statusCode: 429, body: { error: 'Please wait 25 seconds' } }
    return undefined
  })
  await page.resend()
  // The 25 is taken from the server's sentence and replaces the usual 30.
  expect(page.timer.cooldownSeconds).toBe(25)
})

// The reason may stand in `error` or in `message`, in capitals or not. Without a body only the
// general sentence is left.
test.each([
  [{ statusCode: 400, body: { error: 'Invalid OTP' } }, /Incorrect/],
  [{ statusCode: 401, body: { message: 'The code has EXPIRED' } }, /expired/],
  [{ statusCode: 400, body: { error: 'rate limit' } }, /Too many/],
  [{ reason: 'offline' }, /Network/],
  [{ statusCode: 400 }, /Verification failed/],
] as const)('a code fails by %j', (failure, text) => expect(classifyOtpError(failure)).toMatch(text))

test('a firm belongs to the number that was proved for it, not to the one before', async () => {
  // Leaves the proof of another number behind, which must not end up in the firm opened below.
  const first = await loginOf('9812345670')
  await first.verify()
  expect(close).toHaveBeenLastCalledWith({ to: 'firmWithShops', phone: '9812345670' })
  const { page, end } = await codePage(NEW)
  page.type(await codeOf(NEW))
  // The page lingers after an accepted code, so the requests have to settle and the clock has to
  // move a second before this promise resolves.
  const checking = page.verify()
  await settle()
  await phone.clock.move(1000)
  await checking
  end()
  const owner = close.mock.lastCall![0]
  expect(owner).toMatchObject({ to: 'owner', phone: NEW })
  const details = new PreRegistrationState(phone.app, owner)
  expect([details.isProved, details.hasKeptProof]).toEqual([true, false])
  details.setFullName('आशा')
  details.setEmail('asha@example.com')
  const firm = await details.goOn()
  const form = new RegistrationFormState(phone.app, firm as never)
  form.change({ company: 'शर्मा वाइन', shopName: 'Main', shopAddress: 'MG Road' })
  // The server does the work but its answer is lost. `register` has to cope with that, and the
  // list of shops below shows that no second `Main` came of it.
  await phone.order('fail', { path: '/api/admin/shops', cut: true })
  expect(await form.register()).toBe(true)
  const { people, shops, tenants } = phone.world.holds() as Record<
    string,
    { phone?: string; tenantId?: string; name: string; id: string }[]
  >
  const own = people!.find((one) => one.phone === NEW)!
  expect(tenants!.find(({ id }) => id === own.tenantId)?.name).toBe('शर्मा वाइन')
  expect(shops!.filter(({ tenantId }) => tenantId === own.tenantId).map(({ name }) => name)).toEqual(['Main'])
  expect(phone.app.get(RegistrationTokenStore).tokenOf('9812345670')).toBeUndefined()
})

test('an address that is taken, and one of which nobody could say', async () => {
  const details = new PreRegistrationState(phone.app, { phone: NEW })
  details.setFullName('Asha')
  const type = async (email: string) => {
    details.setEmail(email)
    // Waits out the pause between the last keystroke and the question to the server.
    await phone.clock.move(800)
    await settle()
  }
  await type('ramesh@example.com')
  expect(details.takenError).toBe('This email is already registered')
  await phone.order('fail', { path: '/api/admin/validate/email', times: 3 })
  await type('asha@example.com')
  expect(details.takenError).toBe('Unable to verify email availability')
  details.setEmail('')
  await details.goOn()
  expect(details.emailError).toBe('Please enter your email')
  await type('meera@example.com')
  await details.goOn()
  expect(snacks.shown?.text).toMatch(/Unable|turned off/)
})

// Only Latin letters get into the name. `शर्मा वाइन` leaves none, so the ten digits of the number
// without `+91` take their place.
test.each([
  ['Shree Ganesh Wines & Beer', 'shree-ganesh-wines-beer'],
  ['शर्मा वाइन', `shop-${NEW}`],
  ['शर्मा Wines', 'wines'],
])('the tenant of %s is called %s', (company, name) => expect(tenantNameOf(company, `+91${NEW}`)).toBe(name))

test('names of one and of several words', () => {
  // A single word serves as first and last name, so neither is empty.
  expect(namesOf('Ravi')).toEqual({ firstName: 'Ravi', lastName: 'Ravi' })
  expect(namesOf(' Ravi Kumar Singh')).toEqual({ firstName: 'Ravi', lastName: 'Kumar Singh' })
})

test('a firm with three shops is opened once; the next try says that the number has an account', async () => {
  const login = await loginOf(NEW)
  await login.verify()
  const form = new FirebaseRegistrationState(phone.app, NEW)
  form.change({ business: 'Asha Wines', ownerName: 'Asha', email: 'asha@example.com' })
  form.setShopCount('3')
  // `main` repeats `Main` in spite of the small letter, and `B` is shorter than two characters.
  for (const [at, name] of ['Main', 'main', 'B'].entries()) form.setShopName(at, name)
  await form.submit()
  expect([form.errorOf('owner_name'), ...form.shops.map(({ error }) => error)]).toEqual([
    'Poora naam likhein (First Last)',
    '',
    'Yeh naam doosri dukaan ka bhi hai',
    'Kam se kam 2 akshar',
  ])
  // 21 is one above the limit, so the list is emptied and not cut to 20.
  form.setShopCount('21')
  expect([form.wrongCount, form.shops]).toEqual(['Ek saath 20 dukaanon tak', []])
  form.setShopCount('3')
  // Only the second and third names are typed again; the first is still `Main` after the refused
  // count.
  form.setShopName(1, 'North')
  form.setShopName(2, 'South')
  form.change({ ownerName: 'Asha Patil' })
  // The firm is opened, but the phone never hears of it. The first try therefore shows a plain
  // error, and the second finds the number taken.
  await phone.order('fail', { path: '/api/auth/register-with-firebase', cut: true })
  await form.submit()
  expect([form.hasAccount, form.error === '']).toEqual([false, false])
  await form.submit()
  expect([form.hasAccount, form.error]).toEqual([true, 'Yeh number/email pehle se darj hai.'])
  const firms = phone.world.holds().tenants as { name: string }[]
  // One firm in spite of two requests.
  expect(firms.filter(({ name }) => name === 'Asha Wines')).toHaveLength(1)
  await phone.clock.move(900_000)
  expect(await form.submit()).toEqual({ to: 'login' })
})
