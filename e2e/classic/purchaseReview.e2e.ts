import type { Phone } from '../Phone.ts'
import { expect, patient, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'
import { addPages, enterPurchase, photoOf, readPages, rowOf, scroll } from './purchaseSteps.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const PURCHASE = '/api/inventory/purchases/smart-purchase'
const SHOTS = process.env.SHOTS

/**
 * Shared by the roads of this module. The letter r in the file name keeps these pictures apart
 * from the b ones of the booking roads in the same folder.
 */
let shots = 0
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(400)
  await phone.page.screenshot({ path: `${SHOTS}/r${String(++shots).padStart(2, '0')}-${name}.png` })
}

/** A bill of two pages with its gate pass, read at once: each of its first rows has something else. */
async function openReview(phone: Phone, standIn: StandIn, language?: string) {
  // Sets the length of the reading job, so it must come before the pages are read.
  await standIn.call('POST /standin/jobs', { path: `${PURCHASE}/jobs`, seconds: 1 })
  await enterPurchase(phone, language)
  await addPages(phone, 'bill', '1', '2')
  await addPages(phone, 'gatePass', '3')
  await readPages(phone)
  await phone.get('purchase-review').waitFor()
}

const edit = async (phone: Phone, number: number) => {
  // The row itself isn't needed here: the call brings it near, since its edit button may not be
  // drawn before.
  await rowOf(phone, number)
  // Near the corner and not in the middle, where something else in the row might take the tap.
  await phone.get(`purchase-row-${number}-edit`).tap({ position: { x: 6, y: 6 } })
}

/** Of all shops together. */
async function countProducts(standIn: StandIn): Promise<number> {
  const { shelves } = await standIn.call('GET /standin/world')
  // A product that two shops have counts twice: shops with 3 and 5 products give 8. So taking one
  // over from another shop raises the sum by one, just as a new product does.
  return Object.values<object>(shelves).reduce((sum, shelf) => sum + Object.keys(shelf).length, 0)
}

const says = (phone: Phone, text: string | RegExp) => expect(phone.page.getByText(text).last()).toBeVisible()

road('a manager says which product each row is, and what came of it', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await openReview(phone, standIn)
  await expect(phone.get('purchase-progress')).toContainText('Action needed: 9 items')
  await shot(phone, 'top')
  await phone.get('filter-disputed').tap()
  await phone.get('size-1').tap()
  const clear = phone.get('purchase-clear-filters')
  // A long list draws only what is near.
  await phone.page.mouse.move(200, 500)
  // The wheel turns whatever lies under the mouse, hence the move before it.
  await phone.page.mouse.wheel(0, 3000)
  await clear.scrollIntoViewIfNeeded()
  // Lets the scrolling come to rest, so that the tap doesn't meet a moving button.
  await phone.page.waitForTimeout(200)
  await clear.tap()
  await expect(clear).toHaveCount(0)

  // "Or pick" takes one, "Change ▸" another one: that is the row.
  const second = await rowOf(phone, 2)
  await second.getByTestId('row-pick-1').tap()
  const first = await second.getByTestId('row-settled').textContent()
  await edit(phone, 2)
  await phone.get('edit-product').tap()
  await phone.get('match-0').tap()
  await shot(phone, 'match')
  await phone.get('match-confirm').tap()
  await phone.get('purchase-edit').waitFor()
  await phone.page.goBack()
  // Holds the text from the first pick; finding it again would mean that the later choice was
  // lost.
  await expect(second.getByTestId('row-settled')).not.toHaveText(first!)

  await edit(phone, 3)
  await phone.get('edit-quantity').fill('12')
  await phone.get('edit-amount').fill('6000')
  // Worked out from the two fields above: 6000 / 12 = 500.00.
  await expect(phone.get('edit-cost')).toHaveValue('500.00')
  // Twelve are billed and ten came. Stock grows by what came, and the row shows the missing two as
  // −2.
  await phone.get('edit-received').fill('10')
  await expect(phone.get('edit-to-stock')).toContainText('Will add to stock: 10 btl')
  await shot(phone, 'edit')
  await phone.get('edit-save').tap()
  const third = await rowOf(phone, 3)
  await expect(third).toContainText('10 btl−2')
  await shot(phone, 'short')

  // Wrong sums.
  const odd = await rowOf(phone, 11)
  await odd.getByTestId('row-math').tap()
  await shot(phone, 'math')
  await phone.get('math-reviewed').tap()
  await expect(odd.getByTestId('row-math')).toHaveCount(0)

  // Two rows of one product, one with a broken bottle.
  await edit(phone, 1)
  await phone.get('edit-leakage').fill('1')
  await phone.get('edit-save').tap()
  const twin = await rowOf(phone, 20)
  await twin.getByTestId('row-twin').tap()
  await shot(phone, 'merge')
  await phone.get('merge-1').tap()
  // The broken bottle was entered on row 1, so −1 here shows that merging carries it over to row
  // 20. Row 1 then offers to be restored.
  await expect(twin).toContainText('−1')
  await shot(phone, 'merged')
  await expect((await rowOf(phone, 1)).getByTestId('row-restore')).toBeVisible()

  // What bill and gate pass disagree about.
  const named = await rowOf(phone, 8)
  await named.getByTestId('flag-brand_disagreement').tap()
  await expect(named.getByTestId('row-name')).toContainText('PREMIUM')
  await shot(phone, 'promoted')
  // The flag works as a switch: the first tap took over the name with PREMIUM, the second gives
  // the old one back.
  await named.getByTestId('flag-brand_disagreement').tap()
  await expect(named.getByTestId('row-name')).not.toContainText('PREMIUM')
  await (await rowOf(phone, 9)).getByTestId('flag-variant_mismatch').tap()
  await shot(phone, 'variant')
  await phone.get('variant-same').tap()
  await says(phone, '✓ Learned')
  // The row is looked up anew for each step, as scrolling to another one may have taken it out of
  // the page.
  await (await rowOf(phone, 10)).getByTestId('flag-quantity_disputed').tap()
  await shot(phone, 'flag')
  await phone.get('flag-reviewed').tap()
  await expect((await rowOf(phone, 10)).getByLabel('Confirmed')).toBeVisible()

  await (await rowOf(phone, 21)).getByTestId('photo-required').tap()
  await shot(phone, 'photo')
  // Started before the tap, so that the chooser can't open unnoticed.
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('pick-gallery').tap()
  await (await chooser).setFiles(await photoOf('label'))
  await expect(await rowOf(phone, 21)).toContainText('Photo added')
  // Raises the context menu event, as a long press does on a touch screen.
  await (await rowOf(phone, 30)).click({ button: 'right', position: { x: 60, y: 60 } })
  await expect(phone.get('slip-title')).toContainText('Row 30')
  await shot(phone, 'source')
  await phone.get('slip-close').tap()

  await scroll(phone, 0)
  for (const order of ['parcha', 'status', 'image']) {
    await phone.get(`sort-${order}`).tap()
    await scroll(phone, 500)
    await shot(phone, order)
    // Back to the top, where the buttons for the next order are.
    await scroll(phone, 0)
  }
})

road(
  'products that the shop lacks are made once, and what was added outlives the browser',
  async ({ phone, standIn }) => {
    await phone.signIn(MANAGER)
    // Taken before anything is created, as the last check of this road counts from here.
    const before = await countProducts(standIn)
    await openReview(phone, standIn)
    for (const [row, tier, said] of [
      [5, 'matched_other_shop', 'Added to this shop'],
      [6, 'master_create_shop_product', 'Created from catalog'],
    ] as const) {
      await (await rowOf(phone, row)).getByTestId(`onboard-${tier}`).tap()
      await says(phone, said)
    }
    // Only the answer is lost, the product is made. The row must be settled all the same, without
    // another tap on create.
    await standIn.call('POST /standin/fail', { path: `${PURCHASE}/onboard-new`, cut: true })
    await (await rowOf(phone, 7)).getByTestId('onboard-fully_new').tap()
    await phone.get('brand-mrp').fill('900')
    await shot(phone, 'new-brand')
    await phone.get('brand-create').tap()
    await expect((await rowOf(phone, 7)).getByTestId('row-settled')).toContainText('Kalinga Sunset')
    await shot(phone, 'made')

    await scroll(phone, 0)
    await phone.get('purchase-orphans').tap()
    await shot(phone, 'orphans')
    for (const orphan of [41, 42]) {
      await phone.get(`orphan-add-${orphan}`).tap()
      await phone.get('map-search').fill('bluekite')
      await shot(phone, 'map')
      // Results are named by map- and eight hex digits, a pattern that leaves out the search
      // field, map-search.
      await phone.page
        .getByTestId(/^map-[0-9a-f]{8}/)
        .first()
        .tap()
      await expect(phone.get(`orphan-add-${orphan}`)).toHaveCount(0)
    }
    await phone.page.goBack()
    // More than the list can be high, so the scrolling stops at its end.
    const end = () => scroll(phone, 1e6)
    // The list grows while its last rows are drawn.
    await expect(async () => {
      await end()
      await expect(phone.get('purchase-add-missing')).toBeInViewport({ timeout: patient(300) })
    }).toPass()
    await phone.tapUntil(phone.get('purchase-add-missing'), phone.get('map-search'))
    await phone.get('map-search').fill('coral')
    await phone.page
      .getByTestId(/^map-[0-9a-f]{8}/)
      .first()
      .tap()
    await phone.get('purchase-quantity').fill('12')
    // What it costs the shop, not its MRP.
    await expect(phone.get('purchase-cost')).toHaveValue('432')
    // Replaces the proposed cost, and the added row must reckon with the new one: 12 × 85.50 =
    // 1,026.
    await phone.get('purchase-cost').fill('85.5')
    await shot(phone, 'quantity')
    await phone.get('purchase-add').tap()
    await expect(phone.get('added-0')).toContainText('12 btl × ₹85.50 = ₹1,026')
    await shot(phone, 'added')
    // Leaves time for the draft to be stored: a browser killed at once could lose the row just
    // added.
    await phone.page.waitForTimeout(1000)

    await phone.killBrowser()
    await enterPurchase(phone, 'kn')
    await phone.get('purchase-draft').tap()
    // Checks the number alone, since the words around it are now in another language.
    await expect(phone.get('purchase-orphans')).toContainText(': 1 ')
    await expect((await rowOf(phone, 7)).getByTestId('row-settled')).toContainText('Kalinga Sunset')
    await rowOf(phone, 9001)
    await expect(async () => {
      await end()
      await expect(phone.get('added-0')).toBeVisible({ timeout: patient(300) })
    }).toPass()
    await phone.get('purchase-details').tap()
    await shot(phone, 'details-kn')
    // Each once, also the one whose answer was lost.
    expect(await countProducts(standIn)).toBe(before + 3)
  },
)

road(
  'who may add no product reads so, and without a network the rows can still be settled',
  async ({ phone, standIn }) => {
    await phone.signIn(SALESMAN)
    await openReview(phone, standIn)
    // Used twice on the same row, first refused for lack of rights and then for lack of a network,
    // so the first refusal must leave the row open.
    const create = async () => {
      await (await rowOf(phone, 7)).getByTestId('onboard-fully_new').tap()
      await phone.get('brand-mrp').fill('900')
      await phone.get('brand-create').tap()
    }
    await create()
    await says(phone, 'Only a manager can add a product')
    // The refusal is no dead end: the row can still be tied to a product that exists.
    await expect((await rowOf(phone, 7)).getByTestId('row-map')).toBeVisible()
    await phone.offline()
    await create()
    await says(phone, 'No connection. Not sent — please try again.')
    await shot(phone, 'offline')
    await (await rowOf(phone, 4)).getByTestId('row-map').tap()
    await phone.get('map-search').fill('coral')
    await phone.page
      .getByTestId(/^map-[0-9a-f]{8}/)
      .first()
      .tap()
    // Still offline: searching and settling get by without the server, unlike creating a product.
    await expect((await rowOf(phone, 4)).getByTestId('row-settled')).toBeVisible()
    await (await rowOf(phone, 7)).getByTestId('row-skip').tap()
    await expect(await rowOf(phone, 7)).toContainText('Undo')
  },
)

road('a second tap skips no further row of a bill', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await openReview(phone, standIn)
  const filter = phone.get('filter-not_found')
  await filter.tap()
  await expect(filter).toContainText('4 ')
  await scroll(phone, 700)
  // The one behind it is as high.
  const skip = phone.get('row-skip').nth(1)
  // A trial does everything but the tap: it scrolls the button into view and waits until it stands
  // still. The place measured next is therefore final.
  await skip.tap({ trial: true })
  const { x, y, width, height } = (await skip.boundingBox())!
  // Taps a fixed spot and not the locator, which would look for a button again. Once the row is
  // gone, the next one moves under the same spot.
  const tapThere = () => phone.page.touchscreen.tap(x + width / 2, y + height / 2)
  await tapThere()
  // One of four is gone, so the following taps fall where another row's button now is.
  await expect(phone.get('row-skip')).toHaveCount(3)
  await tapThere()
  await phone.page.waitForTimeout(400)
  await tapThere()
  await expect(filter).toContainText('3 ')
})
