/*
 * Keeps what is searched and filtered in the catalogue and derives lists, counts and options from
 * the provider's brands. The small sheet sets single fields, the large one a whole config.
 * `current` puts both together for the large sheet and `apply` takes its answer apart again, so
 * the two sheets work on the same choice.
 */
import { observableRef } from 'mobx'
import { makeState } from '#core/makeState.ts'
import type { BrandOnboardingProvider } from '#data/stock/brands/BrandOnboardingProvider.ts'
import { categoryOf, isAdded } from '#data/stock/brands/catalogue.ts'
import {
  type BrandFilterConfig,
  type CatalogueFilter,
  categoriesIn,
  findBrands,
  NO_FILTERS,
  sizesIn,
  subcategoriesIn,
} from '#data/stock/brands/catalogueFilter.ts'
import type { SaasBrand } from '#data/stock/brands/SaasBrand.ts'

/** What the catalogue's page shows of its brands. */
export class CatalogueFilters implements CatalogueFilter {
  query = ''
  hideAdded = false
  category: string | undefined = undefined
  subcategory: string | undefined = undefined
  sizes: ReadonlySet<string> = new Set()
  /**
   * From the large sheet. `current` replaces its three sets by the fields above, so these have the
   * last word.
   */
  config: BrandFilterConfig = NO_FILTERS
  readonly #provider: BrandOnboardingProvider

  constructor(provider: BrandOnboardingProvider) {
    this.#provider = provider
    // Only a new object is noticed in these two. A set changed in place would draw nothing.
    makeState(this, { sizes: observableRef, config: observableRef })
  }

  get shown(): readonly SaasBrand[] {
    // Passes itself as the filter, so the list follows the fields that `findBrands` reads.
    return findBrands(this.#provider.brands, this)
  }

  /** Of all brands, whatever the filters hide. */
  get addedCount(): number {
    return this.#provider.brands.filter(isAdded).length
  }
  get remainingCount(): number {
    return this.#provider.brands.length - this.addedCount
  }

  get categories(): readonly { readonly name: string; readonly count: number }[] {
    const brands = Map.groupBy(this.#provider.brands, categoryOf)
    return categoriesIn(this.#provider.brands).map((name) => ({ name, count: brands.get(name)?.length ?? 0 }))
  }
  get subcategories(): readonly string[] {
    return subcategoriesIn(this.#provider.brands, this.category)
  }
  get allSizes(): readonly string[] {
    return sizesIn(this.#provider.brands)
  }

  /** How many are set in the small sheet. */
  get quickCount(): number {
    // Each size counts, category and subcategory once: two sizes and a category make 3.
    return this.sizes.size + (this.category ? 1 : 0) + (this.subcategory ? 1 : 0)
  }

  search(text: string) {
    this.query = text
  }

  toggleAdded() {
    this.hideAdded = !this.hideAdded
  }

  /** The chosen one again: all. */
  toggleCategory(name: string) {
    this.category = name === this.category ? undefined : name
    // The subcategories on offer depend on the category, so an old one might not belong to the
    // new.
    this.subcategory = undefined
  }

  toggleSubcategory(name: string) {
    this.subcategory = name === this.subcategory ? undefined : name
  }

  toggleSize(size: string) {
    this.sizes = toggled(this.sizes, size)
  }

  clearQuick() {
    this.category = undefined
    this.subcategory = undefined
    this.sizes = new Set()
  }

  /** All that filters now, wherever it was set. */
  get current(): BrandFilterConfig {
    const { config, category, subcategory, sizes } = this
    // The name is wrapped in a list because a Set made from a bare string would hold its letters.
    // Undefined makes an empty set.
    return {
      ...config,
      selectedCategoryIds: new Set(category && [category]),
      selectedSubcategoryIds: new Set(subcategory && [subcategory]),
      selectedSizes: sizes,
    }
  }

  /** From the large sheet. Several categories at once change nothing. */
  apply(config: BrandFilterConfig) {
    const { selectedCategoryIds, selectedSubcategoryIds, selectedSizes } = config
    this.config = config
    // One name is taken over, and none clears the field. With two or more the field keeps what it
    // had.
    if (selectedCategoryIds.size < 2) [this.category] = selectedCategoryIds
    if (selectedSubcategoryIds.size < 2) [this.subcategory] = selectedSubcategoryIds
    this.sizes = selectedSizes
  }
}

/**
 * Gives a copy with the value removed if it was there, or else added. The set passed in stays as
 * it was, which observers and React need to see a change.
 */
export function toggled(set: ReadonlySet<string>, value: string): ReadonlySet<string> {
  const next = new Set(set)
  if (!next.delete(value)) next.add(value)
  return next
}
