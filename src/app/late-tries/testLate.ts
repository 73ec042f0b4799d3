/*
 * Sets up a signed-in phone with its shop, and gives tests a hold over its goods, its storage and
 * its time. `goodsOf` and `supplierOf` take what `testLatePhone` answers. `during` drives the
 * clock while a save is pending, and `fill` turns writes away.
 */
import { Shops } from '#backend/shops/Shops.ts'
import { Suppliers } from '#backend/suppliers/Suppliers.ts'
import type { World } from '#backend/World.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import type { Boxes } from '#platform/boxes/Boxes.ts'

export type Phone = Awaited<ReturnType<typeof testLatePhone>>

export async function testLatePhone() {
  const phone = testApp()
  await signIn(phone, '9000000001')
  const shop = phone.world.get(Shops).all[0]!
  /** `tried`: what a bill's draft keeps of its new products. */
  return { ...phone, shop, tried: {} as JsonObject }
}

export const goodsOf = async ({ app, shop }: Phone) => {
  const list = new ProductProvider(app)
  await list.loadProducts({ shopId: shop.id, limit: 4000 })
  const { products, stock = new Map() } = list
  // Without a cost price a product counts as 0 and is passed over.
  return { product: products.find(({ costPrice = 0 }) => costPrice > 0)!, products, stock }
}

export const supplierOf = ({ world }: { readonly world: World }) =>
  world.get(Suppliers).all.find(({ name }) => name === 'Deccan Beverages')!

/** The phone takes nothing more. */
export function fill(boxes: Boxes): void {
  // `open` is called later without its object, so it may not rely on `this`. A box refuses writes
  // once it is opened through the replaced `boxes.open`; its other methods stay.
  const { open } = boxes
  const refuse = () => Promise.reject(new Error('No room'))
  boxes.open = (name) => Object.assign(open(name), { put: refuse, putAll: refuse })
}

/** By then every phone has given up. */
export const LATE_MS = 400_000

/** The time goes on until it has ended. */
export async function during(clock: Phone['clock'], work: Promise<unknown>): Promise<void> {
  let isOver = false
  void work.finally(() => {
    isOver = true
  })
  while (!isOver) await settle().then(() => clock.move(10_000))
}
