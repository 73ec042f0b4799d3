/*
 * Corrects sheets through the form and looks at what the simulated server then holds. Typically a
 * test reads a sheet with dailySale, opens a DailySalesProvider with it as `edited`, fills it with
 * setItems and submits. A rejected sheet gets a new one in its place, while a pending, approved or
 * draft sheet is changed itself. answerWritten gives the person's answer when a sheet that is
 * already there might be the same sale: true stops the sending, false lets it go. The last tests
 * reckon lines and payments, mostly without sending.
 */
import { expect, test } from 'vitest'
import { People } from '#backend/people/People.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { Shelves } from '#backend/stock/Shelves.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import { MANAGER, OWNER, signIn } from '#core/testApp.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { DailySalesProvider } from './DailySalesProvider.ts'
import { enteredItems } from './enteredItems.ts'
import { paidAfterCorrection, saleBody } from './SaleRequest.ts'
import { rejectSale } from './saleEntryCalls.ts'
import { entering, PATH, sendInVain } from './testSaleEntry.ts'

test('a sale in place of a rejected one is looked for after a restart, too', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, again, app } = made
  const waiting = world.get(DailySales).all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await rejectSale(server, waiting.id, 'Count again', newEntryId())
  const { data: edited } = await dailySale(server, waiting.id)
  const open = (from = app) => new DailySalesProvider(from, { shopId: shop.id, edited })
  const before = world.get(DailySales).all.length
  const entry = open()
  entry.setItems(new Map(edited!.items.map(({ productId, quantity }) => [productId, quantity])), [])
  // With `cut` the request arrives and only its answer is lost: the sheet in place of the rejected
  // one exists, but the form doesn't know it.
  await sendInVain(made, entry, { cut: true })

  const later = open(again())
  expect((await later.restoreDraft())?.sent).toBeDefined()
  expect(await later.submit()).toBe('saved')
  expect(world.get(DailySales).all).toHaveLength(before + 1)
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a sale that never arrived isn’t taken for one in place of a rejected sheet, which did', async () => {
  const made = await entering(MANAGER)
  const { server, shop, again, app, clock, open, typed, products, newSheets } = made
  const first = open()
  first.setItems(typed, products)
  expect(await first.submit()).toBe('saved')
  await clock.move(60_000)
  const other = open()
  // A zero stays zero, so the other sale has the same two products with 4 and 3 bottles instead of
  // 3 and 2.
  other.setItems(new Map([...typed].map(([id, bottles]) => [id, bottles && bottles + 1])), products)
  // A 504 here means that the sale never arrived, yet the phone can't know that and keeps it as in
  // doubt.
  await sendInVain(made, other, { status: 504 })
  await rejectSale(server, newSheets()[0]!.id, 'Count again', newEntryId())
  await clock.move(60_000)
  const { data: edited } = await dailySale(server, newSheets()[0]!.id)
  const anew = new DailySalesProvider(app, { shopId: shop.id, edited })
  anew.setItems(typed, products)
  // This one does arrive: 3 and 2 bottles again, as a second sheet beside the rejected one. The
  // sale in doubt must not take it for its own.
  await sendInVain(made, anew, { cut: true })
  expect(newSheets()).toHaveLength(2)

  const phone = again()
  // Nobody has told him that this one has arrived.
  const asked = answerWritten(phone, false)
  const later = open(phone)
  expect((await later.restoreDraft())?.sent).toBeDefined()
  expect(await later.submit()).toBe('saved')
  // The question names the unannounced second sheet alone. After the answer that it is another
  // sale, the one with 4 and 3 bottles goes out as the third.
  expect(asked.flatMap(({ there }) => there.map(({ id }) => id))).toEqual([newSheets()[1]!.id])
  expect(newSheets().map(({ lines }) => lines.map(({ qty }) => qty))).toEqual([
    [3, 2],
    [3, 2],
    [4, 3],
  ])
})

test('a rejected sheet that was sent anew isn’t replaced a second time, unless that one came back too', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, app, clock } = made
  const { all } = world.get(DailySales)
  const waiting = all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await clock.move(60_000)
  await rejectSale(server, waiting.id, 'Count again', newEntryId())
  await clock.move(60_000)
  const before = all.length
  // Opens a fresh form on the same rejected sheet each time. notInCash moves rupees from cash to
  // UPI without changing the total. It gives back how the submit ended and how many sheets have
  // been added so far.
  const replace = async (notInCash = 0) => {
    const { data: edited } = await dailySale(server, waiting.id)
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
    entry.setItems(new Map(edited!.items.map(({ productId, quantity }) => [productId, quantity])), [])
    entry.pay({ cash: entry.itemsTotal - notInCash, upi: notInCash, card: 0, credit: 0 })
    const end = await entry.submit()
    await clock.move(3_600_000)
    return [end, all.length - before]
  }
  expect(await replace()).toEqual(['saved', 1])
  const asked = answerWritten(app, true)
  expect([await replace(), asked.length]).toEqual([['refused', 1], 1])
  answerWritten(app, false)
  expect(await replace(500)).toEqual(['saved', 2])
  // The answer that it is the same would stop the sending if there were a question. But a
  // replacement that was itself rejected no longer stands in the way, so the third one is saved.
  answerWritten(app, true)
  for (const { id } of all.slice(before)) await rejectSale(server, id, 'Still wrong', newEntryId())
  expect(await replace(500)).toEqual(['saved', 3])
})

test('a rejected sheet that a colleague has corrected in another way is asked about before it goes out again', async () => {
  const { world, server, shop, app, clock } = await entering(MANAGER)
  const { all } = world.get(DailySales)
  const waiting = all.find((one) => one.shopId === shop.id && one.status === 'pending')!
  await clock.move(60_000)
  await rejectSale(server, waiting.id, 'Count again', newEntryId())
  await clock.move(60_000)
  const before = all.length
  // The numbers given back are the sheets added so far and then the amount of each sheet that the
  // question named; without a question the list ends after the count.
  const replace = async (bottles: number, isSame = false) => {
    const { data: edited } = await dailySale(server, waiting.id)
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
    entry.setItems(new Map([[edited!.items[0]!.productId, bottles]]), [])
    const asked = answerWritten(app, isSame)
    const end = await entry.submit()
    await clock.move(60_000)
    return [end, all.length - before, ...asked.flatMap(({ there }) => there.map(({ amount }) => amount))]
  }
  expect(await replace(1)).toEqual(['saved', 1])
  world.get(DailySales).replace(all.at(-1)!, { createdById: world.get(People).known(OWNER).id })
  const { amount } = all.at(-1)!
  expect(await replace(2, true)).toEqual(['refused', 1, amount])
  // The same of its copy.
  await server.post(`${PATH}/${waiting.id}/copy`)
  const { data: copy } = await dailySale(server, all.at(-1)!.id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited: copy })
  entry.setItems(new Map([[copy!.items[0]!.productId, 2]]), [])
  answerWritten(app, true)
  expect([await entry.submit(), all.at(-1)!.status]).toEqual(['refused', 'draft'])
  // Three sheets have been added: the owner's, the copy that stayed a draft, and this one. Only
  // the owner's amount is named, so the draft isn't asked about.
  expect(await replace(2)).toEqual(['saved', 3, amount])
})

test('a correction changes one line, the total and the cash, and touches no draft', async () => {
  const made = await entering(MANAGER, 1)
  const { world, app, server, shop, products, typed, open } = made
  const waiting = world.get(DailySales).all.find((sale) => sale.shopId === shop.id && sale.status === 'pending')!
  // This draft of a new sale lies beside the correction; at the end it must still be there to
  // restore.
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
  expect(after!.items.slice(1).map(({ totalAmount }) => totalAmount)).toEqual(others.map((one) => one.totalAmount))
  expect(after!.items[0]!.quantity).toBe(first!.quantity + 1)
  expect(after).toMatchObject({ totalUpi: 14_000, totalCredit: 1370, expensesJson: sheet!.expensesJson })
  // Cash alone takes the difference; UPI and credit stay as they were. The sum is in rupees and
  // may have fractions, hence toBeCloseTo.
  expect(after!.totalCash).toBeCloseTo(24_000 + more)
  expect(await open().restoreDraft()).toBeDefined()
  // Some sheets tell what was spent, but not on what.
  const untold = { ...sheet!, expensesJson: undefined }
  // Without the list of expenses, their total has to be sent on as it was, or the correction would
  // lose it.
  const body = saleBody(new DailySalesProvider(app, { shopId: shop.id, edited: untold }).buildRecordRequest())
  expect(body.total_expense_amount).toBe(sheet!.totalExpense)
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
  await order('fail', { path: `${PATH}/${waiting.id}`, method: 'PUT', status: 504 })
  expect(await entry.submit()).toBe('unknown')
  world.switches.clear()
  const changed = world.get(DailySales).replace(waiting, { notes: 'Counted again' })
  const before = sent.length
  // It is still unknown whether the first PUT arrived, and the sheet is neither as it was nor as
  // it was corrected. Sending again would write over the other person's notes.
  expect(await entry.submit()).toBe('unknown')
  expect(sent.slice(before).filter((call) => call.startsWith('PUT'))).toEqual([])
  // Nor is one whose form was opened before that.
  const late = new DailySalesProvider(app, { shopId: shop.id, edited })
  late.setItems(new Map([[first!.productId, first!.quantity + 2]]), [])
  expect(await late.submit()).toBe('refused')
  expect(sent.slice(before).filter((call) => call.startsWith('PUT'))).toEqual([])
  // With the old notes back, the sheet is again the one that the form was opened on, and the same
  // correction can go out.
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
  expect([await same.submit(), all.at(-1)!.status]).toEqual(['unknown', 'draft'])
  // Equal goods prove nothing here, since the copy held them before the correction was sent. The
  // sheet is still a draft, so the PUT goes out again.
  expect([await same.submit(), all.at(-1)!.status]).toEqual(['saved', 'pending'])
  // The rejected one still offers to be copied.
  await clock.move(60_000)
  const twice = await uncorrected()
  answerWritten(app, true)
  // A second copy of a sheet whose first copy already waits for approval: the same sale, so it
  // stays a draft, and a rest of 0 means that nothing of it is lacking there.
  expect([await twice.submit(), twice.saving.there?.rest, all.at(-1)!.status]).toEqual(['refused', 0, 'draft'])
})

test('an approved sheet is changed by the owner alone, and the shelf moves by the difference', async () => {
  const made = await entering(MANAGER, 1)
  const { world, app, server, shop } = made
  const sale = world.get(DailySales).all.find((one) => one.shopId === shop.id && one.status === 'approved')!
  const { data: sheet } = await dailySale(server, sale.id)
  const [first] = sheet!.items
  const correct = () => {
    const entry = new DailySalesProvider(app, { shopId: shop.id, edited: sheet })
    const sold = new Map(sheet!.items.map(({ productId, quantity }) => [productId, quantity]))
    entry.setItems(sold.set(first!.productId, first!.quantity - 2), [])
    return entry.submit()
  }
  const bottles = () =>
    world
      .get(Shelves)
      .of(shop.id)
      .find(({ product }) => product.id === first!.productId)!.bottles
  const before = bottles()
  expect(await correct()).toBe('refused')
  expect(bottles()).toBe(before)
  await signIn(made, OWNER)
  expect(await correct()).toBe('saved')
  // Two bottles fewer sold are two more on the shelf. The stock's revision has gone up by one in
  // all, so the manager's refused try raised nothing.
  expect([bottles(), app.get(StockTaazgi).revision]).toEqual([before + 2, 1])
})

// Cash is reckoned anew, so the 0 or 9 it had plays no part. What the others exceed the total by
// comes off UPI first, then card, then credit. For 250 the three make 600, which is 350 too much:
// UPI gives its 300, card 50 of its 200, and credit keeps its 100.
test.each([
  [1000, { cash: 0, card: 200, upi: 300, credit: 100 }, { cash: 400, card: 200, upi: 300, credit: 100 }],
  [450.5, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 200, upi: 150.5, credit: 100 }],
  [250, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 150, upi: 0, credit: 100 }],
  [50, { cash: 9, card: 200, upi: 300, credit: 100 }, { cash: 0, card: 0, upi: 0, credit: 50 }],
])('a corrected total of %d is paid as before, as far as it goes', (total, before, after) =>
  expect(paidAfterCorrection(total, before)).toEqual(after),
)

// Bottles are dealt out to the sheet's lines in order, and any beyond them go to the last line: 6
// on lines of 2 and 3 make 2 and 4. A single bottle fills only the first line, and the second
// goes. A line's price is its amount by its bottles, not its unit_price: 7370 / 41 × 42 = 7549.76,
// where 180 each would make 7560.
test.each<[lines: [bottles: number, price: number, amount: number][], typed: number, after: [number, number][]]>([
  [
    [
      [2, 100, 200],
      [3, 200, 600],
    ],
    6,
    [
      [2, 200],
      [4, 800],
    ],
  ],
  [
    [
      [2, 100, 200],
      [3, 200, 600],
    ],
    1,
    [[1, 100]],
  ],
  [[[41, 180, 7370]], 42, [[42, 7549.76]]],
])('of %j on a sheet %i bottles keep the prices of their lines', (lines, typed, after) => {
  const items = lines.map(([quantity, unit_price, total_amount]) => ({
    product_id: 'a',
    quantity,
    unit_price,
    total_amount,
  }))
  const edited = readDailySalesRecord(new JsonFields({ items }))
  const entered = enteredItems(new Map([['a', typed]]), { products: [], edited })
  expect(entered.map(({ quantity, totalAmount }) => [quantity, totalAmount])).toEqual(after)
})

test('lines that were confirmed one by one are the same at the next try', async () => {
  const { app, shop } = await entering(MANAGER)
  const line = (quantity: number, unit_price: number) => ({
    product_id: 'a',
    quantity,
    unit_price,
    total_amount: quantity * unit_price,
  })
  const edited = readDailySalesRecord(new JsonFields({ items: [line(2, 100), line(3, 200)] }))
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
  entry.setItems(new Map([['a', 5]]), [])
  const [first, second] = entry.items
  // Three bottles at 100 and three at 200 now, so 900 for six; a seventh goes to the last line, at
  // its 200.
  entry.confirmRows([{ ...first!, quantity: 3, totalAmount: 300 }, second!], [])
  const confirmed = entry.items
  // The bill's photo couldn't be sent.
  entry.setItems(new Map([['a', 6]]), [])
  expect([entry.items, entry.itemsTotal]).toEqual([confirmed, 900])
  entry.setItems(new Map([['a', 7]]), [])
  expect(entry.itemsTotal).toBe(1100)
})

test('a sheet whose bottles were sold for a round amount can be corrected', async () => {
  const { world, server, shop, app, products, day } = await entering(MANAGER)
  const { id: productId, name } = products[0]!
  // 41 bottles at 180 would be 7380, so the rate doesn't explain the amount. One bottle more has
  // to follow the amount, or the total would jump by 190, to 7560 instead of 7549.76.
  const line = { productId, name, brand: '', size: '', category: 'Rum', qty: 41, amount: 7370, rate: 180 }
  const { id } = world.get(DailySales).add({ shopId: shop.id, day, amount: 7370, lines: [line] })
  const { data: edited } = await dailySale(server, id)
  const entry = new DailySalesProvider(app, { shopId: shop.id, edited })
  entry.setItems(new Map([[productId, 42]]), [])
  expect([await entry.submit(), world.get(DailySales).all.at(-1)!.amount]).toEqual(['saved', 7549.76])
})
