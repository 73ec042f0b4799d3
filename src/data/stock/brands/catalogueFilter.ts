/*
 * Narrows and sorts a list of brands for a catalogue, and tells which categories, subcategories
 * and sizes such a list offers for choosing. `findBrands` keeps the brands that pass all its tests
 * at once and sorts them by the order named in the config. The `…In` functions work on the brands
 * given to them, so a choice is offered when one of those brands has it. Nothing is kept between
 * calls, and the lists passed in are left as they were.
 */
import { isFound } from '#core/text/isFound.ts'
import { eachSize, sizeKey, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { categoryOf, isAdded, shownBrand, subcategoryOf } from './catalogue.ts'
import type { SaasBrand } from './SaasBrand.ts'

export const BRAND_ORDERS = ['name_asc', 'name_desc', 'price_asc', 'price_desc'] as const
type BrandOrder = (typeof BRAND_ORDERS)[number]

/** What the large filter sheet sets. */
export interface BrandFilterConfig {
  readonly selectedCategoryIds: ReadonlySet<string>
  readonly selectedSubcategoryIds: ReadonlySet<string>
  readonly selectedSizes: ReadonlySet<string>
  /** In rupees. */
  readonly minPrice?: number | undefined
  readonly maxPrice?: number | undefined
  readonly sortBy: BrandOrder
  /**
   * False hides the brands already added, as `hideAdded` does: either one is enough.
   */
  readonly showOnboarded: boolean
}

export const NO_FILTERS: BrandFilterConfig = {
  selectedCategoryIds: new Set(),
  selectedSubcategoryIds: new Set(),
  selectedSizes: new Set(),
  sortBy: 'name_asc',
  showOnboarded: true,
}

/** How many of its parts are set. Hiding what the shop has isn't one of them. */
export const activeFilters = (config: BrandFilterConfig): number =>
  [
    config.selectedCategoryIds.size > 0,
    config.selectedSubcategoryIds.size > 0,
    config.selectedSizes.size > 0,
    config.minPrice !== undefined || config.maxPrice !== undefined,
    config.sortBy !== NO_FILTERS.sortBy,
  ].filter(Boolean).length

export interface CatalogueFilter {
  readonly query: string
  readonly hideAdded: boolean
  readonly category: string | undefined
  readonly subcategory: string | undefined
  readonly sizes: ReadonlySet<string>
  /** Its categories, subcategories and sizes act only through those above. */
  readonly config: BrandFilterConfig
}

export function findBrands(brands: readonly SaasBrand[], filter: CatalogueFilter): SaasBrand[] {
  const { query, hideAdded, category, subcategory, sizes, config } = filter
  const { minPrice, maxPrice, showOnboarded, sortBy } = config
  // Chosen sizes and variant sizes are both compared by `sizeKey`, so the texts themselves needn't
  // be equal.
  const wanted = new Set([...sizes].map(sizeKey))
  const hasPrice = minPrice !== undefined || maxPrice !== undefined
  // `filter` makes a new array, so the sort can't reorder the caller's list. Price bounds are
  // inclusive and one variant must meet both: for 100 to 200, a brand with 90 and 250 fails, one
  // with 200 passes. A bound that isn't set counts as 0 or infinity.
  return brands
    .filter(
      (brand) =>
        !((hideAdded || !showOnboarded) && isAdded(brand)) &&
        isFound(query, brand.name, shownBrand(brand), categoryOf(brand)) &&
        (!category || categoryOf(brand) === category) &&
        (!subcategory || subcategoryOf(brand) === subcategory) &&
        (wanted.size === 0 || brand.variants.some(({ size }) => wanted.has(sizeKey(size)))) &&
        (!hasPrice ||
          brand.variants.some(
            ({ sellingPrice }) =>
              sellingPrice >= (minPrice ?? 0) && sellingPrice <= (maxPrice ?? Number.POSITIVE_INFINITY),
          )),
    )
    .sort(orders[sortBy])
}

/**
 * The first variant stands for the whole brand; a brand without variants sorts as 0.
 */
const priceOf = ({ variants: [first] }: SaasBrand): number => first?.sellingPrice ?? 0
/**
 * Compares code units, not a language's alphabet: 'Zed' comes before 'apple'.
 */
const byName = (a: SaasBrand, b: SaasBrand) => (a.name < b.name ? -1 : a.name > b.name ? 1 : 0)

const orders: Readonly<Record<BrandOrder, (a: SaasBrand, b: SaasBrand) => number>> = {
  name_asc: byName,
  name_desc: (a, b) => byName(b, a),
  price_asc: (a, b) => priceOf(a) - priceOf(b),
  price_desc: (a, b) => priceOf(b) - priceOf(a),
}

/**
 * Missing and empty names are dropped before the cast, which is why it holds.
 */
const named = (names: readonly (string | undefined)[]): string[] =>
  [...new Set(names.filter((name) => !!name))].sort() as string[]

/** What can be chosen in the filter sheets. */
export const categoriesIn = (brands: readonly SaasBrand[]): string[] => named(brands.map(categoryOf))
export const subcategoriesIn = (brands: readonly SaasBrand[], category: string | undefined): string[] =>
  category ? named(brands.filter((brand) => categoryOf(brand) === category).map(subcategoryOf)) : []
/**
 * Sorted as numbers, because as text '180' would come before '90'.
 */
export const sizesIn = (brands: readonly SaasBrand[]): string[] =>
  eachSize(brands.flatMap(({ variants }) => variants.map(({ size }) => size))).sort((a, b) => sizeMl(a) - sizeMl(b))
