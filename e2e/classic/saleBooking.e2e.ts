import { businessToday } from '#core/time/businessDay.ts'
import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const FINALIZE = '/api/sales/smart-sale/finalize'
/**
 * A folder for screenshots. Left unset, none are taken.
 */
const SHOTS = process.env.SHOTS

/**
 * Shared by both roads, so the pictures of one run are numbered through.
 */
let shots = 0
/**
 * The wait comes before the check of SHOTS, so a road runs at the same pace with or without
 * pictures. Numbers are padded to two digits to keep the files in order by name, as in
 * s01-cap.png.
 */
const shot = async (phone: Phone, name: string) => {
  await phone.page.waitForTimeout(400)
  if (SHOTS) await phone.page.screenshot({ path: `${SHOTS}/s${String(++shots).padStart(2, '0')}-${name}.png` })
}

/**
 * Needs a phone that is signed in. The roads also call it after killBrowser, to come back to the
 * sale that was left.
 */
const openReview = async (phone: Phone) => {
  await phone.open('/gallery.html?phone#SmartSale.older')
  await phone.get('gallery-sale-review').tap()
}

interface Line {
  readonly name: string
  readonly brand: string
  readonly amount: number
}

interface Sheet {
  readonly shopId: string
  readonly day: string
  readonly notes?: string
  readonly amount: number
  readonly status: string
  readonly lines: readonly Line[]
}

/**
 * Gives a list and not one sheet, so that a sale booked twice shows up as a second entry.
 */
const booked = async (standIn: StandIn, notes: string): Promise<Sheet[]> => {
  const { daily_sales } = await standIn.call('GET /standin/world')
  return daily_sales.filter((sale: Sheet) => sale.notes === notes)
}

road('a salesman corrects what was read, and books exactly what was paid', async ({ phone, standIn, newPhone }) => {
  await phone.signIn('9000000006')
  await openReview(phone)
  await expect(phone.get('doubt-place')).toHaveText('1 of 5')
  // Read before the doubt is accepted, because accepting it adds one bottle to this row: 4 would
  // become 5.
  const before = await phone.get('row-0-sale').inputValue()
  await phone.get('doubt-accept').tap()
  await expect(phone.get('doubt-place')).toHaveText('2 of 5')
  await phone.page.goBack()
  await expect(phone.get('row-0-sale')).toHaveValue(`${Number(before) + 1}`)

  // More than there is, and back to what the register's figures say.
  await phone.get('row-1-sale').fill('500')
  // 500 is more than the stock allows. The warning has to go away once the suggested figure is
  // taken.
  await expect(phone.get('row-1-cap')).toContainText('Cannot sell more than')
  await shot(phone, 'cap')
  await phone.get('row-1-suggested').tap()
  await expect(phone.get('row-1-cap')).toHaveCount(0)
  // Kept from before the brand is changed. Another brand at another price must move the total.
  const total = await phone.get('sale-head').textContent()
  await phone.get('row-2-name').tap()
  await shot(phone, 'brand')
  await phone.get('brand-search').tap()
  await shot(phone, 'search')
  // Closes the search without a choice, so the brand list has to be opened afresh for the pick
  // below.
  await phone.page.keyboard.press('Escape')
  await phone.get('row-2-name').tap()
  await phone.page.getByText('₹490').last().tap()
  await expect(phone.get('sale-head')).not.toHaveText(total!)
  await shot(phone, 'changed')

  await phone.get('sale-next').tap()
  // Not just a remark: booked looks for this very text at the end.
  await phone.get('pay-notes').fill('Counted twice')
  await phone.get('pay-upi').fill('100.5')
  // Fills in what the 100.50 by UPI leaves open, so the balance comes out even.
  await phone.get('pay-fill').tap()
  await expect(phone.get('pay-balance')).toContainText('Payment Balanced')
  await phone.page.getByText('Transport').tap()
  await phone.get('expense-amount').fill('150')
  await phone.get('expense-add').tap()
  // An expense counts towards what was paid. Added to an even balance, 150 makes it 150 too much,
  // which the next message gives as a balance of -150.
  await expect(phone.get('pay-balance')).toContainText('Overpaid: ₹150')
  await phone.get('sale-next').tap()
  await expect(phone.page.getByText('Payment does not match total. Balance: ₹-150')).toBeVisible()
  await shot(phone, 'overpaid')
  await phone.get('pay-fill').tap()
  // The place is measured before the tap, since the raw touch below must hit the same spot after
  // the button has turned into "Submit Sale". Such a touch goes to its coordinates at once,
  // without the waiting that a tap on a locator does.
  const { x, y } = (await phone.get('sale-next').boundingBox())!
  await phone.get('sale-next').tap()
  // The second half of a double tap submits nothing.
  await expect(phone.get('sale-next')).toHaveText('Submit Sale')
  await phone.page.touchscreen.tap(x + 30, y + 20)

  await phone.get('sale-0-leakage').tap()
  await phone.get('number-field').fill('2')
  await shot(phone, 'leakage')
  await phone.get('number-save').tap()
  await phone.get('sale-0-rate').tap()
  await phone.get('number-field').fill('850')
  await shot(phone, 'price')
  await phone.get('number-save').tap()
  await phone.get('row-14-rescue').tap()
  await phone.get('add-from-inventory').tap()
  await shot(phone, 'add')
  // Matches just the ids with eight hex digits after "product-".
  await phone.page
    .getByTestId(/^product-[0-9a-f]{8}/)
    .first()
    .tap()
  await phone.get('number-field').fill('3')
  await phone.get('number-save').tap()
  await expect(phone.get('sale-added')).toBeVisible()
  await expect(phone.get('sale-kept')).toBeVisible()
  // Taken after the last correction and before the browser dies. It is compared twice: with the
  // restored page, and with the amount that is booked.
  const paid = await phone.get('confirm-total').textContent()
  await shot(phone, 'added')

  // Leakage, price and the added bottle must all come back from what was stored on the phone. The
  // list of doubts opens first again, so one step back is needed to reach the sale.
  await phone.killBrowser()
  await openReview(phone)
  await phone.get('doubt-place').waitFor()
  await phone.page.goBack()
  await expect(phone.get('confirm-total')).toHaveText(paid!)
  await expect(phone.get('sale-0-leakage')).toHaveText('Leak: 2')

  // What was paid before doesn't fit any more.
  await phone.get('sale-next').tap()
  await expect(phone.page.getByText('Payment does not match total.')).toBeVisible()
  // The UPI amount outlived the browser too, so just the rest has to be filled in again.
  await expect(phone.get('pay-upi')).toHaveValue('100.50')
  await phone.get('pay-fill').tap()
  // The first tap leaves the payment, the second tries to submit and is held up by the warnings.
  await phone.get('sale-next').tap()
  await phone.get('sale-next').tap()
  await expect(phone.get('sale-warned')).toContainText('Coral Bay')
  await expect(phone.get('sale-warned')).not.toContainText('Banyan Reserve')
  await phone.get('told').tap()
  // These rows are confirmed one by one. Two suggested rows are left alone on purpose, so that the
  // last check has something to report before the sale goes on.
  for (const row of [7, 8, 12]) await phone.get(`warning-${row}`).tap()
  await phone.get('sale-next').tap()
  await expect(phone.get('sale-checks')).toContainText('2 AI-suggested rows were not confirmed')
  await shot(phone, 'checks')
  await phone.get('sale-go-on').tap()
  await expect(phone.page.getByText('Sale submitted successfully!')).toBeVisible()

  // A second sheet with this note would land in others and fail the next line.
  const [sheet, ...others] = await booked(standIn, 'Counted twice')
  expect(others).toEqual([])
  expect(sheet!.status).toBe('pending')
  expect(paid).toContain(`₹${sheet!.amount.toLocaleString('en-IN')}`)
  // Of two guessed rows with one name only the confirmed one was sold.
  expect(sheet!.lines.filter(({ name }) => name === 'Hampi Hills')).toHaveLength(1)
  const { shops, daily_sales } = await standIn.call('GET /standin/world')
  const [shop] = shops
  // Others may have sold the same brand that day.
  const ofDay = daily_sales.filter(({ shopId, day }: Sheet) => shopId === shop.id && day === sheet!.day)
  const sold = ofDay.flatMap(({ lines }: Sheet) => lines).filter(({ brand }: Line) => brand === 'Hampi Hills White')
  // The manager's page adds up a brand over the whole day of a shop, so the expected figure is
  // summed over all its sheets and not taken from this one.
  const rupees = sold.reduce((sum: number, { amount }: Line) => sum + amount, 0)
  // A phone of its own, so the salesman stays signed in on his.
  const manager = await newPhone()
  await manager.signIn('9000000003')
  await manager.get('v2-tab-1').tap()
  // In the first hours a register is the day before's.
  await manager.get(sheet!.day === businessToday() ? 'v2-bikri-chip-aaj' : 'v2-bikri-chip-kal').tap()
  await manager.get(`v2-aaj-${shop.id}`).tap()
  await expect(manager.page.getByTestId(/^sales-brand-/).filter({ hasText: 'Hampi Hills' })).toContainText(
    `₹${rupees.toLocaleString('en-IN')}`,
  )
})

road(
  'a sale that gets no answer stays locked, also after the browser has died, and is booked once',
  async ({ phone, standIn }) => {
    await phone.signIn('9000000006')
    await openReview(phone)
    await phone.get('doubt-place').waitFor()
    await phone.page.goBack()
    await phone.get('row-1-suggested').tap()
    // The candidate must be on the screen before the network goes. Its shortcut can't be saved
    // then, but the sale itself goes on after the message.
    const candidate = phone.page.getByTestId(/^candidate-/).first()
    await candidate.waitFor()
    await phone.offline()
    await candidate.tap()
    await expect(phone.page.getByText(/couldn't save shortcut/)).toBeVisible()
    await phone.offline(false)
    await phone.get('sale-next').tap()
    await phone.get('pay-notes').fill('Lost')
    await phone.get('pay-fill').tap()
    await phone.get('sale-next').tap()
    for (const row of [7, 8, 12]) await phone.get(`warning-${row}`).tap()

    // Without a network the sale can't have been booked, so it stays open: the button offers to
    // submit again and the rate can still be changed.
    await phone.offline()
    await phone.get('sale-next').tap()
    await phone.get('sale-go-on').tap()
    await expect(phone.get('sale-next')).toHaveText('Submit Sale')
    await shot(phone, 'offline')
    await expect(phone.get('sale-0-rate')).toBeEnabled()
    await phone.offline(false)

    // A 503 leaves it unknown whether the sale was booked. The fields are locked, so that a
    // changed sale can't be sent beside one that may have gone through.
    await standIn.call('POST /standin/fail', { path: FINALIZE, status: 503 })
    await phone.get('sale-next').tap()
    await phone.get('sale-go-on').tap()
    await expect(phone.get('entry-correct')).toBeVisible()
    await expect(phone.get('sale-0-rate')).toBeDisabled()
    await shot(phone, 'unknown')
    await phone.killBrowser()
    await openReview(phone)
    // The lock has to be stored with the sale. If it lived in the page's memory, the killed
    // browser would have opened the fields.
    await expect(phone.get('sale-0-rate')).toBeDisabled()
    // Unlocking takes a tap of its own. The warnings have to be confirmed once more after it.
    await phone.get('entry-correct').tap()
    await expect(phone.get('sale-0-rate')).toBeEnabled()
    for (const row of [7, 8, 12]) await phone.get(`warning-${row}`).tap()
    await phone.get('sale-next').tap()
    await phone.get('sale-go-on').tap()
    await expect(phone.get('sale-result')).toHaveCount(0)
    // Sent three times, offline, into the 503 and for good, and booked once.
    expect(await booked(standIn, 'Lost')).toHaveLength(1)
  },
)
