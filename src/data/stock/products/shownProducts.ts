import { compareText } from '#core/text/compareText.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import type { Product } from './Product.ts'

/** A product with its bottles in the selected shop, where they are known. */
export interface ProductWithStock {
  readonly product: Product
  readonly stock: Stock | undefined
}

/** Rows that are one bottle, and show as one. */
export interface DupInfo {
  readonly count: number
  readonly totalStock: number
  /** The shown one is the first. */
  readonly memberIds: readonly string[]
}

export interface CollapsedProducts {
  readonly products: readonly ProductWithStock[]
  /** By the id of the shown one; only where there are several. */
  readonly dupInfo: ReadonlyMap<string, DupInfo>
}

export const pairWithStock = (
  products: readonly Product[],
  stock: ReadonlyMap<string, Stock> | undefined,
): ProductWithStock[] => products.map((product) => ({ product, stock: stock?.get(product.id) }))

interface ShelfOfProduct {
  readonly product: Pick<Product, 'currentStock'>
  readonly stock: Pick<Stock, 'quantity'> | undefined
}

/** Below zero when more was sold than anybody knew of. */
export const effectiveStock = ({ product, stock }: ShelfOfProduct): number =>
  stock?.quantity ?? product.currentStock ?? 0

/** Sorting asks each product many times. */
function remembered<T extends {}>(work: (product: Product) => T): (row: ProductWithStock) => T {
  const known = new WeakMap<Product, T>()
  return ({ product }) => {
    const value = known.get(product) ?? work(product)
    known.set(product, value)
    return value
  }
}

type Order = (a: ProductWithStock, b: ProductWithStock) => number

const keyOf = remembered((product) => bottleKey(product) ?? product.id)
const lowerName = remembered(({ name }) => name.toLowerCase())

const bySize: Order = (a, b) => sizeMl(a.product.size) - sizeMl(b.product.size)
const byPrice: Order = (a, b) => a.product.sellingPrice - b.product.sellingPrice
const byName: Order = (a, b) => compareText(lowerName(a), lowerName(b))
const byStock: Order = (a, b) => effectiveStock(a) - effectiveStock(b)
const byText =
  (text: (product: Product) => string | undefined): Order =>
  (a, b) =>
    compareText(text(a.product) ?? '', text(b.product) ?? '')
const down =
  (order: Order): Order =>
  (a, b) =>
    order(b, a)
const inTurn =
  (...orders: Order[]): Order =>
  (a, b) => {
    for (const order of orders) {
      const way = order(a, b)
      if (way !== 0) return way
    }
    return 0
  }

/** In the order of the menu. */
export const SORTS = {
  sizeHighToLow: inTurn(down(bySize), byPrice),
  sizeLowToHigh: inTurn(bySize, byPrice),
  nameAsc: byName,
  nameDesc: down(byName),
  priceLowToHigh: byPrice,
  priceHighToLow: down(byPrice),
  stockLowToHigh: byStock,
  stockHighToLow: down(byStock),
  recentlyAdded: () => 0,
  category: inTurn(
    byText(({ category }) => category?.name),
    byText(({ name }) => name),
  ),
} as const satisfies Record<string, Order>
export type SortOption = keyof typeof SORTS

/** The spirits' own order. */
const ofSpirits = inTurn(
  byPrice,
  byText(({ brand }) => brand?.name),
  down(bySize),
)

interface Wanted {
  /** undefined: as spirits stand when nobody has chosen an order. */
  readonly sort: SortOption | undefined
  /** As it was typed. */
  readonly search: string
  readonly isInStockOnly: boolean
}

export function buildVisibleProducts(wanted: Wanted, rows: readonly ProductWithStock[]): CollapsedProducts {
  const isMeant = searchGoods(wanted.search)
  const found = rows.filter((row) => isMeant(searchedIn(row)) && (!wanted.isInStockOnly || effectiveStock(row) >= 1))
  return collapseDuplicates(found.sort(wanted.sort ? SORTS[wanted.sort] : ofSpirits))
}

const searchedIn = ({ product: { name, barcode, size, sku, brand, category } }: ProductWithStock): string =>
  goodsText(size, name, barcode, sku, brand?.name, category?.name)

function collapseDuplicates(rows: readonly ProductWithStock[]): CollapsedProducts {
  const dupInfo = new Map<string, DupInfo>()
  const products = [...Map.groupBy(rows, keyOf).values()].map((group) => {
    if (group.length === 1) return group[0]!
    const shown = group.reduce((best, row) => (isBetter(row, best) ? row : best))
    const { id } = shown.product
    dupInfo.set(id, {
      count: group.length,
      totalStock: group.reduce((sum, row) => sum + effectiveStock(row), 0),
      memberIds: [...new Set([id, ...group.map(({ product }) => product.id)])],
    })
    return shown
  })
  return { products, dupInfo }
}

function isBetter(row: ProductWithStock, than: ProductWithStock): boolean {
  const ahead = collapseRank(row) - collapseRank(than)
  return ahead > 0 || (ahead === 0 && effectiveStock(row) > effectiveStock(than))
}

/** The row of which most is proved stands for the others. */
const collapseRank = ({ product }: ProductWithStock): number =>
  (product.verifiedViaImageFront || product.verifiedViaImageBack ? 8 : 0) +
  (product.frontImageUrl || product.backImageUrl ? 4 : 0) +
  (product.nameVerified ? 2 : 0)

/** `reported`: the server's own total, which counts also what a search hides; 0 when it told none. No shelf below zero takes a bottle from another brand. */
export const totalPieces = ({ products, dupInfo }: CollapsedProducts, reported: number): number =>
  reported > 0
    ? reported
    : products.reduce(
        (sum, row) => sum + Math.max(0, dupInfo.get(row.product.id)?.totalStock ?? effectiveStock(row)),
        0,
      )
