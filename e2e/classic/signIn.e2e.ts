import type { Phone } from '../Phone.ts'
import { expect, patient, road } from '../road.ts'

const PAGE = '/gallery.html?phone#OlderSignIn.older'
const NEW = '9812345678'

async function askForCode(phone: Phone, number: string) {
  await phone.open(PAGE)
  await phone.passCodePause()
  await phone.open(PAGE)
  await phone.get('older-sign-in').tap()
  await phone.get('older-login-phone').fill(number)
  await phone.get('older-login-go').tap()
  await phone.get('older-login-code-0').waitFor()
  await phone.get('older-login-code-0').fill(await phone.codeFor(number.replace(/^\+91|\s/g, '')))
}

const isSignedIn = (phone: Phone, number: string) => expect(phone.get('older-user')).toContainText(number)

road('the older page signs in, with a second factor too, and the app beside it shows the home', async ({ phone }) => {
  const other = await phone.newWindow()
  await other.goto('/')
  // Behind another window a page draws seldom, and each tap takes seconds.
  await phone.page.bringToFront()
  await askForCode(phone, '+91 90000 00001')
  await isSignedIn(phone, '9000000001')
  await other.waitForURL('**/home')
  await phone.get('older-sign-out').tap()
  await askForCode(phone, '9000000009')
  // A wrong code must empty the box as well as show the error, and the sign-in stays open for the
  // switch to a recovery code.
  await phone.get('two-factor-code').fill('000000')
  await expect(phone.page.getByText('Invalid two-factor code')).toBeVisible()
  await expect(phone.get('two-factor-code')).toHaveValue('')
  await phone.get('two-factor-switch').tap()
  await phone.get('two-factor-code').fill(await phone.codeFor('9000000009&recovery=1'))
  await phone.get('two-factor-verify').tap()
  await isSignedIn(phone, '9000000009')
})

async function fillFirm(phone: Phone, name: string, shopCount: number) {
  await phone.get('fbreg-business').fill(name)
  await phone.get('fbreg-dukaan-ginti').fill(`${shopCount}`)
  // Shop fields are numbered from 1, and the count goes in before them: 3 fills fbreg-dukaan-1 to
  // fbreg-dukaan-3.
  for (let n = 1; n <= shopCount; n++) await phone.get(`fbreg-dukaan-${n}`).fill(`Shop ${n}`)
  await phone.get('fbreg-owner').fill('Asha Patil')
  await phone.get('fbreg-email').fill('asha@example.com')
}

road('a new number opens a firm, and the way in which its shop starts leads on', async ({ phone }) => {
  await askForCode(phone, NEW)
  await fillFirm(phone, 'Asha Wines', 1)
  await phone.get('fbreg-submit').tap()
  await phone.get('shop-setup-nai').tap()
  await phone.get('buy-setup').waitFor()
})

road('a new number opens a firm with three shops, once, though the answer was lost', async ({ phone, standIn }) => {
  await askForCode(phone, NEW)
  await fillFirm(phone, 'Asha Wines', 3)
  // The cut loses only the answer: the firm is still created, so sending again meets a number that
  // is already registered and the page offers the login instead.
  await standIn.call('POST /standin/fail', { path: '/api/auth/register-with-firebase', cut: true })
  await phone.get('fbreg-submit').tap()
  await phone.get('fbreg-error').waitFor()
  // The browser may have sent it twice by itself.
  if (!(await phone.get('fbreg-login').isVisible())) await phone.get('fbreg-submit').tap()
  await phone.get('fbreg-login').tap()
  await phone.get('older-login-phone').waitFor()
  const { tenants, shops } = await standIn.call('GET /standin/world')
  // Anything left in `more` would be a second firm made by the repeated request.
  const [firm, ...more] = tenants.filter((one: { name: string }) => one.name === 'Asha Wines')
  expect(more).toEqual([])
  expect(shops.filter((shop: { tenantId: string }) => shop.tenantId === firm.id)).toHaveLength(3)
})

road(
  'a greeting chosen offline waits on the older home and goes once there is a network',
  async ({ phone, standIn }) => {
    const greetingOf = async (number: string) =>
      (await standIn.call('GET /standin/world')).people.find((one: { phone: string }) => one.phone === number).tagLine
    await phone.signIn('9000000003')
    await phone.open('/gallery.html?phone#OfflineQueue.older')
    await phone.get('queue-empty').waitFor()
    await phone.get('greeting-choose').tap()
    await phone.get('taglines').waitFor()
    await phone.offline()
    await phone.get('tagline-1').tap()
    // The second choice replaces the first in the queue, so the strip counts 1 request and not 2.
    await phone.get('greeting-choose').tap()
    await phone.get('tagline-2').tap()
    await expect(phone.get('queue-strip')).toContainText('1 request pending sync')
    expect(await greetingOf('9000000003')).toBeUndefined()
    // Set before the network returns, so that the first sending fails and the retry count can be
    // seen.
    await standIn.call('POST /standin/fail', { path: '/api/auth/profile' })
    await phone.offline(false)
    await expect(phone.get('queue-strip')).toBeVisible()
    // The queue changes while it is being looked at. Each round opens the details, looks briefly,
    // and closes them with Escape even on failure, or the next round couldn't tap the strip again.
    await expect(async () => {
      await phone.get('queue-info').tap()
      try {
        await expect(phone.get('queued-tag_line')).toContainText('Retry 1/5', { timeout: patient(1000) })
      } finally {
        await phone.page.keyboard.press('Escape')
      }
    }).toPass({ timeout: patient(15_000) })
    await phone.get('queue-empty').waitFor()
    await expect(phone.get('greeting')).toHaveText((await greetingOf('9000000003')) as string)
  },
)
