/*
 * Runs a sale sheet's row counts and its approval against a simulated backend, and checks how they
 * end when answers are lost, slow, refused or overtaken by a colleague. The helper `checking`
 * signs a manager in, orders a new sheet and opens it through `SheetCheck`. What it returns reads
 * the backend and the screen's sheet afresh at every call, so a test can compare what the one
 * holds with what the other believes. Faults and delays are ordered for a path before the call
 * that shall meet them, so the order of these steps matters.
 */
import { expect, test, vi } from 'vitest'
import { DailySales, productOf } from '#backend/sales/DailySales.ts'
import { testPhone } from '#backend/testPhone.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { CheckedSheet } from './CheckedSheet.ts'
import { jhagdaStock } from './JhagdaNatija.ts'
import { SheetCheck } from './SheetCheck.ts'
import { panktiGinti, panktiId, peeliBaaki } from './sheetRows.ts'

const [MANAGER, OWNER] = ['9000000003', '9000000001'] as const
/**
 * Counts (PATCH) and approvals (POST) both go below this path, while the sheet is read from
 * `/api/sales/daily-sales`. So a test can break the writing and leave the looking up whole, or the
 * other way round.
 */
const WRITES = '/api/sales/daily-records'

/**
 * The part of the world's data that the tests read. It is cast by way of `unknown`, so the type
 * checker won't notice when the backend's shape changes.
 */
interface Held {
  readonly daily_sales: readonly { id: string; shopId: string; status: string; amount: number }[]
  readonly shelves: Readonly<Record<string, Readonly<Record<string, number>>>>
}

/** A new sheet with so many yellow rows, being checked by the manager. */
async function checking(yellow: number) {
  const connectivity = testConnectivity()
  const tools = testApp({ connectivity })
  const { app, order, world } = tools
  await signIn(tools, MANAGER)
  const held = () => world.holds() as unknown as Held
  const { shopId } = held().daily_sales[0]!
  await order('sheet', { shop_id: shopId, amount: 4000, yellow })
  // The ordered sheet is taken to be the last in the list.
  const { id } = held().daily_sales.at(-1)!
  const check = new SheetCheck(app)
  const sheet = check.open(id)!
  // `open` starts the loading without waiting for it. The ids in `rows` are read once, below, and
  // would stay an empty list if that happened before the rows are there.
  await vi.waitFor(() => expect(sheet.record).toBeDefined())
  const bottles = () => Object.values(held().shelves[shopId]!).reduce((sum, count) => sum + count, 0)
  const sale = () => held().daily_sales.find((one) => one.id === id)!
  const left = () => peeliBaaki(sheet.panktiyan, sheet.satrMeDekhi)
  return { ...tools, connectivity, check, sheet, rows: sheet.panktiyan.map(panktiId), bottles, sale, left }
}

test('with every answer lost, a count and the approval still end well, and the bottles leave once', async () => {
  const { order, sheet, rows, bottles, sale, left } = await checking(1)
  const before = bottles()
  await order('fail', { path: WRITES, method: 'PATCH', cut: true })
  // The PATCH's answer is lost, so 'saved' stems from looking the sheet up: `isCounted` finds the
  // row there with 2 bottles.
  expect(await sheet.gintiBhejo(rows[0]!, 2)).toBe('saved')
  expect([left(), sheet.record?.totalSales]).toEqual([0, sale().amount])
  await order('fail', { path: WRITES, method: 'POST', cut: true })
  expect(await sheet.manzoorKaro()).toBe('saved')
  // Had the approval taken effect twice, the shelves would have lost more than the sheet's
  // bottles.
  expect([sale().status, before - bottles()]).toEqual(['approved', sheet.record?.bottles])
})

test('what may have arrived is looked up before it goes again, and as it was', async () => {
  const { order, sheet, rows, sent } = await checking(1)
  await order('fail', { path: WRITES, method: 'PATCH', status: 504 })
  // This hits the look-up after the 504. A 400 brings no sheet and isn't a 404 either, so `look`
  // can't tell, and the count is kept in `unsure`.
  await order('fail', { path: '/api/sales/daily-sales', status: 400 })
  expect(await sheet.gintiBhejo(rows[0]!, 2)).toBe('unknown')
  const writes = () => sent.filter((call) => call.startsWith('PATCH')).length
  const before = writes()
  // The 5 isn't used: the count kept in `unsure` goes out once more with its 2.
  expect(await sheet.gintiBhejo(rows[0]!, 5)).toBe('saved')
  expect([sheet.panktiyan[0]?.quantity, writes() - before]).toEqual([2, 1])
})

test('without a network nothing is sent, and one more tap is enough later', async () => {
  const { connectivity, sheet, rows, left } = await checking(1)
  connectivity.become('none')
  expect([await sheet.gintiBhejo(rows[0]!, 2), left()]).toEqual(['notSent', 1])
  connectivity.become('wifi')
  // A count that ended as 'notSent' isn't kept in `unsure`, so this tap makes a new one.
  expect([await sheet.gintiBhejo(rows[0]!, 2), left()]).toEqual(['saved', 0])
})

test('a count that is answered with the rows alone stands in the way of no approval', async () => {
  const { order, sheet, rows, sale, world, clock } = await checking(1)
  const [row] = sheet.panktiyan
  const quantity = panktiGinti(row!) + 1
  const sales = world.get(DailySales)
  const held = sales.all.find(({ id }) => id === sheet.id)!
  // The backend gets the count directly, because the PATCH is given a made-up answer below.
  sales.count(held, held.lines[0]!, quantity)
  // Without its totals this record isn't whole: `answered` doesn't take it, marks the sheet as
  // behind and loads it anew.
  const body = { record: { id: sheet.id, items: [{ ...row, quantity, reviewed_at: '2026-01-01T00:00:00Z' }] } }
  await order('fail', { path: WRITES, method: 'PATCH', status: 200, body })
  await order('delay', { path: '/api/sales/daily-sales', ms: 1000 })
  expect(await sheet.gintiBhejo(rows[0]!, quantity)).toBe('saved')
  // He doesn't wait until its money has come.
  const approving = sheet.manzoorKaro()
  // Lets the approval get as far as waiting for that slow load. Compared with the old total, his
  // own count would look like a colleague's change.
  await settle()
  await clock.move(1000)
  expect([await approving, sheet.record?.totalSales]).toEqual(['saved', sale().amount])
})

test('rows that are answered quickly go one after the other, each once', async () => {
  const { order, sheet, rows, sent, left, clock } = await checking(3)
  await order('delay', { path: WRITES, ms: 1000, times: 3 })
  const answers = [0, 1, 1, 2].map((at) => sheet.gintiBhejo(rows[at]!, 2))
  // The first tap sets `bhejRahi` before anything is awaited, so this holds at once. The second
  // tap on the same row isn't queued.
  expect([sheet.bhejRahi, [...sheet.waiting]]).toEqual([rows[0], [rows[1], rows[2]]])
  expect(await sheet.manzoorKaro()).toBeUndefined()
  const writes = () => sent.filter((call) => call.startsWith('PATCH')).length
  // The next PATCH leaves only when the one before it is answered, a second later.
  for (const count of [1, 2, 3]) {
    await settle()
    expect(writes()).toBe(count)
    await clock.move(1000)
  }
  expect(await Promise.all(answers)).toEqual(['saved', 'saved', undefined, 'saved'])
  expect([left(), writes()]).toEqual([0, 3])
  expect(await sheet.gintiBhejo('', 2)).toBeUndefined()
})

test('when a count didn’t go out, those behind it don’t follow by themselves', async () => {
  const { connectivity, sheet, rows, sent, left } = await checking(2)
  connectivity.become('none')
  const answers = [0, 1].map((at) => sheet.gintiBhejo(rows[at]!, 2))
  // The second row was waiting. `countNext` sees how the first one ended and gives up its turn
  // without sending.
  expect(await Promise.all(answers)).toEqual(['notSent', 'notSent'])
  expect([left(), sheet.waiting.size, sent.some((call) => call.startsWith('PATCH'))]).toEqual([2, 0, false])
  connectivity.become('wifi')
  expect(await sheet.gintiBhejo(rows[1]!, 2)).toBe('saved')
})

test('rows that the server still calls open can be answered again', async () => {
  const { order, sheet, rows, left, sent } = await checking(1)
  await sheet.gintiBhejo(rows[0]!, 2)
  const body = { status: 'rows_not_reviewed', rows: [{ item_id: rows[0] }] }
  await order('fail', { path: WRITES, method: 'POST', status: 422, body })
  expect(await sheet.manzoorKaro()).toBe('refused')
  // The refusal names the row, so `refused` takes it out of `satrMeDekhi`.
  expect([sheet.jhagda?.code, sheet.satrMeDekhi.size]).toEqual(['rows_not_reviewed', 0])
  expect(left()).toBe(0)
  // He says once more that it is right: unsent, the next approval would be refused, too.
  expect(await sheet.gintiBhejo(rows[0]!, 2)).toBe('saved')
  // The sheet already holds these 2 bottles, which would normally end as done without a call.
  // `isAsked` makes the count go out all the same.
  expect(sent.filter((call) => call.startsWith('PATCH'))).toHaveLength(2)
})

test('rows with more than the shelf holds stay open until each is answered, yellow before or not', async () => {
  const { order, sheet, rows } = await checking(1)
  await sheet.gintiBhejo(rows[0]!, 2)
  const body = {
    status: 'sale_exceeds_stock',
    rows: rows.slice(0, 2).map((id) => ({ item_id: id, stock: 1, sale: 2 })),
  }
  await order('fail', { path: WRITES, method: 'POST', status: 422, body })
  expect(await sheet.manzoorKaro()).toBe('refused')
  // The row was never yellow: the server doesn't say that somebody has looked at it.
  await order('fail', { path: WRITES, method: 'PATCH', cut: true })
  expect(await sheet.gintiBhejo(rows[1]!, 1)).toBe('saved')
  expect([[...sheet.disputed], sheet.jhagda?.code]).toEqual([[rows[0]], 'sale_exceeds_stock'])
  // Typed, and then approved without a tap on its own button: it is an answer all the same.
  sheet.type(rows[0]!, '1')
  // `sendTyped` calls the method without its sheet, so this relies on its staying bound.
  expect(await sheet.sendTyped(sheet.gintiBhejo)).toBe(true)
  expect([sheet.jhagda, panktiGinti(sheet.panktiyan[0]!)]).toEqual([undefined, 1])
})

test('once all rows of a product fit its shelf, none of them has to be lowered any more', async () => {
  const { sheet, rows, world, order } = await checking(0)
  const held = world.get(DailySales).all.find(({ id }) => id === sheet.id)!
  const [first, second] = held.lines
  // Makes both lines one product, so that `settle` adds them up. The sheet learns of it by the
  // load that follows.
  Object.assign(second!, { productId: productOf(first!), name: first!.name, qty: 4 })
  await sheet.load.load()
  const sale = first!.qty + 4
  const refused = rows.slice(0, 2).map((item_id) => ({ item_id, stock: sale - 3, sale }))
  const body = { status: 'sale_exceeds_stock', rows: refused }
  await order('fail', { path: WRITES, method: 'POST', status: 422, body })
  await sheet.manzoorKaro()
  // `withSale` hands this object on to its copy, so its identity tells new numbers from a new
  // refusal.
  const refusal = sheet.jhagda?.refusal
  expect(sheet.disputed.size).toBe(2)
  expect(await sheet.gintiBhejo(rows[0]!, first!.qty - 1)).toBe('saved')
  // Another one would lead him away from the row, up to the reason.
  expect(sheet.jhagda?.refusal).toBe(refusal)
  // One bottle less in the first row shows in the second one too, since `withSale` writes the
  // product's sum into both.
  expect([sheet.disputed.size, jhagdaStock(sheet.jhagda!, rows[1]!)?.sale]).toEqual([2, `${sale - 1}`])
  expect(await sheet.gintiBhejo(rows[0]!, first!.qty - 2)).toBe('saved')
  expect([sheet.disputed.size, sheet.jhagda]).toEqual([0, undefined])
})

test('a count that comes after the approval of somebody else says so', async () => {
  const { sheet, rows, world } = await checking(1)
  const owner = testPhone(world)
  await owner.signIn(OWNER)
  await owner.call(`PATCH ${WRITES}/${sheet.id}/items/${rows[0]}`, { quantity: 2 })
  await owner.call(`POST ${WRITES}/${sheet.id}/approve`)
  expect(await sheet.gintiBhejo(rows[0]!, 1)).toBe('approved')
  expect(sheet.isOver).toBe(true)
})

test('a sheet that somebody else counts anew meanwhile is seen before it is approved', async () => {
  const { app, sheet, rows, world, sale, order, clock } = await checking(1)
  await sheet.gintiBhejo(rows[0]!, 2)
  const listed = sale().amount
  const owner = testPhone(world)
  await owner.signIn(OWNER)
  await owner.call(`PATCH ${WRITES}/${sheet.id}/items/${rows[0]}`, { quantity: 7 })
  // From a list, without a look at its rows.
  expect(await new CheckedSheet(app, sheet.id).manzoorKaro(listed)).toBe('refused')
  await order('delay', { path: '/api/sales/daily-sales', method: 'GET', ms: 40_000 })
  const onBadLine = sheet.manzoorKaro()
  await clock.move(25_000)
  expect(await onBadLine).toBe('notSent')
  // The sheet is compared with the 2 bottles he last saw, finds 7 and stays pending.
  expect([await sheet.manzoorKaro(), sale().status]).toEqual(['refused', 'pending'])
  await vi.waitFor(() => expect(sheet.panktiyan[0]?.quantity).toBe(7))
  // The same bottles, sold on credit.
  const path = `/api/sales/daily-sales/${sheet.id}`
  const { data } = (await owner.call(`GET ${path}`)).json
  // The total stays the same and only the way of paying changes, so comparing sums alone would
  // miss it.
  const paid = { total_cash_amount: 0, total_upi_amount: 0, total_credit_amount: data.total_sales_amount }
  expect((await owner.call(`PUT ${path}`, { ...data, ...paid })).status).toBe(200)
  expect([await sheet.manzoorKaro(), sale().status]).toEqual(['refused', 'pending'])
  // A refusal starts a load without waiting for it. Once he has the new state, the next approval
  // matches it.
  await vi.waitFor(() => expect(sheet.record?.totalCredit).toBe(data.total_sales_amount))
  expect(await sheet.manzoorKaro()).toBe('saved')
})

test('a row that a colleague has corrected meanwhile isn’t set back by who still sees the old count', async () => {
  const { clock, world, sheet, rows, order } = await checking(1)
  const owner = testPhone(world, 'dev_2_2')
  await owner.signIn(OWNER)
  const seen = panktiGinti(sheet.panktiyan[0]!)
  await owner.call(`PATCH ${WRITES}/${sheet.id}/items/${rows[0]}`, { quantity: seen + 3 })
  // Longer than the 30 seconds of `OLD_MS`, so the next count reads the sheet before it is sent.
  await clock.move(60_000)
  await order('fail', { path: '/api/sales/daily-sales', method: 'GET', status: 400 })
  expect(await sheet.gintiBhejo(rows[0]!, seen)).toBe('notSent')
  // Now the reading succeeds and finds neither the old count nor his. The fresh sheet is taken, so
  // the next tap starts from the colleague's number and goes through.
  expect([await sheet.gintiBhejo(rows[0]!, seen), sheet.panktiyan[0]?.quantity]).toEqual(['refused', seen + 3])
  expect([await sheet.gintiBhejo(rows[0]!, seen), sheet.panktiyan[0]?.quantity]).toEqual(['saved', seen])
  // Nor by a count that got lost before that, and goes out again.
  await order('fail', { path: `${WRITES}/${sheet.id}/items`, status: 502 })
  await order('fail', { path: '/api/sales/daily-sales', method: 'GET', status: 400 })
  expect(await sheet.gintiBhejo(rows[0]!, seen + 1)).toBe('unknown')
  await owner.call(`PATCH ${WRITES}/${sheet.id}/items/${rows[0]}`, { quantity: seen + 5 })
  // A repeated count keeps the `seen` of its first try, so the colleague's later number still
  // stands out.
  expect([await sheet.gintiBhejo(rows[0]!, seen + 1), sheet.panktiyan[0]?.quantity]).toEqual(['refused', seen + 5])
})

test('whoever signs in next finds nothing of it, also when an answer comes late', async () => {
  const { app, order, check, sheet, rows, clock } = await checking(1)
  await order('delay', { path: WRITES, ms: 5000 })
  const late = sheet.gintiBhejo(rows[0]!, 2)
  await app.session.clearSession()
  await clock.move(6000)
  // The new session generation closes the sheet, and the late save ends without a result, so
  // `count` returns before it changes anything.
  expect([check.sheet, await late]).toEqual([undefined, undefined])
})
