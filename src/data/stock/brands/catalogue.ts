import { eachSize, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import { type SizeRange, sizeRangeOf, sizeRangesFor } from '../products/sizeRanges.ts'
import type { SaasBrand, SaasBrandVariant } from './SaasBrand.ts'

/** Its first size decides; undefined for a brand that nobody has put into one. */
export const categoryOf = ({ variants: [first], categoryName }: SaasBrand): string | undefined =>
  first?.categoryName || categoryName || undefined

export const subcategoryOf = ({ variants: [first], subcategoryName }: SaasBrand): string | undefined =>
  first?.subcategoryName || subcategoryName || undefined

/** Under which name a brand stands where each has to stand somewhere. */
const groupOf = (brand: SaasBrand): string => categoryOf(brand) ?? 'Other'

export const shownBrand = ({ displayName, name }: SaasBrand): string => displayName || name

/** All of its sizes are in the shop. */
export const isAdded = ({ variants }: SaasBrand): boolean =>
  variants.length > 0 && variants.every(({ isOnboarded }) => isOnboarded)

/** What the shop can still take. */
export const freeVariants = ({ variants }: SaasBrand): SaasBrandVariant[] =>
  variants.filter(({ isOnboarded }) => !isOnboarded)

const EMOJIS = [
  ['beer', '🍺'],
  ['whisky', '🥃'],
  ['whiskey', '🥃'],
  ['wine', '🍷'],
  ['vodka', '🍸'],
  ['rum', '🥃'],
  ['gin', '🍸'],
] as const

export function categoryEmoji(category = ''): string {
  const name = category.toLowerCase()
  return EMOJIS.find(([word]) => name.includes(word))?.[1] ?? '🍾'
}

export interface CategoryCard {
  readonly name: string
  readonly total: number
  readonly added: number
}

/** The largest first. */
export const categoryCards = (brands: readonly SaasBrand[]): CategoryCard[] =>
  [...Map.groupBy(brands, groupOf)]
    .map(([name, own]) => ({ name, total: own.length, added: own.filter(isAdded).length }))
    .toSorted((a, b) => b.total - a.total)

export interface Band {
  readonly range: SizeRange
  readonly total: number
  readonly added: number
  /** As they are written, the smallest first. */
  readonly sizes: readonly string[]
  /** The shop has all of it. */
  readonly isWhole: boolean
}

export function bandsOf(brands: readonly SaasBrand[], category: string): Band[] {
  const variants = brands
    .filter((brand) => groupOf(brand) === category)
    .flatMap((brand) => brand.variants)
    .filter(({ size }) => size)
  const byRange = Map.groupBy(variants, ({ size }) => sizeRangeOf(category, size)?.label)
  return sizeRangesFor(category).map((range) => {
    const own = byRange.get(range.label) ?? []
    const added = own.filter(({ isOnboarded }) => isOnboarded).length
    const sizes = eachSize(own.map(({ size }) => size.toUpperCase())).sort((a, b) => sizeMl(a) - sizeMl(b))
    return { range, total: own.length, added, sizes, isWhole: own.length > 0 && added === own.length }
  })
}

export interface BrandRow {
  readonly brand: SaasBrand
  readonly variant: SaasBrandVariant
}

interface RowFilter {
  /** "" for all of them. */
  readonly category: string
  /** The label of a range; "" for every size. */
  readonly range: string
  readonly search: string
}

/** The sizes of one category and range, the cheapest first. */
export function brandRows(brands: readonly SaasBrand[], { category, range, search }: RowFilter): BrandRow[] {
  const isMeant = searchGoods(search)
  return brands
    .filter((brand) => !category || groupOf(brand) === category)
    .flatMap((brand) => brand.variants.map((variant) => ({ brand, variant })))
    .filter(({ variant }) => !range || sizeRangeOf(category, variant.size)?.label === range)
    .filter(({ brand, variant }) => isMeant(goodsText(variant.size, brand.name, brand.displayName)))
    .toSorted((a, b) => a.variant.mrp - b.variant.mrp)
}
