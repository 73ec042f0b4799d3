/*
 * Takes a phone through login, the code step and the opening of an account, and checks what its
 * user sees at each turn. The roads drive the app through `phone`; where the server has to fail,
 * answer late or make room, they order that through `standIn` before the tap that is to meet it.
 * Steps that several roads share are the small functions between them. A new code can't be asked
 * for during the pause after the last one, so roads that need another call `passCodePause` first.
 */
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const OWNER = '9000000001'
const NEW = '9812345678'

/** In view: after a tap on the button nobody scrolls to learn why nothing happens. */
async function says(phone: Phone, text: string | RegExp) {
  // A string has to be the whole message, a pattern just a part of it.
  await expect(phone.get('v2-login-galti')).toHaveText(text)
  // A ratio of 1 asks for the whole message on the screen; without it a sliver would do.
  await expect(phone.get('v2-login-galti')).toBeInViewport({ ratio: 1 })
}
const next = (phone: Phone) => phone.get('v2-login-aage').tap()
const isHome = (phone: Phone) => expect(phone.page).toHaveURL(/\/home$/)

/** Without a tap on Continue: the last digit is enough. */
async function enterCode(phone: Phone, number: string) {
  // The whole code goes into the first box, as a paste would. The number serves to look up which
  // code was sent.
  await phone.get('v2-otp-0').fill(await phone.codeFor(number))
}

road('a salesman picks Hindi, pastes his number and the message, and is in', async ({ phone }) => {
  await phone.open()
  await expect(phone.page.getByText('Choose language')).toBeVisible()
  await phone.get('v2-bhasha-hi').tap()
  await expect(phone.page.getByText('भाषा चुनिए')).toBeVisible()
  await next(phone)
  // Nine digits once the hyphen is gone, so one too few.
  await phone.get('v2-login-phone').fill('90000-0000')
  await next(phone)
  await says(phone, 'पूरा 10 अंक का नंबर लिखिए')
  // Pasted with country code and blanks: the field has to keep the last ten digits, 9000000001.
  await phone.get('v2-login-phone').fill(`+91 90000 00001`)
  await expect(phone.get('v2-login-phone')).toHaveValue(OWNER)
  await next(phone)
  await phone.get('v2-otp-0').fill('000000')
  await says(phone, 'कोड ग़लत है — फिर से लिखिए')
  await expect(phone.get('v2-otp')).toHaveAttribute('data-error')
  // The typing below names no field. It reaches the boxes because the focus is back in the first
  // one.
  await expect(phone.get('v2-otp-0')).toBeFocused()
  await phone.page.keyboard.type(await phone.codeFor(OWNER))
  await isHome(phone)
  // Login must not stay behind in the history, and its address must lead somebody signed in to
  // home.
  await phone.page.goBack()
  await expect(phone.page).not.toHaveURL(/login/)
  await phone.open('/v2/login')
  await isHome(phone)
})

road('a lost line keeps the number, and a failing server costs no second message', async ({ phone, standIn }) => {
  await phone.open()
  await next(phone)
  await phone.get('v2-login-phone').fill(OWNER)
  await phone.offline()
  await next(phone)
  await says(phone, /No internet connection/)
  await expect(phone.get('v2-login-phone')).toHaveValue(OWNER)
  await phone.offline(false)
  await next(phone)
  await phone.get('v2-otp-0').waitFor()
  // Read before the failure, to be compared at the end: another code by then would mean another
  // message.
  const code = await phone.codeFor(OWNER)
  await standIn.call('POST /standin/fail', { path: '/api/auth/verify-firebase-token', status: 500 })
  await phone.get('v2-otp-0').fill(code)
  await says(phone, /try again/)
  // The code isn't typed again: one tap has to check the one already entered.
  await next(phone)
  await isHome(phone)
  expect(await phone.codeFor(OWNER)).toBe(code)
})

road('the code step outlives a page that the phone threw away; the pause outlives its window', async ({ phone }) => {
  await phone.open()
  await phone.askForCode(OWNER)
  await phone.page.reload()
  await expect(phone.get('v2-login-otp-bheja')).toHaveText(`Code sent to +91 ${OWNER}`)
  // Fits 0 to 59 seconds; `60 s` would not match.
  await expect(phone.get('v2-login-dobara-ghadi')).toHaveText(/You can resend in [1-5]?\d s/)
  // From here on the road drives the new window, which never asked for a code itself. So the pause
  // has to be kept outside the page that did.
  phone.page = await phone.newWindow()
  await phone.open()
  await next(phone)
  await expect(phone.get('v2-login-phone-pause')).toHaveText(/You can resend in [1-5]?\d s/)
  await expect(phone.get('v2-login-aage')).toBeDisabled()
  await phone.passCodePause()
  await phone.askForCode(OWNER)
  // Here the code is entered after the reload, so what the check needs must have survived too, not
  // just the screen.
  await phone.page.reload()
  await enterCode(phone, OWNER)
  await isHome(phone)
})

road('too many phones and a second factor are told; with room the same code is enough', async ({ phone, standIn }) => {
  await phone.open()
  await phone.askForCode('9000000009')
  await enterCode(phone, '9000000009')
  await says(phone, /two-step security/)
  await phone.passCodePause()
  await phone.askForCode('9000000008')
  await enterCode(phone, '9000000008')
  await says(phone, /too many phones/)
  // Makes room by ending that number's sessions. The code is neither asked for nor typed again:
  // Continue alone has to be enough.
  await standIn.call('POST /standin/sessions/end', { phone: '9000000008' })
  await next(phone)
  await isHome(phone)
})

road(
  'back goes one step, never out of a running check, and a late answer changes nothing',
  async ({ phone, standIn }) => {
    await phone.open()
    await phone.askForCode(OWNER)
    await phone.page.goBack()
    await expect(phone.get('v2-login-phone')).toHaveValue(OWNER)
    await phone.page.goBack()
    await expect(phone.get('v2-bhasha-en')).toBeVisible()
    await phone.passCodePause()
    await phone.askForCode(OWNER)
    // Ordered before the code, because the last digit starts the check. The 1.5 seconds keep it
    // running while Back is tried; a quick answer would have left the page already.
    await standIn.call('POST /standin/delay', { path: '/api/auth/verify-firebase-token', ms: 1500 })
    await enterCode(phone, OWNER)
    await expect(phone.get('v2-login-peeche')).toBeDisabled()
    // The browser's own Back can't be disabled like the button, so the page has to hold the code
    // step until the answer leads home.
    await phone.page.goBack()
    await expect(phone.get('v2-otp-0')).toBeVisible()
    await isHome(phone)
  },
)

/**
 * The number of shops comes first, as the name fields follow from it. They count from 1, so the
 * name at index 0 goes into `v2-khata-dukaan-1`.
 */
async function fillNewAccount(phone: Phone, shops: readonly string[]) {
  await phone.get('v2-khata-naam').fill('Asha Patil')
  await phone.get('v2-khata-firm').fill('Asha Wines')
  await phone.get('v2-khata-dukaan-ginti').fill(String(shops.length))
  for (const [index, name] of shops.entries()) await phone.get(`v2-khata-dukaan-${index + 1}`).fill(name)
}

/**
 * State before city, since the districts on offer are those of the state.
 */
async function chooseCity(phone: Phone) {
  await phone.get('v2-khata-rajya').tap()
  await phone.get('v2-suchi-khoj').fill('kar')
  await expect(phone.get('v2-suchi-list').getByRole('button').first()).toHaveText('Karnataka')
  await phone.get('v2-rajya-KA').tap()
  await phone.get('v2-khata-shahar').tap()
  await phone.get('v2-zila-Mysuru').tap()
}

/**
 * Asks the server's side, not the screen. The name has to be the one that `fillNewAccount` writes.
 */
const firms = async (standIn: StandIn) =>
  (await standIn.call('GET /standin/world')).tenants.filter(({ name }: { name: string }) => name === 'Asha Wines')

road('an owner opens an account with three shops, and finds the first one again', async ({ phone }) => {
  await phone.open()
  await phone.askForCode(NEW)
  await enterCode(phone, NEW)
  const create = phone.get('v2-khata-banao')
  const error = (text: string) =>
    expect(phone.page.getByRole('alert').getByText(text, { exact: true })).toBeInViewport()
  const names = 'Your name and firm name are required'
  await create.tap()
  await error(names)
  await phone.get('v2-khata-naam').fill('Asha')
  await phone.get('v2-khata-firm').fill('Asha Wines')
  // The message goes as soon as both names are there, without another tap on the button.
  await expect(phone.page.getByText(names)).toHaveCount(0)
  const count = phone.get('v2-khata-dukaan-ginti')
  // 0 and 21 lie just outside the range of 1 to 20, and each side has its own message.
  await count.fill('0')
  await error('Enter a number from 1 to 20')
  await count.fill('21')
  await error('Up to 20 shops at a time')
  // One list for three errors: `main ` is `Main` again despite case and blank, `X` is too short,
  // and the fourth name is empty.
  await fillNewAccount(phone, ['Main', 'main ', 'X', '', 'Five', 'Six', 'Seven', 'Eight'])
  await create.tap()
  await error('Another shop already has this name')
  await error('At least 2 letters')
  await error("Enter this shop's name")
  // From eight shops down to three: the empty fourth name must no longer stand in the way.
  await fillNewAccount(phone, ['Main', 'North', 'South'])
  await chooseCity(phone)
  await phone.get('v2-khata-rajya').tap()
  // Mysuru doesn't belong to the new state, so the chosen city has to be dropped with the old one.
  await phone.get('v2-rajya-GA').tap()
  await expect(phone.get('v2-khata-shahar')).toHaveText('Choose city / district')
  await phone.get('v2-khata-shahar').tap()
  await phone.get('v2-zila-anya').tap()
  await phone.get('v2-khata-shahar-khud').fill('Margao')
  await phone.remembers('Margao')
  await phone.page.reload()
  await phone.passCodePause()
  await phone.askForCode(NEW)
  await enterCode(phone, NEW)
  // The owner had to sign in anew after the reload, yet the half-filled form is back, down to the
  // typed city and the last shop.
  await expect(phone.get('v2-khata-shahar-khud')).toHaveValue('Margao')
  await expect(phone.get('v2-khata-dukaan-3')).toHaveValue('South')
  // The form is complete by now, so consent is what still holds the account back.
  await create.tap()
  await says(phone, 'Please tick the consent box to continue')
  await phone.get('v2-sahmati').check()
  await create.tap()
  await isHome(phone)
  // The second round opens the app anew, to see that the choice of shop was kept and not just
  // shown once.
  for (const time of ['at once', 'after a restart']) {
    if (time === 'after a restart') await phone.open()
    // Where only one shop can be shown, it is the chosen one.
    await phone.get('v2-tab-2').tap()
    await expect(phone.get('v2-scope-label')).toHaveText('Main')
  }
})

road(
  'when the answer to a new account is lost, its owner gets in, and the firm is there once',
  async ({ phone, standIn }) => {
    await phone.open()
    await phone.askForCode(NEW)
    await enterCode(phone, NEW)
    await fillNewAccount(phone, ['Main'])
    await chooseCity(phone)
    await phone.get('v2-sahmati').check()
    // With `cut` the server does its work and the answer gets lost. That is why the second tap
    // hears of an account that exists already.
    await standIn.call('POST /standin/fail', { path: '/api/auth/register-with-firebase', cut: true })
    await phone.get('v2-khata-banao').tap()
    await says(phone, /No internet connection/)
    await phone.get('v2-khata-banao').tap()
    await says(phone, /already registered — go back and log in/)
    await phone.get('v2-login-peeche').tap()
    await expect(phone.get('v2-login-phone')).toHaveValue(NEW)
    await phone.signInByHand(NEW)
    expect(await firms(standIn)).toHaveLength(1)
  },
)
