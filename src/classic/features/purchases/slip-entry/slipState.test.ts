import { expect, test, vi } from 'vitest'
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
  const hints = [state.gateHint]
  const products = (await app.get(ProductService).getAll(shop.id))!
  // Nobody knows the price of this one.
  state.add(products.find(({ costPrice }) => !costPrice)!)
  state.add(products.find(({ costPrice = 0 }) => costPrice > 0)!)
  const [first, second] = state.lines
  hints.push(state.gateHint)
  expect(state.lineToFix).toBe(first)
  first!.setRate(1000)
  hints.push(state.gateHint)
  first!.setBottles(1)
  second!.setCases(3)
  second!.setBottles(0)
  expect([second!.cases, second!.bottles]).toEqual([3, 0])
  hints.push(state.gateHint)
  state.setVendor((await app.get(VendorService).getVendors()).data![0]!)
  hints.push(state.gateHint)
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
  await clock.move(1000)
  expect(state.marked).toBe(second)
  await clock.move(1500)
  expect(state.marked).toBeUndefined()
})

test('a typed bill outlives the app, and one that was on its way is booked once', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, order, open, clock } = phone
  const shop = world.get(Shops).all[0]!
  const input = { shopId: shop.id, shopName: shop.name }
  const state = new SlipState(app, input)
  const leave = state.start()
  await settle()
  state.add((await app.get(ProductService).getAll(shop.id))!.find(({ costPrice = 0 }) => costPrice > 0)!)
  state.lines[0]!.setRate(1000)
  state.lines[0]!.setCases(1)
  state.setVendor((await app.get(VendorService).getVendors()).data![0]!)
  leave()
  await settle()
  // He goes on the next morning.
  await clock.move(20 * 3_600_000)

  const again = async () => {
    const next = open()
    await next.session.isAuthenticated()
    const opened = new SlipState(next, input)
    await opened.bringBack()
    return opened
  }
  const booked = () => world.get(Purchases).all.filter(({ lines }) => lines[0]?.cost === 1000).length
  const typed = await again()
  expect([typed.gateHint, typed.day, typed.saving.locked]).toEqual([state.gateHint, '2026-01-15', false])
  typed.setFooter(12_000)
  // Of two windows with the same bill one sends it.
  const other = await again()
  other.setFooter(12_000)
  const path = '/api/inventory/purchases'
  await order('delay', { path, method: 'POST', ms: 1000 })
  await order('fail', { path, method: 'POST', cut: true })
  const saving = typed.save()
  await vi.waitFor(() => expect(booked()).toBe(1))
  await order('fail', { path, method: 'GET', status: 400 })
  await clock.move(1000)
  expect((await saving).end).toBe('unknown')

  const later = await again()
  expect([later.saving.locked, later.footer, later.canSave]).toEqual([true, 12_000, true])
  const beside = await again()
  const leftOpen = await again()
  expect((await other.save()).end).toBe('refused')
  expect((await Promise.all([later, beside].map((one) => one.save()))).map(({ end }) => end)).toEqual([
    'saved',
    'saved',
  ])
  // Also after it was edited there.
  const leaveOther = other.start()
  other.setInvoiceNo('7')
  leaveOther()
  expect((await other.save()).end).toBe('refused')
  expect(booked()).toBe(1)
  const next = await again()
  expect(next.lines).toEqual([])

  // What turns out to be booked takes nothing along of the next bill.
  const leaveNext = next.start()
  await settle()
  next.add(state.lines[0]!.product)
  leaveNext()
  await settle()
  expect([(await leftOpen.save()).end, (await again()).lines.length]).toEqual(['saved', 1])
})

test('a bill that is refused in one window, and sent by another that brought it back, isn’t sent once more', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, order, open, clock } = phone
  const shop = world.get(Shops).all[0]!
  const form = (window = app) => new SlipState(window, { shopId: shop.id, shopName: shop.name })
  const state = form()
  state.add((await app.get(ProductService).getAll(shop.id))!.find(({ costPrice = 0 }) => costPrice > 0)!)
  state.lines[0]!.setRate(1000)
  state.lines[0]!.setCases(1)
  state.setVendor((await app.get(VendorService).getVendors()).data![0]!)
  state.setFooter(12_000)
  const post = { path: '/api/inventory/purchases', method: 'POST' }
  await order('fail', { ...post, status: 500 })
  await order('delay', { ...post, ms: 1000 })
  const first = state.save()
  await settle()
  const window = open()
  await window.session.isAuthenticated()
  const beside = form(window)
  await beside.bringBack()
  const second = beside.save()
  await settle()
  await clock.move(1000)
  expect([(await first).end, (await second).end, (await state.save()).end]).toEqual(['refused', 'saved', 'refused'])
  expect(world.get(Purchases).all.filter(({ lines }) => lines[0]?.cost === 1000)).toHaveLength(1)
})
