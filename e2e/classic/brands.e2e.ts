import { readFile } from 'node:fs/promises'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const GALLERY = '/gallery.html?phone#Brands.older'
const ONBOARD = '/api/inventory/saas-brands/onboard'
const SHOTS = process.env.SHOTS

/**
 * One running number for both roads, so the pictures sort in the order they were taken.
 */
let shots = 0
const shot = async (phone: Phone, name: string) => {
  // Without a folder this returns at once, so an ordinary run doesn't pay for the pause before
  // each picture.
  if (!SHOTS) return
  await phone.page.waitForTimeout(600)
  await phone.page.screenshot({ path: `${SHOTS}/${String(++shots).padStart(2, '0')}-${name}.png` })
}

interface World {
  readonly shops: readonly { id: string; name: string }[]
  readonly shelves: Readonly<Record<string, Readonly<Record<string, number>>>>
  readonly stock_update_requests: readonly { notes: string; requested_qty: number; status: string }[]
}
const worldOf = (standIn: StandIn): Promise<World> => standIn.call('GET /standin/world')
/** What has come to the first shop's shelf since then, the fewest first. */
const come = async (standIn: StandIn, { shops, shelves }: World): Promise<number[]> => {
  const id = shops[0]!.id
  const now = (await worldOf(standIn)).shelves[id]!
  // A new product is kept even with no bottles, while an old one counts only if its figure has
  // changed. With 10 of one product before, and now 10, 0 and 24 of three, the result is 0 and 24.
  // The comparing function is needed because a plain sort would order numbers as text.
  return Object.entries(now)
    .map(([product, bottles]) => [product in shelves[id]!, bottles - (shelves[id]![product] ?? 0)] as const)
    .flatMap(([wasThere, more]) => (wasThere && more === 0 ? [] : more))
    .sort((a, b) => a - b)
}

/**
 * Looks inside the selection only, and takes the first size when a brand has several.
 */
const tick = (phone: Phone, brand: string) =>
  phone.get('brand-selection').getByRole('checkbox').filter({ hasText: brand }).first().tap()
/**
 * The last match is taken because an earlier message with the same words may still be on the page.
 */
const says = (phone: Phone, text: string | RegExp) => expect(phone.page.getByText(text).last()).toBeVisible()

road(
  'brands of the catalogue come into a shop once, and its figures change by approval',
  async ({ phone, newPhone, standIn }) => {
    const before = await worldOf(standIn)
    await phone.signIn(MANAGER)
    await phone.open(GALLERY)
    await phone.get('brands-onboarding').tap()
    await phone.get('category-Whisky').waitFor()
    await shot(phone, 'onboarding')
    await phone.get('category-Whisky').tap()
    await phone.get('band-4').waitFor()
    await shot(phone, 'bands')
    // Kept to compare with after the adding, when the band's text must have changed.
    const band = await phone.get('band-4').textContent()
    await phone.get('band-4').tap()
    await phone.get('selection-search').fill('royal')
    await tick(phone, 'Royal')
    const stepper = phone.page.getByRole('textbox', { name: /^Opening stock of Royal/ }).first()
    // Royal gets 24 bottles and Crown is left without a figure, which accounts for the 0 and 24
    // expected below.
    await stepper.fill('24')
    await phone.get('selection-search').fill('crown')
    await tick(phone, 'Crown')
    await shot(phone, 'selection')
    await phone.offline()
    await phone.get('selection-add').tap()
    await expect(phone.get('selection-error')).toContainText('Check your network')
    await phone.offline(false)
    // The selection has outlived the failure, so a single tap sends it again, this time with the
    // request cut.
    await standIn.call('POST /standin/fail', { path: ONBOARD, cut: true })
    await phone.get('selection-add').tap()
    await says(phone, '2 products added to shop')
    // Had the cut request been carried out twice, Royal would stand at 48.
    expect(await come(standIn, before)).toEqual([0, 24])
    await expect(phone.get('band-4')).not.toHaveText(band!)

    // A new figure waits for a manager.
    await phone.get('band-4').tap()
    const stock = phone.page.getByRole('textbox', { name: /^Stock of Old Fort/ }).first()
    await phone.page.locator('[data-testid$="-tick"]').first().tap()
    await phone.get('selection-search').fill('old fort')
    // The figure on the shelf is remembered because the field must return to it: a request for 10
    // doesn't change the stock yet.
    const shelf = Number(await stock.inputValue())
    await stock.fill('10')
    await shot(phone, 'stock')
    await phone.offline()
    await phone.get('selection-update').tap()
    await expect(phone.get('selection-trouble')).toContainText('Check your network')
    await phone.offline(false)
    // The place is measured before the tap, since the button is gone afterwards.
    const { x, y } = (await phone.get('selection-update').boundingBox())!
    await phone.get('selection-update').tap()
    // The button that adds brands takes its place: a second tap isn't meant for it.
    await expect(phone.get('selection-update')).toHaveCount(0)
    // Taps a bare point where the button was, without waiting for any element, as a hasty finger
    // would.
    await phone.page.touchscreen.tap(x + 30, y + 20)
    await says(phone, '1 request sent for approval')
    await expect(phone.get('selection-add')).toBeEnabled()
    // Neither the request nor the stray tap has put anything on the shelf.
    expect(await come(standIn, before)).toEqual([0, 24])
    await expect(stock).toHaveValue(String(shelf))
    // Requests without a note are left out, so that the one made here stands alone.
    const asked = (await worldOf(standIn)).stock_update_requests.filter(({ notes }) => notes)
    expect(asked).toMatchObject([{ requested_qty: 10, status: 'pending', notes: 'Old Fort - 750ml: set to 10' }])
    await phone.page.goBack()
    await phone.page.goBack()
    await phone.get('category-Other').tap()
    await phone.get('band-4').tap()
    await expect(phone.get('selection-counts')).toContainText('2 available')

    // What the owner has added meanwhile isn't added again, and the manager reads that in his language.
    await phone.open(GALLERY.replace('#', '&language=hi#'))
    await phone.get('brands-onboarding').tap()
    await phone.get('category-Other').tap()
    await phone.get('band-4').tap()
    // The manager ticks the brand before the owner adds it, so his selection is out of date when
    // he sends it.
    await tick(phone, 'Festival Mix')
    const owner = await newPhone()
    await owner.signIn(OWNER)
    await owner.open(GALLERY)
    await owner.get('brands-onboarding').tap()
    await owner.get('category-Other').tap()
    await owner.get('band-4').tap()
    await tick(owner, 'Festival Mix')
    await owner.get('selection-add').tap()
    await says(owner, '1 product added to shop')
    await phone.get('selection-add').tap()
    // The message says that no brand was added, and the button to add goes away with it.
    await says(phone, 'कोई ब्रांड नहीं जुड़ा')
    await shot(phone, 'hindi')
    await expect(phone.get('selection-add')).toHaveCount(0)
  },
)

road('the catalogue, a spreadsheet, an own brand and a new price', async ({ phone, newPhone, standIn }) => {
  await phone.signIn(MANAGER)
  await phone.open(GALLERY)
  const { page } = phone
  await phone.get('brands-catalogue').tap()
  await phone.get('catalogue-onboard').tap()
  // With nothing ticked the app must ask for a choice instead of sending an empty order.
  await says(phone, 'Please select at least one variant to onboard')
  await shot(phone, 'catalogue')
  await phone.get('catalogue-hide').tap()
  await phone.get('catalogue-quick').tap()
  await shot(phone, 'quick')
  await phone.get('quick-category-Wine').tap()
  await phone.get('quick-apply').tap()
  await phone.get('catalogue-filters').tap()
  await phone.get('filter-price_asc').tap()
  await phone.get('filter-price-to').fill('4000')
  await shot(phone, 'filters')
  // The three are the category Wine, the order by rising price and the upper limit of 4,000.
  await expect(phone.get('filter-active')).toHaveText('3 active')
  await phone.get('filter-apply').tap()
  const card = page.locator('article')
  await expect(card).toHaveCount(1)
  await card.getByRole('button').tap()
  await card.getByRole('checkbox').first().tap()
  await shot(phone, 'card')
  await phone.get('catalogue-onboard').tap()
  // A single tap on the card's first box has chosen the brand with both of its variants.
  await says(phone, 'You are about to onboard 1 brand with 2 variants.')
  await shot(phone, 'question')
  await phone.get('catalogue-yes').tap()
  await says(phone, 'Successfully onboarded 1 brand with 2 products')

  const before = await worldOf(standIn)
  await phone.get('brands-import').tap()
  await shot(phone, 'import')
  const download = page.waitForEvent('download')
  await phone.get('import-template').tap()
  const template = await (await download).path()
  // Gives the app its own template back as a filled-in spreadsheet, read from disk each time. The
  // wait for the file chooser starts before the tap, or its event could be missed. The type is
  // left empty, so the app has just the name and the contents to go by.
  const choose = async () => {
    const chooser = page.waitForEvent('filechooser')
    await phone.get('import-file').tap()
    await (await chooser).setFiles({ name: 'brands.xlsx', mimeType: '', buffer: await readFile(template) })
    await expect(phone.get('import-file-name')).toContainText('brands.xlsx')
  }
  await choose()
  await phone.offline()
  await phone.get('import-upload').tap()
  await expect(phone.get('import-error')).toContainText('Check your network')
  await phone.offline(false)
  await standIn.call('POST /standin/fail', { path: '/api/super-admin/brands/bulk-import', cut: true })
  // The file is still chosen after the failure and needn't be picked again.
  await phone.get('import-upload').tap()
  // With the request cut, the user is asked whether the brands are there, and his yes settles it.
  await phone.get('entry-there').tap()
  await expect(phone.get('import-results')).toContainText('The brands are in')
  // The template brings three products with 12, 24 and 48 bottles, each counted once.
  expect(await come(standIn, before)).toEqual([12, 24, 48])
  // The same brands again: only he can tell whose bottles these are.
  await choose()
  await standIn.call('POST /standin/fail', { path: '/api/super-admin/brands/bulk-import', cut: true })
  await phone.get('import-upload').tap()
  // The shelf has grown, and the app shows by how much so that he can judge whether this was his
  // own import.
  await expect(phone.get('import-error')).toContainText('+48')
  await shot(phone, 'grown')
  await phone.get('entry-there').tap()
  await expect(phone.get('import-results')).toContainText('The brands are in')
  // Still measured from before the first import, so each figure has doubled: 12 to 24, 24 to 48
  // and 48 to 96.
  expect(await come(standIn, before)).toEqual([24, 48, 96])
  // The third time nothing is cut, and the import ends in a plain success without the question.
  await choose()
  await phone.get('import-upload').tap()
  await phone.get('import-success').waitFor()
  await shot(phone, 'imported')
  await phone.get('import-done').tap()
  await phone.get('import-results').scrollIntoViewIfNeeded()
  await shot(phone, 'results')
  await page.goBack()

  await phone.get('brands-custom').tap()
  // Saved while still empty, to bring up what the form says is wanting.
  await phone.get('custom-save').tap()
  await shot(phone, 'custom-wrong')
  await phone.get('custom-name').fill('Anna Lager')
  await phone.get('custom-category').tap()
  await phone.get('custom-category-Beer').tap()
  await phone.get('custom-add').tap()
  // The loop counts from 0 and the fields from 1, so 330 ML goes into row 1 and 650 ML into row 2.
  for (const [at, size] of ['330 ML', '650 ML'].entries()) {
    await phone.get(`custom-size-${at + 1}`).tap()
    // A size taken by the first row may not be offered again in the second.
    if (at > 0) await expect(phone.get('custom-size-2-330 ML')).toHaveCount(0)
    await phone.get(`custom-size-${at + 1}-${size}`).tap()
    await phone.get(`custom-cost-${at + 1}`).fill('90')
    await phone.get(`custom-price-${at + 1}`).fill('120.5')
  }
  await shot(phone, 'custom')
  await standIn.call('POST /standin/fail', { path: '/api/inventory/brands/custom', cut: true })
  await phone.get('custom-save').tap()
  await says(phone, 'Custom brand created successfully')

  await phone.get('brands-edit').tap()
  await page.getByRole('textbox').last().fill('anna lager')
  // The brand has two sizes, so the name alone would match two buttons; the number picks the
  // smaller one.
  await page.getByRole('button').filter({ hasText: 'Anna Lager' }).filter({ hasText: /330/ }).tap()
  await phone.get('edit-sellingPrice').fill('0')
  await phone.get('edit-save').tap()
  await says(phone, 'Invalid')
  // Above what is printed on the bottle nobody may sell it.
  await phone.get('edit-sellingPrice').fill('130')
  await phone.get('edit-save').tap()
  await says(phone, 'MRP cannot be less than selling price')
  // The brand was created with a price of 120.5: 130 was above it and was refused, 115 is below it
  // and goes through.
  await phone.get('edit-sellingPrice').fill('115')
  await shot(phone, 'edit')
  await phone.get('edit-save').tap()
  await says(phone, 'Product "Anna Lager - 330ML" updated successfully')

  const salesman = await newPhone()
  await salesman.signIn(SALESMAN)
  await salesman.open(GALLERY)
  await salesman.get('brands-edit').tap()
  await salesman.page.getByRole('textbox').last().fill('desi')
  await salesman.page.getByRole('button').filter({ hasText: 'Desi' }).first().tap()
  await expect(salesman.get('edit-legacy-size')).toBeDisabled()
  await shot(salesman, 'legacy')
  // The salesman can open the product and press save; the refusal comes only then.
  await salesman.get('edit-save').tap()
  await expect(salesman.get('edit-error')).toContainText('Only a manager can change a product')
  await shot(salesman, 'refused')
})
