/*
 * Follows a typed sale from the first number to the saved sheet, with the app, clock and backend
 * world that testApp makes. Most tests start from entering(), type into the visible goods, add a
 * picture and call review() before submit(). The result is then read from the state itself, from
 * the sheets in the world, or from a second state for the same shop, which finds what the first
 * one kept. Failures are ordered for a single path and status, so a refusal and a missing answer
 * can be told apart.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { testPhone } from '#backend/testPhone.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { addDays, phoneToday } from '#core/time/businessDay.ts'
import { dailySale, pendingSales } from '#data/sales/sales/dailySalesCalls.ts'
import { isIn } from './goodsInView.ts'
import { SaleEntryState } from './SaleEntryState.ts'

/**
 * Signs in and opens the first shop's entry. Calling enter() again gives another state over the
 * same app and shop, as a second window would have, and its draft is whatever load() found for
 * that day.
 */
async function entering() {
  const made = testApp()
  await signIn(made, '9000000006')
  const { app, world } = made
  const shop = world.get(Shops).all[0]!
  const enter = async () => {
    // Both are given because a state without them takes up the choice made earlier in that shop.
    const state = new SaleEntryState(app, shop.id, { kind: 'English', range: '750ml (Full)' })
    return { state, draft: await state.load() }
  }
  return { ...made, shop, enter, state: (await enter()).state }
}

// Ten products are typed, and one of them is made invalid and then hidden by a search, so review()
// has to look beyond the visible rows.
test('everything that was typed is sold, whatever the search shows', async () => {
  const { state, world, shop } = await entering()
  const typed = state.visible.slice(0, 10)
  for (const { id } of typed) state.type(id, '2')
  // One bottle above the most that is allowed, the smallest number that must fail.
  state.type(typed[0]!.id, String(state.maxOf(typed[0]!.id) + 1))
  state.find(typed[3]!.name)
  expect(state.visible.length).toBeLessThan(10)
  state.sale.addImages(['/api/sales/register-photos/1'])
  expect(state.review()).toMatch(/^1 product has an invalid/)
  // Out of view it could never be mended.
  expect(state.visible.map(({ id }) => id)).toEqual([typed[0]!.id])
  state.type(typed[0]!.id, '2')
  expect(state.review()).toBeUndefined()
  // Not awaited yet: the next number is typed while the check is still running, and has to be
  // ignored.
  const checking = state.checkStock()
  state.type(typed[0]!.id, '1')
  await checking
  // What was reviewed is sent: a number that came later would be seen, and in no sheet.
  expect(state.typed.get(typed[0]!.id)).toBe('2')
  expect(await state.submit()).toBe('saved')
  const sheet = world.get(DailySales).all.at(-1)!
  // All ten lines arrive, though the view was narrowed to one product on the way.
  expect([sheet.shopId, sheet.lines.length]).toEqual([shop.id, 10])
})

// isChanged compares with what was last reviewed, not with what was last sent.
test('a refused sale can be sent again as it is, and is looked through again once anything of it is another', async () => {
  const { state, order } = await entering()
  const [first] = state.visible
  await state.addPhotos([new Blob(['a bill'])])
  state.type(first!.id, '2')
  expect(state.review()).toBeUndefined()
  // A 422 is an answer, so the sale ends as refused. The 504 in the last test leaves it unknown
  // instead.
  await order('fail', { path: '/api/sales/daily-sales', method: 'POST', status: 422 })
  expect([await state.submit(), state.isChanged]).toEqual(['refused', false])
  state.type(first!.id, '1')
  expect(state.isChanged).toBe(true)
  // Looked through with another number, and left there: that one would go out in place of what the form shows.
  expect(state.review()).toBeUndefined()
  // Back at the 2 that was refused, but the latest review saw a 1. So it still counts as changed
  // until it is reviewed again.
  state.type(first!.id, '2')
  expect(state.isChanged).toBe(true)
  expect(state.review()).toBeUndefined()
  expect(state.isChanged).toBe(false)
  // The numbers are as reviewed; a missing photo alone makes it another sale.
  state.removePhoto(state.photos.all[0]!.photo)
  expect(state.isChanged).toBe(true)
})

test('one size is in view at first, and what was typed beside it is never hidden', async () => {
  const { app, shop } = await entering()
  const state = new SaleEntryState(app, shop.id, {})
  await state.load()
  expect(state.category).toBe('English')
  expect(state.ranges).toContain(state.range)
  const [first] = state.visible
  state.type(first!.id, '2')
  expect(state.outOfView).toEqual([])
  // Beer hides the English bottle without forgetting its number. Its id moves to outOfView, from
  // where showAlone can bring it back.
  state.choose('Beer')
  expect(state.visible.every(({ category }) => category?.name.includes('Beer'))).toBe(true)
  expect(state.outOfView).toEqual([first!.id])
  state.showAlone(state.outOfView)
  expect(state.visible).toEqual([first])
})

test('a brand is found in whatever size the shop has it, and the chosen size is there again', async () => {
  const { app, shop, state } = await entering()
  // In stock, and with no bottle of the same name in a size that begins with 90. Under the 90ml
  // range only a search that ignores the range can show it.
  const wanted = state.goods.products.find(
    (one) =>
      state.stockOf(one.id) > 0 &&
      !state.goods.products.some(({ name, size }) => name === one.name && /^90/.test(size)),
  )!
  state.choose('English', '90ml (Nip)')
  state.find(wanted.name)
  expect(state.visible).toContain(wanted)

  // These states are not loaded: the kept choice is there as soon as one is constructed.
  const opened = (input = {}) => new SaleEntryState(app, shop.id, input)
  expect(opened()).toMatchObject({ category: 'English', range: '90ml (Nip)' })
  // The kept range was chosen for English, so another kind starts without it, and so does another
  // shop.
  expect(opened({ kind: 'Beer' })).toMatchObject({ category: 'Beer', range: undefined })
  expect(new SaleEntryState(app, 'another', {}).range).toBeUndefined()
})

test('whoever corrects one row of a sheet may go on at once, without a 0 beside each of the others', async () => {
  const { app, shop, state: typed } = await entering()
  // The last one by its price.
  const [first, second] = [typed.visible.at(-1), typed.visible[0]]
  // Taken from the end of the list so that its place at the top of the correction, checked below,
  // can't come from its price.
  typed.type(first!.id, '2')
  typed.sale.addImages(['/api/sales/register-photos/1'])
  expect(typed.review()).toBeUndefined()
  await typed.submit()
  const server = app.get(ApiClient)
  // Other sheets may be pending too, so the one just sent is picked by its time.
  const newest = (await pendingSales(server)).data!.toSorted((a, b) => Number(b.createdAt) - Number(a.createdAt))[0]!
  const edited = (await dailySale(server, newest.id)).data!
  const state = new SaleEntryState(app, shop.id, { edited })
  await state.load()
  // Each visible row counts as entered from the start, which is why no zeros are asked for, and
  // opening the sheet alone leaves nothing unsaved.
  expect([state.enteredCount, state.work.isUnsaved]).toEqual([state.visible.length, false])
  expect(state.visible[0]!.id).toBe(first!.id)
  state.type(second!.id, '1')
  expect([state.work.isUnsaved, state.review()]).toEqual([true, undefined])
  expect(state.sale.items.map(({ productId, quantity }) => [productId, quantity])).toEqual([
    [first!.id, 2],
    [second!.id, 1],
  ])
})

test('what a sheet has sold out stands in its list, and can be corrected', async () => {
  const { app, shop, state: typed, world } = await entering()
  const [wanted] = typed.visible
  // Sells as many as the entry allows. Once the manager approves the sheet, the stock is 0.
  const all = typed.maxOf(wanted!.id)
  typed.type(wanted!.id, String(all))
  typed.sale.addImages(['/api/sales/register-photos/1'])
  expect(typed.review()).toBeUndefined()
  await typed.submit()
  const manager = testPhone(world, 'dev_2_2')
  await manager.signIn('9000000003')
  const { id } = typed.sale.sheet!
  expect((await manager.call(`POST /api/sales/daily-sales/${id}/approve`)).status).toBe(200)

  const edited = (await dailySale(app.get(ApiClient), id)).data!
  const state = new SaleEntryState(app, shop.id, { edited })
  await state.load()
  expect([state.stockOf(wanted!.id), state.visible[0]!.id]).toEqual([0, wanted!.id])
  state.find(wanted!.name)
  expect(state.visible.map(({ id }) => id)).toContain(wanted!.id)
  // With a stock of 0, one bottle less than before is still valid: the sheet's own bottles count
  // as available while it is corrected.
  state.type(wanted!.id, String(all - 1))
  expect([state.errorOf(wanted!.id), state.review()]).toEqual(['', undefined])
})

test('a bottle without a size stands among all sizes', async () => {
  const { state } = await entering()
  // isIn accepts a product for any range once sizeOfProduct finds no size, so the filter below
  // must keep each label.
  const product = { ...state.visible[0]!, name: 'Local', size: '', brand: undefined }
  expect(state.ranges.filter((range) => isIn(product, 'English', range))).toEqual(state.ranges)
})

// Nothing typed and a 0 are both fine; a negative number, a fraction and letters get the same
// words.
test.each([
  ['', ''],
  ['0', ''],
  ['-1', 'Invalid qty'],
  ['1.5', 'Invalid qty'],
  ['abc', 'Invalid qty'],
])('"%s" is told "%s"', async (text, error) => {
  const { state } = await entering()
  const { id } = state.visible[0]!
  state.type(id, text)
  expect(state.errorOf(id)).toBe(error)
})

// The entry begins on yesterday. Today is empty at first, so the 3 moves there and leaves
// yesterday without a draft. The second state then types a 1 for yesterday and meets that 3 when
// it changes to today.
test('another day takes the numbers along, but never over another entry', async () => {
  const { state, enter, clock } = await entering()
  const [first, second] = state.visible
  const today = phoneToday(clock.now())
  state.type(first!.id, '3')
  await state.setDay(today)
  expect(state.typed.get(first!.id)).toBe('3')
  const other = await enter()
  expect(other.draft).toBeUndefined()
  // Hides the second product, to see that the change of day ends this narrow view.
  other.state.showAlone([first!.id])
  other.state.type(second!.id, '1')
  other.state.sale.addImages(['/api/sales/register-photos/1'])
  await other.state.addPhotos([new Blob(['x'])])
  // Today already has an entry, so it is opened as it is, and the 1 stays behind with yesterday.
  const found = await other.state.setDay(today)
  expect(other.state.visible.map(({ id }) => id)).toContain(second!.id)
  expect(found?.quantities).toEqual({ [first!.id]: 3 })
  // Nor does the bill of one day go out with another.
  const bill = () => [other.state.photos.all.length, other.state.sale.imageUrls.length]
  expect(bill()).toEqual([0, 0])
  // Going back finds yesterday's number, and its photo and picture address with it.
  expect((await other.state.setDay(addDays(today, -1)))?.quantities).toEqual({ [second!.id]: 1 })
  expect(bill()).toEqual([1, 1])
})

test('goods that the shop has dropped since they were typed hold no sale up', async () => {
  const { state, enter, world, shop } = await entering()
  const [first, second] = state.visible
  state.type(first!.id, '3')
  state.type(second!.id, '2')
  state.sale.addImages(['/api/sales/register-photos/1'])
  // The first call gives the function to run on leaving; the second call leaves.
  await state.saveOnLeaving()()
  const manager = testPhone(world, 'dev_2_2')
  await manager.signIn('9000000003')
  expect((await manager.call(`DELETE /api/inventory/products/${first!.id}?shop_id=${shop.id}`)).status).toBe(200)

  const later = (await enter()).state
  // The dropped product is still among the typed numbers, and must not count as an invalid one.
  expect(later.review()).toBeUndefined()
  // There they are named, and can be taken out.
  expect(later.sale.items.map(({ productName }) => productName)).toEqual([first!.name, second!.name])
})

test('what the person’s other phone has noted asks for no remark, and goes when all is cleared', async () => {
  const { app, enter, shop, state } = await entering()
  const { id } = state.visible[0]!
  // A draft in the server's own field names, posted directly, as if another phone had saved it for
  // the same shop and day.
  const items = [{ product_id: id, quantity: 1, unit_price: 100, total_amount: 100 }]
  const noted = { total_expense_amount: 50, expenses: [{ header_id: 'police_local', amount: 50 }], notes: 'One broke' }
  const draft_data = { items, ...noted, last_saved_at: app.platform.clock.now().toISOString() }
  const body = { shop_id: shop.id, record_date: `${state.sale.recordDate}T00:00:00`, draft_data }
  await app.get(ApiClient).post('/api/sales/daily-sales/draft', { body })
  const other = (await enter()).state
  const { sale } = other
  expect(sale.notes).toBe('One broke')
  // The draft has only the id of the expense; its name is added on loading.
  expect(sale.spent).toEqual([{ headerId: 'police_local', headerName: 'Local/Police', amount: 50 }])
  sale.addImages(['/api/sales/register-photos/1'])
  expect(other.review()).toBeUndefined()
  // The expense of 50 stays while the remark goes, and the entry must still be valid.
  sale.setNotes('')
  other.confirm(sale.items)
  expect(sale.validateEntry()).toBeUndefined()

  // Put back so that clear() has a remark, an expense and a picture to remove. The new picture has
  // another number, which shows that the first one is gone.
  sale.setNotes('One broke')
  await other.clear()
  other.type(id, '2')
  sale.addImages(['/api/sales/register-photos/2'])
  expect(other.review()).toBeUndefined()
  expect(sale.buildRecordRequest()).toMatchObject({
    notes: '',
    expenses: [],
    imageUrls: ['/api/sales/register-photos/2'],
  })
})

// The direction is judged by the distance covered, not by a single step. With steps of 2, going up
// from 300 to 292 changes nothing, while going on to 280 does. Coming down again by 8 is too
// little as well.
test('the way on comes back with a slow finger, too', async () => {
  const { state } = await entering()
  const scroll = (from: number, to: number, step: number) => {
    // Runs either way, and passes the position together with what is left below it, out of 2000.
    for (let at = from; from < to ? at <= to : at >= to; at += from < to ? step : -step) state.scrolledTo(at, 2000 - at)
    return state.isScrolledDown
  }
  expect(scroll(0, 300, 3)).toBe(true)
  expect(scroll(300, 292, 2)).toBe(true)
  expect(scroll(292, 280, 2)).toBe(false)
  expect(scroll(280, 288, 2)).toBe(false)
  // At the last bottle, too, and there it stays, though it makes the list shorter.
  expect(scroll(288, 1990, 3)).toBe(true)
  // The walk before ended at 1989, with 11 left and the list still counted as scrolled down. Here
  // nothing is left, and that turns it.
  expect(scroll(1990, 2000, 5)).toBe(false)
  state.scrolledTo(2040, 50)
  expect(state.isScrolledDown).toBe(false)
})

test('a stock that didn’t load is no empty shop, and can be had later', async () => {
  const { app, shop, order } = await entering()
  const state = new SaleEntryState(app, shop.id, {})
  await order('fail', { path: '/api/inventory/stock', method: 'GET', status: 400 })
  await state.load()
  // The list is empty in both cases; hasFailed is what tells a failed load from a shop without
  // goods.
  expect([state.visible, state.hasFailed]).toEqual([[], true])
  await state.loadGoods()
  expect([state.visible.length > 0, state.hasFailed, state.category]).toEqual([true, false, 'English'])
})

test('a sale that turns out to be booked leaves the day’s next one, which was typed in another window', async () => {
  const { state, enter, order, clock } = await entering()
  const [first, second] = state.visible
  state.type(first!.id, '2')
  state.sale.addImages(['/api/sales/register-photos/1'])
  expect(state.review()).toBeUndefined()
  await order('fail', { path: '/api/sales/daily-sales', method: 'POST', status: 504 })
  // The first window can't know whether its sale arrived, and keeps it as it is.
  expect(await state.submit()).toBe('unknown')
  const { state: other } = await enter()
  // Another window finds the same unsettled sale, locked, and settles it. The day is then free for
  // a new entry.
  expect([other.locked, await other.submit()]).toEqual([true, 'saved'])
  const { state: next } = await enter()
  next.type(second!.id, '3')
  await clock.move(1000)
  // Only now does the first window learn that its sale is booked. Clearing the day's draft at this
  // point would throw away the 3 typed since.
  expect(await state.submit()).toBe('saved')
  expect((await enter()).draft?.quantities).toEqual({ [second!.id]: 3 })
})
