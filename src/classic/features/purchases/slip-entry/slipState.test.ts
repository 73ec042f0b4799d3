/*
 * Runs `SlipState` against a simulated phone and server, whose clock moves when a test says so.
 * The first test walks one bill through its hints up to the saving. The others use `billAt`, which
 * opens the same bill in several windows, to check what is kept when one is left and what becomes
 * of a save whose answer stays away.
 */
import { expect, test } from 'vitest'
import { Purchases } from '#backend/purchases/Purchases.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { SlipState } from './SlipState.ts'

test('a bill opens for saving step by step, and a line is marked until another one is', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, clock } = phone
  const shop = world.get(Shops).all[0]!
  const state = new SlipState(app, { shopId: shop.id, shopName: shop.name })
  // Taken before there is a line, and again after the steps below, so that the list compared
  // further down shows in which order the conditions are asked for.
  const hints = [state.gateHint]
  const products = (await app.get(ProductService).getAll(shop.id))!
  // Nobody knows the price of this one.
  state.add(products.find(({ costPrice }) => !costPrice)!)
  // This product brings its rate along from `costPrice`, so the first line alone lacks one and is
  // the `lineToFix`.
  state.add(products.find(({ costPrice = 0 }) => costPrice > 0)!)
  const [first, second] = state.lines
  hints.push(state.gateHint)
  expect(state.lineToFix).toBe(first)
  first!.setRate(1000)
  hints.push(state.gateHint)
  first!.setBottles(1)
  second!.setCases(3)
  // Emptying the bottles leaves the 3 cases standing, but the line then counts for nothing: the
  // saved purchase has one item and comes to 1 × 1000.
  second!.setBottles(0)
  expect([second!.cases, second!.bottles]).toEqual([3, 0])
  hints.push(state.gateHint)
  state.setVendor((await app.get(VendorService).getVendors()).data![0]!)
  hints.push(state.gateHint)
  // The lines come to 1000. A footer of 1020, 2% more, is accepted as well, with a hint of its
  // own; 1000 matches them exactly.
  state.setFooter(1020)
  hints.push(state.gateHint)
  state.setFooter(1000)
  expect([...hints, state.gateHint]).toEqual([
    'Add the lines of the bill first',
    'You can save once every line has a rate',
    'You can save once a line has bottles',
    'You can save once a supplier is chosen',
    'You can save once the footer matches',
    'The footer matches with TCS — you can save',
    'The footer matches the lines — you can save',
  ])
  expect(await state.save()).toMatchObject({
    end: 'saved',
    purchase: { items: { length: 1 }, totalAmount: 1000, receiptNotes: 'parcha footer 1000.00 (haath se)' },
  })

  state.mark(first!)
  await clock.move(1500)
  state.mark(second!)
  // Now 2500 ms have passed since the first mark and 1000 since the second. The last check shows
  // that a mark is gone after 2500, so the end of the first must not wipe out the second.
  await clock.move(1000)
  expect(state.marked).toBe(second)
  await clock.move(1500)
  expect(state.marked).toBeUndefined()
})

/**
 * `time` is a day and hour of January 2026 at +05:30: '15T20:00' is eight in the evening of the
 * 15th.
 */
async function billAt(time: string) {
  const phone = testApp()
  phone.clock.set(new Date(`2026-01-${time}+05:30`))
  await signIn(phone, '9000000001')
  const { app, world } = phone
  const shop = world.get(Shops).all[0]!
  const open = async () => {
    const window = phone.open()
    await window.session.isAuthenticated()
    const state = new SlipState(window, { shopId: shop.id, shopName: shop.name })
    const leave = state.entry.keepOnLeaving()
    await state.entry.ready
    return { state, leave }
  }
  const product = (await app.get(ProductService).getAll(shop.id))!.find(({ costPrice = 0 }) => costPrice > 0)!
  const [vendor, other] = (await app.get(VendorService).getVendors()).data!
  // `open` has to follow the spread, as it replaces the phone's own `open`, which gives a window
  // without a bill.
  return { ...phone, open, product, vendor: vendor!, other: other! }
}

test('free bottles stand on the bill for nothing; an emptied rate, and the 0 of an older version, are none', async () => {
  const { open, product, vendor, app } = await billAt('15T12:00')
  const { state } = await open()
  state.add(product).setBottles(12)
  state.add({ ...product, costPrice: 0 }).setBottles(2)
  state.lines[0]!.setRate(144)
  state.setVendor(vendor)
  state.setFooter(1728)
  expect(state.canSave).toBe(false)
  // The footer is met by 12 × 144 = 1728 and a vendor is chosen, yet a `costPrice` of 0 gave the
  // second line no rate. A 0 that is set does, so both lines are booked and the total stays.
  state.lines[1]!.setRate(0)
  const { purchase } = await state.save()
  expect([purchase?.totalAmount, purchase?.items.map(({ quantity }) => quantity)]).toEqual([1728, [12, 2]])

  const lines = [{ product, cases: 0, bottles: 2, rate: 0 }]
  const [userId, savedAt] = [app.session.getUserId(), app.platform.clock.now()]
  const older = { id: crypto.randomUUID(), day: '2026-01-15', lines, invoiceNo: '', savedAt }
  // Stored under the box and name that `olderSlips` looks for. It reads the rate 0 as undefined,
  // so the line comes back with its 2 bottles and unrated.
  await app.platform.boxes.open('typed_slips').put(`${userId}:${state.input.shopId}`, JSON.stringify(older))
  expect((await open()).state.lines.map(({ bottles, isRated }) => [bottles, isRated])).toEqual([[2, false]])
})

test('a typed bill is there the next morning, of its own day; a supplier who was only chosen dates nothing back', async () => {
  const { open, clock, product, vendor, other } = await billAt('15T20:00')
  const evening = await open()
  evening.state.setVendor(vendor)
  evening.leave()
  const leftOpen = await open()
  leftOpen.state.setVendor(vendor)
  // From 20:00 on the 15th to 11:00 on the 16th. So far both windows have had a vendor and no
  // line, which `hasBegun` doesn't count as a bill, so their day may still move on.
  await clock.move(15 * 3_600_000)
  const morning = await open()
  morning.state.setVendor(other)
  morning.state.add(product).setCases(1)
  leftOpen.state.add(product)
  await settle()
  expect([morning.state.day, leftOpen.state.day]).toEqual(['2026-01-16', '2026-01-16'])
  // The emptied window is left first and must not take the other's bill with it. Twenty hours
  // later, on the 17th, that bill is still dated the 16th, and its one case is 12 bottles.
  leftOpen.state.remove(leftOpen.state.lines[0]!)
  leftOpen.leave()
  morning.leave()
  await clock.move(20 * 3_600_000)
  const { state } = await open()
  expect([state.day, state.vendor?.name, state.lines[0]?.bottles]).toEqual(['2026-01-16', other.name, 12])
})

test('what was corrected in vain is told as it is booked', async () => {
  const { open, order, clock, world, product, vendor } = await billAt('15T12:00')
  const { state } = await open()
  const line = state.add(product)
  line.setBottles(12)
  line.setRate(100)
  state.setVendor(vendor)
  state.setFooter(1200)
  const post = { path: '/api/inventory/purchases', method: 'POST' }
  // The booking is held up for 400 seconds. After 120 the save has ended as 'unknown' and the
  // purchase is still 'missing', so the bill may be corrected.
  await order('delay', { ...post, before: true, ms: 400_000 })
  const saving = state.save()
  await settle()
  await clock.move(120_000)
  expect([(await saving).end, state.entry.known]).toEqual(['unknown', 'missing'])
  await state.entry.correct()
  // Only its sums differ.
  line.setRate(110)
  state.setFooter(1320)
  // By now 520 seconds have passed and the first booking has arrived. The correction to 12 × 110 =
  // 1320 is given up for the booked 12 × 100 = 1200, and the next save returns that purchase.
  await clock.move(400_000)
  expect([(await state.save()).end, state.entry.known, state.footer]).toEqual(['unknown', 'cameAsFirst', 1200])
  expect((await state.save()).purchase?.totalAmount).toBe(1200)
  expect(world.get(Purchases).all.filter(({ lines }) => lines[0]?.cost === 100)).toHaveLength(1)
})
