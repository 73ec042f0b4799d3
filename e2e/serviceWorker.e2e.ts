/*
 * Checks how the installed app starts without its server, which calls go past its worker, and how
 * it moves to a newer version. The first two roads use the phone and server of the fixtures. The
 * last two copy the built app, serve the copy themselves and edit it while a window is open, so
 * they also clean up themselves. The title of the page tells which version a window runs.
 */
import { cp, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from 'playwright'
import { serveWorld } from '../backend/server.ts'
import { APP_FOLDER } from './builtApp.ts'
import { Phone } from './Phone.ts'
import { expect, installedRoad as road } from './road.ts'

const PAGE = '/gallery.html#Phone'
/**
 * Resolves once a worker is active. The registration itself stays in the browser, as only plain
 * values can come back from there.
 */
const installed = (phone: Phone) => phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))

/** A browser without a screen shows all its windows at once. */
const hide = (page: Page) =>
  page.evaluate(() => {
    // Covers the document's own getter. As it is configurable, a second call on the same window
    // can define it again. Defining it fires nothing, so the event is sent by hand.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })

/** Into a field of its own: what the app asks for covers all others. */
const type = (page: Page, text: string) =>
  page.evaluate((text) => {
    // Found again by its id, so a later call with an empty text clears the same field and doesn't
    // add a second one.
    const field = document.querySelector<HTMLInputElement>('#typed') ?? document.createElement('input')
    Object.assign(field, { id: 'typed', value: text })
    document.body.append(field)
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }, text)

/**
 * Changes the first match only, unless the pattern is a global one. A text that isn't found leaves
 * the file as it was, without an error.
 */
const changeIn = (folder: string) => async (name: string, from: string | RegExp, to: string) => {
  const text = await readFile(join(folder, name), 'utf8')
  await writeFile(join(folder, name), text.replace(from, to))
  // The compressed copies still hold the former text, so they go. A copy that doesn't exist is no
  // error.
  for (const copy of ['br', 'gz']) await rm(join(folder, `${name}.${copy}`), { force: true })
}

road('the app opens again without its server, and never from an old answer of the API', async ({ phone, standIn }) => {
  await phone.open(PAGE)
  await installed(phone)
  // Gives the worker an answer that it could keep. Without this call the failure below would prove
  // nothing about old answers.
  await phone.page.evaluate(() => fetch('/api/app/version-check'))
  await standIn.stop()
  await phone.open('/some/page?of=it')
  await expect(phone.page).toHaveTitle('Brevanto')
  await expect(phone.page.locator('#root')).not.toBeEmpty()
  // A kept answer would resolve with its status here. Only a call that really went out fails with
  // the browser's network error.
  const asked = phone.page.evaluate(() => fetch('/api/app/version-check').then(({ status }) => status))
  await expect(asked).rejects.toThrow('Failed to fetch')
  await standIn.startAgain()
})

road('a call of the server doesn’t wait for the worker, which may be asleep', async ({ phone }) => {
  await phone.open(PAGE)
  await installed(phone)
  // The first load may have begun before there was a worker; after this one the page has it from
  // the start.
  await phone.page.reload()
  const passes = (url: string) =>
    phone.page.evaluate(async (url) => {
      // The body is read to its end, so that the timing is complete before it is looked up.
      // Entries go by their full address, hence the URL made from the short path.
      await (await fetch(url)).text()
      const [timing] = performance.getEntriesByName(new URL(url, location.href).href)
      return timing!.toJSON().workerMatchedSourceType
    }, url)
  // An empty text means that no route of the worker matched, as for the icon. 'network' means that
  // a route sent the call straight out, without starting the worker.
  expect([await passes('/icon-192.png'), await passes('/api/app/version-check?of=it')]).toEqual(['', 'network'])
})

road('a version that may no longer run lets the newer one in', async () => {
  const folder = '.cache/e2e-newer-app'
  await cp(APP_FOLDER, folder, { recursive: true })
  const change = changeIn(folder)
  const server = await serveWorld({ folder })
  const phone = await Phone.switchOn(server)
  const update = phone.page.getByRole('button', { name: 'Update now' })
  try {
    // Told to the server before the app opens, so its first check already finds the version
    // barred. With nothing newer to load there is a message but no button.
    await fetch(`${server.url}/standin/versions`, { method: 'POST', body: '{"check":{"force_update":true}}' })
    await phone.open()
    await installed(phone)
    await expect(phone.page.getByText('Update required')).toBeVisible()
    await expect(update).toBeHidden()
    await change('index.html', '<title>Brevanto', '<title>Newer Brevanto')
    // The lookahead picks the revision that stands right before index.html and leaves the others
    // alone. The edit also changes the bytes of the worker's script, which is how update() notices
    // a newer one.
    await change('serviceWorker.js', /"revision":"\w+"(?=,"url":"index.html")/, '"revision":"newer"')
    await phone.page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
    await expect(update).toBeVisible()
    const [other, third] = [await phone.newWindow(), await phone.newWindow()]
    for (const window of [other, third]) {
      await window.goto('/')
      await expect(window).toHaveTitle('Brevanto')
      await type(window, '1250')
    }
    await phone.page.bringToFront()
    await update.tap()
    await expect(phone.page).toHaveTitle('Newer Brevanto')

    // Whoever has typed something in another window finds it again when he comes back from another app.
    await hide(other)
    // Time to change over, if the window were going to. With '1250' typed it must stay, and once
    // the field is empty the same hiding lets the newer version in.
    await other.waitForTimeout(500)
    await expect(other).toHaveTitle('Brevanto')
    await type(other, '')
    await hide(other)
    await expect(other).toHaveTitle('Newer Brevanto')
    // A version that may no longer run is left at a tap all the same.
    await third.bringToFront()
    await third.getByRole('button', { name: 'Update now' }).click()
    await expect(third).toHaveTitle('Newer Brevanto')
  } finally {
    // This phone doesn't come from the fixture, so nobody else switches it off. The folder goes
    // last, when its server is closed.
    await phone.switchOff()
    await server.close()
    await rm(folder, { recursive: true })
  }
})

road('a window whose files have gone from the server with a newer app starts again with that', async () => {
  const folder = '.cache/e2e-replaced-app'
  await cp(APP_FOLDER, folder, { recursive: true })
  const server = await serveWorld({ folder })
  const phone = await Phone.switchOn(server)
  const { page } = phone
  try {
    // A phone that has kept the app has its files.
    await page.addInitScript(() => {
      // Runs before the scripts of the page, so no worker comes in that could answer for the
      // missing file.
      navigator.serviceWorker.register = () => Promise.reject(new Error('Not on this phone'))
    })
    // The screen's own file fails to load, as if it were gone, while the rest of the app still
    // runs.
    await page.route('**/assets/V2CallsScreen-*.js', (file) => file.abort())
    await phone.signIn('9000000001')
    await phone.get('v2-calls').tap()
    const retry = page.getByRole('button', { name: 'Retry' })
    await expect(retry).toBeVisible()
    const change = changeIn(folder)
    await change('index.html', '<title>Brevanto', '<title>Newer Brevanto')
    await change('index.html', 'src="/assets/', 'src="assets/')
    await retry.tap()
    await expect(page).toHaveTitle('Newer Brevanto')
  } finally {
    await phone.switchOff()
    await server.close()
    await rm(folder, { recursive: true })
  }
})
