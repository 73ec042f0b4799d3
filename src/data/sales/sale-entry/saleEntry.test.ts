/*
 * Takes the entry form for a day's sale through typing, drafts, submits, failures and restarts,
 * and counts the sheets that the simulated server holds afterwards. `entering` gives a signed-in
 * app with a shop, its products and a set of typed bottles; `open` makes a form, and `again` an
 * app as after a restart or in a second window. Two rules run through many of the tests: one sale
 * makes one sheet however often it is tried, and a draft is offered only until its sale is in the
 * books.
 */
import { expect, test } from 'vitest'
import { drawBankSlip } from '#backend/media/scenes.ts'
import { DailySales } from '#backend/sales/DailySales.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { answerWritten } from '#core/pending/answerWritten.ts'
import { newEntryId } from '#core/pending/EntryId.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { MANAGER, SALESMAN, settle, signIn, testApp } from '#core/testApp.ts'
import { addDays } from '#core/time/businessDay.ts'
import { testClock } from '#platform/clock/testClock.ts'
import { DailySalesProvider } from './DailySalesProvider.ts'
import { draftAge, emptyDraft } from './SaleDraft.ts'
import { SaleDrafts } from './SaleDrafts.ts'
import { saleBody } from './SaleRequest.ts'
import {
  approveSale,
  rejectSale,
  saleStatusCounts,
  saleValidation,
  uploadSaleImages,
  validateStock,
} from './saleEntryCalls.ts'
import { drafts, entering, PATH, sendInVain } from './testSaleEntry.ts'

test('a sale whose answer was lost is one sheet, and no draft stays of it', async () => {
  const made = await entering()
  const { open, order, typed, products, newSheets, sent } = made
  const entry = open()
  await entry.keepDraft(typed, products)
  await settle()
  expect(await drafts(made)).toHaveLength(1)
  entry.setItems(typed, products)
  expect(entry.validateEntry()).toBeUndefined()
  // The POST arrives and only its answer is cut off. submit then finds the sheet by looking, which
  // is why one POST is enough and the end is saved rather than unknown.
  await order('fail', { path: PATH, method: 'POST', cut: true })
  expect(await entry.submit()).toBe('saved')
  expect(sent.filter((call) => call === `POST ${PATH}`)).toHaveLength(1)
  expect(newSheets()).toMatchObject([{ status: 'pending', amount: entry.itemsTotal, paid: { cash: entry.itemsTotal } }])
  // A pause of typing may end late.
  await entry.keepDraft(typed, products)
  await settle()
  expect(await drafts(made)).toEqual([])
  expect(await open().restoreDraft()).toBeUndefined()
})

test('a sale that was typed in two windows is asked about in the second, and may be another one', async () => {
  const { open, again, typed, products, newSheets } = await entering()
  const second = again()
  const [entry, other] = [open(), open(second)]
  const asked = answerWritten(second, true)
  for (const one of [entry, other]) one.setItems(typed, products)
  expect(await Promise.all([entry.submit(), other.submit()])).toEqual(['saved', 'refused'])
  expect([other.saving.there?.rest, asked.length, newSheets().length]).toEqual([0, 1, 1])
  answerWritten(second, false)
  expect([await other.submit(), newSheets().length]).toEqual(['saved', 2])
})

// `bottles` are those of the first sheet, product by product; the second sale has 3 of the first
// product and 2 of the third. `left` is what the form holds of these two after the answer that
// they are the same. If the sheet covers them all, the form keeps 3 and 2; otherwise it keeps what
// is lacking: 2 and 2 on the sheet leave 1 and 0.
test.each([
  ['a colleague has typed', '9000000007', [3, 0, 2], [3, 2]],
  ['a colleague has typed, less one bottle', '9000000007', [2, 0, 2], [1, 0]],
  ['he himself has typed', SALESMAN, [3, 0, 2], [3, 2]],
  ['is a part of another sheet', '9000000007', [3, 1, 2, 1, 1, 4], [3, 2]],
  ['is there in part', '9000000007', [3], [0, 2]],
])('a sale that %s is named before it goes out again', async (_how, who, bottles, left) => {
  const made = await entering(who)
  const { app, products, typed, world, shop } = made
  // Before the demo's first sheet.
  const day = addDays(made.day, -100)
  const sheets = () => world.get(DailySales).all.filter((sale) => sale.shopId === shop.id && sale.day === day)
  const open = (sold: ReadonlyMap<string, number>) => {
    const entry = new DailySalesProvider(app, { shopId: shop.id, day })
    entry.setItems(sold, products)
    return entry
  }
  const first = open(new Map(bottles.map((count, at) => [products[at]!.id, count])))
  expect(await first.submit()).toBe('saved')

  await signIn(made, SALESMAN)
  const entry = open(typed)
  const asked = answerWritten(app, true)
  expect([await entry.submit(), sheets().length]).toEqual(['refused', 1])
  expect(asked).toMatchObject([{ there: [{ id: first.sheet!.id, details: [first.sheet!.createdByName] }] }])
  // What they lack stays in the form, and can go out.
  expect([0, 2].map((at) => entry.quantities.get(products[at]!.id))).toEqual(left)
  // A zero marks the two cases with a rest. It goes out as a second sheet of one line, and no
  // further question is asked.
  if (left.includes(0)) {
    entry.setItems(entry.quantities, products)
    expect([await entry.submit(), sheets().at(-1)!.lines.length, asked.length]).toEqual(['saved', 1, 1])
  }
  // Other goods are another sale.
  expect([await open(new Map([[products[7]!.id, 1]])).submit(), asked.length]).toEqual(['saved', 1])
})

test('who has called his sale the same as another can write it after all, and isn’t asked again', async () => {
  const { app, open, again, typed, products, newSheets } = await entering()
  const first = open()
  first.setItems(typed, products)
  await first.submit()
  const entry = open()
  entry.setItems(typed, products)
  // 100 rupees in UPI set this sale apart from the first, which is all cash; the goods are the
  // same, so there is still a question.
  entry.pay({ cash: entry.itemsTotal - 100, upi: 100, card: 0, credit: 0 })
  const asked = answerWritten(app, true)
  expect([await entry.submit(), asked.length]).toEqual(['refused', 1])

  const later = open(again())
  // The sale that was called the same isn't offered as a draft but kept aside, from where
  // takeAside brings it back into the form.
  expect([await later.restoreDraft(), later.hasAside]).toEqual([undefined, true])
  await later.takeAside()
  later.setItems(later.quantities, products)
  // The restarted app is given no answer to any question, and the sale is saved without one.
  expect([later.hasAside, await later.submit(), newSheets().length]).toEqual([false, 'saved', 2])
  expect(newSheets()[1]).toMatchObject({ paid: { upi: 100 } })
  const next = open(again())
  expect([await next.restoreDraft(), next.hasAside]).toEqual([undefined, false])
})

test('a closed day takes another sheet only from whoever means that day', async () => {
  const { app, open, typed, products, order } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  await order('fail', { path: '/api/sales/day-close', status: 200, times: 2, body: { status: 'closed' } })
  // undefined is a question left without an answer: the sale isn't sent, and no other sheet is
  // taken for it.
  answerWritten(app, undefined)
  expect([await entry.submit(), entry.saving.there]).toEqual(['refused', undefined])
  const asked = answerWritten(app, false)
  expect([await entry.submit(), asked[0]?.there[0]?.details]).toEqual(['saved', ['The sale of this day is closed']])
})

test('who throws away a sale in doubt the next morning stays on its day', async () => {
  const made = await entering()
  const { open, typed, products, clock, day } = made
  const entry = open()
  entry.setItems(typed, products)
  // The 503 leaves the sale in doubt, which gives the form an entry that can be dropped.
  await sendInVain(made, entry, { status: 503 })
  await clock.move(24 * 3_600_000)
  await entry.entry!.drop()
  // On the usual one what he has typed there would be written over.
  expect([entry.recordDate, [...entry.quantities]]).toEqual([day, []])
})

test('what is typed on in a second window after the sale is no new draft', async () => {
  const { open, again, typed, products } = await entering()
  await open().keepDraft(typed, products)
  await settle()
  const [entry, other] = [open(), open(again())]
  for (const one of [entry, other]) await one.restoreDraft()
  entry.setItems(typed, products)
  expect(await entry.submit()).toBe('saved')
  // Both windows hold the same draft, and the first has sold it. Typing 4 instead of 2 of the
  // third product must neither make a draft of it again nor send it as another sale.
  await other.keepDraft(new Map([...typed, [products[2]!.id, 4]]), products)
  other.setItems(new Map([...typed, [products[2]!.id, 4]]), products)
  expect(await other.submit()).toBe('refused')
  await settle()
  expect(await open().restoreDraft()).toBeUndefined()
})

// Both ways end with one sheet: after `cut` it is found and nothing more is sent, after the 504
// nothing is found and the sale goes out.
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
  expect((await later.restoreDraft())?.sent).toBeDefined()
  expect(later.saving.locked).toBe(true)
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
  // One bottle fewer and an amount of 1: by goods and total the sheet no longer looks like what
  // was sent. It still has to be taken for this sale, or the day would have it twice.
  const lines = [{ ...first!, qty: first!.qty - 1, amount: 1 }, ...others]
  world.get(DailySales).replace(sheet!, { lines, amount: 1 + others.reduce((sum, { amount }) => sum + amount, 0) })
  expect(await entry.submit()).toBe('saved')
  expect(newSheets()).toHaveLength(1)
  expect(entry.sheet?.id).toBe(sheet!.id)

  // This second draft is only kept, not sent. That the server's copy is gone doesn't prove a sale,
  // so the phone still offers its own; only a sheet made after the draft was kept ends it.
  await open(again()).keepDraft(typed, products)
  await settle()
  expect(await open(again()).restoreDraft()).toBeDefined()
  // The person's other phone sends it, and forgets the draft.
  await server.delete(`${PATH}/draft`, { query: { shop_id: shop.id, record_date: day } })
  expect(await open(again()).restoreDraft()).toBeDefined()
  const createdAt = new Date(world.clock.now().getTime() + 1000).toISOString()
  world.get(DailySales).add({ shopId: shop.id, day, amount: 100, createdAt })
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('rows that were looked through are sold at their corrected price, also after a failed try and a restart', async () => {
  const { open, again, typed, products, newSheets, order } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  const [first, second] = entry.items
  // Only the first row's price was changed. Its 4100 holds for later counts too, while the second
  // row takes the price of the day: one bottle each make 4100 + 70 = 4170.
  entry.confirmRows([{ ...first!, unitPrice: 4100, totalAmount: 4100 * first!.quantity }, second!], products)
  await order('fail', { path: PATH, method: 'POST', status: 422 })
  expect(await entry.submit()).toBe('refused')
  await entry.keepDraft(typed, products)
  const later = open(again())
  await later.restoreDraft()
  // The shop has set the other price meanwhile.
  const now = products.map((one) => (one.id === second!.productId ? { ...one, sellingPrice: 70 } : one))
  later.setItems(new Map([first!, second!].map(({ productId }) => [productId, 1])), now)
  expect(await later.submit()).toBe('saved')
  expect(newSheets()).toMatchObject([{ amount: 4170, paid: { cash: 4170 }, lines: [{ amount: 4100 }, { amount: 70 }] }])
})

test('how a sale was paid is kept with it: cash takes whatever changes after that', async () => {
  const made = await entering()
  const { open, again, typed, products, newSheets } = made
  const entry = open()
  entry.setItems(typed, products)
  entry.pay({ cash: entry.itemsTotal - 500, upi: 200, card: 0, credit: 300 })
  await entry.keepDraft(typed, products)

  const later = open(again())
  await later.restoreDraft()
  // The smaller sale may not reach the 200 and 300 that were paid otherwise, so the parts have to
  // fit whatever it comes to. What was said isn't forgotten by that: with the larger sale both are
  // back, and cash is the rest.
  const [fewer, more] = [new Map([[products[2]!.id, 1]]), new Map([...typed, [products[3]!.id, 1]])]
  later.setItems(fewer, products)
  expect(later.paid.credit + later.paid.upi + later.paid.cash).toBe(later.itemsTotal)
  later.setItems(more, products)
  expect(await later.submit()).toBe('saved')
  expect(newSheets()).toMatchObject([{ credit: 300, paid: { upi: 200, cash: later.itemsTotal - 500 } }])
  // clear also forgets how the last sale was paid; the next is all cash again.
  later.clear()
  later.setItems(typed, products)
  expect(later.paid).toEqual({ cash: later.itemsTotal, upi: 0, card: 0, credit: 0 })
})

// Each line gets its share of each kind of payment, rounded to paise: 333.33 of 1000 at 700 cash
// is 233.331, so 233.33, and 333.34 gives 233.34. Together they are 700 again.
test('shares in whole paise add up to what was paid', () => {
  const items = [333.33, 333.33, 333.34].map((totalAmount, at) => {
    return { productId: `${at}`, quantity: 1, unitPrice: totalAmount, totalAmount }
  })
  const paid = { cash: 700, upi: 300, card: 0, credit: 0 }
  const sale = {
    day: '2026-03-05' as BookingDay,
    shopId: '1',
    items,
    paid,
    expenses: [],
    notes: '',
    imageUrls: [],
  } as const
  expect(saleBody(sale)).toMatchObject({
    total_cash_amount: 700,
    items: [
      { cash_amount: 233.33, upi_amount: 100, card_amount: 0 },
      { cash_amount: 233.33, upi_amount: 100 },
      { cash_amount: 233.34, upi_amount: 100 },
    ],
  })
  // A hundred roundings up are more than the whole.
  const many = Array.from({ length: 97 }, (_, at) => ({ ...items[0]!, productId: `${at}` }))
  // 20 over 97 equal lines is 0.206 each. Rounded up to 0.21, they would make 20.37; leaving the
  // last line to make up for it would give it 20 − 96 × 0.21 = −0.16. So the shares must add up to
  // 20 with none below zero.
  const { items: lines } = saleBody({ ...sale, items: many, paid: { ...paid, credit: 20 } })
  const credits = (lines as { credit_amount: number }[]).map(({ credit_amount: credit }) => credit)
  expect([sumRupees(credits), Math.min(...credits) >= 0]).toEqual([20, true])
})

test('a sale that is refused after a restart goes out again with its payment and its photos', async () => {
  const made = await entering()
  const { open, again, order, typed, products, newSheets } = made
  const entry = open()
  entry.setItems(typed, products)
  entry.addImages(['/api/sales/register-photos/1'])
  await sendInVain(made, entry, { status: 504 })

  const later = open(again())
  await later.restoreDraft()
  // A 422 is a clear no, unlike the 504 before: the sale is no longer in doubt and becomes a draft
  // again, with its quantities, payment and photo.
  await order('fail', { path: PATH, method: 'POST', status: 422 })
  expect(await later.submit()).toBe('refused')
  expect((await open(again()).restoreDraft())?.quantities).toEqual(Object.fromEntries(typed))
  expect(await later.submit()).toBe('saved')
  expect(newSheets()).toMatchObject([{ paid: { cash: entry.itemsTotal }, pages: [{}] }])
})

test('without a line nothing is sent, and the next tap sends it', async () => {
  const { open, order, typed, products, newSheets, world } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  // These are the calls that look for a sheet before sending. While they fail, nothing goes out,
  // so the end is refused and not unknown.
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
  expect(draft?.items).toHaveLength(2)
  clock.set(new Date(clock.now().getTime() + 5 * 60_000))
  expect(draftAge(made.app, draft!, clock.now())).toBe('5 mins ago')

  await signIn(made, MANAGER)
  expect(await open().restoreDraft()).toBeUndefined()
  await signIn(made, SALESMAN)
  // As on a phone that has never seen it.
  platform.boxes.open('daily_sales_drafts')
  // With the phone's boxes emptied, the draft can only come from the server.
  await platform.boxes.deleteAll(() => true)
  expect((await open(again()).restoreDraft())?.items).toHaveLength(2)
  // Together with the five minutes above, the draft is now more than four days old.
  clock.set(new Date(clock.now().getTime() + 96 * 3_600_000))
  expect(await open(again()).restoreDraft()).toBeUndefined()
})

test('a phone whose clock is fast doesn’t offer what another phone has sent since', async () => {
  const clock = testClock()
  // The phone runs an hour ahead of the server's world.clock.
  clock.set(new Date(clock.now().getTime() + 3_600_000))
  const { app, open, again, typed, products, server, shop, day, world } = await entering(
    SALESMAN,
    0,
    testApp({ clock }),
  )
  await open().keepDraft(typed, products)
  await settle()
  expect(draftAge(app, (await open(again()).restoreDraft())!, world.clock.now())).toBe('just now')
  await server.delete(`${PATH}/draft`, { query: { shop_id: shop.id, record_date: day } })
  // A minute after the draft by the server's clock, but 59 minutes before it by the phone's. Draft
  // and sheet have to be compared in server time, or the sold draft would look newer.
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
  // No form is opened: SaleDrafts alone, at work after a restart, must not send the phone's draft
  // to the server again while the minute below passes.
  later.get(SaleDrafts)
  await clock.move(60_000)
  await settle()
  expect(await drafts(made)).toEqual([])
  expect(await open(later).restoreDraft()).toBeUndefined()
})

test.each([
  ['', 0],
  [', though an older version has kept it by a fast clock', 3_600_000],
])('a draft that comes back on a bad line isn’t sent when another phone has sold it since%s', async (_how, fast) => {
  const { app, open, again, typed, products, server, order, clock, newSheets, shop, day } = await entering()
  const entry = open()
  entry.setItems(typed, products)
  // In the second case the draft's time lies an hour ahead, so that the sheet of a minute later
  // seems older than the draft.
  const savedAt = new Date(clock.now().getTime() + fast)
  const about = emptyDraft({ userId: app.session.getUserId()!, shopId: shop.id, day, savedAt })
  await app.get(SaleDrafts).save({ ...about, quantities: Object.fromEntries(typed), items: entry.items })
  await clock.move(60_000)
  await server.post(PATH, { body: saleBody(entry.buildRecordRequest()) })
  const comeBack = async (restarted = again()) => {
    await clock.move(60_000)
    const later = open(restarted)
    // Without the server's answer the phone can't learn that the draft has been sold, and offers
    // it. Only the look before sending finds the sheet and asks.
    await order('fail', { path: `${PATH}/draft`, method: 'GET', status: 400 })
    expect(await later.restoreDraft()).toBeDefined()
    return later
  }
  // The app ends once more, as at the camera for the bill.
  await (await comeBack()).keepDraft(typed, products)
  const restarted = again()
  const later = await comeBack(restarted)
  later.setItems(typed, products)
  const asked = answerWritten(restarted, true)
  expect([await later.submit(), asked.length, newSheets().length]).toEqual(['refused', 1, 1])
})

test('what is written while the server takes an older draft stays on the phone', async () => {
  const { app, shop, day, order, clock } = await entering()
  const drafts = app.get(SaleDrafts)
  const about = { userId: app.session.getUserId()!, shopId: shop.id, day }
  const draft = (notes: string) => ({ ...emptyDraft({ ...about, savedAt: clock.now() }), notes })
  const one = { typed: {}, day: {}, request: {}, before: [], since: clock.now() }
  const sent = { id: newEntryId(), typed: {}, day: {}, tries: [one], isInDoubt: true, savedAt: clock.now() }
  await order('delay', { path: `${PATH}/draft`, method: 'POST', ms: 1000 })
  await drafts.save(draft('typed'))
  await settle()

  const box = app.platform.boxes.open('daily_sales_drafts')
  const read = box.get
  // Saves the newer draft exactly between a read of the box and what is done with its result. The
  // real get is put back first, so this happens once and the save inside reads normally. It isn't
  // awaited, since both have to run side by side.
  box.get = async (key) => {
    const found = await read(key)
    box.get = read
    void drafts.save({ ...draft('sent'), sent })
    return found
  }
  // Longer than the delay of 1000 ms, so that the upload of the older draft has ended. Its end
  // must not write over the newer draft.
  await clock.move(2000)
  await settle()
  expect(await drafts.get(shop.id, day)).toMatchObject({ notes: 'sent', sent: { id: sent.id } })
})

test('the other calls of a sale', async () => {
  const made = await entering(MANAGER)
  const { world, server, shop, products, clock, app } = made
  const [, b] = world.get(DailySales).all.filter((one) => one.shopId === shop.id && one.status === 'pending')
  const stock = await validateStock(server, shop.id, [
    { productId: products[0]!.id, quantity: 1 },
    { productId: products[1]!.id, quantity: 9999 },
  ])
  expect(stock.data).toMatchObject({ isValid: false, validCount: 1, invalidCount: 1 })
  expect((await saleStatusCounts(server, shop.id)).data?.pendingSales).toBe(2)
  expect((await saleValidation(server, b!.id)).data?.matchedCount).toBeGreaterThan(0)
  const unseen = world.get(DailySales).all.find((one) => one.shopId === shop.id && !one.check)
  expect((await saleValidation(server, unseen!.id)).data?.status).toBe('pending')
  expect((await rejectSale(server, b!.id, 'Count again', newEntryId())).success).toBe(true)
  expect((await approveSale(server, b!.id, newEntryId())).statusCode).toBe(409)

  const slip = drawBankSlip('1')
  const photo = new Blob([await slip.bytes()], { type: slip.mime })
  const sending = uploadSaleImages(app, [photo, photo, new Blob(['x'])])
  await settle()
  await clock.move(5000)
  // The results stand in the order of the files; the one that is no picture gives undefined and
  // doesn't hold up the others.
  expect(await sending).toEqual([expect.any(String), expect.any(String), undefined])
})
