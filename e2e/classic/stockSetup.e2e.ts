import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'
import { photoOf } from './purchaseSteps.ts'

const [MANAGER, ASSISTANT] = ['9000000003', '9000000004'] as const
/**
 * Common start of two paths: roads slow the reading down at its jobs path, and break the saving at
 * its apply path, without touching the other.
 */
const SETUP = '/api/inventory/stocks/smart-setup'
const SHOTS = process.env.SHOTS

let shots = 0
/**
 * Without SHOTS in the environment this returns at once, so the roads neither wait nor write
 * files. The number goes up only when a picture is taken and runs on through the roads of this
 * module: the first is s01-any.png. The half second lets movement on the screen end.
 */
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(500)
  await phone.page.screenshot({ path: `${SHOTS}/s${String(++shots).padStart(2, '0')}-${name}.png` })
}
/**
 * The first match is enough, since the same words may stand in several places and a locator with
 * many matches would fail the check.
 */
const says = (phone: Phone, text: string) => expect(phone.page.getByText(text).first()).toBeVisible()

/** Only the gallery leads there. */
async function enter(phone: Phone, button: string, language = 'en') {
  // The texts expected below are English unless a road asks for another language, so the language
  // goes into the address and doesn't depend on the browser.
  await phone.open(`/gallery.html?phone&language=${language}#StockSetup.older`)
  await phone.get(button).tap()
}

async function addPages(phone: Phone, ...names: string[]) {
  await phone.get('ai-stock-add').tap()
  // Listening begins before the tap. The event comes with the tap, and a wait that started
  // afterwards could miss it.
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('ai-stock-gallery').tap()
  // Promise.all keeps the order of the names, so the pages go in as the caller lists them.
  await (await chooser).setFiles(await Promise.all(names.map(photoOf)))
}

async function readPages(phone: Phone) {
  // Two taps, because the first one only asks. Reading begins with the second.
  await phone.get('ai-stock-read').tap()
  await phone.get('ai-stock-start').tap()
}

/** A reload loses them no more. That they wait is said for three seconds, and a busy machine may look later. */
const pagesAreSent = (phone: Phone) =>
  expect(phone.get('ai-stock-being-read').getByRole('status')).toHaveText(
    /^(Waiting to read your register|The pages are being read)…$/,
  )

/** The bottles of the first shop, by product. */
async function shelf(standIn: StandIn): Promise<Record<string, number>> {
  // Bottles by product id. Products without an entry are absent from the record, which is how the
  // roads recognise new ones when they compare two calls.
  const { shelves, shops } = await standIn.call('GET /standin/world')
  return shelves[shops[0].id]
}

/** From the sizes to the rows of the register. */
async function readWhisky(phone: Phone, ...pages: string[]) {
  await phone.get('ai-stock-size-4').tap()
  await phone.get('ai-stock-next').tap()
  await addPages(phone, ...pages)
  // The pages are numbered from 1, so the last one has the number of pages as its id: one page
  // waits for photo-1. Reading must not start before the last picture is there.
  await phone.get(`photo-${pages.length}`).waitFor()
  await readPages(phone)
}

/**
 * The name is matched as part of the row's text, and the first row wins. The locator is resolved
 * at each use, so it finds the row again after an edit has redrawn the list.
 */
const cardOf = (phone: Phone, name: string) => phone.get('ai-stock-row').filter({ hasText: name }).first()

/** Says yes to whatever is asked, and goes through what comes after it. */
async function save(phone: Phone, button: string) {
  // Both questions have to come, in this order: a tap waits for its button, so a save that left
  // one of them out would fail here.
  await phone.get(button).tap()
  await phone.get('ai-stock-photos-yes').tap()
  await phone.get('ai-stock-overwrite-yes').tap()
}
async function endAfterSaving(phone: Phone, text: string) {
  // The result is checked first, because Skip leads on to what comes after it.
  await says(phone, text)
  await phone.page.getByRole('button', { name: 'Skip' }).tap()
}

road('a register is read, checked, and stands on the shelves once', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await enter(phone, 'gallery-stock')
  await phone.get('ai-stock-add').waitFor()
  await shot(phone, 'any')
  await phone.get('ai-stock-back').tap()
  await phone.get('gallery-stock-whisky').tap()
  await phone.get('ai-stock-size-4').waitFor()
  await shot(phone, 'sizes')
  await phone.get('ai-stock-back').tap()
  await expect(phone.get('ai-stock-pending')).toContainText('Your pending submissions (2)')
  await shot(phone, 'kinds')
  await phone.get('ai-stock-kind-English').tap()
  await phone.get('ai-stock-size-4').tap()
  await shot(phone, 'column')
  await phone.get('ai-stock-next').tap()
  await addPages(phone, 'a', 'b', 'c')
  await expect(phone.get('photo-ginti')).toHaveText('3/5 pages')
  await shot(phone, 'pages')
  await phone.get('ai-stock-back').tap()
  await shot(phone, 'discard')
  await phone.get('ai-stock-leave').tap()
  await phone.get('ai-stock-next').tap()
  await addPages(phone, 'a', 'b', 'c')
  // Three again and not six: leaving the screen has thrown the first three pages away.
  await expect(phone.get('photo-ginti')).toHaveText('3/5 pages')

  // He leaves while the server reads.
  await standIn.call('POST /standin/jobs', { path: `${SETUP}/jobs`, seconds: 12 })
  await phone.get('ai-stock-read').tap()
  await shot(phone, 'ask')
  await phone.get('ai-stock-start').tap()
  await pagesAreSent(phone)
  await shot(phone, 'reading')
  await phone.page.reload()
  // The reload has emptied the page's memory, so the finished reading must be found again from
  // what was stored.
  await phone.get('gallery-stock-whisky').tap()
  await says(phone, 'Your background extraction is ready.')
  await expect(phone.get('register-jod-chetavni')).toContainText('remaining written')
  await shot(phone, 'register')
  await phone.get('ai-stock-detailed').tap()
  await phone.get('ai-stock-summary').waitFor()
  await shot(phone, 'list')

  // The back label has another price.
  await cardOf(phone, 'Mayurgarh 750').getByTestId('ai-stock-photo-back').tap()
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('pick-gallery').tap()
  await (await chooser).setFiles([await photoOf('label')])
  await says(phone, 'MRP set from image: ₹850 (edit if needed)')
  await expect(cardOf(phone, 'Mayurgarh 750').getByTestId('ai-stock-mrp')).toHaveText('₹850')
  await cardOf(phone, 'Mayurgarh Gold').getByTestId('ai-stock-edit').tap()
  await shot(phone, 'edit')
  // Zero is a quantity like others here: the row stays in the list, and its 0 is looked for again
  // after the browser has died.
  await phone.get('ai-stock-edit-quantity').fill('0')
  await phone.get('ai-stock-edit-save').tap()
  await cardOf(phone, 'Red Grape').getByTestId('ai-stock-edit').tap()
  await phone.get('ai-stock-edit-name').fill('Red Grape Reserve')
  await phone.get('ai-stock-edit-save').tap()
  await cardOf(phone, 'Silver Peacock').getByTestId('ai-stock-remove').tap()
  await shot(phone, 'remove')
  await phone.get('ai-stock-remove-yes').tap()
  await phone.get('ai-stock-removed').waitFor()
  // One row was removed. The renamed one and the one set to zero take nothing from this check, and
  // the product added below brings the sum to 21.
  await expect(phone.get('ai-stock-sum')).toContainText('20 items')

  // Goods that the register lacks, from the catalogue.
  await phone.get('ai-stock-rows').evaluate((rows) => rows.scrollTo(0, 1e6))
  await phone.get('ai-stock-added-name').last().fill('Golden Drum')
  await shot(phone, 'catalogue')
  // Until the search has answered, the most common brands stand there.
  const found = phone.get('ai-stock-added-name-list').getByRole('button', { name: 'Golden Drum' })
  await found.first().tap()
  await phone.get('ai-stock-added-quantity-plus').first().tap()
  await expect(phone.get('ai-stock-sum')).toContainText('21 items')
  await shot(phone, 'added')
  // The page gets a second before it is killed, as the draft looked for next must have been stored
  // by then.
  await phone.page.waitForTimeout(1000)
  await phone.killBrowser()

  await enter(phone, 'gallery-stock-whisky')
  await expect(phone.get('ai-stock-draft')).toContainText('Changes: 3')
  await shot(phone, 'resume')
  await phone.get('ai-stock-resume').tap()
  await says(phone, 'Restored your in-progress edits')
  await phone.get('ai-stock-detailed').tap()
  // The sum and the zero below come from the draft: a fresh reading would have neither the added
  // product nor the changed quantity.
  await expect(phone.get('ai-stock-sum')).toContainText('21 items')
  await expect(cardOf(phone, 'Mayurgarh Gold').getByTestId('ai-stock-qty')).toHaveValue('0')
  await phone.get('ai-stock-summary').tap()
  await phone.get('ai-stock-details').waitFor()
  await shot(phone, 'details')

  // A preview changes nothing.
  await phone.get('ai-stock-hygiene').tap()
  await shot(phone, 'hygiene')
  await phone.get('hygiene-auto-link').tap()
  await phone.get('auto-link-preview').waitFor()
  await shot(phone, 'auto-link')
  await phone.get('auto-link-no').tap()
  // The preview was closed with no, so the server must still have all three products without a
  // brand. One is then linked and one deleted, which leaves the single row expected below.
  expect((await standIn.call('GET /standin/world')).orphans).toHaveLength(3)
  await phone.get('hygiene-product').filter({ hasText: 'Hill Orchard' }).getByTestId('hygiene-link').tap()
  await phone.get('hygiene-brand').first().waitFor()
  await shot(phone, 'link')
  await phone.get('hygiene-brand').first().tap()
  await says(phone, 'Linked to Hill Orchard')
  await phone.get('hygiene-product').filter({ hasText: 'Test item' }).getByTestId('hygiene-delete').tap()
  await shot(phone, 'delete')
  await phone.get('hygiene-delete-yes').tap()
  await expect(phone.get('hygiene-product')).toHaveCount(1)

  // The hygiene sheet lies over the details, so it is closed first. Waiting until each has left
  // the page keeps the second Escape from going to the first sheet.
  for (const sheet of ['ai-stock-hygiene-sheet', 'ai-stock-details']) {
    await phone.page.keyboard.press('Escape')
    await phone.get(sheet).waitFor({ state: 'detached' })
    // Nobody closes the next one in the same picture.
    await phone.page.waitForTimeout(500)
  }
  // Taken after the hygiene work and right before saving, so that the difference counts what the
  // save has brought and nothing earlier.
  const before = await shelf(standIn)
  // The connection breaks during the save. The road taps nothing again and still expects the
  // message that all is saved.
  await standIn.call('POST /standin/fail', { path: `${SETUP}/apply`, cut: true })
  await save(phone, 'ai-stock-save')
  await endAfterSaving(phone, 'All 21 products saved')
  await shot(phone, 'next')
  await phone.page.getByRole('button', { name: 'Later' }).tap()
  await phone.get('gallery-stock-whisky').waitFor()
  const after = await shelf(standIn)
  // The renamed one, two that the register has, and one added by hand.
  expect(Object.keys(after).length - Object.keys(before).length).toBe(4)
  // Exactly one new product may hold a single bottle: the one added by hand, whose plus was tapped
  // once.
  expect(Object.entries(after).filter(([id, bottles]) => before[id] === undefined && bottles === 1)).toHaveLength(1)
  await phone.get('gallery-stock-whisky').tap()
  await phone.get('ai-stock-size-4').waitFor()
  // A count of zero is true at once on a page that is still loading. The second gives a leftover
  // draft time to show itself.
  await phone.page.waitForTimeout(1000)
  await expect(phone.get('ai-stock-draft')).toHaveCount(0)
  await phone.open('/')
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-stock-khoj').fill('Red Grape Reserve')
  // The search uses the new name, so this shows that the renaming has reached the stock list
  // together with its bottles.
  await expect(phone.get('v2-stock-botlein')).toHaveText('Bottles 26')
})

road('new goods wait for a switch, and without a network nothing is lost', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await enter(phone, 'gallery-stock-whisky', 'hi')
  await readWhisky(phone, 'a')
  await phone.get('register-jod-chetavni').waitFor()
  await shot(phone, 'hi-register')
  // These steps serve the pictures alone. They go back to the register view and take the zoom
  // away, because the road continues on the same page and saves from there.
  if (SHOTS) {
    await phone.get('ai-stock-detailed').tap()
    await shot(phone, 'hi-list')
    await phone.page.evaluate(() => document.documentElement.style.setProperty('zoom', '2'))
    await phone.get('ai-stock-rows').evaluate((rows) => rows.scrollTo(0, 1e6))
    await shot(phone, 'hi-end')
    await phone.get('ai-stock-shortcuts-all').tap()
    await shot(phone, 'hi-shortcuts')
    await phone.page.keyboard.press('Escape')
    await phone.get('ai-stock-rows').evaluate((rows) => rows.scrollTo(0, 0))
    await shot(phone, 'hi-large')
    await phone.get('ai-stock-register-view').tap()
    await shot(phone, 'hi-large-register')
    await phone.page.evaluate(() => document.documentElement.style.removeProperty('zoom'))
  }
  const before = await shelf(standIn)
  await phone.offline()
  // Both questions are answered without a network. Only the sending fails, and the notice says so
  // in Hindi, the language this road was opened in.
  await save(phone, 'ocr-review-submit')
  await expect(phone.get('ai-stock-not-saved')).toContainText('नेटवर्क देखकर फिर कोशिश करें')
  await shot(phone, 'offline')
  await phone.offline(false)
  await phone.get('ai-stock-not-saved-close').tap()
  // A 504 leaves open whether the server has saved, unlike the lost network before. So the screen
  // shows its doubt, and the road sends the same thing again later.
  await standIn.call('POST /standin/fail', { path: `${SETUP}/apply`, status: 504 })
  await save(phone, 'ocr-review-submit')
  await phone.get('entry-correct').waitFor()
  await shot(phone, 'doubt')
  // The browser dies, and nobody may save something else meanwhile.
  await phone.killBrowser()
  await enter(phone, 'gallery-stock-whisky')
  await phone.get('ai-stock-resume').tap()
  await phone.page.getByText('Send again').tap()
  await says(phone, 'All 21 products saved')
  const after = await shelf(standIn)
  // The catalogue's brand; the unknown one stays out.
  expect(Object.keys(after).length - Object.keys(before).length).toBe(1)
})

road('an assistant’s stock waits for approval, and our team checks what it is sent', async ({ phone, standIn }) => {
  await phone.signIn(ASSISTANT)
  await enter(phone, 'gallery-stock-whisky')
  await readWhisky(phone, 'a')
  const before = await shelf(standIn)
  await save(phone, 'ocr-review-submit')
  await endAfterSaving(phone, 'Sent to the manager for approval')
  // The whole shelf is compared, not just its length: until approval no bottle count may move
  // either.
  expect(await shelf(standIn)).toEqual(before)
  await phone.get('gallery-stock-whisky').tap()
  await phone.get('ai-stock-back').tap()
  // One more than the two that the first road finds there: the stock that has just been sent for
  // approval.
  await expect(phone.get('ai-stock-pending')).toContainText('Your pending submissions (3)')
  await phone.get('ai-stock-back').tap()

  // Begun to be checked here, and handed to our team.
  await standIn.call('POST /standin/jobs', { path: `${SETUP}/jobs`, seconds: 9 })
  await phone.get('gallery-stock-whisky').tap()
  await readWhisky(phone, 'z')
  await pagesAreSent(phone)
  await phone.page.reload()
  await phone.get('gallery-stock-team').tap()
  await says(phone, 'Your background extraction is ready.')
  await phone.get('ocr-review-submit').tap()
  await expect(phone.get('parkhi-ginti')).toHaveText('21 rows sent')
  await shot(phone, 'sent')
  await phone.get('stock-parkhi-theek').tap()

  await phone.get('gallery-stock-team').tap()
  await phone.get('do-set-beer').tap()
  await addPages(phone, 'beer')
  await expect(phone.get('do-set-baaki')).toBeVisible()
  await shot(phone, 'sets')
  // Pages for beer alone don't suffice. The button stays shut while the other set has none.
  await expect(phone.get('ai-stock-read')).toBeDisabled()
  await phone.get('do-set-non_beer').tap()
  await addPages(phone, 'b', 'c')
  // The numbers run on through both sets: one page of beer and two others make the third.
  await phone.get('photo-3').waitFor()
  await readPages(phone)
  await phone.get('stock-jama-title').waitFor()
  await shot(phone, 'queued')
  await phone.get('stock-jama-theek').tap()
  // Opened once more, the entry shows the queued work again, so closing the notice hasn't
  // forgotten it.
  await phone.get('gallery-stock-team').tap()
  await phone.get('stock-jama-title').waitFor()
  // Polled, as the last record may reach the server's side after the screen has changed.
  await expect.poll(async () => (await standIn.call('GET /standin/world')).desk_records.length).toBe(3)
})
