/*
 * Turns the rows of a checked bill into purchase lines for one shop. `readSentItem` gives each
 * field a fallback, then `bookItems` finds or makes the product of each row, puts it on the shelf
 * if it is new there, and lets `lineOf` merge rows by product id. Rows that can't be booked are
 * reported with a reason instead of stopping the others. Shelves and learned rates are changed
 * along the way, before any purchase exists.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { Person } from '../people/People.ts'
import type { Product } from '../stock/demoGoods.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { knownProduct } from './knownProduct.ts'
import { LearnedRates } from './LearnedRates.ts'
import type { PurchaseLine } from './Purchases.ts'

/** A row of a checked bill. Amounts in rupees. */
export type SentItem = ReturnType<typeof readSentItem>
export const readSentItem = (json: JsonFields) => ({
  /** "" for a product that has to be made. */
  productId: json.anyText('product_id') ?? '',
  name: json.anyText('brand_name') ?? '',
  sizeMl: json.anyWhole('size_ml') ?? 0,
  bottles: json.anyWhole('bottles') ?? 0,
  /** Of one bottle. */
  cost: json.anyNumber('cost_price') ?? 0,
  amount: json.anyNumber('amount') ?? 0,
  readCost: json.anyNumber('original_ai_rate') ?? 0,
  isCorrected: json.isTrue('was_corrected'),
  confirmed: json.texts('user_confirmed_warnings'),
  short: json.anyWhole('short_received_qty') ?? 0,
  broken: json.anyWhole('leakage_qty') ?? 0,
  tier: json.anyText('onboarding_tier'),
  payload: json.object('onboarding_payload', (payload) => ({
    id: payload.nonEmptyText('existing_product_id', 'master_saas_brand_id') ?? '',
    name: payload.nonEmptyText('suggested_brand_name'),
  })),
})

/** What becomes of them: lines of a purchase, products that the shop has only now, and what can't be booked. */
export function bookItems(world: World, me: Person, shopId: string, items: readonly SentItem[]) {
  const shelves = world.get(Shelves)
  const goods = new Map(shelves.of(shopId).map(({ product }) => [product.id, product]))
  const lines = new Map<string, PurchaseLine>()
  const skipped: { brand_name: string; reason: string }[] = []
  let created = 0
  for (const item of items) {
    const skip = (reason: string) => skipped.push({ brand_name: item.name, reason })
    // `lineOf` divides by the bottles, so each row that gets there must bring at least one.
    if (item.bottles < 1) {
      skip('zero_bottles')
      continue
    }
    const known = goods.get(item.productId)
    // An id that was sent but isn't on this shop's shelves is not replaced by a new product: the
    // row is skipped as `bad_product_id`. Only an empty id leads to `newProduct`.
    const product = known ?? (item.productId ? undefined : newProduct(world, me, item))
    if (!product) {
      skip(item.productId ? 'bad_product_id' : 'no_product')
      continue
    }
    if (!known) {
      shelves.stand(shopId, product)
      created += 1
    }
    // A cost is learned only if it was marked as corrected, is above zero and differs from what
    // was read. Of two such rows with one product the later rate stays.
    if (item.isCorrected && item.cost > 0 && item.cost !== item.readCost) {
      world.get(LearnedRates).learn(shopId, product.id, item.cost)
    }
    lines.set(product.id, lineOf(product, item, lines.get(product.id)))
  }
  return { lines: [...lines.values()], created, skipped }
}

/** Rows of one product are one line. */
function lineOf({ id: productId, name, brand, size }: Product, item: SentItem, before?: PurchaseLine): PurchaseLine {
  const billed = item.bottles + (before?.billed ?? 0)
  // The sent amount goes before bottles times cost, which only stands in for a zero. The merged
  // cost is an average: 12 bottles for 6000 and then 6 at 440 make 8640 for 18, so 480 each.
  const amount = (item.amount || item.bottles * item.cost) + (before ? before.billed * before.cost : 0)
  const broken = item.broken + (before?.broken ?? 0)
  return {
    id: before?.id ?? crypto.randomUUID(),
    productId,
    name,
    brand,
    size,
    billed,
    short: item.short + (before?.short ?? 0),
    ...(broken > 0 && { broken }),
    cost: amount / billed,
  }
}

function newProduct(world: World, me: Person, { tier, payload, sizeMl, cost, name }: SentItem): Product | undefined {
  const id = crypto.randomUUID()
  if (!payload) return undefined
  // Any other tier, even a missing one, needs a product that is already known elsewhere. It gets a
  // fresh id, so that the shop's copy is a product of its own.
  if (tier !== 'fully_new') {
    const known = knownProduct(world, me, payload.id, sizeMl)
    return known && { ...known, id }
  }
  const brand = payload.name ?? name
  // No MRP came with the row, so it is set a quarter above the cost: 640 gives 800.
  return { id, name: brand, brand, size: `${sizeMl}ml`, category: 'IMFL', mrp: Math.round(cost * 1.25) }
}
