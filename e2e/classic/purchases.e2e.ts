/*
 * Drives a phone through the purchase pages and compares what the screen says with what is stored.
 * A road signs in, enters through a gallery door, fills the entry by test ids, and reads `GET
 * /standin/world` through `bought`. Failures are armed through `POST /standin/fail` shortly before
 * the tap that is to meet them, so moving such a line can change which request fails. The roads
 * share the screenshot counter, and several expected counts lean on the records the world starts
 * with.
 */
import { addDays, businessToday } from '../../src/core/time/businessDay.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'
import { addPages, enterPurchase, photoOf, readPages } from './purchaseSteps.ts'

const [OWNER, MANAGER, SALESMAN] = ['9000000001', '9000000003', '9000000006'] as const
const BUY = { path: '/api/inventory/purchases', method: 'POST' }
const SHOTS = process.env.SHOTS

let shots = 0
/**
 * Returns before the wait when `SHOTS` is unset, so an ordinary run loses no time. The number is
 * padded, so that files sort in the order they were taken: the first is b01, the tenth b10.
 */
const shot = async (phone: Phone, name: string) => {
  if (!SHOTS) return
  await phone.page.waitForTimeout(600)
  await phone.page.screenshot({ path: `${SHOTS}/b${String(++shots).padStart(2, '0')}-${name}.png` })
}

/** The pages are reached from the gallery alone. */
const enter = async (phone: Phone, door: string, language = 'en') => {
  await phone.open(`/gallery.html?phone&language=${language}#Purchases.older`)
  await phone.get(`purchases-${door}`).tap()
}
const says = (phone: Phone, text: string | RegExp) => expect(phone.page.getByText(text).last()).toBeVisible()
/**
 * Matches the start of a test id. The hyphen at the end matters: `buy-bought-` finds the single
 * purchases, but not the element `buy-bought` that tells how many there are.
 */
const named = (phone: Phone, start: string) => phone.page.locator(`[data-testid^="${start}"]`)
/**
 * Asks afresh on every call, so a result taken before a step can be compared with one taken after
 * it. The newest purchase comes first, which is why roads below take the first element as the one
 * just made.
 */
const bought = async (standIn: StandIn) => (await standIn.call('GET /standin/world')).purchases

async function addBill(phone: Phone, ...names: string[]) {
  await phone.get('buy-bill').tap()
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('bill-gallery').tap()
  await (await chooser).setFiles(await Promise.all(names.map(photoOf)))
}

/**
 * `fill` replaces whatever the field held, so an empty string clears a value. Waiting for the
 * field to vanish keeps the next tap from coming while it is still open.
 */
async function answer(phone: Phone, value: string, what = 'slip-number') {
  await phone.get(`${what}-field`).fill(value)
  await phone.get(`${what}-done`).tap()
  await expect(phone.get(`${what}-field`)).toHaveCount(0)
}

road('a supplier’s bill is typed until it comes to its printed total, and booked once', async ({ phone, standIn }) => {
  await phone.signIn(OWNER)
  await enter(phone, 'slip')
  await shot(phone, 'slip-empty')
  await phone.get('slip-vendor').tap()
  await shot(phone, 'slip-vendors')
  await phone.get('vendor-search').fill('DECCAN')
  await phone.get('vendor-list').getByText('Deccan Beverages').tap()
  await phone.get('slip-invoice').tap()
  await answer(phone, ' TP/2026/9 ', 'slip-text')
  for (const [brand, at] of [
    ['Old Fort', 1],
    ['Hampi Hills White', 2],
  ] as const) {
    await phone.get('slip-add').tap()
    await phone.get('product-search').fill(brand)
    if (at === 1) await shot(phone, 'slip-products')
    await phone.get('product-list').getByRole('button', { name: brand }).first().tap()
    await answer(phone, '1')
  }
  await phone.get('slip-rate-1').tap()
  await answer(phone, '100.5')
  await phone.get('slip-rate-2').tap()
  await answer(phone, '')
  await phone.get('slip-footer').tap()
  await answer(phone, '2430.12')
  await shot(phone, 'slip-no-rate')
  await phone.get('slip-fix').tap()
  await expect(phone.get('slip-fix')).toHaveText('Fix line 2')
  await phone.get('slip-rate-2').tap()
  await answer(phone, '98')
  // 1206 and 1176: the bill has 2 % more.
  await expect(phone.get('slip-verdict')).toContainText('₹48.12 short')
  // The lines come to 1206 + 1176 = 2382, and 2430.12 − 2382 gives the 48.12 above. With 2 % added
  // they come to 2429.64. A printed 2430 is 0.36 away from that and is taken as a match, while
  // 2430.12 was 0.48 away and was not.
  await phone.get('slip-footer').tap()
  await answer(phone, '2430')
  await expect(phone.get('slip-verdict')).toHaveText('It matches (with 2% TCS)')
  await shot(phone, 'slip-ready')
  await standIn.call('POST /standin/fail', { ...BUY, cut: true })
  await phone.get('slip-save').tap()
  await says(phone, /^Purchase recorded — .{8} · Approved$/)
  const [purchase] = (await bought(standIn)).filter(
    (one: { receipt_number: string }) => one.receipt_number === 'TP/2026/9',
  )
  expect(purchase).toMatchObject({ total_amount: 2430, status: 'approved', vendor_name: 'Deccan Beverages' })
})

road('a new firm gets its brands while it enters its first delivery', async ({ phone }) => {
  const { page, get } = phone
  const addBrand = async () => {
    await page.locator('[data-testid^="select-"][data-testid$="-tick"]').first().tap()
    // The bottles are entered in the delivery. Here, too, they would be on the shelf twice.
    await expect(get('brand-selection').getByRole('textbox')).toHaveCount(1)
    await get('selection-add').tap()
  }
  await phone.signIn('9000000010')
  await enter(phone, 'setup')
  await get('buy-manual').tap()
  // There is nothing to count yet, and the brands come by themselves.
  await get('buy-Beer').tap()
  await addBrand()
  await expect(get('buy-add-more-brands')).toBeVisible()
  await phone.open('/')
  await enter(phone, 'slip')
  await get('slip-add').tap()
  await get('product-search').fill('A brand that it lacks')
  await get('product-add-brands').tap()
  await addBrand()
  // One addition was made at each door, so two entries show that both reached the same list.
  await expect(get('product-list').locator('li')).toHaveCount(2)
})

road('a bill without the tax is owed as it is printed, and entered once', async ({ phone, standIn }) => {
  const { page } = phone
  // Reads the debt as the owner sees it, from the page and not from the world. The wait for ₹
  // comes first because `innerText` takes whatever text is there at that moment. The pattern keeps
  // digits and grouping commas and stops at a decimal point: ₹1,23,456.50 becomes 123456.
  const due = async () => {
    await phone.open('/')
    await phone.get('v2-setting-kholo').tap()
    await page.getByText('Godown and suppliers').tap()
    await expect(phone.get('v2-godam-kul')).toContainText('₹')
    return Number((await phone.get('v2-godam-kul').innerText()).match(/₹([\d,]+)/)![1]!.replaceAll(',', ''))
  }
  const bottles = async () => {
    const { shops, shelves } = await standIn.call('GET /standin/world')
    return Object.values<number>(shelves[shops[0].id]).reduce((sum, count) => sum + count, 0)
  }
  await phone.signIn(OWNER)
  // Taken before the slip is opened, because `due` leaves for another page. The checks further
  // down are differences from these figures, so they hold whatever the world began with.
  const before = { due: await due(), bottles: await bottles(), bought: (await bought(standIn)).length }
  await enter(phone, 'slip')
  await phone.get('slip-vendor').tap()
  await phone.get('vendor-list').getByText('Deccan Beverages').tap()
  await phone.get('slip-invoice').tap()
  await answer(phone, 'TP/7', 'slip-text')
  await phone.get('slip-add').tap()
  await phone.get('product-search').fill('Old Fort')
  await phone.get('product-list').getByRole('button', { name: 'Old Fort' }).first().tap()
  await answer(phone, '1')
  await phone.get('slip-rate-1').tap()
  await answer(phone, '288')
  await phone.get('slip-footer').tap()
  await answer(phone, '3456')
  await expect(phone.get('slip-verdict')).toHaveText('It matches')
  await phone.get('slip-save').tap()
  await says(phone, /^Purchase recorded — .{8} · Approved$/)
  // 12 bottles at 288 are 3456, with no tax on top. The owner's purchase is approved at once, so
  // the debt and the shelf have both moved already.
  expect(await due()).toBe(before.due + 3456)
  expect(await bottles()).toBe(before.bottles + 12)

  // The same person counts it as well.
  await enter(phone, 'setup')
  await phone.get('buy-manual').tap()
  await phone.get('buy-English').tap()
  await page.locator('input[data-testid^="buy-qty-"]').first().fill('12')
  await addBill(phone, '1')
  await phone.get('buy-review').tap()
  await phone.get('buy-vendor').tap()
  await phone.get('vendor-list').getByText('Deccan Beverages').tap()
  // The number is typed differently from the `TP/7` of the slip: small letters, a hyphen, a
  // leading zero. It must still be recognised as the same bill and shown with its ₹3,456 instead
  // of being booked again.
  await phone.get('summary-number').fill('tp-07')
  await phone.get('summary-submit').tap()
  await expect(phone.get('written')).toContainText('₹3,456')
  await shot(phone, 'same-bill')
  await phone.get('v2-supd-wahi').tap()
  await says(phone, 'It was written already, so it was not written again.')
  await phone.get('purchases-setup').tap()
  await phone.get('buy-manual').tap()
  await phone.get('buy-English').tap()
  await expect(phone.get('buy-bill')).toContainText('Upload Purchase Bill')
  // The form came up without its photo once the bill proved to be written already. This button
  // brings the entry back: nothing is counted or attached again before the review.
  await phone.get('entry-after-all').tap()
  await phone.get('buy-review').tap()
  // The pattern has to match the whole address, so paths below it, such as `upload-images`, still
  // go through. Reading goes on as well. The booking itself cannot arrive, which leaves an unsent
  // entry that can be dropped.
  await phone.page.route(`**${BUY.path}`, (call) =>
    call.request().method() === 'GET' ? call.continue() : call.abort(),
  )
  await phone.get('summary-submit').tap()
  await phone.get('entry-drop').tap()
  await phone.get('entry-drop-yes').tap()
  await expect(phone.get('buy-summary')).toHaveCount(0)
  expect(await bought(standIn)).toHaveLength(before.bought + 1)
})

road(
  'a delivery is counted, sent with its photos, found again and taken back',
  async ({ phone, newPhone, standIn }) => {
    const yesterday = addDays(businessToday(), -1)
    await phone.signIn(MANAGER)
    await enter(phone, 'setup')
    await phone.get('buy-setup').getByText('Yesterday').last().tap()
    await expect(phone.get('buy-bought')).toHaveText('2 purchases')
    await shot(phone, 'setup')
    await named(phone, 'buy-bought-').first().tap()
    await expect(phone.get('buy-lines')).toBeVisible()
    // Absence proves something only once the lines are drawn, hence the order of these checks. The
    // purchase is entered already, so the summary shows it without a way to submit it.
    await expect(phone.get('summary-submit')).toHaveCount(0)
    await shot(phone, 'entered')
    await phone.get('buy-summary-back').tap()

    await phone.get('buy-manual').tap()
    await phone.get('buy-English').tap()
    await shot(phone, 'by-hand')
    const fields = phone.page.locator('input[data-testid^="buy-qty-"]')
    // Three rows get 1, 2 and 3. A row found by the search then gets 12, and one in another size
    // range gets 6. These are the five items that the review button names after the reload.
    for (let at = 0; at < 3; at++) await fields.nth(at).fill(`${at + 1}`)
    // The rows follow the search a moment later. What is typed into one that is just leaving is lost.
    const firstRow = named(phone, 'buy-row-').first()
    await phone.get('buy-search').fill('lotus')
    await expect(firstRow).toContainText('White Lotus')
    await fields.first().fill('12')
    await phone.get('buy-clear').tap()
    await expect(firstRow).toContainText('Mayurgarh 750')
    await phone.get('buy-ranges').tap()
    await phone.get('buy-range-2').tap()
    await expect(firstRow).toContainText('Desi 180')
    await fields.last().fill('6')
    await shot(phone, 'by-size')
    await expect(phone.get('buy-review')).toBeDisabled()
    await phone.get('buy-bill').tap()
    const chooser = phone.page.waitForEvent('filechooser')
    await phone.get('bill-gallery').tap()
    await (await chooser).setFiles(await Promise.all(['1', '2', '3'].map(photoOf)))
    await phone.get('buy-bill-remove-1').tap()
    await expect(phone.get('buy-bill')).toContainText('2 Bill Images Attached')
    await shot(phone, 'with-bill')
    // The phone has ended the app.
    await phone.page.reload()
    await phone.get('purchases-setup').tap()
    await phone.get('buy-manual').tap()
    await phone.get('buy-English').tap()
    await expect(phone.get('buy-bill')).toContainText('2 Bill Images Attached')
    await expect(phone.get('buy-review')).toHaveText(/^Review Purchase \(5 items · ₹/)
    await phone.get('buy-review').tap()
    await expect(named(phone, 'buy-line-')).toHaveCount(5)
    await phone.get('summary-submit').tap()
    await says(phone, 'Please select a vendor first')
    await phone.get('buy-vendor').tap()
    await phone.get('vendor-list').getByText('Deccan Beverages').tap()
    await phone.get('buy-line-0').tap()
    await shot(phone, 'edit-line')
    await phone.get('line-remove').tap()
    await expect(named(phone, 'buy-line-')).toHaveCount(4)
    await shot(phone, 'summary')
    // The photos go up before the purchase is booked, and when that fails nothing may be booked.
    // 45 is the number of purchases that were there before, so it changes with the records the
    // world starts with.
    await standIn.call('POST /standin/fail', { path: `${BUY.path}/upload-images` })
    await phone.get('summary-submit').tap()
    await shot(phone, 'warnings')
    await phone.get('summary-anyway').tap()
    await says(phone, 'Could not upload 2 images. Please retry before submitting.')
    expect(await bought(standIn)).toHaveLength(45)
    await phone.get('summary-number').fill('H-12')
    await phone.get('summary-submit').tap()
    await says(phone, 'Purchase submitted for approval')
    const [purchase] = await bought(standIn)
    expect(purchase).toMatchObject({ status: 'pending', receipt_number: 'H-12', items: { length: 4 } })
    expect(purchase.receipt_images).toHaveLength(2)
    await shot(phone, 'sent')
    await phone.page.getByText('Skip').tap()

    await standIn.call('POST /standin/fail', { path: BUY.path, method: 'GET' })
    await enter(phone, 'history')
    await says(phone, 'Failed to load purchase history')
    await shot(phone, 'history-failed')
    await phone.get('history-refresh').tap()
    await phone.get(`history-photo-${purchase.id}`).tap()
    await phone.page.locator('.pswp__img').first().waitFor()
    await expect(async () => {
      await phone.page.mouse.click(195, 420)
      await expect(phone.page.getByLabel('Reset zoom')).toBeVisible({ timeout: 2000 })
    }).toPass()
    await phone.page.getByLabel('Reset zoom').tap()
    await expect(phone.page.getByLabel('Reset zoom')).toHaveCount(0)
    await phone.get('photo-close').tap()
    await shot(phone, 'history')
    // A locator is looked up anew at each use, so `cards` follows the list: more than 20 after
    // scrolling to the twentieth, 4 when narrowed to pending, 3 after the cancelling.
    const cards = named(phone, 'history-open-')
    await cards.nth(19).scrollIntoViewIfNeeded()
    await expect.poll(() => cards.count()).toBeGreaterThan(20)
    await phone.get('history-status-pending').tap()
    await expect(cards).toHaveCount(4)
    await phone.get('history-days').tap()
    await phone.pickDay(yesterday)
    await phone.pickDay(yesterday)
    await shot(phone, 'history-days')
    await phone.page.goBack()
    await cards.nth(2).tap()
    await expect(phone.get('history-details')).toBeVisible()
    await expect(phone.get('history-cancel')).toHaveCount(0)
    await phone.page.goBack()
    const card = phone.get(`history-${purchase.id}`)
    // Taps the card itself near its lower left corner. A plain tap would go to the middle, where
    // another part of the card may take it.
    await card.tap({ position: { x: 60, y: (await card.boundingBox())!.height - 12 } })
    await shot(phone, 'details')
    await standIn.call('POST /standin/fail', { ...BUY, cut: true })
    await phone.get('history-cancel').tap()
    await shot(phone, 'cancel')
    await phone.get('history-cancel-yes').tap()
    await says(phone, 'Purchase cancelled successfully')
    await expect(cards).toHaveCount(3)
    expect((await bought(standIn))[0].status).toBe('cancelled')

    const other = await newPhone()
    await other.signIn(SALESMAN)
    await enter(other, 'setup', 'hi')
    await shot(other, 'setup-hi')
    await other.get('buy-manual').tap()
    await other.get('buy-Beer').tap()
    // Not as many as yesterday: after midnight he would be asked whether this is that bill.
    await other.page.locator('input[data-testid^="buy-qty-"]').first().fill('23')
    await addBill(other, '1')
    await other.get('buy-review').tap()
    await other.get('buy-vendor').tap()
    await other.get('vendor-list').getByText('Deccan Beverages').tap()
    // Taken just before sending. The salesman's purchase stays pending, so the shelves must be
    // equal afterwards, unlike the owner's approved slip, which added 12 bottles at once.
    const { shelves } = await standIn.call('GET /standin/world')
    await other.get('summary-submit').tap()
    await other.get('summary-anyway').tap()
    await other.page.getByText('अभी नहीं').tap()
    const [own] = await bought(standIn)
    expect(own).toMatchObject({ status: 'pending', created_by_role: 'salesman' })
    expect((await standIn.call('GET /standin/world')).shelves).toEqual(shelves)
    await other.get('purchases-history').tap()
    await other.get(`history-open-${own.id}`).tap()
    await expect(other.get('history-details')).toBeVisible()
    await expect(other.get('history-cancel')).toHaveCount(0)
    await other.page.goBack()
    await other.get('history-back').tap()
    await other.get('purchases-approvals').tap()
    await expect(other.get(`purchase-pending-${own.id}`)).toBeVisible()
  },
)

road(
  'a bill that was read and is entered by hand after all is booked once, and offered no more',
  async ({ phone, standIn }) => {
    await phone.signIn(MANAGER)
    await standIn.call('POST /standin/jobs', { path: `${BUY.path}/smart-purchase/jobs`, seconds: 1 })
    await enterPurchase(phone)
    await addPages(phone, 'bill', '1', '2')
    await addPages(phone, 'gatePass', '3')
    await readPages(phone)
    await phone.get('purchase-manual-instead').tap()
    await expect(phone.get('buy-bill')).toContainText('3 Bill Images Attached')
    await shot(phone, 'handed-over')
    await phone.get('buy-review').tap()
    await phone.get('buy-vendor').tap()
    await phone.get('vendor-list').getByText('Deccan Beverages').tap()
    await phone.get('summary-number').fill('H-13')
    await phone.offline()
    // Waits for whichever comes first, the warnings or the error, since `isVisible` answers at
    // once and could say no too early. `first` is there because both may be on the page, and a
    // wait on two matches is refused.
    const submit = async () => {
      await phone.get('summary-submit').tap()
      const anyway = phone.get('summary-anyway')
      await anyway.or(phone.get('summary-error')).first().waitFor()
      if (await anyway.isVisible()) await anyway.tap()
    }
    await submit()
    await expect(phone.get('summary-error')).toContainText('not saved', { ignoreCase: true })
    await shot(phone, 'offline')
    await phone.offline(false)
    await standIn.call('POST /standin/fail', { ...BUY, cut: true })
    await phone.get('summary-submit').tap()
    // Rows of the bill are missing, and he is told so.
    await shot(phone, 'missing-rows')
    await phone.get('summary-anyway').tap()
    await says(phone, 'Purchase submitted for approval')
    await phone.page.getByText('Skip').tap()
    // Compared as a whole list: arrays must be of equal length to match, so a second booking left
    // by the offline try or by the repeated one would fail here.
    const entered = (await bought(standIn)).filter((one: { receipt_number: string }) => one.receipt_number === 'H-13')
    expect(entered).toMatchObject([{ receipt_images: { length: 3 } }])
    await phone.get('gallery-purchase').tap()
    // The page has to be drawn before the draft is looked for. On a page still empty its absence
    // would prove nothing.
    await phone.get('purchase-add-bill').waitFor()
    await expect(phone.get('purchase-draft')).toHaveCount(0)
  },
)
