/*
 * Tests the state behind the login and the new account's form without drawing a screen.
 * `beforeEach` puts a fresh app and a started login into the shared `phone` and `login`; a test
 * that has to steer the phone service, or needs the default one, replaces both before it begins.
 * Time is moved by hand through `phone.clock`, and the forms are built on the same `login`, from
 * which they get the number and the registration token.
 */
import { runInAction } from 'mobx'
import { beforeEach, expect, test, vi } from 'vitest'
import { testPhone } from '#backend/testPhone.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { settle, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { FirebaseRegisterNatija } from '#data/people/account/registrationRecords.ts'
import { phoneServiceText } from '#data/people/phone-code/phoneServiceText.ts'
import { V2RajyaSuchi } from '#data/people/places/V2RajyaSuchi.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { PhoneSignIn } from '#platform/phoneSignIn/PhoneSignIn.ts'
import { testPhoneSignIn } from '#platform/phoneSignIn/testPhoneSignIn.ts'
import { serverErrorText } from './loginErrors.ts'
import { NewAccountState } from './NewAccountState.ts'
import { registrationFailure } from './registrationFailure.ts'
import { V2LoginState } from './V2LoginState.ts'

let phone: ReturnType<typeof testApp>
let login: V2LoginState

beforeEach(async () => {
  await phoneWith(testPhoneSignIn())
})

/**
 * English is set first because the tests match English texts. Without `start()` the login doesn't
 * count as shown, and `sendCode` would drop its answer.
 */
async function phoneWith(phoneSignIn: PhoneSignIn) {
  phone = testApp({ phoneSignIn: async () => phoneSignIn })
  await phone.app.get(Bhasha).change('en')
  login = new V2LoginState(phone.app)
  login.start()
}

test('the wait for another code goes on while the browser stops its timers', async () => {
  login.setPhone('9000000001')
  await login.sendCode()
  expect([login.step, login.secondsLeft]).toEqual(['otp', 60])
  // The time jumps by 30 seconds and then runs for one: 60 - 31 = 29. A countdown that took one
  // off at each tick would still say 59.
  const now = phone.clock.now().getTime()
  phone.clock.set(new Date(now + 30_000))
  await phone.clock.move(1000)
  expect(login.secondsLeft).toBe(29)
})

test('a code that the phone has read is checked, one for an older message isn’t', async () => {
  const service = testPhoneSignIn()
  await phoneWith(service)
  login.setPhone('9000000001')
  await login.sendCode()
  // The login begins to listen only after a file has loaded, so the code is read again and again
  // until it is heard.
  await vi.waitFor(() => {
    service.read({ code: '000000', verificationId: 'sms-1' })
    expect(login.code).toBe('000000')
  })
  // The error also tells that the check is over. From here on `busy` can't be what turns a code
  // away, so the next one is refused for its `verificationId` alone.
  await vi.waitFor(() => expect(login.errorText).toMatch(/Wrong code/))
  service.read({ code: '123456', verificationId: 'sms-0' })
  expect(login.code).toBe('000000')
})

test('when the answer to a sign-in is lost, its code has served, and the user hears that he needs another', async () => {
  // Takes the app's own phone service in place of the one from `beforeEach`, because the code is
  // asked from the test server below.
  phone = testApp()
  await phone.app.get(Bhasha).change('en')
  login = new V2LoginState(phone.app)
  login.start()
  login.setPhone('9000000001')
  await login.sendCode()
  login.otpBadla((await testPhone(phone.world).call('GET /standin/code?phone=9000000001')).json.code)
  // Cuts the sign-in request that follows the check of the code: the code itself is accepted, but
  // the login never learns the server's answer.
  await phone.order('fail', { path: '/api/auth/verify-firebase-token', cut: true })
  await login.otpJaancho()
  expect(login.errorText).toMatch(/No internet/)
  // While the proof still holds a token, `otpJaancho` doesn't check the code again but calls
  // `exchange` without one. A spent proof then gives the text about the expired code.
  await login.otpJaancho()
  expect(login.errorText).toMatch(/expired — ask for a new code/)
})

test('too many requests pause for five minutes and say so', async () => {
  const service = testPhoneSignIn()
  await phoneWith(service)
  vi.spyOn(console, 'error').mockReturnValue()
  service.refuse('too-many-requests')
  login.setPhone('5000000001')
  await login.sendCode()
  // The step is still the first because nothing moved it: `sendCode` doesn't look at the step, and
  // a refusal doesn't change it. The refusal starts the pause of 300 seconds and then goes on to
  // set the text as well.
  expect([login.step, login.secondsLeft, login.countdown.isPause]).toEqual(['bhasha', 300, true])
  expect(login.errorText).toMatch(/Too many attempts/)
})

test('an answer that comes after the screen has gone changes nothing', async () => {
  // Started a second time only to get the function that ends it. `sendCode` is already waiting
  // when `close()` runs, so its answer finds the screen gone.
  const close = login.start()
  login.setPhone('9000000001')
  const sending = login.sendCode()
  close()
  await sending
  expect(login.step).toBe('bhasha')
})

test('what a user reads of a failure', async () => {
  const bhasha = phone.app.get(Bhasha)
  // The space before the code is deliberate: it must be recognised all the same.
  expect(phoneServiceText(bhasha, ' session-expired')).toMatch(/expired/)
  expect(phoneServiceText(bhasha, 'internal-error')).toMatch(/Couldn't send/)
  // What the server says is in Hindi, so it is shown as it stands only to those who read Hindi; in
  // English the same failure gets a text of our own.
  const blocked = { said: 'नंबर बंद है', statusCode: 401 }
  expect(serverErrorText(bhasha, { reason: 'timeout' })).toMatch(/No internet/)
  expect(serverErrorText(bhasha, blocked)).toMatch(/try again/)
  expect(serverErrorText(bhasha, { error: 'QuotaExceededError' })).toMatch(/phone is too full/)
  await bhasha.change('hi')
  expect(serverErrorText(bhasha, blocked)).toBe('नंबर बंद है')
})

/**
 * `fields` comes last, so a given `status: undefined` really replaces the 400 and stands for a
 * request without an answer.
 */
const refused = (fields: Partial<FirebaseRegisterNatija>): FirebaseRegisterNatija => ({
  kism: 'aur',
  fieldErrors: {},
  status: 400,
  shops: [],
  ...fields,
})

/**
 * Names the wrong field only inside its text, while `fieldErrors` stays empty.
 */
const wrongOwner = new ApiResponse({
  success: false,
  body: { error: "Key: 'RegisterWithFirebaseRequest.OwnerName' failed" },
})

// Each row holds the refusal, the text expected for it and the expected `back`. In the first row
// the token's error wins over the state's. 409 and 200 share a text, but only 200 sets `back`.
test.each([
  [{ fieldErrors: { registration_token: 'x', state: 'x' } }, /OTP has expired/, true],
  [{ fieldErrors: { shop_name: 'x' } }, /Firm name/, undefined],
  [{ failure: wrongOwner }, /Your name/, undefined],
  [{ fieldErrors: { email: 'x' } }, /asking for an email/, undefined],
  [{ fieldErrors: { age: 'x' } }, /Some details are missing/, undefined],
  [{ status: 410 }, /OTP has expired/, true],
  [{ status: 401 }, /blocked/, undefined],
  [{ status: 409 }, /already registered/, undefined],
  [{ status: 200 }, /already registered/, true],
  [{ status: undefined }, /No internet/, undefined],
  [{ status: 500 }, /Account not created/, undefined],
])('an account that is refused with %j', (fields, text, back) => {
  const failure = registrationFailure(phone.app.get(Bhasha), refused(fields))
  expect([failure.text, failure.back]).toEqual([expect.stringMatching(text), back])
})

test('the form keeps to its rules: errors at their fields, a new state empties the city', async () => {
  const form = new NewAccountState(phone.app, login)
  // `filter` keeps the order of the list, not that of the two codes, so Goa has to come before
  // Karnataka there.
  const [goa, karnataka] = (await V2RajyaSuchi.lao()).filter(({ code }) => ['GA', 'KA'].includes(code))
  form.setOwnerName('Asha')
  form.setFirmName('Asha Wines')
  form.gintiBadli('5')
  for (let index = 0; index < 5; index++) form.setShopName(index, `Shop ${index}`)
  form.chooseRajya(goa!)
  form.chooseCity('North Goa')
  // The same state again must keep the city; only a different one empties it.
  form.chooseRajya(goa!)
  expect(form.city).toBe('North Goa')
  form.chooseRajya(karnataka!)
  expect(form.city).toBe('')
  // Without an item the city is typed. Its spaces are cut off before it is sent: ' Mysuru '
  // becomes 'Mysuru', also within the address.
  form.chooseCity(undefined)
  form.setTypedCity(' Mysuru ')
  form.setConsent(true)
  // `exchange` sets this in a real login. Here it is written directly, in an action because it is
  // observable state.
  runInAction(() => {
    login.registrationToken = 'proof'
  })
  const register = vi.spyOn(phone.app.get(AuthProvider), 'registerWithFirebase')
  // Index 4 is the fifth shop, so the error has to land there and `wrongField` has to point to it.
  register.mockResolvedValue(refused({ status: 422, shopListError: { galti: 'dohra', index: 4 } }))
  await form.khataBanao()
  expect(register.mock.lastCall?.[0]).toMatchObject({
    address: 'Mysuru, Karnataka',
    city: 'Mysuru',
    state: 'Karnataka',
  })
  expect([form.shops[4]?.error, form.wrongField, login.busy]).toEqual(['dohra', { field: 4 }, false])
  // Fewer shops and then more again bring back the name that was typed, but not the old error.
  form.gintiBadli('2')
  form.gintiBadli('5')
  expect([form.shops[4]?.name, form.shops[4]?.error]).toEqual(['Shop 4', undefined])
})

test('a half-filled account waits for its own number, without the consent, until the account is there', async () => {
  // The number is set before the form starts, since what was kept is found by it. `settle` gives
  // the reading time to finish.
  const begin = async (number: string) => {
    login.setPhone(number)
    const form = new NewAccountState(phone.app, login)
    form.start()
    await settle()
    return form
  }
  const [goa] = await V2RajyaSuchi.lao()
  const typed = await begin('9812345678')
  typed.setOwnerName('Asha')
  typed.setFirmName('Asha Wines')
  typed.gintiBadli('2')
  for (const index of [0, 1]) typed.setShopName(index, `Shop ${index}`)
  typed.chooseRajya(goa!)
  typed.chooseCity(undefined)
  typed.setTypedCity('Margao')
  typed.setConsent(true)
  // A second passes and pending work settles before another form looks for what was typed.
  await phone.clock.move(1000)
  await settle()

  // One digit differs, so nothing of the first number's form may appear.
  expect((await begin('9812345679')).ownerName).toBe('')
  const again = await begin('9812345678')
  // All that was typed returns except the consent, which has to be given anew.
  expect(again).toMatchObject({ ownerName: 'Asha', firmName: 'Asha Wines', city: 'Margao', rajya: goa, consent: false })
  expect(again.shops.map(({ name }) => name)).toEqual(['Shop 0', 'Shop 1'])
  again.setConsent(true)
  runInAction(() => {
    login.registrationToken = 'proof'
  })
  // 409 means that the account exists already, so the kept form has served, and the same number
  // then starts with an empty one.
  vi.spyOn(phone.app.get(AuthProvider), 'registerWithFirebase').mockResolvedValue(refused({ status: 409 }))
  await again.khataBanao()
  await settle()
  expect((await begin('9812345678')).ownerName).toBe('')
})
