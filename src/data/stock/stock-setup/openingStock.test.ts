/*
 * Plays the sending of an opening stock against a test server whose shelves can be read directly,
 * so that what the app believes is compared with what really stands there. A test gets its shop
 * from `shop`, orders a fault for a path, then saves through the entry that `openingOf` builds.
 * Two faults matter most: with `cut` the server does its work and only the answer is lost, with
 * 504 the stock never arrives. The order must stand before the save, and sales in between are made
 * on the shelves themselves.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { productIdOf } from '#backend/stock/demoGoods.ts'
import { SetupRecords } from '#backend/stock/SetupRecords.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import type { App } from '#core/App.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { type BooksBefore, OpeningStock, sentStockIn } from './OpeningStock.ts'
import { StockSetupDraftService } from './StockSetupDraftService.ts'
import type { StockToApply } from './setupCalls.ts'

const APPLY = '/api/inventory/stocks/smart-setup/apply'
/**
 * What the manager sends reaches the shelves at once; what the assistant sends waits for approval.
 */
const [MANAGER, ASSISTANT] = ['9000000003', '9000000004']
const [FORT, PEACOCK] = [productIdOf('Old Fort 750 ML'), productIdOf('Silver Peacock 750ml')]

async function shop(who = MANAGER) {
  const phone = testApp()
  await signIn(phone, who)
  const shelves = phone.world.get(Shelves)
  const { id: shopId } = phone.world.get(Shops).all[0]!
  // Read anew at each call and past the app, so it shows the server's present state; undefined
  // when the shelf lacks the product.
  const bottles = (id: string) => shelves.of(shopId).find(({ product }) => product.id === id)?.bottles
  // A list, so that goods made twice by a repeated request would show as two entries.
  const called = (name: string) => shelves.of(shopId).filter(({ product }) => product.name === name)
  const row = (product_id: string, brand_name: string, quantity: number) => ({
    product_id,
    brand_name,
    size: '750ml',
    quantity,
  })
  // Two products that the shop has, and between them one without an id, which the server has to
  // make.
  const items = [row(FORT, 'Old Fort', 201), row('', 'Nandi Special', 24), row(PEACOCK, 'Silver Peacock', 202)]
  const stock = { shopId, items, notes: '', stockColumn: 'opening', sessionIds: [], imageUrls: [] }
  // Counts the tries that left the phone, also those that failed on the way.
  const posts = () => phone.sent.filter((call) => call === `POST ${APPLY}`).length
  return { ...phone, shelves, shopId, bottles, called, stock, posts, row }
}

/** `onLeaving`: right before the first try. */
function openingOf(app: App, onLeaving?: () => Promise<unknown> | unknown) {
  const opening = new OpeningStock(app)
  const disk: { sent?: string } = {}
  const place = {
    key: 'test',
    write: async (kept: unknown) => {
      // Kept as text, as a real disk would have it. When there is nothing more to keep,
      // `disk.sent` becomes undefined again and `onLeaving` isn't called.
      disk.sent = JSON.stringify(kept)
      if (kept) await onLeaving?.()
    },
    // `entry` is declared only below, so this may not be called before `entryOf` has returned.
    idThere: async () => entry.id,
  }
  const { entry, save } = entryOf<StockToApply, BooksBefore>(app, opening.booking, place)
  return { opening, entry, save, disk }
}

test('an opening stock whose answer was lost stands on the shelves once', async () => {
  const { app, order, bottles, called, stock, posts } = await shop()
  await order('fail', { path: APPLY, cut: true })
  const { opening, save } = openingOf(app)
  expect(await save(stock)).toBe('saved')
  // One POST is enough: the save finds out by itself that the stock has arrived, and Nandi Special
  // exists once.
  expect([bottles(FORT), called('Nandi Special').map((one) => one.bottles), posts()]).toEqual([201, [24], 1])
  expect(opening.taken).toMatchObject({ received: 3, applied: 3 })
})

test('one that never arrived goes out again with the next tap, also after a restart', async () => {
  const { app, order, bottles, stock, posts } = await shop()
  // Two tries get lost, one before the restart and one after it; the third comes through.
  await order('fail', { path: APPLY, status: 504, times: 2 })
  const { entry, save, disk } = openingOf(app)
  expect(await save(stock)).toBe('unknown')
  expect([bottles(FORT) === 201, posts()]).toEqual([false, 1])
  const later = openingOf(app)
  // The restart: a new entry takes up what the disk kept, under the id of the first one, so that
  // the server can tell a repeated request.
  later.entry.goOn(sentStockIn({ sent: JSON.parse(disk.sent!) }, entry.id)!)
  await later.entry.ready
  expect([await later.save(stock), await later.save(stock), posts()]).toEqual(['unknown', 'saved', 3])
  expect(bottles(FORT)).toBe(201)
})

test('a first try that arrives after the second one doesn’t bring back what was sold since', async () => {
  const { app, order, clock, shelves, shopId, bottles, stock } = await shop()
  // The first try needs 300 seconds to reach the server, but the app waits only 150 for an answer.
  await order('delay', { path: APPLY, before: true, ms: 300_000 })
  const { save } = openingOf(app)
  const first = save(stock)
  // Lets the first try leave before the clock moves; otherwise its waiting time would not have
  // begun.
  await settle()
  await clock.move(200_000)
  expect([await first, await save(stock)]).toEqual(['unknown', 'saved'])
  shelves.move(shopId, FORT, -5)
  // Now 400 seconds have passed and the first try has arrived. If it counted, the shelf would be
  // back at 201 instead of 201 - 5 = 196.
  await clock.move(200_000)
  expect(bottles(FORT)).toBe(196)
})

test('a first price doesn’t take the place of one that somebody has given meanwhile', async () => {
  const { app, shelves, shopId, stock, row } = await shop()
  const mrps = () => shelves.of(shopId).flatMap(({ product: { id, mrp } }) => (id === FORT ? [mrp] : []))
  const before = mrps()
  // The second row means the same bottles without their id, so the price must also hold when goods
  // are found by name. Only Nandi Special is new and takes the 280.
  const items = [row(FORT, 'Old Fort', 9), row('', 'Old Fort', 9), row('', 'Nandi Special', 4)]
  await openingOf(app).save({ ...stock, items: items.map((item) => ({ ...item, mrp: 280, rate: 280 })) })
  expect(mrps()).toEqual(before)
  expect(shelves.of(shopId).find(({ product }) => product.name === 'Nandi Special')?.product.mrp).toBe(280)
})

test('a new price alone goes out again when it never arrived: the shelf can’t tell', async () => {
  const { app, order, bottles, stock, posts, row } = await shop()
  await order('fail', { path: APPLY, status: 504 })
  const { save } = openingOf(app)
  // The count is the one already on the shelf, so only the price differs and equal bottles prove
  // nothing about its arrival.
  const priced = { ...stock, items: [{ ...row(FORT, 'Old Fort', bottles(FORT)!), mrp: 650 }] }
  expect([await save(priced), await save(priced), posts()]).toEqual(['unknown', 'saved', 2])
})

test('a shelf that stands at its count by a sale alone proves nothing', async () => {
  const { app, order, shelves, shopId, bottles, stock, posts } = await shop()
  await order('fail', { path: APPLY, status: 504 })
  // Brings the shelf to exactly 201 just before the try that gets lost, as if the stock had
  // arrived.
  const { entry, save } = openingOf(app, async () => shelves.move(shopId, FORT, 201 - bottles(FORT)!))
  expect(await save(stock)).toBe('unknown')
  // Old Fort isn't named, since its count agrees; the two others give the loss away.
  const toCompare = `Nandi Special 750 ML: in the books 0, you counted 24; Silver Peacock 750 ML: in the books ${bottles(PEACOCK)}, you counted 202`
  // The second tap sends nothing: `posts` stays at 1 until the user has compared.
  expect([await save(stock), posts(), entry.known]).toEqual(['unknown', 1, { toCompare }])
})

test('what was sold before anybody could look doesn’t come back: its user tells', async () => {
  const { app, order, shelves, shopId, bottles, stock, posts } = await shop()
  await order('fail', { path: APPLY, cut: true })
  // Right after it has left nobody can look.
  const { entry, save } = openingOf(app, async () => {
    await order('fail', { path: '/api/inventory/products', status: 400 })
  })
  const one = { ...stock, items: stock.items.slice(0, 1) }
  expect(await save(one)).toBe('unknown')
  // Sold after the stock had arrived: 200 in the books against 201 counted looks the same as a
  // stock that never came.
  shelves.move(shopId, FORT, -1)
  expect([await save(one), entry.known]).toEqual([
    'unknown',
    { toCompare: 'Old Fort 750 ML: in the books 200, you counted 201' },
  ])
  // True means that it has arrived. The next save then ends without a second POST, and the sold
  // bottle stays sold.
  await entry.say(true)
  expect([await save(one), posts(), bottles(FORT)]).toEqual(['saved', 1, 200])
})

test('rows without a name are counted, and nothing at all is a refusal', async () => {
  const { app, stock, row } = await shop()
  const { opening, save } = openingOf(app)
  expect(await save({ ...stock, items: [row('', ' ', 3)] })).toBe('refused')
  expect(opening.taken).toMatchObject({ received: 1, applied: 0, errors: ['A row has no name'] })
  // The nameless row is received but not applied, 4 against 3; "partial" with at least one row
  // taken is a success.
  expect(await save({ ...stock, items: [row('', ' ', 3), ...stock.items] })).toBe('saved')
  expect(opening.taken).toMatchObject({ received: 4, applied: 3, status: 'partial' })
})

// Without `items_applied` the `products_set` decides, so 2 of 3 is saved. Received rows with
// neither figure count as none taken, while an answer without any counts is believed.
test.each([
  ['partial', { items_received: 3, items_applied: 0, errors: ['No such size'] }, 'refused'],
  ['partial', { items_applied: 0 }, 'refused'],
  ['partial', { items_received: 3, products_set: 2 }, 'saved'],
  ['done', { items_received: 3 }, 'refused'],
  ['done', {}, 'saved'],
])('an answer "%s" with %j: %s', async (status, counts, end) => {
  const { app, order, stock } = await shop()
  // Each answer comes with a 200, so the refusals rest on the body alone.
  await order('fail', { path: APPLY, status: 200, body: { status, ...counts } })
  expect(await openingOf(app).save(stock)).toBe(end)
})

test('what never arrived isn’t set over all that was sold since, unless its user says so', async () => {
  const { app, order, bottles, stock, posts, shelves, shopId } = await shop()
  // The shelf stands at 201 before anything is sent, so its count can't show an arrival.
  shelves.move(shopId, FORT, 201 - bottles(FORT)!)
  await order('fail', { path: APPLY, status: 504 })
  const { entry, save } = openingOf(app)
  const one = { ...stock, items: stock.items.slice(0, 1) }
  expect([await save(one), entry.known]).toEqual(['unknown', 'missing'])
  shelves.move(shopId, FORT, -60)
  // After 60 were sold, a silent second try would lift 141 back to 201. It has to wait for an
  // answer.
  expect([await save(one), bottles(FORT), posts()]).toEqual(['unknown', 141, 1])
  expect(entry.known).toEqual({ toCompare: 'Old Fort 750 ML: in the books 141, you counted 201' })
  // False means that it never arrived: only now does the second POST leave and set the shelf to
  // 201.
  await entry.say(false)
  expect([await save(one), bottles(FORT), posts()]).toEqual(['saved', 201, 2])
})

test('of an assistant only what waits for approval tells: what is sold meanwhile asks him nothing', async () => {
  const { app, order, stock, posts, shelves, shopId } = await shop(ASSISTANT)
  await order('fail', { path: APPLY, status: 504 })
  const { opening, save } = openingOf(app)
  expect(await save(stock)).toBe('unknown')
  // The same sale would make a manager compare; here the next tap simply sends again, because the
  // assistant's stock was not to touch the shelves yet.
  shelves.move(shopId, FORT, -5)
  expect([await save(stock), posts(), opening.taken!.received]).toEqual(['saved', 2, 3])
})

test('what has arrived is told whole, though a colleague has sold since', async () => {
  const { app, order, bottles, stock, posts, shelves, shopId } = await shop()
  await order('fail', { path: APPLY, cut: true })
  const { opening, save } = openingOf(app, async () => {
    await order('fail', { path: '/api/inventory/products', status: 400 })
  })
  expect(await save(stock)).toBe('unknown')
  shelves.move(shopId, FORT, -3)
  // Two of the three rows still stand at their counts, which is enough here; with Old Fort alone
  // such a sale leaves it unknown. The 3 sold bottles stay sold: 201 - 3 = 198.
  expect([await save(stock), posts(), bottles(FORT)]).toEqual(['saved', 1, 198])
  expect(opening.taken).toMatchObject({ received: 3, applied: 3 })
})

test('what an assistant sends waits for approval, also when the answer is lost', async () => {
  const { app, world, order, bottles, stock } = await shop(ASSISTANT)
  const [records, before] = [world.get(SetupRecords).all, bottles(FORT)]
  // Taken as a number beforehand, because `records` is the live list and grows with the save.
  const count = records.length
  await order('fail', { path: APPLY, cut: true })
  const { opening, save } = openingOf(app)
  expect(await save(stock)).toBe('saved')
  // Exactly one new record although the answer was lost, and the shelf is untouched.
  expect([opening.taken!.status, records.length - count, bottles(FORT)]).toEqual(['pending_approval', 1, before])
})

test('without a network nothing leaves, and a draft is offered for a day in its own shop', async () => {
  const { app, clock, stock, order } = await shop()
  await order('fail', { path: '/api/inventory/products', status: 500, times: 3 })
  // Refused and not unknown: what never left needs no comparing.
  expect(await openingOf(app).save(stock)).toBe('refused')

  const drafts = app.get(StockSetupDraftService)
  const draft = { userId: app.session.getUserId()!, shopId: 'a', shopName: 'A', size: '', category: '' }
  const save = (jobId: string, snapshot: object) =>
    drafts.saveDraft({ ...draft, jobId, snapshot: { ...snapshot }, updatedAt: clock.now() })
  const offered = async (shopId: string) => (await drafts.latestDraftFor(shopId))?.jobId
  await save('typed', { qty_by_id: {} })
  expect([await offered('a'), await offered('b')]).toEqual(['typed', undefined])
  await clock.move(30 * 3_600_000)
  // After 30 hours the draft is no longer offered, but it is still kept.
  expect([await offered('a'), (await drafts.getDraftsForUser()).length]).toEqual([undefined, 1])
  // `sent` marks a stock whose fate is open.
  await save('unsure', { sent: {} })
  await clock.move(1000)
  await save('new', { qty_by_id: {} })
  await clock.move(90 * 3_600_000)
  // The unsure one is offered after 90 hours, past the day that ends the others and ahead of the
  // newer draft.
  expect(await offered('a')).toBe('unsure')
})
