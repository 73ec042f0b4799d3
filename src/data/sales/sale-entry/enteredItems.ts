import { toPaise } from '#core/money/rupees.ts'
import type { DailySalesItem } from '#data/sales/sales/DailySalesRecord.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { priceOf } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import type { DraftProductItem } from './SaleDraft.ts'
import { amountOf } from './SalesSummaryItem.ts'

/** A line of a sheet, or one that was confirmed since. */
type Line = Pick<DailySalesItem, Exclude<keyof DraftProductItem, 'mrp'>>

export interface KnownGoods {
  readonly products: readonly Product[]
  /** The sheet that is corrected: its prices hold. */
  readonly edited?: { readonly items: readonly Line[] } | undefined
  /** From a draft: some of them may be on no list any more. */
  readonly restored?: readonly DraftProductItem[]
  /** The prices that somebody has corrected in this very entry, by product id. */
  readonly prices?: ReadonlyMap<string, number> | undefined
}

/**
 * Everything that was typed above 0, whatever is in view. What nobody has changed on a sheet stays as it was, also
 * lines of goods that nobody knows any more.
 */
export function enteredItems(
  quantities: ReadonlyMap<string, number>,
  { products, edited, restored = [], prices }: KnownGoods,
): readonly DraftProductItem[] {
  const lines = Map.groupBy(edited?.items ?? [], ({ productId }) => productId)
  const kept = [...lines].flatMap(([productId, same]) => {
    const typed = productId ? (quantities.get(productId) ?? 0) : undefined
    if (typed === undefined || typed === bottlesOf(same)) return same.filter(({ quantity }) => quantity > 0).map(asItem)
    return recounted(same.map(asItem), typed)
  })
  const typed = products.filter(({ id }) => quantities.has(id))
  const known = new Map([...restored.map(pair), ...typed.map((product) => pair(itemOf(product)))])
  const added = [...quantities].flatMap(([productId, quantity]) => {
    const item = quantity > 0 && !lines.has(productId) && known.get(productId)
    return item ? [counted(item, quantity)] : []
  })
  return [...kept, ...added].map((item) => {
    const unitPrice = prices?.get(item.productId) ?? item.unitPrice
    return unitPrice === item.unitPrice ? item : counted({ ...item, unitPrice }, item.quantity)
  })
}

/** Each line keeps its price. The last one takes what is added, and loses first. */
function recounted(lines: readonly DraftProductItem[], typed: number): readonly DraftProductItem[] {
  let left = typed
  return lines.flatMap((line, at) => {
    const quantity = at === lines.length - 1 ? left : Math.min(left, line.quantity)
    left -= quantity
    if (quantity === line.quantity) return quantity > 0 ? [line] : []
    return quantity > 0 ? [counted({ ...line, unitPrice: exactRate(line) }, quantity)] : []
  })
}

/** Two lines may be of the same goods. */
export function bottlesById(lines: readonly Pick<DailySalesItem, 'productId' | 'quantity'>[]): Map<string, number> {
  const bottles = new Map<string, number>()
  for (const { productId, quantity } of lines) bottles.set(productId, (bottles.get(productId) ?? 0) + quantity)
  return bottles
}

/** What is sold for nothing, because nobody has told its price. */
export const withoutPrice = (items: readonly DraftProductItem[]): readonly string[] =>
  items.filter(({ unitPrice }) => unitPrice <= 0).map(({ productName }) => productName)

/** Some sheets tell a rounded price beside the exact amount, and the amount is what was booked. */
export function exactRate({
  quantity,
  unitPrice,
  totalAmount,
}: Pick<DailySalesItem, 'quantity' | 'unitPrice' | 'totalAmount'>) {
  const isExact = quantity < 1 || amountOf({ rate: unitPrice, quantity }) === totalAmount
  return isExact ? unitPrice : totalAmount / quantity
}

const pair = (item: DraftProductItem) => [item.productId, item] as const

const counted = (item: DraftProductItem, quantity: number): DraftProductItem => ({
  ...item,
  quantity,
  totalAmount: toPaise(item.unitPrice * quantity) / 100,
})

const itemOf = (product: Product): DraftProductItem => ({
  productId: product.id,
  productName: productDisplayName(product),
  brandName: product.brand?.name ?? '',
  categoryName: product.category?.name ?? '',
  size: product.size,
  quantity: 0,
  unitPrice: priceOf(product),
  mrp: product.mrp,
  totalAmount: 0,
})

const asItem = (line: Line): DraftProductItem => ({
  productId: line.productId,
  productName: line.productName,
  brandName: line.brandName,
  categoryName: line.categoryName,
  size: line.size,
  quantity: line.quantity,
  unitPrice: line.unitPrice,
  mrp: line.unitPrice,
  totalAmount: line.totalAmount,
})
