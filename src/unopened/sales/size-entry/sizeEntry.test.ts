/*
 * Runs SizeEntryState without its screen, against a test app whose server side can be read and
 * told to fail. After a table for the order of sizes, each test opens a state for one shop and
 * day, lets it load, types bottles and compares what the state says with the sheets the server
 * holds. A second state on a reopened app stands for coming back later, with only the kept draft
 * to go by.
 */
import { expect, test } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { SizeEntryState } from './SizeEntryState.ts'
import { sizesInOrder } from './sizeKeys.ts'

const SALES = '/api/sales/daily-sales'
const GOODS = '/api/inventory/products'

/**
 * Signs in and picks a shop by its place in the list; the tests about paging take the third, which
 * has 2400 brands. The day is the one before the world's today. sheets reads the server afresh on
 * each call, so a count before and one after can be compared.
 */
async function entering(shopAt = 0) {
  const made = testApp()
  await signIn(made, '9000000001')
  const { app, world } = made
  const { id: shopId } = world.get(Shops).all[shopAt]!
  const day = addDays(businessToday(world.clock.now()), -1)
  const open = (from = app) => new SizeEntryState(from, { shopId, shopName: '', day })
  const sheets = () => world.get(DailySales).all.filter((sale) => sale.shopId === shopId && sale.day === day)
  return { ...made, day, again: made.open, open, sheets }
}

// Spellings of one size fall together and an empty one drops out. "75O ml" is written with a
// letter O, so it sorts among the words, not the numbers. "Half Bottle" counts as 375 and
// therefore stands first, while 1.5 L becomes 1500 and goes in by its number.
test.each([
  [
    ['750 ml', '750', '750ML', 'BEER', ''],
    ['750', 'Beer'],
  ],
  [
    ['1000', 'Beer', '60', '375', 'Pint', '75O ml'],
    ['375', 'Beer', '60', '1000', '75O ml', 'Pint'],
  ],
  [
    ['1.5 L', '650ml Can', '1.75L', '650', '1 Ltr', 'Half Bottle', '1LTR', 'HALFBOTTLE'],
    ['375', '650', '1000', '1500', '1750'],
  ],
])('the sizes %j are entered as %j', (sizes, order) => expect(sizesInOrder(sizes)).toEqual(order))

test('all sizes become one sheet, whose lines bear what was paid to the paisa', async () => {
  const made = await entering()
  const { open, again, order, sheets, sent } = made
  const state = open()
  await state.load()
  await settle()
  expect(state.earlier.value).toHaveLength(1)
  const [first, second] = state.sizes.value!
  // The second line on purpose: if typing moved sold brands up at once, this one would change its
  // place.
  const [, sold] = state.lines
  state.type(sold!.id, 3)
  // While he types, nothing moves.
  expect(state.lines[1]).toBe(sold)
  state.chooseSize(second!)
  state.type(state.lines[0]!.id, 2)
  expect([...state.filledSizes]).toEqual([first, second])
  state.chooseSize(first!)
  // Sold brands move to the front only when a size is opened, so coming back to the first size is
  // what puts this one on top.
  expect(state.lines[0]).toBe(sold)
  // However the lists write it, no size is without its brands.
  for (const size of state.sizes.value!) {
    state.chooseSize(size)
    expect(state.lines, size).not.toHaveLength(0)
  }

  // The app dies: the numbers are there again.
  await state.saveOnLeaving()()
  await settle()
  const later = open(again())
  expect((await later.load())?.items).toHaveLength(2)
  await settle()
  const before = sheets().length
  const upi = 33.35
  // The sending is cut off, yet one new sheet and a single POST are expected: the sale has to be
  // found again, not sent twice.
  await order('fail', { path: SALES, method: 'POST', cut: true })
  const sheet = await later.submit({ cash: later.total - upi, upi, card: 0, credit: 0 })
  expect(sheets()).toHaveLength(before + 1)
  expect(sheet).toMatchObject({ id: sheets().at(-1)!.id, totalSales: later.total, totalUpi: upi })
  expect(sent.filter((call) => call === `POST ${SALES}`)).toHaveLength(1)
  // The draft went with the sale, so a new start finds none.
  expect(await open(again()).load()).toBeUndefined()
})

test('what is refused goes out again as it was paid, with the bill that didn’t arrive', async () => {
  const { open, order, sheets, app } = await entering()
  const state = open()
  await state.load()
  await settle()
  const slip = drawBankSlip('1')
  await app.platform.files.write('bill', new Blob([await slip.bytes()], { type: slip.mime }))
  state.sale.setPhotoPaths(['bill'])
  // Both the upload and the sale are refused the first time, which leaves the photo waiting for
  // the second try.
  await order('fail', { path: `${SALES}/upload-image`, status: 422 })
  state.type(state.lines[0]!.id, 1)
  const before = sheets().length
  await order('fail', { path: SALES, method: 'POST', status: 422 })
  expect(state.asksPayment).toBe(true)
  expect(await state.submit({ cash: 0, upi: state.total, card: 0, credit: 0 })).toBeUndefined()
  // The first submit cleared isChanged and ended as refused; together these make asksPayment
  // false.
  expect([state.asksPayment, state.missingPhotos]).toEqual([false, 1])
  expect(await state.submit()).toMatchObject({ totalUpi: state.total, imageUrls: [expect.any(String)] })
  expect(state.missingPhotos).toBe(0)
  expect(sheets()).toHaveLength(before + 1)
})

test('a page of brands that fails takes away no other, and can be had later', async () => {
  const { open, order, world } = await entering(2)
  const state = open()
  // With 200 brands to a page, offset 400 is the third page, so the first two must remain.
  await order('fail', { path: `${GOODS}?offset=400`, status: 400, times: 9 })
  await state.load()
  await expect.poll(() => state.goods.hasMoreFailed).toBe(true)
  expect(state.goods.value).toHaveLength(400)
  expect([state.visible.length, state.hiddenCount]).toEqual([30, 70])
  state.find(state.lines[90]!.name)
  expect(state.visible).toContain(state.lines[90])

  world.switches.clear()
  // Goes on from the page that failed, since the first pages are still there.
  await state.loadGoods()
  expect(state.goods.value).toHaveLength(2400)
})

test('he tries again while the stock is still on its way: each page of brands comes once', async () => {
  const { open, order, clock, sent } = await entering(2)
  const state = open()
  await order('fail', { path: `${GOODS}?offset=0`, status: 400 })
  await order('delay', { path: '/api/inventory/stock', ms: 3000 })
  await state.load()
  await expect.poll(() => state.goods.hasFailed).toBe(true)
  // Calls up to the failure are left out. From here 2400 brands at 200 a page make 12 calls; more
  // would mean that both runs of loadGoods fetched the same pages.
  const asked = sent.length
  const again = state.loadGoods()
  await settle()
  await clock.move(3000)
  await again
  expect(state.goods.value).toHaveLength(2400)
  expect(sent.slice(asked).filter((call) => call === `GET ${GOODS}`)).toHaveLength(12)
})

test('what the shop has dropped since it was typed is named, and can be taken out', async () => {
  const { open, again, app, sheets } = await entering()
  const state = open()
  await state.load()
  await settle()
  const [dropped, other] = state.lines
  state.type(dropped!.id, 3)
  state.type(other!.id, 1)
  await state.saveOnLeaving()()
  await app.get(ApiClient).delete(`${GOODS}/${dropped!.id}`)
  const later = open(again())
  await later.load()
  // Brands count as unlisted only once the last page is in, so this has to wait.
  await expect.poll(() => later.unlisted.map(({ productId }) => productId)).toEqual([dropped!.id])
  const before = sheets().length
  // One dropped product makes the server refuse the whole sale. Only with it taken out does the
  // other line go through.
  expect(await later.submit({ cash: later.total, upi: 0, card: 0, credit: 0 })).toBeUndefined()
  later.dropUnlisted()
  expect(await later.submit({ cash: later.total, upi: 0, card: 0, credit: 0 })).toMatchObject({ totalItems: 1 })
  expect([later.unlisted, sheets().length]).toEqual([[], before + 1])
})
