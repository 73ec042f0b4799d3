import type { Phone } from './Phone.ts'
import { photoOf } from './purchaseSteps.ts'
import { expect, road } from './road.ts'

const [MANAGER, ASSISTANT] = ['9000000003', '9000000004'] as const
const SETUP = '/api/inventory/stocks/smart-setup'
const SHOTS = process.env.SHOTS

let shots = 0
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(500)
  await phone.page.screenshot({ path: `${SHOTS}/s${String(++shots).padStart(2, '0')}-${name}.png` })
}
const says = (phone: Phone, text: string) => expect(phone.page.getByText(text)).toBeVisible()

/** Only the gallery leads there. */
async function enter(phone: Phone, button: string, language = 'en') {
  // The query stands before the hash, so phone and language are search parameters and the hash
  // picks the gallery's section.
  await phone.open(`/gallery.html?phone&language=${language}#StockSetup.older`)
  await phone.get(button).tap()
}

async function addPages(phone: Phone, ...names: string[]) {
  await phone.get('ai-stock-add').tap()
  // The wait for the file chooser starts before the tap and is awaited after it. Awaiting it first
  // would hang, and starting it later could miss the event.
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('ai-stock-gallery').tap()
  await (await chooser).setFiles(await Promise.all(names.map(photoOf)))
}

async function readPages(phone: Phone) {
  await phone.get('ai-stock-read').tap()
  await phone.get('ai-stock-start').tap()
}

const cardOf = (phone: Phone, name: string) => phone.get('ai-stock-row').filter({ hasText: name }).first()
const rowOf = (phone: Phone, name: string) => phone.page.locator('[data-testid^="ocr-row-"]').filter({ hasText: name })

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
  // Leaving drops the three pages: once the same three are added again the count is 3/5, not 6.
  await phone.get('ai-stock-leave').tap()
  await phone.get('ai-stock-next').tap()
  await addPages(phone, 'a', 'b', 'c')
  await expect(phone.get('photo-ginti')).toHaveText('3/5 pages')

  // He leaves while the server reads.
  await standIn.call('POST /standin/jobs', { path: `${SETUP}/jobs`, seconds: 12 })
  // The job now takes 12 seconds, so that the waiting text and the reload fall within it.
  await phone.get('ai-stock-read').tap()
  await shot(phone, 'ask')
  await phone.get('ai-stock-start').tap()
  await phone.get('ai-stock-being-read').waitFor()
  await says(phone, 'Waiting to read your register…')
  await shot(phone, 'reading')
  // The reload throws away what the page held in memory, so the finished register has to come back
  // from the job.
  await phone.page.reload()
  await phone.get('gallery-stock-whisky').tap()
  await says(phone, 'Your background extraction is ready.')
  await expect(phone.get('register-jod-chetavni')).toContainText('remaining written')
  await shot(phone, 'register')
  await phone.get('ai-stock-detailed').tap()
  await phone.get('ai-stock-summary').waitFor()
  await shot(phone, 'list')

  await cardOf(phone, 'Mayurgarh Gold').getByTestId('ai-stock-edit').tap()
  await shot(phone, 'edit')
  // After the draft is restored this 0 shows as an empty field.
  await phone.get('ai-stock-edit-quantity').fill('0')
  await phone.get('ai-stock-edit-save').tap()
  await cardOf(phone, 'Red Grape').getByTestId('ai-stock-edit').tap()
  await phone.get('ai-stock-edit-name').fill('Red Grape Reserve')
  await phone.get('ai-stock-edit-save').tap()
  await cardOf(phone, 'Silver Peacock').getByTestId('ai-stock-remove').tap()
  await shot(phone, 'remove')
  await phone.get('ai-stock-remove-yes').tap()
  await phone.get('ai-stock-removed').waitFor()
  await expect(phone.get('ai-stock-sum')).toContainText('20 items')

  // Goods that the register lacks, from the catalogue.
  await phone.get('ai-stock-rows').evaluate((rows) => rows.scrollTo(0, 1e6))
  // The list has just been scrolled by 1e6 pixels, which the browser clamps to its end, so the
  // last name field is in view.
  await phone.get('ai-stock-added-name').last().fill('Golden Drum')
  await shot(phone, 'catalogue')
  await phone.get('ai-stock-added-name-list').getByRole('button').first().tap()
  await phone.get('ai-stock-added-quantity-plus').first().tap()
  // One good added to the 20 gives 21, and the same 21 after the restart shows that the draft kept
  // the removal and the addition.
  await expect(phone.get('ai-stock-sum')).toContainText('21 items')
  await shot(phone, 'added')
  // The pause leaves time for the edits to be stored before the browser dies. Nobody signs in
  // again afterwards, so the session has to survive as well.
  await phone.page.waitForTimeout(1000)
  await phone.killBrowser()

  await enter(phone, 'gallery-stock-whisky')
  await expect(phone.get('ai-stock-draft')).toContainText('Changes: 2')
  await shot(phone, 'resume')
  await phone.get('ai-stock-resume').tap()
  await says(phone, 'Restored your in-progress edits')
  await phone.get('ai-stock-detailed').tap()
  await expect(phone.get('ai-stock-sum')).toContainText('21 items')
  await expect(cardOf(phone, 'Mayurgarh Gold').getByTestId('ai-stock-qty')).toHaveValue('')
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
  expect((await standIn.call('GET /standin/world')).orphans).toHaveLength(3)
})
