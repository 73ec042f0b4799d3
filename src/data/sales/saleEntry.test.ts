/*
 * Runs the entry of a day's sale from the form to a simulated server and checks that lost answers,
 * restarts, second windows and other phones leave neither a doubled sale nor a stale draft. Most
 * tests get a signed-in app, a shop and typed counts from entering, fill a DailySalesProvider with
 * setItems and compare the result of submit with the sheets in the world's DailySales. Submit ends
 * as 'saved', 'refused' or 'unknown', the last when nobody can tell whether the sale arrived.
 * Faults are ordered before the call they should hit, and delayed work goes on only when the test
 * clock is moved.
 */
import { expect, test } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { ProductProvider } from '#data/products/ProductProvider.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { DailySalesProvider } from './DailySalesProvider.ts'
import { dailySale } from './dailySalesCalls.ts'
import { draftAge, emptyDraft } from './SaleDraft.ts'
import { SaleDrafts } from './SaleDrafts.ts'
import { paidAfterCorrection, saleBody } from './SaleRequest.ts'
import {
  approveSale,
  rejectSale,
  saleStatusCounts,
  saleValidation,
  uploadSaleImages,
  validateStock,
} from './saleEntryCalls.ts'

const SALESMAN = '9000000006'
const MANAGER = '9000000003'
const OWNER = '9000000001'
/**
 * Also the root of the paths for a single sheet, its copy and the draft, which the tests build by
 * appending to it.
 */
const PATH = '/api/sales/daily-sales'

/**
 * Signs in first, because the product list and the forms work for the signed-in person. Every call
 * makes a new app and world unless one is passed in, so tests share no sheets or drafts.
 */
async function entering(phone = SALESMAN, shopAt = 0, made = testApp()) {
  await signIn(made, phone)
  const { app, world } = made
  const shop = world.get(Shops).all[shopAt]!
  // The sale is entered for yesterday, so the day under test has ended by the server's clock.
  const day = addDays(businessToday(world.clock.now()), -1)
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  // More than 5 bottles in stock leave room for the counts 3 and 2 typed below, and for the 4 that
  // some tests change to.
  const products = list.products.filter(({ id }) => (list.stock?.get(id)?.quantity ?? 0) > 5)
  // The 0 is deliberate: it is kept among a draft's quantities but makes no item, so these three
  // counts give two items.
  const typed = new Map([
    [products[0]!.id, 3],
    [products[1]!.id, 0],
    [products[2]!.id, 2],
  ])
  // A function rather than a list, so that each call sees the sheets as they are at that moment.
  const sheets = () => world.get(DailySales).all.filter((sale) => sale.shopId === shop.id && sale.day === day)
  const before = sheets().length
  // The name open is used for the form below, so the app's own open goes by again: it stands for a
  // restart or a second window.
  const again = made.open
  const open = (from = app) => new DailySalesProvider(from, { shopId: shop.id, day })
  // Skips the sheets that were there at the start, which relies on new ones being added at the
  // end.
  const newSheets = () => sheets().slice(before)
  return { ...made, again, shop, day, products, typed, newSheets, open, server: app.get(ApiClient) }
}

/**
 * Asks the server's world, not the phone, so it tells what has been uploaded. What the phone
 * offers is tested with restoreDraft.
 */
const drafts = async ({ world }: Pick<ReturnType<typeof testApp>, 'world'>) =>
  (await (await world.fetch(new Request('http://localhost/standin/world'))).json()).sale_drafts

/** Nobody learns whether it has arrived. */
async function sendInVain(
  { order, clock, world }: Awaited<ReturnType<typeof entering>>,
  entry: DailySalesProvider,
  fault: object,
) {
  // The fault decides what became of the sale: with cut the sheet is stored and only the answer is
  // lost, with status 504 no sheet is made.
  await order('fail', { path: PATH, method: 'POST', ...fault })
  await order('delay', { path: PATH, method: 'POST', ms: 1000 })
  const sending = entry.submit()
  await settle()
  // Reading may fail only once the sale is on its way. Before sending, submit looks at the server,
  // and if that failed it would end as 'refused' with nothing sent.
  await order('fail', { path: PATH, method: 'GET', status: 500, times: 20 })
  // Lets the delayed request end and the attempts to find the sheet run out.
  await clock.move(60_000)
  expect(await sending).toBe('unknown')
  // Removes what is left of the 20 ordered failures, so that the test goes on with a server that
  // answers.
  world.switches.clear()
}

test('a sale whose answer was lost is one sheet, and no draft stays of it', async () => {
  const made = await entering()
  const { open, order, typed, products, newSheets, sent } = made
  const entry = open()
  await entry.keepDraft(typed, products)
  await settle()
  // Makes sure that a draft had reached the server; otherwise its absence at the end would prove
  // nothing.
  expect(await drafts(made)).toHaveLength(1)
  entry.setItems(typed, products)
  expect(entry.validateEntry()).toBeUndefined()
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await entry.submit()).toBe('saved')
  // The sheet was found by looking for it, not by sending the sale a second time.
  expect(sent.filter((call) => call === `POST ${PATH}`)).toHaveLength(1)
  // Nothing was said about the payment, so the whole total counts as cash.
  expect(newSheets()).toMatchObject([{ status: 'pending', amount: entry.itemsTotal, paid: { cash: entry.itemsTotal } }])
  // A pause of typing may end late.
  await entry.keepDraft(typed, products)
  await settle()
  // The server's copy is checked here and what a newly opened form would offer on the next line,
  // since a draft could survive in either place.
  expect(await drafts(made)).toEqual([])
  expect(await open().restoreDraft()).toBeUndefined()
})

test('an entry that is open in two windows is sold once, also when it was changed in the second', async () => {
  const { open, again, typed, products, newSheets, clock } = await entering()
  // All three forms are opened before the sale. That sets them apart from the one opened
  // afterwards, which may sell the same again.
  const [entry, other, changed] = [open(), open(again()), open(again())]
  clock.set(new Date(clock.now().getTime() + 60_000))
  for (const one of [entry, other]) one.setItems(typed, products)
  // Both are sent at the same time, so neither can rely on the other having finished.
  expect(await Promise.all([entry.submit(), other.submit()])).toEqual(['saved', 'saved'])
  expect(other.sheet?.id).toBe(entry.sheet?.id)
  // The later pair wins in a Map: the third product goes from 2 to 4, and the entry is no longer
  // the one that was sold.
  changed.setItems(new Map([...typed, [products[2]!.id, 4]]), products)
  expect([await changed.submit(), changed.saving.refusal?.code]).toEqual(['refused', SENT_ELSEWHERE])
  // Whoever sells the same once more begins anew.
  const next = open()
  next.setItems(typed, products)
  expect(await next.submit()).toBe('saved')
  // One sheet from the two equal windows and one from the new form; the refused entry has left
  // none.
  expect(newSheets()).toHaveLength(2)
})

test('what is typed on in a second window after the sale is no new draft', async () => {
  const { open, again, typed, products } = await entering()
  await open().keepDraft(typed, products)
  await settle()
  const [entry, other] = [open(), open(again())]
  // Both windows take up the same draft before it is sold, so the second one still holds it when
  // the sale is done.
  for (const one of [entry, other]) await one.restoreDraft()
  entry.setItems(typed, products)
  expect(await entry.submit()).toBe('saved')
  // Typing after the sale would normally store a draft. Here it must not, or the sold day would be
  // offered for entry again.
  await other.keepDraft(new Map([...typed, [products[2]!.id, 4]]), products)
  other.setItems(new Map([...typed, [products[2]!.id, 4]]), products)
  expect(await other.submit()).toBe('refused')
  await settle()
  expect(await open().restoreDraft()).toBeUndefined()
})

// In the first case the sheet exists and must be found, in the second it doesn't and must be sent.
// Both have to end with exactly one sheet.
test.each([
  ['arrived', { cut: true }],
  ['not arrived', { status: 504 }],
])('after a restart, a sale that has %s is looked for before it is sent again', async (_how, fault) => {
  const made = await entering()
  const { open, again, typed, products, newSheets } = made
  const entry = open()
  entry.setItems(typed, products)
  await sendInVain(made, entry, fault)

  const later = open(again())
  // The draft carries what was sent, which is how the reopened form knows that a sale is still in
  // doubt.
  expect((await later.restoreDraft())?.sent).toBeDefined()
  // While that is open the form is locked, so that the counts can't be changed under a sale that
  // may have arrived.
  expect(later.saving.locked).toBe(true)
  // No setItems comes before this: the form submits what it has restored.
  expect(await later.submit()).toBe('saved')
  expect(newSheets()).toHaveLength(1)
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a sheet that a manager has corrected before anybody looks is not sent again, nor from another phone', async () => {
  const made = await entering()
  const { open, typed, products, newSheets, world, server, shop, day, again } = made
  const entry = open()
  await entry.keepDraft(typed, products)
  await settle()
  entry.setItems(typed, products)
  await sendInVain(made, entry, { cut: true })
  // There it would look like a sale that nobody has sent yet.
  expect(await drafts(made)).toEqual([])
  const [sheet] = newSheets()
  const [first, ...others] = sheet!.lines
  // One bottle less and an amount of 1 make the sheet differ from what was sent in count, line and
  // total, so comparing the content can't be what recognises it.
  const lines = [{ ...first!, qty: first!.qty - 1, amount: 1 }, ...others]
  world.get(DailySales).replace(sheet!, { lines, amount: 1 + others.reduce((sum, { amount }) => sum + amount, 0) })
  expect(await entry.submit()).toBe('saved')
  expect(newSheets()).toHaveLength(1)
  expect(entry.sheet?.id).toBe(sheet!.id)

  await open(again()).keepDraft(typed, products)
  await settle()
  // The sale is settled by now, so what is typed afterwards is a draft of its own and is offered.
  expect(await open(again()).restoreDraft()).toBeDefined()
  // The person's other phone sends it, and forgets the draft.
  await server.delete(`${PATH}/draft`, { query: { shop_id: shop.id, record_date: day } })
  // That the draft is gone from the server isn't enough to drop the phone's copy.
  expect(await open(again()).restoreDraft()).toBeDefined()
  // One second after the server's present time, so the sheet is newer than the draft. Only
  // together with it does the missing draft mean that the day was sold elsewhere.
  const createdAt = new Date(world.clock.now().getTime() + 1000).toISOString()
  world.get(DailySales).add({ shopId: shop.id, day, amount: 100, createdAt })
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('rows that were looked through are sold at their corrected price, also after a failed try and a restart', async () => {
  const { open, again, typed, products, newSheets, order } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  const [first, second] = entry.items
  // Only the first row gets another price, 4100 a bottle; the second is confirmed as it was.
  entry.confirmRows([{ ...first!, unitPrice: 4100, totalAmount: 4100 * first!.quantity }, second!], products)
  // A fault without a number of times hits one request, so the later submit gets through without
  // clearing anything.
  await order('fail', { path: PATH, method: 'POST', status: 422 })
  expect(await entry.submit()).toBe('refused')
  await entry.keepDraft(typed, products)
  const later = open(again())
  await later.restoreDraft()
  // The shop has set the other price meanwhile.
  const now = products.map((one) => (one.id === second!.productId ? { ...one, sellingPrice: 70 } : one))
  // One bottle of each is left. The corrected row keeps 4100, the other follows the shop's new
  // price of 70, which makes 4170.
  later.setItems(new Map([first!, second!].map(({ productId }) => [productId, 1])), now)
  expect(await later.submit()).toBe('saved')
  expect(newSheets()).toMatchObject([{ amount: 4170, paid: { cash: 4170 }, lines: [{ amount: 4100 }, { amount: 70 }] }])
})

test('shares in whole paise add up to what was paid', () => {
  // The lines add up to 1000, of which 70 % is paid in cash and 30 % by UPI. Unrounded, the first
  // line's shares would be 233.331 and 99.999.
  const items = [333.33, 333.33, 333.34].map((totalAmount, at) => {
    return { productId: `${at}`, quantity: 1, unitPrice: totalAmount, totalAmount }
  })
  const paid = { cash: 700, upi: 300, card: 0, credit: 0 }
  const sale = { day: '2026-03-05', shopId: '1', items, paid, expenses: [], notes: '', imageUrls: [] } as const
  // The rounded shares must fit in both directions: 233.33 + 233.33 + 233.34 is the 700 in cash,
  // and 233.33 + 100 is the first line's 333.33.
  expect(saleBody({ ...sale, sharesInPaise: true })).toMatchObject({
    total_cash_amount: 700,
    items: [
      { cash_amount: 233.33, upi_amount: 100, card_amount: 0 },
      { cash_amount: 233.33, upi_amount: 100 },
      { cash_amount: 233.34, upi_amount: 100 },
    ],
  })
})

test('a sale that is refused after a restart goes out again with its payment and its photos', async () => {
  const made = await entering()
  const { open, again, order, typed, products, newSheets } = made
  const entry = open()
  entry.setItems(typed, products)
  entry.addImages(['/api/sales/register-photos/1'])
  // The 504 leaves no sheet behind, so the restored form finds nothing and has to send the sale
  // again.
  await sendInVain(made, entry, { status: 504 })

  const later = open(again())
  await later.restoreDraft()
  await order('fail', { path: PATH, method: 'POST', status: 422 })
  expect(await later.submit()).toBe('refused')
  // After a clear refusal the sale is no longer in doubt: its counts are back as a draft, the
  // typed 0 included.
  expect((await open(again()).restoreDraft())?.quantities).toEqual(Object.fromEntries(typed))
  expect(await later.submit()).toBe('saved')
  // Cash and the one page come from what was stored before the restart, as the later form was
  // given neither.
  expect(newSheets()).toMatchObject([{ paid: { cash: entry.itemsTotal }, pages: [{}] }])
})

test('a sale in place of a rejected one is looked for after a restart, too', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, again, app } = made
  const waiting = world.get(DailySales).all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await rejectSale(server, waiting.id, 'Count again')
  const { data: edited } = await dailySale(server, waiting.id)
  // Takes the place of the open from entering: the restarted form must be given the same rejected
  // sheet to find what was sent for it.
  const open = (from = app) => new DailySalesProvider(from, { shopId: shop.id, edited })
  const before = world.get(DailySales).all.length
  const entry = open()
  // With an empty product list the lines can only come from the rejected sheet itself.
  entry.setItems(new Map(edited!.items.map(({ productId, quantity }) => [productId, quantity])), [])
  await sendInVain(made, entry, { cut: true })

  const later = open(again())
  expect((await later.restoreDraft())?.sent).toBeDefined()
  expect(await later.submit()).toBe('saved')
  // Replacing a rejected sheet adds a new one, and although its answer was lost there is just one.
  expect(world.get(DailySales).all).toHaveLength(before + 1)
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a rejected sheet that was sent anew isn’t replaced a second time, unless that one came back too', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, app, clock } = made
  // This is the store's live list, so all.length and all.at(-1) follow each sheet that is added
  // later.
  const { all } = world.get(DailySales)
  const waiting = all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await clock.move(60_000)
  await rejectSale(server, waiting.id, 'Count again')
  await clock.move(60_000)
  const before = all.length
  // Opens a new form on the same rejected sheet each time and returns how it ended, with the
  // number of sheets added since the start.
  const replace = async (notInCash = 0) => {
    const { data: edited } = await dailySale(server, waiting.id)
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
    entry.setItems(new Map(edited!.items.map(({ productId, quantity }) => [productId, quantity])), [])
    // Moves part of the total from cash to UPI. The items stay the same, so only the payment tells
    // one replacement from another.
    entry.pay({ cash: entry.itemsTotal - notInCash, upi: notInCash, card: 0, credit: 0 })
    const end = await entry.submit()
    await clock.move(3_600_000)
    return [end, all.length - before]
  }
  expect(await replace()).toEqual(['saved', 1])
  // Reported as saved, yet the count stays at 1: the equal replacement that is already waiting is
  // taken for this one.
  expect(await replace()).toEqual(['saved', 1])
  // Corrected once more, it isn't the same.
  expect(await replace(500)).toEqual(['saved', 2])
  // Once the replacements are rejected too, they no longer stand for the sale, and an equal one
  // goes out as the third.
  for (const { id } of all.slice(before)) await rejectSale(server, id, 'Still wrong')
  expect(await replace(500)).toEqual(['saved', 3])
})

test('a rejected sheet that a colleague has corrected in another way is asked about before it goes out again', async () => {
  const { world, server, shop, app, clock } = await entering(MANAGER)
  const { all } = world.get(DailySales)
  const waiting = all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await clock.move(60_000)
  await rejectSale(server, waiting.id, 'Count again')
  await clock.move(60_000)
  const before = all.length
  // Returns the outcome, the number of added sheets and then the amount of each sheet that was
  // asked about. A result of two values means that no question came up.
  const replace = async (bottles: number, isAnother?: boolean) => {
    const { data: edited } = await dailySale(server, waiting.id)
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
    entry.setItems(new Map([[edited!.items[0]!.productId, bottles]]), [])
    const asked: unknown[] = []
    // The form hands over the sheet it has found, and the answer decides: false holds the sale
    // back, true sends it as a further one.
    entry.saving.isAnother = async ({ amount }) => {
      asked.push(amount)
      return isAnother
    }
    const end = await entry.submit()
    await clock.move(60_000)
    return [end, all.length - before, ...asked]
  }
  expect(await replace(1)).toEqual(['saved', 1])
  // Makes the replacement look like the work of somebody else, which is what brings up the
  // question.
  world.get(DailySales).replace(all.at(-1)!, { createdById: world.get(People).known(OWNER).id })
  const { amount } = all.at(-1)!
  // The count stays at 1, and the amount is that of the colleague's sheet, not of the entry with 2
  // bottles.
  expect(await replace(2, false)).toEqual(['refused', 1, amount])
  // The same of its copy.
  await server.post(`${PATH}/${waiting.id}/copy`)
  const { data: copy } = await dailySale(server, all.at(-1)!.id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited: copy })
  entry.setItems(new Map([[copy!.items[0]!.productId, 2]]), [])
  entry.saving.isAnother = async () => false
  // Refusing must also leave the copy a draft. The elements are evaluated in order, so the status
  // is read after submit has ended.
  expect([await entry.submit(), all.at(-1)!.status]).toEqual(['refused', 'draft'])
  // Three sheets: the colleague's replacement, the copy that is still a draft, and this one.
  expect(await replace(2, true)).toEqual(['saved', 3, amount])
})

test('without a line nothing is sent, and the next tap sends it', async () => {
  const { open, order, typed, products, newSheets, world } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  // The look at the server that comes before sending fails. As nothing has gone out, the result is
  // 'refused' and not 'unknown', and the form stays usable.
  await order('fail', { path: PATH, method: 'GET', status: 503, times: 4 })
  expect(await entry.submit()).toBe('refused')
  expect(newSheets()).toHaveLength(0)
  world.switches.clear()
  expect(await entry.submit()).toBe('saved')
  expect(newSheets()).toHaveLength(1)
})

test('a draft is there after a restart and on another phone, for its owner alone, and until the fourth day', async () => {
  const made = await entering()
  const { open, typed, products, clock, again, platform } = made
  await open().keepDraft(typed, products)
  await settle()
  const draft = await open(again()).restoreDraft()
  expect(draft?.quantities).toEqual(Object.fromEntries(typed))
  // Two items for three quantities, because the product with the count 0 makes none.
  expect(draft?.items).toHaveLength(2)
  clock.set(new Date(clock.now().getTime() + 5 * 60_000))
  expect(draftAge(draft!, clock.now())).toBe('5 mins ago')

  // The same phone with another person signed in: the draft is still stored on it but isn't
  // offered.
  await signIn(made, MANAGER)
  expect(await open().restoreDraft()).toBeUndefined()
  await signIn(made, SALESMAN)
  // As on a phone that has never seen it.
  platform.boxes.open('daily_sales_drafts')
  // With the phone's store emptied, the draft on the next line can only come from the server.
  await platform.boxes.deleteAll(() => true)
  expect((await open(again()).restoreDraft())?.items).toHaveLength(2)
  // 96 hours are four full days, on top of the 5 minutes that have passed already.
  clock.set(new Date(clock.now().getTime() + 96 * 3_600_000))
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a phone whose clock is fast doesn’t offer what another phone has sent since', async () => {
  const clock = testClock()
  // Only the phone runs an hour ahead; the world keeps its own clock.
  clock.set(new Date(clock.now().getTime() + 3_600_000))
  const { open, again, typed, products, server, shop, day, world } = await entering(SALESMAN, 0, testApp({ clock }))
  await open().keepDraft(typed, products)
  await settle()
  // Measured by the server's clock the draft is new, so its time can't have been taken from the
  // phone's clock as it stands.
  expect(draftAge((await open(again()).restoreDraft())!, world.clock.now())).toBe('just now')
  await server.delete(`${PATH}/draft`, { query: { shop_id: shop.id, record_date: day } })
  // A minute later for the server but 59 minutes earlier than the phone's clock. If the draft bore
  // the phone's time, this sheet would seem older and the draft would be offered.
  const createdAt = new Date(world.clock.now().getTime() + 60_000).toISOString()
  world.get(DailySales).add({ shopId: shop.id, day, amount: 100, createdAt })
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a draft that another phone has sold isn’t brought back to the server by a restart', async () => {
  const made = await entering()
  const { open, again, typed, products, server, shop, day, world, clock } = made
  await open().keepDraft(typed, products)
  await settle()
  expect(await drafts(made)).toHaveLength(1)
  await server.delete(`${PATH}/draft`, { query: { shop_id: shop.id, record_date: day } })
  const createdAt = new Date(world.clock.now().getTime() + 1000).toISOString()
  world.get(DailySales).add({ shopId: shop.id, day, amount: 100, createdAt })
  const later = again()
  // No form is opened: creating the service after a restart is enough to set its work on kept
  // drafts going, and that must not upload this one.
  later.get(SaleDrafts)
  // Gives a delayed upload the time to happen, so that the empty list below means something.
  await clock.move(60_000)
  await settle()
  expect(await drafts(made)).toEqual([])
  expect(await open(later).restoreDraft()).toBeUndefined()
})

// The second case dates the draft an hour ahead, so that it seems newer than a sale made a minute
// after it.
test.each([
  ['', 0],
  [', though an older version has kept it by a fast clock', 3_600_000],
])('a draft that comes back on a bad line isn’t sent when another phone has sold it since%s', async (_how, fast) => {
  const { app, open, again, typed, products, server, order, clock, newSheets, shop, day } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  const savedAt = new Date(clock.now().getTime() + fast)
  const about = emptyDraft({ userId: app.session.getUserId()!, shopId: shop.id, day, savedAt })
  // Saved through the service and not through the form, because only so can the test choose
  // savedAt.
  await app.get(SaleDrafts).save({ ...about, quantities: Object.fromEntries(typed), items: entry.items })
  await clock.move(60_000)
  // Goes straight to the server with the same content, as another phone would; this phone's draft
  // learns nothing of it.
  await server.post(PATH, { body: saleBody(entry.buildRecordRequest()) })
  const comeBack = async () => {
    await clock.move(60_000)
    const later = open(again())
    // The server's view of the draft can't be had, so the phone offers its own copy although the
    // day is already sold.
    await order('fail', { path: `${PATH}/draft`, method: 'GET', status: 400 })
    expect(await later.restoreDraft()).toBeDefined()
    return later
  }
  // The app ends once more, as at the camera for the bill.
  await (await comeBack()).keepDraft(typed, products)
  // The draft has by now been written again after the sale, and still the sale must be recognised
  // as the same.
  const later = await comeBack()
  later.setItems(typed, products)
  // Saved with a single sheet: submit has found the one from the other phone and sent nothing.
  expect([await later.submit(), newSheets().length]).toEqual(['saved', 1])
})

test('what is written while the server takes an older draft stays on the phone', async () => {
  const { app, shop, day, order, clock } = await entering()
  const drafts = app.get(SaleDrafts)
  const about = { userId: app.session.getUserId()!, shopId: shop.id, day }
  const draft = (notes: string) => ({ ...emptyDraft({ ...about, savedAt: clock.now() }), notes })
  // Keeps the upload of the first draft under way for a second, so that something can be written
  // meanwhile.
  await order('delay', { path: `${PATH}/draft`, method: 'POST', ms: 1000 })
  await drafts.save(draft('typed'))
  await settle()

  const box = app.platform.boxes.open('daily_sales_drafts')
  const read = box.get
  // Replaces one read of the store: the reader gets the older draft, while a newer one is being
  // saved behind its back.
  box.get = async (key) => {
    const found = await read(key)
    // Put back before the save, whose own reads would otherwise run into this replacement again.
    box.get = read
    void drafts.save({ ...draft('sent'), sent: { body: {}, known: [] } })
    return found
  }
  // Two seconds outlast the delay of one, so the upload ends and what follows it meets the newer
  // draft.
  await clock.move(2000)
  await settle()
  // If the finished upload wrote back the draft it had read, the notes would be 'typed' and the
  // record of the sent sale would be lost.
  expect(await drafts.get(shop.id, day)).toMatchObject({ notes: 'sent', sent: { known: [] } })
})

test('a correction changes one line, the total and the cash, and touches no draft', async () => {
  const made = await entering(MANAGER, 1)
  const { world, app, server, shop, products, typed, open } = made
  const waiting = world.get(DailySales).all.find((sale) => sale.shopId === shop.id && sale.status === 'pending')!
  // A draft for the same shop, there to show at the end that correcting a sheet leaves it alone.
  await open().keepDraft(typed, products)
  const { data: sheet } = await dailySale(server, waiting.id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited: sheet })
  const sold = new Map(sheet!.items.map(({ productId, quantity }) => [productId, quantity]))
  const [first, ...others] = sheet!.items
  sold.set(first!.productId, first!.quantity + 1)
  // Sold out by now, it is on no list; its line stays.
  entry.setItems(sold, [])
  expect(await entry.submit()).toBe('saved')

  const { data: after } = await dailySale(server, waiting.id)
  const more = after!.totalSales - sheet!.totalSales
  // The other lines keep their old amounts, as a correction must not price them anew.
  expect(after!.items.slice(1).map(({ totalAmount }) => totalAmount)).toEqual(others.map((one) => one.totalAmount))
  expect(after!.items[0]!.quantity).toBe(first!.quantity + 1)
  expect(after).toMatchObject({ totalUpi: 14_000, totalCredit: 1370, expensesJson: sheet!.expensesJson })
  // UPI and credit stay as they were, so the price of the added bottle goes to cash alone.
  expect(after!.totalCash).toBeCloseTo(24_000 + more)
  expect(await open().restoreDraft()).toBeDefined()
  // Some sheets tell what was spent, but not on what.
  const untold = { ...sheet!, expensesJson: undefined }
  const body = saleBody(new DailySalesProvider(app, { shopId: shop.id, edited: untold }).buildRecordRequest())
  // Without the list of expenses the total has to be carried over by itself, or the correction
  // would set it to 0.
  expect(body.total_expense_amount).toBe(sheet!.totalExpense)
  // Guards the line above, which would prove nothing for a sheet without expenses.
  expect(sheet!.totalExpense).toBeGreaterThan(0)
})

test('a correction that nobody knows of isn’t sent over that of somebody else', async () => {
  const made = await entering(MANAGER, 1)
  const { world, app, server, shop, order, sent } = made
  const waiting = world.get(DailySales).all.find((sale) => sale.shopId === shop.id && sale.status === 'pending')!
  const { data: edited } = await dailySale(server, waiting.id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
  const [first] = edited!.items
  entry.setItems(new Map([[first!.productId, first!.quantity + 1]]), [])
  // The correction doesn't arrive, and the form can't know that.
  await order('fail', { path: `${PATH}/${waiting.id}`, method: 'PUT', status: 504 })
  expect(await entry.submit()).toBe('unknown')
  world.switches.clear()
  const changed = world.get(DailySales).replace(waiting, { notes: 'Counted again' })
  const before = sent.length
  // The sheet now matches neither what the form started from nor what it sent, so the outcome
  // stays open and nothing is written over the other change.
  expect(await entry.submit()).toBe('unknown')
  expect(sent.slice(before).filter((call) => call.startsWith('PUT'))).toEqual([])
  // Nor is one whose form was opened before that.
  const late = new DailySalesProvider(app, { shopId: shop.id, edited })
  late.setItems(new Map([[first!.productId, first!.quantity + 2]]), [])
  // 'refused' and not 'unknown', because this form has never sent anything that could have
  // arrived.
  expect(await late.submit()).toBe('refused')
  expect(sent.slice(before).filter((call) => call.startsWith('PUT'))).toEqual([])
  // With the old notes back, the sheet is again as the first form knew it, and the correction may
  // be sent.
  world.get(DailySales).replace(changed, { notes: waiting.notes ?? '' })
  expect(await entry.submit()).toBe('saved')
})

test('the copy of a rejected sheet is corrected, and then waits for approval', async () => {
  const { world, app, server, shop, order, clock } = await entering(MANAGER)
  const { all } = world.get(DailySales)
  const rejected = all.find((one) => one.shopId === shop.id && one.status === 'rejected')!
  await server.post(`${PATH}/${rejected.id}/copy`)
  const copy = all.at(-1)!
  const { data: edited } = await dailySale(server, copy.id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
  entry.setItems(new Map([[edited!.items[0]!.productId, 1]]), [])
  expect(await entry.submit()).toBe('saved')
  // The copy itself is changed and moves on to 'pending'; the rejected sheet stays as it was, and
  // no third one comes into being.
  expect(all.filter(({ id }) => id === copy.id || id === rejected.id)).toMatchObject([
    { status: 'rejected' },
    { status: 'pending', amount: entry.itemsTotal },
  ])

  // One in which nothing was to be corrected looks like one that has arrived.
  const uncorrected = async () => {
    await server.post(`${PATH}/${rejected.id}/copy`)
    const { data: same } = await dailySale(server, all.at(-1)!.id)
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited: same })
    entry.setItems(new Map(same!.items.map(({ productId, quantity }) => [productId, quantity])), [])
    return entry
  }
  const same = await uncorrected()
  await order('fail', { path: PATH, method: 'PUT', status: 504 })
  // The copy already has the content that was sent, so equal lines prove nothing. That it is still
  // a draft shows that the request didn't arrive.
  expect([await same.submit(), all.at(-1)!.status]).toEqual(['unknown', 'draft'])
  expect([await same.submit(), all.at(-1)!.status]).toEqual(['saved', 'pending'])
  // The rejected one still offers to be copied.
  await clock.move(60_000)
  // A further copy with the same content, made when the earlier one is already waiting for
  // approval.
  const twice = await uncorrected()
  expect([await twice.submit(), twice.saving.refusal?.code, all.at(-1)!.status]).toEqual([
    'refused',
    SENT_ELSEWHERE,
    'draft',
  ])
})

test('an approved sheet is changed by the owner alone, and the shelf moves by the difference', async () => {
  const made = await entering(MANAGER, 1)
  const { world, app, server, shop } = made
  const sale = world.get(DailySales).all.find((one) => one.shopId === shop.id && one.status === 'approved')!
  const { data: sheet } = await dailySale(server, sale.id)
  const [first] = sheet!.items
  // Builds a new form from the same sheet for each try, so the owner's attempt carries nothing
  // over from the refused one.
  const correct = () => {
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited: sheet })
    const sold = new Map(sheet!.items.map(({ productId, quantity }) => [productId, quantity]))
    // Map.set returns the map, which is therefore passed on with the first line already lowered by
    // 2.
    entry.setItems(sold.set(first!.productId, first!.quantity - 2), [])
    return entry.submit()
  }
  const bottles = () =>
    world
      .get(Shelves)
      .of(shop.id)
      .find(({ product }) => product.id === first!.productId)!.bottles
  const before = bottles()
  // A manager's change to an approved sheet is turned down, and the shelf must not have moved by
  // then.
  expect(await correct()).toBe('refused')
  expect(bottles()).toBe(before)
  await signIn(made, OWNER)
  expect(await correct()).toBe('saved')
  // Two bottles fewer were sold, so two go back: only the difference is booked, not the whole
  // line.
  expect(bottles()).toBe(before + 2)
})

// Credit is filled first, then card, then UPI, and cash takes what is left. Of 450.5, credit takes
// 100 and card 200, so 150.5 remains of the 300 by UPI and nothing for cash. Of 1000, the other
// three take 600 and cash becomes 400, whatever it was before.
test.each([
  [1000, { cash: 0, card: 200, upi: 300, credit: 100 }, { cash: 400, card: 200, upi: 300, credit: 100 }],
  [450.5, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 200, upi: 150.5, credit: 100 }],
  [250, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 150, upi: 0, credit: 100 }],
  [50, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 0, upi: 0, credit: 50 }],
])('a corrected total of %d is paid as before, as far as it goes', (total, before, after) =>
  expect(paidAfterCorrection(total, before)).toEqual(after),
)

test('the other calls of a sale', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, products, clock, app } = made
  const [, b] = world.get(DailySales).all.filter((one) => one.shopId === shop.id && one.status === 'pending')
  // One count that the shelf can meet and one far beyond it, so that both kinds of result appear
  // in one answer.
  const stock = await validateStock(server, shop.id, [
    { productId: products[0]!.id, quantity: 1 },
    { productId: products[1]!.id, quantity: 9999 },
  ])
  expect(stock.data).toMatchObject({ isValid: false, validCount: 1, invalidCount: 1 })
  // Has to come before the rejection below, which takes one sheet out of this count.
  expect((await saleStatusCounts(server, shop.id)).data?.pendingSales).toBe(2)
  expect((await saleValidation(server, b!.id)).data?.matchedCount).toBeGreaterThan(0)
  const unseen = world.get(DailySales).all.find((one) => one.shopId === shop.id && !one.check)
  // A sheet that hasn't been checked yet answers with a status, not with an error.
  expect((await saleValidation(server, unseen!.id)).data?.status).toBe('pending')
  expect((await rejectSale(server, b!.id, 'Count again')).isSuccess).toBe(true)
  // A rejected sheet can't be approved any more; the server answers with a conflict.
  expect((await approveSale(server, b!.id)).statusCode).toBe(409)

  const slip = drawBankSlip('1')
  const photo = new Blob([await slip.bytes()], { type: slip.mime })
  // The last blob is no picture. It must not spoil the other two.
  const sending = uploadSaleImages(app, [photo, photo, new Blob(['x'])])
  await settle()
  await clock.move(5000)
  // The results keep the order of the photos, with undefined in the place of the one that failed,
  // so a caller can tell which it was.
  expect(await sending).toEqual([expect.any(String), expect.any(String), undefined])
})
