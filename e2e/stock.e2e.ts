import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, ASSISTANT, SALESMAN] = ['9000000003', '9000000004', '9000000006'] as const
const [STOCK, PRODUCTS, PURCHASES] = ['/api/inventory/stock', '/api/inventory/products', '/api/inventory/purchases']

/**
 * Finds elements by how their test id begins, for ids that end in something the road doesn't know
 * beforehand.
 */
const named = (phone: Phone, start: string) => phone.page.locator(`[data-testid^="${start}"]`)
const rowsOf = (phone: Phone) => named(phone, 'v2-stock-pankti-')
/**
 * The shelf of one shop, as bottles by product id.
 */
const shelfOf = async (standIn: StandIn, shopId: string) => (await standIn.call('GET /standin/world')).shelves[shopId]

road('a bottle is found on the shelf, with its price and what is left', async ({ phone, standIn }) => {
  const { shops } = await standIn.call('GET /standin/world')
  const show = async (at: number) => {
    await phone.get('v2-scope-button').tap()
    await phone.get(`v2-scope-${shops[at].id}`).tap()
  }
  const items = phone.get('v2-stock-maal')
  // Ordered before the sign-in, so that the first request for products meets it. Stock has to show
  // without prices: a dash instead of the MRP, and a button to fetch them.
  await standIn.call('POST /standin/fail', { path: PRODUCTS })
  await phone.signIn(MANAGER)
  await phone.get('v2-tab-2').tap()
  await expect(items).toHaveText('Items 87')
  await phone.get('v2-stock-mrp-retry').waitFor()
  await expect(rowsOf(phone).first()).toContainText('MRP —')
  await phone.get('v2-stock-mrp-retry').tap()
  await expect(rowsOf(phone).nth(1)).toContainText('₹2,300')
  await expect(phone.get('v2-stock-mrp-retry')).toHaveCount(0)

  await phone.get('v2-stock-chip-कम').tap()
  await expect(items).toHaveText('Items 5')
  await expect(phone.get('v2-stock-botlein')).toHaveText('Bottles 20')
  // A count below zero is shown as it is, not as 0.
  await expect(rowsOf(phone).nth(1)).toContainText('-2')
  await phone.get('v2-stock-chip-sab').tap()
  await phone.get('v2-stock-size-750').tap()
  await expect(rowsOf(phone).filter({ hasText: '750 ML' })).not.toHaveCount(0)
  // The second tap lifts the filter again. Left on, it would hide the 1 ltr bottles searched for
  // below.
  await phone.get('v2-stock-size-750').tap()
  for (const [typed, found] of [
    ['gold', 4],
    ['MAYURGARH', 3],
    ['1 ltr', 2],
  ] as const) {
    await phone.get('v2-stock-khoj').fill(typed)
    await expect(items).toHaveText(`Items ${found}`)
  }
  // Blanks around the word don't count: the message quotes it without them.
  await phone.get('v2-stock-khoj').fill(' rose ')
  await expect(phone.page.getByText('No items match «rose»')).toBeVisible()
  await phone.get('v2-stock-khoj').fill('')

  await phone.get('v2-stock-bikri-icon').tap()
  await phone.get('v2-bikri-kal').tap()
  await expect(named(phone, 'v2-bikri-itihaas-din-')).toHaveCount(1)
  await phone.page.goBack()
  await expect(phone.get('v2-bikri-itihaas')).toHaveCount(0)
  await phone.get('v2-stock-parcha-kholo').tap()
  const saved = async (button: string) => {
    // Waiting and tapping start together; a wait begun after the tap could miss the download.
    const [file] = await Promise.all([phone.page.waitForEvent('download'), phone.get(button).tap()])
    return file.suggestedFilename()
  }
  expect(await saved('v2-file-download-stock-parcha')).toBe('Balaji_Wines_Main_Road_-_parcha.pdf')
  await phone.get('v2-file-kholo-stock-parcha').tap()
  await expect(phone.get('inline-pdf-page-1')).toBeVisible()
  // What stands on the screen needs no network to leave it.
  await phone.offline()
  await phone.get('inline-pdf-actions').tap()
  expect(await saved('inline-pdf-download')).toContain('parcha.pdf')
  await phone.offline(false)
  await phone.page.goBack()
  // The PDF lies over the sheet it was opened from, and each takes one step back. The wait gives
  // the first time to close before the second step.
  await phone.page.waitForTimeout(400)
  await phone.page.goBack()

  await show(5)
  await expect(phone.page.getByText('Opening stock is under review')).toBeVisible()
  await expect(phone.get('v2-stock-khoj')).toHaveCount(0)
  // Ordered after the shop before has loaded, so that the failure meets the next one.
  await standIn.call('POST /standin/fail', { path: `${STOCK}?` })
  await show(6)
  await expect(phone.page.getByText("Couldn't load stock — pull down to try again")).toBeVisible()
  await phone.get('v2-stock-phir-lao').tap()
  // The same shop, once it answers: a failed load and a shop without stock have to read
  // differently.
  await expect(phone.page.getByText('No stock set up for this shop yet')).toBeVisible()

  await phone.signIn(SALESMAN)
  await phone.get('v2-tab-2').tap()
  // Wait for the list first: on a page still loading, the button below would be absent for
  // anybody.
  await expect(items).toHaveText('Items 87')
  await expect(phone.get('v2-stock-short-receiving')).toHaveCount(0)
})

road('bottles that come later are booked once, whatever becomes of the answer', async ({ phone, standIn }) => {
  const { shops } = await standIn.call('GET /standin/world')
  const before = await shelfOf(standIn, shops[0].id)
  const delivered = async () => (await standIn.call('GET /standin/world')).short_recoveries
  // Locators look for their element when used, so these can be made before the dialog is open.
  const [save, trouble] = [phone.get('short-receive-save'), phone.get('short-receive-unconfirmed')]
  const fill = async (quantity: string, reference: string) => {
    await phone.get('short-receive-quantity').fill(quantity)
    await phone.get('short-receive-reference').fill(reference)
    await save.tap()
  }
  await phone.signIn(MANAGER)
  await phone.get('v2-tab-2').tap()
  await phone.get('v2-stock-short-receiving').tap()
  const invoices = named(phone, 'short-receive-invoice-')
  // The list comes in parts: 20 of the 24 invoices first, and the button goes once the rest is
  // there.
  await expect(invoices).toHaveCount(20)
  await phone.get('short-receive-more').tap()
  await expect(invoices).toHaveCount(24)
  await expect(phone.get('short-receive-more')).toHaveCount(0)

  await invoices.first().tap()
  const line = named(phone, 'short-receive-line-').first()
  await expect(line).toContainText('Still pending: 3')
  // Cuts the size off the heading, such as ` 750 ML`, and leaves the name to look for in the
  // dialog and in the stock search.
  const product = (await line.getByRole('heading').innerText()).replace(/ \S+ ML$/, '')
  await named(phone, 'short-receive-open-').first().tap()
  await expect(phone.get('short-receive-product')).toContainText(product)
  // 4 are more than the 3 pending. The dialog has to refuse that itself, not report a receipt in
  // doubt.
  await fill('4', 'GP 1')
  await expect(trouble).toHaveCount(0)
  // The server books the 2 bottles, but the phone never hears of it.
  await standIn.call('POST /standin/fail', { path: PURCHASES, method: 'POST', cut: true })
  await fill('2', 'GP 1')
  await expect(trouble).toContainText('Receipt not confirmed')
  // While the outcome is open the quantity is locked, so that a retry repeats the same receipt and
  // can't turn into another one.
  await expect(phone.get('short-receive-quantity')).toBeDisabled()
  await expect(save).toHaveText('Retry same receipt')
  await save.tap()
  // Of the 3 pending 2 have come, which leaves 1. What the invoice was short of originally stays
  // at 5.
  await expect(line).toContainText('Received later: 2')
  await expect(line).toContainText('Still pending: 1')
  await expect(invoices.first()).toContainText('Originally short: 5')
  // Sent twice, booked once.
  expect(await delivered()).toHaveLength(1)

  // The dialog before it fades away a little later.
  await expect(save).toHaveCount(0)
  // The first line still waits for 1 bottle and keeps its button, so the second button belongs to
  // the second line.
  await named(phone, 'short-receive-open-').nth(1).tap()
  // This time the request never gets out. The phone can't tell that from a lost answer, so it says
  // the same, and the retry has to book the bottle now.
  await phone.offline()
  await fill('1', 'GP 2')
  await expect(trouble).toContainText('Receipt not confirmed')
  await phone.offline(false)
  await save.tap()
  await expect(named(phone, 'short-receive-line-').nth(1)).toContainText('Still pending: 1')
  expect(await delivered()).toHaveLength(2)

  await phone.page.goBack()
  const [{ itemId }] = await delivered()
  const { purchases } = await standIn.call('GET /standin/world')
  // `itemId` is the line of a purchase, not the product. The line is looked up among the items of
  // the purchases, and its `product_id` leads to the row on the shelf.
  const { product_id: id } = purchases
    .flatMap(({ items }: never) => items)
    .find(({ id }: { id: string }) => id === itemId)
  await phone.get('v2-stock-khoj').fill(product)
  // Up by 2 from the count at the start: a retry booked twice would show 4 more.
  await expect(phone.get(`v2-stock-pankti-${id}`)).toContainText(`${before[id] + 2}`)

  // Somebody else signs in, in another window, while a delivery is being entered.
  await phone.get('v2-stock-short-receiving').tap()
  await invoices.first().tap()
  await named(phone, 'short-receive-open-').first().tap()
  await phone.get('short-receive-quantity').fill('1')
  await phone.signOutElsewhere()
  await expect(phone.get('v2-bhasha-hi')).toBeVisible()
  // Invoices, shop and open delivery have to be gone with the session, not just covered by the
  // login page.
  await expect(phone.page.getByText(/INV-|Balaji|Still pending/)).toHaveCount(0)
})

road('a purchase counts as stock once somebody has approved it', async ({ phone, standIn }) => {
  const world = () => standIn.call('GET /standin/world')
  // The shelves as they were before any decision. Three pending purchases are needed: one to
  // approve, one to reject, and one left pending for the salesman.
  const { purchases, shelves } = await world()
  const [first, second, third] = purchases.filter(({ status }: { status: string }) => status === 'pending')
  const open = async () => {
    await phone.open('/gallery.html?phone#StockPurchases')
    await phone.get('open-stock-purchases').tap()
  }
  const cards = named(phone, 'purchase-pending-')
  const error = phone.get('purchase-decision-error')
  await phone.signIn(ASSISTANT)
  await standIn.call('POST /standin/fail', { path: `${PURCHASES}/pending` })
  await open()
  await expect(phone.page.getByText('Failed to load pending approvals')).toBeVisible()
  // A failed load must not pass for an empty list, or open purchases would seem to be done.
  await expect(phone.page.getByText('No Pending Approvals')).toHaveCount(0)
  await phone.get('purchases-refresh').tap()
  await expect(cards.filter({ hasText: 'Balaji Wines Main Road' })).not.toHaveCount(0)

  // The approval is carried out and its answer lost. Here nobody taps again: the screen has to
  // find out by itself that it went through.
  await standIn.call('POST /standin/fail', { path: `${PURCHASES}/${first.id}`, method: 'POST', cut: true })
  await phone.get(`purchase-approve-${first.id}`).tap()
  await phone.get('purchase-decision').tap()
  await expect(phone.page.getByText('Purchase approved - Stock updated!')).toBeVisible()
  await expect(phone.get(`purchase-pending-${first.id}`)).toHaveCount(0)
  const { product_id: id, quantity } = first.items[0]
  // Up by the quantity once. Approved twice, 10 and 6 would give 22 instead of 16.
  expect((await world()).shelves[first.shop_id][id]).toBe(shelves[first.shop_id][id] + quantity)

  await phone.get(`purchase-reject-${second.id}`).tap()
  // Two blanks are no reason; the purchase stays undecided until there are words.
  await phone.get('purchase-decision-reason').fill('  ')
  await phone.get('purchase-decision').tap()
  await expect(phone.page.getByText('Please provide a reason')).toBeVisible()
  await phone.get('purchase-decision-reason').fill('Wrong shop')
  await phone.get('purchase-decision').tap()
  await expect(phone.get(`purchase-pending-${second.id}`)).toHaveCount(0)
  await expect(error).toHaveCount(0)

  await phone.page.getByRole('tab', { name: 'History' }).tap()
  await phone.get('purchases-status-rejected').tap()
  await expect(phone.page.getByRole('dialog').locator('[data-testid^="purchase-details-"]')).toHaveCount(5)
  await phone.get(`purchase-details-${second.id}`).tap()
  // The reason has to come back with the purchase in the history, where it can be read later.
  await expect(phone.get('purchase-sheet')).toContainText('Wrong shop')

  await phone.signIn(SALESMAN)
  await open()
  // The card is there, with a line that tells why there is no button. Seeing it first also proves
  // that the list has loaded, without which the count of 0 below would say nothing.
  await expect(phone.get(`purchase-pending-${third.id}`)).toContainText('Only Assistant Manager or above can approve')
  await expect(phone.get(`purchase-approve-${third.id}`)).toHaveCount(0)
})
