import { sumRupees } from '#core/money/rupees.ts'
import { compareText } from '#core/text/compareText.ts'
import { isFound } from '#core/text/isFound.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { inSizeOrder, shortSize, sizeInName, withoutSize } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'

/** `theek`: enough is there. */
export type StockHaal = 'theek' | 'low' | 'out'
export type CostBasis = 'cost' | 'mrp' | 'none'

type StockOf = ReadonlyMap<string, Stock>
type SoldProduct = Pick<
  Product,
  | 'id'
  | 'name'
  | 'displayName'
  | 'boldStart'
  | 'boldLength'
  | 'size'
  | 'currentStock'
  | 'costPrice'
  | 'mrp'
  | 'brand'
  | 'category'
>

interface SizeStock {
  /** "750"; "750 Rum" where the brand has other bottles of that size. */
  readonly size: string
  readonly quantity: number
  readonly haal: StockHaal
}

export interface BrandStock {
  readonly key: string
  readonly boldStart: number | undefined
  readonly boldLength: number | undefined
  /** In rupees. */
  readonly value: number
  readonly sizes: readonly SizeStock[]
}

export interface StockSum {
  readonly brands: readonly BrandStock[]
  /** Bottles, as the cards show them. */
  readonly low: number
  readonly out: number
  /** In rupees; missing when no price is known of anything that is there. */
  readonly value: number | undefined
  readonly basis: CostBasis | 'both'
}

/** Without a level of its own, a product is low from so many bottles. */
export const USUAL_LEVEL = 5

export const haalOf = (quantity: number, minimumLevel = 0): StockHaal =>
  quantity <= 0 ? 'out' : quantity <= (minimumLevel > 0 ? minimumLevel : USUAL_LEVEL) ? 'low' : 'theek'

function costOf({ costPrice = 0, mrp }: SoldProduct, averageCost = 0): readonly [CostBasis, number] {
  const cost = averageCost > 0 ? averageCost : costPrice
  return cost > 0 ? ['cost', cost] : mrp > 0 ? ['mrp', mrp] : ['none', 0]
}

function brandKey({ brand, displayName, name, size }: SoldProduct): string {
  return brand?.name.trim() || withoutSize(displayName || name, size)
}

export function stockByBrand(products: readonly SoldProduct[], stock: StockOf): StockSum {
  const lines = products.map((product) => {
    const held = stock.get(product.id)
    const quantity = effectiveStock({ product, stock: held })
    const [basis, price] = costOf(product, held?.averageCost)
    return {
      product,
      quantity,
      minimumLevel: held?.minimumLevel ?? 0,
      basis: quantity > 0 ? basis : 'none',
      value: quantity > 0 ? quantity * price : 0,
    }
  })
  const brands = [...Map.groupBy(lines, ({ product }) => brandKey(product))].map(([key, same]): BrandStock => {
    const { product: first } = same[0]!
    return {
      key,
      boldStart: first.brand?.name.trim() ? 0 : first.boldStart,
      boldLength: first.brand?.name.trim() ? key.length : first.boldLength,
      value: worthOf(same),
      sizes: shelvesOf(key, same),
    }
  })
  const count = (haal: StockHaal) => brands.flatMap(({ sizes }) => sizes.filter((size) => size.haal === haal)).length
  const bases = new Set(lines.map(({ basis }) => basis))
  const [isCost, isMrp] = [bases.has('cost'), bases.has('mrp')]
  return {
    brands: brands.sort((a, b) => compareText(a.key.toLowerCase(), b.key.toLowerCase())),
    low: count('low'),
    out: count('out'),
    value: isCost || isMrp ? worthOf(lines) : undefined,
    basis: isCost && isMrp ? 'both' : isCost ? 'cost' : isMrp ? 'mrp' : 'none',
  }
}

interface Line {
  readonly product: SoldProduct
  readonly quantity: number
  readonly minimumLevel: number
}

/** Each bottle by itself: among the whisky of its brand and size nobody would see that the rum has run out. */
function shelvesOf(brand: string, lines: readonly Line[]): SizeStock[] {
  // Some goods have their size in the name alone.
  const sizeOf = ({ displayName, name, size }: SoldProduct) =>
    shortSize(size.trim() || sizeInName(displayName || name) || sizeInName(name))
  const sizes = Map.groupBy(lines, ({ product }) => sizeOf(product))
  return inShelfOrder([...sizes.keys()], isBeer(lines[0]!.product.category?.name)).flatMap((size) => {
    const kinds = [...Map.groupBy(sizes.get(size)!, ({ product }) => kindOf(brand, product).toLowerCase()).values()]
    return kinds.map((same) => {
      const kind = kinds.length > 1 ? kindOf(brand, same[0]!.product) : ''
      return { size: `${size} ${kind}`.trim(), ...shelfOf(same) }
    })
  })
}

/** What its name says besides brand and size. */
function kindOf(brand: string, { displayName, name, size }: SoldProduct): string {
  const called = withoutSize(displayName || name, size)
  return called.toLowerCase().startsWith(brand.toLowerCase()) ? called.slice(brand.length).trim() : called
}

/** Several rows may be of one bottle, and stand together. One below zero hides none of another's. */
function shelfOf(lines: readonly Line[]) {
  const there = lines.filter(({ quantity }) => quantity > 0)
  const quantity = bottlesOf(there.length > 0 ? there : lines)
  return { quantity, haal: haalOf(quantity, Math.max(...lines.map(({ minimumLevel }) => minimumLevel))) }
}

const worthOf = (lines: readonly { value: number }[]): number => sumRupees(lines.map(({ value }) => value))

const USUAL = ['90', '180', '375', '750']

/** Beer by size. Of everything else the usual bottles come first. */
export function inShelfOrder(sizes: readonly string[], beer: boolean): string[] {
  const first = beer ? [] : USUAL.filter((size) => sizes.includes(size))
  const others = sizes.filter((size) => !first.includes(size))
  return [...first, ...others.sort(inSizeOrder)]
}

export function shownBrands(
  brands: readonly BrandStock[],
  haal: StockHaal | undefined,
  typed: string,
): readonly BrandStock[] {
  const isMeant = ({ sizes }: BrandStock) => !haal || sizes.some((size) => size.haal === haal)
  return brands.filter((brand) => isMeant(brand) && isFound(typed, brand.key))
}
