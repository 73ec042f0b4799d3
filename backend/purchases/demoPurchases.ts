import { compareText } from '#core/text/compareText.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import { Pictures } from '../media/Pictures.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { productIdOf } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import { Suppliers } from '../suppliers/Suppliers.ts'
import type { World } from '../World.ts'
import type { Purchase, PurchaseLine } from './Purchases.ts'

const SHORT = 24
const REJECTED = 4
/** What is sold every day is bought by turns, in whole cases: about what three days sell. The others were there before. */
const LOADS = [168, 96, 96, 24, 12, 192, 144, 6]
/** This bill was paid in cash by the manager, who had just been given some. */
const PAID_IN_CASH = 3
const ALL = 45
/** Entered yesterday all the same, before the newest one: one that was approved, one that was rejected. */
const YESTERDAY = new Map([
  [ALL - REJECTED - 1, '05:40'],
  [ALL - 1, '05:10'],
])
/** A load was left behind. Once it is entered, the shelf holds what the last sale sheets say was sold. */
const LEFT_BEHIND = { productId: productIdOf('Desi 180'), name: 'Desi', size: '180 ML', billed: 96, short: 60 }

/** What the first shop has bought, the newest first: 3 wait for approval, 24 came short, and the oldest were rejected. */
export function demoPurchases(world: World): Purchase[] {
  const today = businessToday(world.clock.now())
  const [shop] = world.get(Shops).all
  const [owner, , manager, assistant] = world.get(People).all
  const suppliers = world.get(Suppliers).all.filter((one) => one.tenant_id === shop!.tenantId && one.is_active)
  const goods = world.get(Shelves).of(shop!.id)

  const lines = (at: number, isShort: boolean): PurchaseLine[] =>
    [0, 1, 2].map((place) => {
      const kind = (at * 3 + place) % LOADS.length
      const { id, name, brand, size, mrp = 0 } = goods[kind]!.product
      const product = { productId: id, name, brand, size }
      const short = isShort && place < 2 ? 3 - place : 0
      return {
        id: demoId(`line ${place} of purchase ${at}`),
        ...product,
        // Between two lorries somebody fetches a few cases himself.
        billed: YESTERDAY.has(at) ? 24 : LOADS[kind]!,
        short,
        cost: Math.round(mrp * 0.8),
        ...(at === 4 && place === 2 && LEFT_BEHIND),
      }
    })

  const all = Array.from({ length: ALL }, (_, at): Purchase => {
    const status = at < 3 ? 'pending' : at < 3 + SHORT ? 'received' : at < ALL - REJECTED ? 'approved' : 'rejected'
    // Before noon, one of today would lie in the future.
    const day = addDays(today, YESTERDAY.has(at) ? -1 : -1 - at)
    const { id: vendorId, name: vendorName } = suppliers[at % 4]!
    const invoice = `INV-${3200 - at}`
    // Somebody has thrown its bill away, and the last that waits has no paper at all.
    const hasNumber = at !== 2 && at !== 8
    const decidedAt = `${day}T09:15:00.000Z`
    return {
      id: demoId(`purchase ${at}`),
      tenantId: shop!.tenantId,
      shopId: shop!.id,
      shopName: shop!.name,
      vendorId,
      vendorName,
      number: hasNumber ? invoice : undefined,
      photos: at === 0 || (YESTERDAY.has(at) && status === 'approved') ? [receipt(world, shop!.tenantId, invoice)] : [],
      lines: lines(at, status === 'received'),
      createdBy: (at % 2 ? assistant : manager)!.id,
      createdAt: `${day}T${YESTERDAY.get(at) ?? '06:40'}:00.000Z`,
      status,
      ...(status !== 'pending' && { decidedBy: (at === PAID_IN_CASH ? manager : owner)!.id, decidedAt }),
      ...(at === PAID_IN_CASH && { paidBy: 'Cash' }),
      ...(status === 'rejected' && { reason: 'Not our order' }),
    }
  })
  return all.sort((a, b) => compareText(b.createdAt, a.createdAt))
}

function receipt(world: World, tenantId: string, number: string): string {
  const id = demoId(`bill ${number}`)
  world.get(Pictures).add(tenantId, drawRegisterPage(number, { title: 'Bill' }), id)
  return `/api/inventory/register-photos/${id}`
}
