/*
 * Tries the phone's stores on a bare page that writes one text into them and shows what each one
 * holds. The roads kill the browser, open a second window or break the database's worker, and then
 * read the page again. With two windows, one keeps the database in the file and the other in
 * memory, until the first closes and the second takes over the file with its own rows. The last
 * road checks what the log leaves out.
 */
import type { Page } from 'playwright'
import { expect, road } from './road.ts'

const PAGE = '/gallery.html#Phone'
const STORES = ['preferences', 'box', 'secret', 'file', 'database']

/**
 * The database shows its rows in one line, so the text is looked for within it and not as the
 * whole.
 */
async function write(page: Page, text: string) {
  await page.getByTestId('phone-text').fill(text)
  await page.getByTestId('phone-write').tap()
  await expect(page.getByTestId('phone-database')).toContainText(text)
}

road('what was written is there when the browser dies right after', async ({ phone }) => {
  await phone.open(PAGE)
  await write(phone.page, 'Lumbari 650')
  await phone.killBrowser()
  await phone.open(PAGE)
  // The first store, 'preferences', is left out, so this road promises nothing about it after a
  // sudden end.
  for (const store of STORES.slice(1)) await expect(phone.get(`phone-${store}`)).toHaveText('Lumbari 650')
})

road('a second window works in memory, and brings its rows to the file when the first has gone', async ({ phone }) => {
  await phone.open(PAGE)
  await write(phone.page, 'first')
  const second = await phone.newWindow()
  await second.goto(PAGE)
  await write(second, 'second')
  await expect(second.getByTestId('phone-kept')).toHaveText('memory')
  await expect(phone.get('phone-kept')).toHaveText('file')
  await expect(phone.get('phone-heard')).toHaveText('second')
  await phone.page.close()
  // The file must change hands before the next row is written; the list below then holds the rows
  // of both windows in the order of writing.
  await expect(second.getByTestId('phone-kept')).toHaveText('file')
  await write(second, 'third')
  await expect(second.getByTestId('phone-database')).toHaveText('first, second, third')
})

async function breakWorker(page: Page) {
  const worker = page.workers().find((one) => one.url().includes('databaseWorker'))!
  const isGone = worker.waitForEvent('close')
  // Thrown from a timer, the error is caught by nobody and breaks the worker. Thrown directly, it
  // would only come back to the test as a failed call.
  await worker.evaluate(() => void setTimeout(() => JSON.parse('broken')))
  // The wait for the end was set up beforehand, so callers write only when the old worker is
  // really gone.
  await isGone
}

road('a database whose worker has broken goes on with the next question, in each of two windows', async ({ phone }) => {
  await phone.open(PAGE)
  await write(phone.page, 'before')
  const second = await phone.newWindow()
  await second.goto(PAGE)
  await expect(second.getByTestId('phone-kept')).toHaveText('memory')
  await breakWorker(phone.page)
  await write(phone.page, 'after')
  await expect(phone.get('phone-database')).toHaveText('before, after')

  await breakWorker(second)
  await write(second, 'second')
  await phone.page.close()
  await expect(second.getByTestId('phone-kept')).toHaveText('file')
  await expect(second.getByTestId('phone-database')).toHaveText('before, after, second')
})

road('nobody’s number, code or password stands in the log that is shared', async ({ phone }) => {
  await phone.open(PAGE)
  await phone.get('phone-text').fill('sign-in of 9876543210: otp=482913&page=2 {"new_password":"Kamal#12"}')
  await phone.get('phone-log').tap()
  // The harmless words must appear first: on an empty field the check below would pass without
  // proving anything.
  await expect(phone.get('phone-logged')).toContainText('sign-in of')
  await expect(phone.get('phone-logged')).not.toContainText(/9876543210|482913|Kamal/)
})
