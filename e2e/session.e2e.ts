/*
 * Follows who is signed in on a phone, and what is left of him when that ends. The roads sign
 * somebody in, then take away the network, the session or the whole browser, and look at what the
 * next start shows. Being back at the login isn't enough: where data could stay behind, its
 * absence is checked too.
 */
import type { Page } from 'playwright'
import type { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'
const ID = '9f1b2c3d-0000-0000-0000-00000000000a'

/** The shop whose stock is shown is the one that was chosen last. */
async function chosen(phone: Phone, name: string) {
  // The label stands on this tab, so a caller may come from any place that shows the tabs.
  await phone.get('v2-tab-2').tap()
  await expect(phone.get('v2-scope-label')).toHaveText(`Balaji Wines ${name}`)
}
const isAtLogin = (page: Page) => expect(page.getByTestId('v2-bhasha-hi')).toBeVisible()

road('two people share a phone, and each finds his own shop, also without a network', async ({ phone }) => {
  await phone.signIn(MANAGER)
  await chosen(phone, 'Main Road')
  await phone.get('v2-scope-button').tap()
  await phone.page.getByRole('button', { name: 'Balaji Wines Lake View' }).tap()
  await chosen(phone, 'Lake View')
  // Without an active worker the start without a network below would have nothing to load from.
  await phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))
  await phone.offline()
  await phone.open()
  await chosen(phone, 'Lake View')
  await phone.signOut()
  await isAtLogin(phone.page)
  await phone.open()
  await isAtLogin(phone.page)

  await phone.offline(false)
  await phone.signIn(SALESMAN)
  await chosen(phone, 'Main Road')
  // The manager's choice on the same phone must not reach the salesman. The label above has
  // already settled, so this doesn't pass on a page that is still empty.
  await expect(phone.page.getByText('Lake View')).toHaveCount(0)
  await phone.signOut()
  await phone.signIn(MANAGER)
  await chosen(phone, 'Lake View')
})

road('a link opens its place once the session is known, and a role closes what isn’t its own', async ({ phone }) => {
  await phone.open(`/home?group=${ID}`)
  await isAtLogin(phone.page)
  await phone.signIn(SALESMAN)
  await expect(phone.page).toHaveURL(/\/home$/)
  // Each pair is a link and the address at which it ends, with its query. For the salesman
  // '/v2/team' falls back to '/home', while '/finance/requests' stays as it is.
  for (const [link, place] of [
    [`/chat?group=${ID}`, `/home?group=${ID}`],
    [`/sales/history?focus=${ID}`, `/home?record=${ID}`],
    ['/v2/team', '/home'],
    ['/finance/requests', '/finance/requests'],
  ] as const) {
    await phone.open(link)
    await expect(phone.page).toHaveURL(place)
  }
})

road('when the server ends a session, nothing of its user is left in any window', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  const second = await phone.newWindow()
  await second.goto('/home')
  await expect(second.getByText('Balaji Wines Lake View', { exact: true })).toBeVisible()
  // Ends it on the server only. The windows learn of it when one of them next asks.
  await standIn.call('POST /standin/sessions/end', { phone: MANAGER })
  // One notice, in the window that asks first. It stands for two seconds, so the pages themselves look out for it.
  const windows = [phone.page, second]
  // The watch starts before the call that brings the notice, and looks every 50 milliseconds. It
  // is enough that one window shows it; this fails only if neither does.
  const notice = Promise.any(
    windows.map((page) =>
      page.waitForFunction(() => document.querySelector('dialog[open]'), undefined, { polling: 50 }),
    ),
  )
  await phone.open()
  await notice
  for (const page of windows) await expect(page.getByRole('dialog')).toBeHidden()
  for (const page of windows) {
    await isAtLogin(page)
    await expect(page.getByText(/Vikram|Balaji/)).toHaveCount(0)
  }
})

road('a browser that is killed after signing in or out starts as he left it', async ({ phone }) => {
  await phone.signIn(MANAGER)
  // Follows without a pause, so the session must already be stored when signing in is done.
  await phone.killBrowser()
  await phone.open()
  await expect(phone.page.getByText('Balaji Wines Lake View', { exact: true })).toBeVisible()
  await phone.signOut()
  await isAtLogin(phone.page)
  await phone.killBrowser()
  await phone.open()
  await isAtLogin(phone.page)
})

road('who is removed while the app is closed leaves nothing of the firm on his phone', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await phone.open('/vendors')
  // Without this the last check would also pass on a phone that had never kept the name.
  await phone.remembers('Deccan Beverages')
  await phone.killBrowser()
  // The browser is down at this moment, so the app can find out only at its next start.
  await standIn.call('POST /standin/sessions/end', { phone: MANAGER })
  await phone.open()
  await isAtLogin(phone.page)
  await phone.remembers('Deccan Beverages', false)
})
