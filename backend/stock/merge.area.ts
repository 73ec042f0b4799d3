/*
 * Merges duplicate product rows into one, over the shops that ProductChanges gives for the caller.
 * It first works out the whole result, which is also the answer to a dry run, and changes
 * something only when the caller turns that off. Then the bottles move to the kept product, the
 * extra rows go, and sales and purchase lines point to the kept id.
 */
import { done, fieldsOf, refuse, textOf } from '../answers.ts'
import { area } from '../area.ts'
import { runsTheShop } from '../people/rights.ts'
import { Purchases } from '../purchases/Purchases.ts'
import { DailySales, productOf } from '../sales/DailySales.ts'
import { ProductChanges } from './ProductChanges.ts'
import { Shelves } from './Shelves.ts'

export default area((api, world) => {
  const shelves = world.get(Shelves)
  const changes = world.get(ProductChanges)

  /** Several rows of one bottle become one, with all that hangs on them. All of them or none. */
  api.post('/api/inventory/product-merge', async (c) => {
    const me = world.who(c)
    if (!runsTheShop(me)) refuse(403, { code: 'not_allowed', error: 'Only a manager can merge products' })
    const fields = await fieldsOf(c)
    const kept = changes.find(me, textOf(fields, 'canonical_id'))
    const ids: readonly unknown[] = Array.isArray(fields.duplicate_ids) ? fields.duplicate_ids : []
    // The set shrinks if an id is given twice or the kept one is among them: two equal ids and the
    // kept one make 2 instead of 3.
    if (ids.length === 0 || new Set([...ids, kept.id]).size !== ids.length + 1) refuse(400, 'Not other rows')
    // All are looked up before anything changes, so a refusal here leaves no half-done merge.
    const extra = ids.map((id) => changes.find(me, String(id)))

    const shopIds = changes.shopsOf(me)
    const bottlesIn = (shopId: string, productId: string) =>
      shelves.of(shopId).find(({ product }) => product.id === productId)?.bottles ?? 0
    const stockOf = ({ id }: { id: string }) => shopIds.reduce((sum, shopId) => sum + bottlesIn(shopId, id), 0)
    const isExtra = (id: string) => ids.includes(id)
    const ofFirm = ({ shopId }: { shopId: string }) => shopIds.includes(shopId)
    const sold = world
      .get(DailySales)
      .all.filter(ofFirm)
      .flatMap(({ lines }) => lines)
    const bought = world
      .get(Purchases)
      .all.filter(ofFirm)
      .flatMap(({ lines }) => lines)
    // These are the stored line objects themselves, not copies; the real merge writes the new id
    // into them.
    const linked = {
      sales: sold.filter((line) => isExtra(productOf(line))),
      purchases: bought.filter(({ productId }) => isExtra(productId)),
    }
    const stock = stockOf(kept)
    // Worked out before any bottle moves. A kept row with 14 and extras with 9 and 3 give a
    // stock_after of 26.
    const answer = {
      canonical: { id: kept.id, name: kept.name, size: kept.size },
      duplicates: extra.map((product) => ({ id: product.id, name: product.name, stock: stockOf(product) })),
      stock_before: stock,
      stock_after: extra.reduce((sum, product) => sum + stockOf(product), stock),
      repoint_counts: { sales: linked.sales.length, purchases: linked.purchases.length },
      message: '',
    }
    // Only a literal false merges; a missing field or the text "false" gives the preview.
    if (fields.dry_run !== false) return done(answer)

    for (const { id } of extra) {
      for (const shopId of shopIds) {
        // Read before the row is replaced below. A count under zero moves as well, so the total
        // stays what the answer says.
        const bottles = bottlesIn(shopId, id)
        if (bottles !== 0) shelves.move(shopId, kept.id, bottles)
      }
      shelves.replace(shopIds, id, undefined)
    }
    for (const line of [...linked.sales, ...linked.purchases]) line.productId = kept.id
    return done({ ...answer, message: `${kept.name} is one product now, with ${answer.stock_after} bottles.` })
  })
})
