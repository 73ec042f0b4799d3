/*
 * Checks that the app follows a configuration document which the server can change while the app
 * runs. The first two roads install a fake clock before signing in, post a new document and move
 * the time forward until the screen shows it: an update banner, then a maintenance notice. The
 * third posts its document before signing in and tries what an embedded page may ask of the app.
 */
import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const OWNER = '9000000001'
/**
 * A getter, so that the time limit is worked out anew at each check and not once when the module
 * is loaded.
 */
const soon = {
  get timeout() {
    return patient(3000)
  },
}
const both = (text: string) => ({ en: text, hi: text })

/** The server's document changes, and the phone asks for it when its own has grown old. */
async function tune(standIn: StandIn, phone: Phone, document: object, then: () => Promise<void>) {
  await standIn.call('POST /standin/config', document)
  // The clock may overtake an answer that is still under way; then the next one counts.
  await expect(async () => {
    // Sixteen minutes. Each failed attempt moves the clock by as much again, and the short limit
    // of the checks passed in leaves time for several attempts.
    await phone.page.clock.fastForward('16:00')
    await then()
  }).toPass()
}

road('a newer version is recommended until the user closes it', async ({ phone, standIn }) => {
  const banner = phone.get('appcfg-update-banner')
  const update = phone.get('appcfg-update-banner-update')
  await phone.page.clock.install()
  await phone.signIn(OWNER)
  const app = { recommended_version: '9.0.0', notes: both('Faster') }
  const elsewhere = { ...app, update_url: 'https://elsewhere.example/app/downloads/brevanto.apk' }
  await tune(standIn, phone, { app: elsewhere }, () => expect(banner).toContainText('Faster', soon))
  // The notes are shown, but an address on this other host gets no button to open it.
  await expect(update).toBeHidden()
  await phone.get('appcfg-update-banner-close').tap()
  await expect(banner).toBeHidden()

  await phone.open('/home')
  // The shop's name shows that the page is drawn. Without it, the hidden banner would be true of
  // an empty page too.
  await expect(phone.page.getByText('Balaji Wines Main Road').first()).toBeVisible()
  await expect(banner).toBeHidden()
  const update_url = 'https://download.brevanto.example/app/downloads/brevanto.apk'
  // Closing counted for 9.0.0 only, so 9.1.0 brings the banner back, now with a button.
  const newer = { recommended_version: '9.1.0', update_url }
  await tune(standIn, phone, { app: newer, strings: { 'sdui.update.btn': both('Get it') } }, () =>
    expect(update).toHaveText('Get it', soon),
  )
  // The route belongs to the context because the download opens in a new page, which a route on
  // the first page wouldn't cover. As plain text the answer is shown and keeps its address.
  await phone.page.context().route(update_url, (route) => route.fulfill({ body: 'The app', contentType: 'text/plain' }))
  const opened = phone.page.context().waitForEvent('page')
  await update.tap()
  await expect(await opened).toHaveURL(update_url)
})

road('work on the server covers the app, and the user goes on when it is over', async ({ phone, standIn }) => {
  const notice = phone.page.getByText('Back at six')
  await phone.page.clock.install()
  await phone.signIn(OWNER)
  const app = { maintenance_mode: true, maintenance_message: both('Back at six') }
  await tune(standIn, phone, { app }, () => expect(notice).toBeVisible(soon))
  // As the back gesture does; the browser lets a page refuse it once.
  for (let times = 0; times < 3; times++) await phone.page.keyboard.press('Escape')
  await expect(notice).toBeVisible()
  // Opening the app afresh is no way round the notice either.
  await phone.open('/home')
  await expect(notice).toBeVisible()
  await tune(standIn, phone, { app: { maintenance_mode: null } }, () => expect(notice).toBeHidden(soon))
  await expect(phone.page).toHaveURL(/home$/)
})

road("a page of the maker's works inside the app, with what the server grants it", async ({ phone, standIn }) => {
  // The token isn't among the grants, and the page's request for it must be refused below, while
  // toast and upload work.
  const bridge = ['toast', 'camera', 'upload', 'close']
  await standIn.call('POST /standin/config', { web_screens: { '/help/rates': { bridge } } })
  await phone.signIn(OWNER)
  await phone.open('/help/rates')
  const frame = phone.page.frameLocator('[data-testid=v2-web-frame]')
  const answer = frame.locator('output')
  const tap = (name: string) => frame.getByText(name, { exact: true }).tap()
  await tap('Toast')
  await expect(phone.page.getByText('Rates are from today')).toBeVisible()
  await tap('Token')
  await expect(answer).toHaveText('token refused: not_allowed')
  await tap('Upload')
  await expect(answer).toContainText('"status":200')
  await tap('A foreign page')
  // The output held the upload's answer a moment ago, so its emptiness shows that the frame has
  // moved on.
  await expect(answer).toBeEmpty()
  await tap('Close')
  await expect(phone.page).toHaveURL(/home$/)
})
