/*
 * Walks one bill from an empty slip to a saved purchase and checks, after each change to the slip,
 * which hint stands at the save button. The hints are collected as the steps run and compared in
 * one go, so the order of the steps is the order of the expected texts. The test clock then drives
 * the marking of lines.
 */
import { expect, test } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { ProductService } from '#data/products/ProductService.ts'
import { VendorService } from '#data/suppliers/VendorService.ts'
import { SlipState } from './SlipState.ts'

test('a bill opens for saving step by step, and a line is marked until another one is', async () => {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const { app, world, clock } = phone
  const shop = world.get(Shops).all[0]!
  const state = new SlipState(app, { shopId: shop.id, shopName: shop.name, day: '2026-01-15' })
  const hints = [state.gateHint]
  const products = (await app.get(ProductService).getAll(shop.id))!
  // Nobody knows the price of this one.
  state.add(products.find(({ costPrice }) => costPrice === 0)!)
  state.add(products.find(({ costPrice }) => costPrice > 0)!)
  const [first, second] = state.lines
  hints.push(state.gateHint)
  expect(state.lineToFix).toBe(first)
  first!.setRate(1000)
  first!.setBottles(1)
  second!.setCases(3)
  second!.setBottles(0)
  expect([second!.cases, second!.bottles]).toEqual([3, 0])
  hints.push(state.gateHint)
  state.setVendor((await app.get(VendorService).getVendors()).data![0]!)
  hints.push(state.gateHint)
  // 1020 is 20 above the first line's 1 × 1000 and passes as the sum with TCS; 1000 passes as the
  // bare sum.
  state.setFooter(1020)
  hints.push(state.gateHint)
  state.setFooter(1000)
  expect([...hints, state.gateHint]).toEqual([
    'Pehle parche ki lines daalein',
    'Har line ka rate bharne tak save band hai',
    'Supplier chunne tak save band hai',
    'Footer match hone tak save band hai',
    'Footer TCS-sahit jod se mila — save khula',
    'Footer lines se mila — save khula',
  ])
  // The footer set last is 1000, yet the purchase is booked at 1020, and the footer goes into the
  // notes. The second line, at 0 bottles, isn't among the items.
  expect(await state.save()).toMatchObject({
    end: 'saved',
    purchase: { items: { length: 1 }, totalAmount: 1020, receiptNotes: 'parcha footer 1000.00 (haath se)' },
  })

  state.mark(first!)
  await clock.move(1500)
  state.mark(second!)
  await clock.move(1000)
  // The first mark is 2500 ms old here and the second 1000 ms. The second must outlast whatever
  // was to end the first, and be gone at 2500 ms itself.
  expect(state.marked).toBe(second)
  await clock.move(1500)
  expect(state.marked).toBeUndefined()
})
