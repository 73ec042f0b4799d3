import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'
import type { StandIn } from '../StandIn.ts'

const [ADMIN, MANAGER, SALESMAN] = ['9000000002', '9000000003', '9000000006'] as const
const TRANSFERS = '/api/inventory/transfers'
const GALLERY = '/gallery.html?phone#StockChanges.older'

interface World {
  readonly shops: readonly { id: string; name: string }[]
  /**
   * Bottles by shop id, then by product id.
   */
  readonly shelves: Readonly<Record<string, Readonly<Record<string, number>>>>
  readonly stock_transfers: readonly {
    id: string
    transfer_ref: string
    status: string
    items: readonly { product_id: string; quantity: number }[]
  }[]
}
/**
 * Asks the server anew on each call, so an earlier result can serve as the baseline for a later
 * one.
 */
const worldOf = (standIn: StandIn): Promise<World> => standIn.call('GET /standin/world')
/**
 * Takes the last match, as the same name may also stand on the page beneath the open list.
 */
const pick = (phone: Phone, name: string) => phone.page.getByRole('button', { name }).last().tap()

road('bottles go to another shop once, and only as they were counted', async ({ phone, standIn }) => {
  const { shops, stock_transfers: before } = await worldOf(standIn)
  const [here, there] = [shops[0]!, shops[1]!]
  const { page } = phone
  const coming = before.find(({ transfer_ref }) => transfer_ref === 'TR-106')!
  const tooMuch = before.find(({ transfer_ref }) => transfer_ref === 'TR-105')!
  await phone.signIn(MANAGER)
  await phone.open(GALLERY)
  await phone.get('changes-transfer').tap()

  await phone.get('transfer-to').tap()
  // The list has to be filled before the check that the own shop is missing from it, since an
  // empty list would pass too.
  await page.getByRole('button', { name: there.name }).last().waitFor()
  await expect(phone.page.locator('dialog[open]').last().getByText(here.name)).toHaveCount(0)
  await pick(phone, there.name)
  await phone.get('transfer-add').tap()
  await phone.get('product-search').fill('coral bay')
  await page.getByRole('button').filter({ hasText: '180 · 12 in stock' }).tap()
  // The quantity starts at 1, so 12 in stock leaves 11.
  await page.getByText('12 in stock · 11 bachega').tap()
  // More than the shelf holds is cut down to it: 50 becomes 12.
  await phone.get('transfer-quantity').fill('50')
  await expect(phone.get('transfer-quantity')).toHaveValue('12')
  await phone.get('transfer-quantity-yes').tap()
  await phone.offline()
  // The failed sending keeps the list of bottles, so the same button can be tapped again once the
  // network is back.
  await phone.get('transfer-send').tap()
  await expect(phone.get('transfer-send-error')).toContainText('Check your network')
  await phone.offline(false)
  // The request arrives but its answer is lost. The page still has to end with TR-107, and the
  // world with one transfer more, not two.
  await standIn.call('POST /standin/fail', { path: TRANSFERS, method: 'POST', cut: true })
  await phone.get('transfer-send').tap()
  await page.getByText(`Request gayi — TR-107 · ${there.name}`).waitFor()
  // After sending, the bottles are cleared but the chosen shop stays for the next request.
  await expect(page.getByText('in stock ·')).toHaveCount(0)
  await expect(phone.get('transfer-to')).toContainText(there.name)
  expect((await worldOf(standIn)).stock_transfers).toHaveLength(before.length + 1)
  await expect(page.getByText('TR-107 · abhi')).toBeVisible()

  const [item] = coming.items
  const receive = phone.get(`incoming-receive-${coming.id}`)
  // A count that differs from what was sent blocks receiving. Adding the bottle back makes the two
  // equal again.
  await phone.get(`mila-${item!.product_id}-minus`).tap()
  await expect(receive).toBeDisabled()
  await expect(page.getByText('Alag ginti ka rasta')).toBeVisible()
  await phone.get(`mila-${item!.product_id}-plus`).tap()
  await standIn.call('POST /standin/fail', { path: TRANSFERS, method: 'POST', cut: true })
  // Returns the bottles of the incoming product as a pair, the receiving shop first and the
  // sending shop second.
  const bottles = async () => {
    const { shelves } = await worldOf(standIn)
    return [here, there].map(({ id }) => shelves[id]![item!.product_id]!)
  }
  const [mine = 0, theirs = 0] = await bottles()
  await receive.tap()
  await page.getByText('18 bottle stock me jud gayi').waitFor()
  // The transfer must be applied once on both sides: 18 bottles more here and 18 fewer there, even
  // though the answer was cut.
  expect(await bottles()).toEqual([mine + item!.quantity, theirs - item!.quantity])

  await phone.get(`incoming-reject-${tooMuch.id}`).tap()
  // A reason of spaces alone counts as none, so the rejection is refused and TR-105 is still
  // pending at the end.
  await phone.get('transfer-reason').fill('   ')
  await phone.get('transfer-reject-yes').tap()
  await page.getByText('Wajah zaroori hai.').waitFor()
  const { stock_transfers: now } = await worldOf(standIn)
  // TR-107 was created during this road, so its id has to come from a fresh read.
  const mineToo = now.find(({ transfer_ref }) => transfer_ref === 'TR-107')!
  await phone.offline()
  await phone.get(`outgoing-back-${mineToo.id}`).tap()
  await expect(phone.get(`outgoing-error-${mineToo.id}`)).toContainText('Check your network')
  await phone.offline(false)
  await phone.get(`outgoing-back-${mineToo.id}`).tap()
  await page.getByText('Request wapas li.').waitFor()
  const end = (await worldOf(standIn)).stock_transfers
  expect([mineToo, tooMuch].map(({ id }) => end.find((one) => one.id === id)?.status)).toEqual(['cancelled', 'pending'])
})

road('the older pages ask for bottles and decide on them', async ({ phone, newPhone, standIn }) => {
  const { shops, stock_transfers } = await worldOf(standIn)
  const { page } = phone
  await phone.signIn(MANAGER)
  await phone.open(GALLERY)
  await phone.get('changes-approvals').tap()
  await phone.get('transfers-new').tap()
  await phone.get('request-to').tap()
  await pick(phone, shops[3]!.name)
  await phone.get('request-add').tap()
  await phone.get('loaded-product-search').fill('coral bay')
  await page.getByRole('button').filter({ hasText: '180 ML · Available: 12' }).tap()
  const quantity = page.getByRole('textbox', { name: 'Quantity of Coral Bay' })
  // Again limited to what the sending shop has: 50 becomes 12.
  await quantity.fill('50')
  await expect(quantity).toHaveValue('12')
  // Another sending shop has other stock, so the chosen bottles are dropped while the receiving
  // shop stays.
  await phone.get('request-from').tap()
  await pick(phone, shops[1]!.name)
  await expect(quantity).toHaveCount(0)
  await expect(phone.get('request-to')).toContainText(shops[3]!.name)
  await phone.get('request-from').tap()
  await pick(phone, shops[0]!.name)
  await phone.get('request-add').tap()
  await phone.get('loaded-product-list').getByRole('button').first().tap()
  await phone.get('request-send').tap()
  await page.getByText('Transfer requested, pending approval').waitFor()
  await expect(page.getByText('TR-107')).toBeVisible()
  await page.goBack()

  await phone.get('changes-focus').tap()
  // Relies on the request made just before, which is the one this view opens.
  await expect(phone.get('transfer-detail')).toContainText('TR-107')
  await page.goBack()
  const tooMuch = stock_transfers.find(({ transfer_ref }) => transfer_ref === 'TR-105')!
  await phone.get(`transfer-card-${tooMuch.id}`).tap()
  await expect(page.getByText('Insufficient stock to fulfil')).toBeVisible()
  // The warning doesn't block the button: the approval is sent, refused for lack of stock, and the
  // request stays open to be rejected.
  await phone.get('transfer-approve').tap()
  await expect(phone.get('transfer-error')).toContainText('has only')
  await phone.get('transfer-reject').tap()
  await expect(phone.get('transfer-reject-yes')).toBeDisabled()
  await phone.get('transfer-reason').fill('Too many')
  await phone.get('transfer-reject-yes').tap()
  await expect(phone.get('transfer-detail')).toContainText('Reject reason')
  await page.goBack()
  await expect(phone.get(`transfer-card-${tooMuch.id}`)).toHaveCount(0)

  const his = await newPhone()
  const coming = stock_transfers.find(({ transfer_ref }) => transfer_ref === 'TR-106')!
  await his.signIn(SALESMAN)
  await his.open(GALLERY)
  await his.get('changes-approvals').tap()
  await his.get(`transfer-card-${coming.id}`).tap()
  await his.get('transfer-approve').tap()
  await expect(his.get('transfer-error')).toBeVisible()
  // Back twice: from the transfer to the list, then from the list to the gallery.
  await his.page.goBack()
  await his.page.goBack()
  await his.get('changes-adjust').tap()
  await his.get('loaded-product-list').getByRole('button').first().tap()
  await his.get('adjust-save').tap()
  await expect(his.get('adjust-error')).toContainText('Failed to adjust stock')
  const end = (await worldOf(standIn)).stock_transfers
  // The refused approval must have left the transfer as it was.
  expect(end.find(({ id }) => id === coming.id)?.status).toBe('pending')
})

road('figures and prices change once, and stand under their own shop', async ({ phone, standIn }) => {
  // Read without worldOf, because World doesn't describe the update requests.
  const { shops, shelves, stock_update_requests: updates } = await standIn.call('GET /standin/world')
  const { page } = phone
  const shop = shops[0]
  await phone.signIn(ADMIN)
  await phone.open(GALLERY)
  await phone.get('changes-stock').tap()
  const brands = page.locator('[data-testid^="stock-brand-"]')
  await expect(page.getByText('At cost price')).toBeVisible()
  await phone.get('stock-out').tap()
  await expect(brands).toHaveCount(2)
  // The same button switches the filter off again, so that the search runs over all brands.
  await phone.get('stock-out').tap()
  // Capitals and outer spaces must make no difference to the search.
  await phone.get('stock-search').fill(' CORAL ')
  await expect(brands).toHaveCount(1)
  await page.goBack()

  await phone.get('changes-adjust').tap()
  await phone.get('loaded-product-search').fill('coral bay')
  await page.getByRole('button').filter({ hasText: '180 ML · Available: 12' }).tap()
  await phone.get('adjust-custom').tap()
  await phone.get('adjust-typed').fill('6')
  await phone.get('adjust-set').tap()
  // 12 on the shelf and 6 added.
  await expect(phone.get('adjust-preview')).toContainText('18')
  await phone.offline()
  await phone.get('adjust-save').tap()
  await expect(phone.get('adjust-error')).toContainText('Check your network')
  await phone.offline(false)
  // The adjustment is made but its answer is lost. Applied twice, it would add 12 instead of 6,
  // which the comparison at the end would show.
  await standIn.call('POST /standin/fail', { path: '/api/inventory/stocks/adjust', cut: true })
  await phone.get('adjust-save').tap()
  await page.getByText('Added 6 units to Coral Bay').waitFor()

  await phone.get('changes-updates').tap()
  const more = updates.find((one: { reason: string }) => one.reason === 'Opening stock')
  // Reading and approving share one path, so the method decides which of them loses its answer.
  await standIn.call('POST /standin/fail', { path: '/api/inventory/stock-update-requests', method: 'PUT', cut: true })
  await phone.get(`stock-update-${more.id}-approve`).tap()
  await page.getByText('Stock update approved').waitFor()
  await standIn.call('POST /standin/fail', {
    path: '/api/inventory/stock-update-requests',
    method: 'GET',
    status: 400,
    body: { error: 'Not now' },
  })
  await phone.get('stock-updates-approved').tap()
  await page.getByText('Not now').waitFor()
  // When the approved list can't be loaded, the rows of the previous list must not stay under its
  // heading.
  await expect(page.locator('[data-testid^="stock-update-"]')).toHaveCount(0)
  await page.goBack()

  await phone.get('changes-prices').tap()
  await page.getByText('Requested by Suresh Yadav').first().waitFor()
  await page.getByRole('button', { name: 'Approve' }).first().tap()
  await page.getByText('Approved — MRP updated.').waitFor()
  // No `first()` this time: the tap fails unless exactly one Approve button is left, so the
  // approved row must have gone.
  await page.getByRole('button', { name: 'Approve' }).tap()
  await page.getByText('No pending MRP changes.').waitFor()

  const now = (await worldOf(standIn)).shelves[shop.id]!
  const changed = Object.entries(now).filter(([id, bottles]) => bottles !== shelves[shop.id][id])
  // Without a comparer toSorted orders numbers as text, so 12 comes before 6. Exactly two products
  // may have changed: one by the approved update, one by the adjustment of 6.
  expect(changed.map(([id, bottles]) => bottles - shelves[shop.id][id]).toSorted()).toEqual([12, 6])
  // The request names the new figure itself, not a difference to add.
  expect(now[more.product_id]).toBe(more.requested_qty)
})
