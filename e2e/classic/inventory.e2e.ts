import { drawBankSlip } from '../../backend/media/scenes.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const [ADMIN, MANAGER, ASSISTANT, SALESMAN] = ['9000000002', '9000000003', '9000000004', '9000000006'] as const
const GALLERY = '/gallery.html?phone#Inventory.older'
const PRODUCTS = '/api/inventory/products'

async function bottlesIn(standIn: StandIn): Promise<number> {
  const { shops, shelves } = await standIn.call('GET /standin/world')
  // Adds up the shelf of the first shop over all its goods: 14 and 12 bottles give 26.
  return Object.values<number>(shelves[shops[0].id]).reduce((sum, bottles) => sum + bottles, 0)
}

async function photograph(phone: Phone, testId: string) {
  // The same drawn bank slip serves for every label, so the readings that the roads expect don't
  // depend on what is in the picture.
  const buffer = Buffer.from(await drawBankSlip('45000', 900).bytes())
  await phone.get(testId).tap()
  // The chooser opens on the next tap, so the wait for it has to be in place first.
  const gallery = phone.page.waitForEvent('filechooser')
  await phone.get('pick-gallery').tap()
  await (await gallery).setFiles({ name: 'label.jpg', mimeType: 'image/jpeg', buffer })
}

async function openSize(phone: Phone, number: string) {
  await phone.signIn(number)
  await phone.open(GALLERY)
  await phone.get('inventory-open').tap()
  await phone.get('inventory-English').tap()
  await phone.get('inventory-size-750ML').tap()
  // Callers go straight on to the grid, which therefore has to be there when this returns.
  await phone.get('grid-goods').waitFor()
}

road('a shop looks through its bottles, and rows of one bottle become one', async ({ phone, standIn }) => {
  const { page } = phone
  // Taken before the merge, to compare the total with at the end.
  const before = await bottlesIn(standIn)
  const goods = phone.get('grid-goods')
  await openSize(phone, MANAGER)
  await expect(phone.get('grid-view')).toContainText('Whisky & Spirits · 750 ML')
  await phone.get('grid-search-toggle').tap()
  await phone.get('grid-search').fill('राजा')
  await expect(goods).toContainText('राजा पसंद')
  await expect(goods).not.toContainText('शाही महुआ')
  // Shows that this bottle is on the shelf, so it was the search that left it out above.
  await phone.get('grid-search').fill('शाही')
  await expect(goods).toContainText('शाही महुआ')
  await phone.get('grid-search').fill('lantern')
  await expect(goods.getByText('⧉ 3')).toBeVisible()
  await goods.getByRole('button', { name: 'Options' }).tap()
  // Three rows are shown as one; the two besides the one that stays are the duplicates.
  await expect(phone.get('product-duplicates')).toContainText('2 duplicate rows for this product')
  await phone.get('product-merge').tap()
  // The row that stays holds 14, and the duplicates bring the other 12.
  await expect(phone.get('merge-stock')).toContainText('14 → 26')
  await page.waitForTimeout(300)
  await phone.offline()
  // The first attempt fails offline and leaves the question open; the second is sent but cut. The
  // merge must still be done once.
  await phone.get('merge-yes').tap()
  await expect(phone.get('merge-yes-error')).toContainText('Check your network')
  await phone.offline(false)
  await standIn.call('POST /standin/fail', { path: '/api/inventory/product-merge', cut: true })
  await phone.get('merge-yes').tap()
  await page.getByText('Duplicates merged.').waitFor()
  await expect(goods.getByText('⧉ 3')).toHaveCount(0)
  await expect(goods).toContainText('26 in stock')
  // A merge only moves bottles between rows. Stock lost or added twice would change the total.
  expect(await bottlesIn(standIn)).toBe(before)

  await phone.get('grid-search').fill('nothing like it')
  await page.getByText('No Results Found').waitFor()
  await page.getByRole('button', { name: 'Clear search' }).tap()
  await phone.get('grid-in-stock').tap()
  await phone.get('grid-mode-grid').tap()
  await page.waitForTimeout(500)
  await goods.getByRole('button', { name: /राजा पसंद/ }).tap({ position: { x: 80, y: 60 } })
  await phone.get('inventory-actions').tap()
  await expect(phone.get('quick-prices')).toBeVisible()
  await page.waitForTimeout(300)
  // Two steps back lead from the open actions to the sizes, and a third to the kinds of drink.
  await page.goBack()
  await page.goBack()
  await phone.get('inventory-size-750ML').waitFor()
  await page.goBack()
  await phone.get('inventory-Beer').waitFor()
  // Beer opens its grid directly, without a choice of size. Bottles of one name but different
  // sizes must stay apart there.
  await phone.get('inventory-Beer').tap()
  await phone.get('grid-search-toggle').tap()
  await phone.get('grid-search').fill('growler')
  await expect(goods.getByRole('button', { name: /Coast Growler, 1500 ML/ })).toBeVisible()
  await expect(goods.getByRole('button', { name: /Coast Growler, 1750 ML/ })).toBeVisible()
})

road(
  'a price and the bottles are put right once, and a printed price is taken over',
  async ({ phone, standIn, newPhone }) => {
    const { page } = phone
    const mrp = phone.get('product-mrp')
    await openSize(phone, MANAGER)
    const fort = phone.get('grid-goods').locator('article').filter({ hasText: 'Old Fort' })
    const options = fort.getByRole('button', { name: 'Options' })
    await phone.get('grid-search-toggle').tap()
    await phone.get('grid-search').fill('old fort')
    await expect(fort).toContainText('₹590 → ₹620')
    await options.tap()
    // Being above 0 isn't enough: a number this long is refused as a price too.
    await mrp.fill('8901234567890')
    await phone.get('product-mrp-save').tap()
    await expect(phone.get('product-mrp-error')).toHaveText('Enter a valid MRP greater than 0.')
    await mrp.fill('700')
    await phone.offline()
    await phone.get('product-mrp-save').tap()
    await expect(phone.get('product-mrp-error')).toContainText('Check your network')
    // A failed save must not lose what was typed, as the next tap sends it again.
    await expect(mrp).toHaveValue('700')
    await phone.offline(false)
    await standIn.call('POST /standin/fail', { path: PRODUCTS, method: 'PUT', cut: true })
    await phone.get('product-mrp-save').tap()
    await page.getByText('MRP updated to ₹700.').waitFor()
    await photograph(phone, 'label-back')
    await page.getByText('Back photo read M.R.P. ₹620 — review below.').waitFor()
    // The price read from the photo waits for this tap before it enters the field. It isn't saved
    // afterwards, so the row still shows ₹ 700 at the end.
    await phone.get('product-mrp-use').tap()
    await expect(mrp).toHaveValue('620')
    await phone.get('label-front').tap()
    await phone.get('photo-close').waitFor()
    await page.waitForTimeout(800)
    await phone.get('photo-close').tap()
    await phone.get('product-adjust').tap()
    await phone.get('adjust-custom').tap()
    await phone.get('adjust-typed').fill('6')
    await phone.get('adjust-set').tap()
    // Read before saving. `parseInt` takes the digits at the start of the text; with 14 shown, the
    // row must say 20 in stock after adding 6.
    const bottles = Number.parseInt((await phone.get('product-bottles').textContent())!, 10)
    await phone.get('adjust-save').tap()
    await expect(fort).toContainText(`${bottles + 6} in stock`)
    await expect(fort).toContainText('₹ 700')

    const other = await newPhone()
    await openSize(other, ASSISTANT)
    await other.get('grid-search-toggle').tap()
    await other.get('grid-search').fill('old fort')
    // One row has to be left, so that the Options button below can only be that of this bottle.
    await expect(other.get('grid-goods').locator('article')).toHaveCount(1)
    await other.get('grid-goods').getByRole('button', { name: 'Options' }).tap()
    await other.get('product-mrp').fill('640')
    await other.get('product-mrp-save').tap()
    await other.page.getByText('MRP change submitted for manager approval.').waitFor()
    // An assistant's price is only a request: until it is approved, the field goes back to 700.
    await expect(other.get('product-mrp')).toHaveValue('700')

    const admin = await newPhone()
    await openSize(admin, ADMIN)
    await admin.get('inventory-actions').tap()
    await admin.get('quick-prices').tap()
    await expect(admin.page.getByText(/640/)).toBeVisible()
    // The approval on the admin's phone is what turns the request for 640 into the price.
    await admin.page.getByRole('button', { name: 'Approve' }).first().tap()
    await admin.page.getByText('Approved — MRP updated.').waitFor()
    await admin.page.goBack()
    await admin.get('grid-search-toggle').tap()
    await admin.get('grid-search').fill('old fort')
    await expect(admin.get('grid-goods')).toContainText('₹ 640')
  },
)

road('labels are photographed until none is missing; a salesman decides nothing', async ({ phone, standIn }) => {
  const { page } = phone
  await phone.signIn(MANAGER)
  await phone.open(GALLERY)
  await phone.get('inventory-photos-beer').tap()
  // The prefix also matches buttons and the counter; only the cards contain a heading.
  const cards = page.locator('[data-testid^="photos-"]').filter({ has: page.getByRole('heading') })
  await expect(phone.get('photos-count')).toHaveText('0 of 3 products photographed')
  // `evaluateAll` doesn't wait for elements, so the count above has to be seen first. The ids are
  // kept as plain text, which the loop can use while the cards change.
  const ids = await page
    .locator('[data-testid^="photos-front-"]')
    .evaluateAll((all) => all.map((one) => one.getAttribute('data-testid')!.slice('photos-front-'.length)))
  for (const id of ids) {
    for (const face of ['front', 'back']) {
      await photograph(phone, `photos-${face}-${id}`)
      // Each photo must be taken in before the next begins; three products with two faces make
      // six.
      await expect(phone.get(`photos-${face}-${id}`)).toContainText('✓')
    }
  }
  // What was read from the photo changes the product only after "Use this".
  const premium = cards.filter({ hasText: 'Photo reads as: Bluekite Premium  ·  ₹195' })
  await premium.getByRole('button', { name: 'Use this' }).tap()
  await page.getByText('Updated from photo: Bluekite Premium  ·  ₹195').waitFor()
  await phone.get('photos-done').tap()
  await phone.get('inventory-photos-beer').tap()
  await page.getByText('All products have photos').waitFor()
  await phone.get('photos-done').tap()

  // Ordered nine times, so that repeated requests for the sizes fail as well and the message comes
  // up.
  await standIn.call('POST /standin/fail', { path: `${PRODUCTS}/sizes`, times: 9 })
  await phone.signIn(SALESMAN)
  await phone.open(GALLERY)
  await phone.get('inventory-open').tap()
  await phone.get('inventory-English').tap()
  await page.getByText('The sizes could not be loaded').waitFor()
  await page.goBack()
  // Beer doesn't need the sizes, so it can still be opened.
  await phone.get('inventory-Beer').tap()
  await expect(phone.get('inventory-actions')).toHaveText('Brand Onboarding')
  await phone
    .get('grid-goods')
    .getByRole('button', { name: /Bluekite Premium/ })
    .first()
    .tap()
  // A salesman may photograph a label, but is given neither the stock tab nor the deletion.
  await expect(phone.get('product-tab-stock')).toHaveCount(0)
  await expect(phone.get('product-delete')).toHaveCount(0)
  await expect(phone.get('label-back')).toBeVisible()
})
