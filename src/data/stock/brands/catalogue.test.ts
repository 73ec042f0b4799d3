/*
 * Checks how the catalogue is read, grouped, priced and filtered, without any backend. Five brands
 * in raw server form go through readSaasBrands once, and most tests share the result, so changing
 * one brand shifts expected values in several of them. The brands cover the edge cases: partly
 * added, wholly added, without category, without size and without any variants.
 */
import { expect, test } from 'vitest'
import { bandsOf, brandRows, categoryCards, categoryEmoji, isAdded } from './catalogue.ts'
import { activeFilters, findBrands, NO_FILTERS } from './catalogueFilter.ts'
import { readSaasBrands, type SaasBrand } from './SaasBrand.ts'

/**
 * The category is left out unless given, so that a brand's fallbacks come into play.
 */
const size = (size: string, price: number, isIn = false, category?: string) => ({
  id: `${size} ${price}`,
  size,
  selling_price: price,
  mrp: price,
  is_onboarded: isIn,
  ...(category && { category: { id: 'c', name: category } }),
})

const brands = readSaasBrands([
  { id: '1', name: 'Old Fort', variants: [size('750ml', 620, true, 'Whisky'), size('1.5L', 1300)] },
  { id: '2', name: 'amber', display_name: 'Kesar', variants: [size('180ml', 150, true, 'Whisky')] },
  { id: '3', name: 'Bluekite', variants: [size('650ml', 180, false, 'Craft BEER')] },
  { id: '4', name: 'Nobody’s', category_name: '', variants: [size('750ml', 400), size('', 1)] },
  { id: '5', name: 'Empty', category_name: 'Whisky' },
])
const namesOf = (found: readonly SaasBrand[]) => found.map(({ name }) => name)

test('reads a list in each form in which servers send it', () => {
  const [brand] = readSaasBrands({
    brands: [
      { display_name_bold_start: '3', display_name_bold_length: 'x', brand_variants: [size('1L', 5)], variants: [] },
    ],
  })
  // The filled brand_variants wins over the empty variants. "3" is read as a number, while "x"
  // becomes undefined instead of failing the whole list.
  expect([brand?.variants.length, brand?.boldStart, brand?.boldLength]).toEqual([1, 3, undefined])
  expect(readSaasBrands({ data: [{}] })).toHaveLength(1)
  expect(readSaasBrands({ data: {} })).toEqual([])
  // Half a catalogue would offer again what the shop has.
  expect(() => readSaasBrands([{ brand_variants: [{ is_onboarded: 'yes' }] }])).toThrow()
})

test('a brand is added once all of its sizes are, and has one category on every page', () => {
  // Old Fort still lacks its 1.5L, and Empty has no sizes at all, which doesn't count as added.
  expect(namesOf(brands.filter(isAdded))).toEqual(['amber'])
  // Whisky holds Old Fort, amber and Empty. The two categories with one brand each keep the order
  // in which they first appear.
  expect(categoryCards(brands)).toEqual([
    { name: 'Whisky', total: 3, added: 1 },
    { name: 'Craft BEER', total: 1, added: 0 },
    { name: 'Other', total: 1, added: 0 },
  ])
  const rows = (category: string, range = '', search = '') =>
    brandRows(brands, { category, range, search }).map(({ variant }) => variant.mrp)
  expect(rows('Other')).toEqual([1, 400])
  // The 1300 is Old Fort's 1.5L, which names no category itself: the brand's first size decides
  // for all of them.
  expect(rows('Whisky')).toEqual([150, 620, 1300])
  expect(rows('Whisky', '750ml (Full)')).toEqual([620])
  expect(rows('Whisky', '650ml')).toEqual([])
  // Found by the display name, whatever the case of its letters.
  expect(rows('Whisky', '', 'KESAR')).toEqual([150])
})

test('counts each size in its band', () => {
  const told = (category: string) =>
    bandsOf(brands, category).flatMap(({ range, total, added, sizes, isWhole }) =>
      total ? [[range.label, added, total, sizes.join(), isWhole]] : [],
    )
  expect(told('Whisky')).toEqual([
    ['180ml (Quarter)', 1, 1, '180ML', true],
    ['750ml (Full)', 1, 1, '750ML', true],
    ['1L+ (Large)', 0, 1, '1.5L', false],
  ])
  expect(told('Craft BEER')).toEqual([['650ml', 0, 1, '650ML', false]])
  // The one without a size is counted nowhere.
  expect(told('Other')).toEqual([['750ml (Full)', 0, 1, '750ML', false]])
  expect(['Craft BEER', 'Gin', 'Toddy', undefined].map(categoryEmoji)).toEqual(['🍺', '🍸', '🍾', '🍾'])
})

test('finds, filters and orders brands', () => {
  const all = { query: '', hideAdded: false, category: undefined, subcategory: undefined, sizes: new Set<string>() }
  const find = (filter: Partial<typeof all>, config: Partial<typeof NO_FILTERS> = {}) =>
    namesOf(findBrands(brands, { ...all, ...filter, config: { ...NO_FILTERS, ...config } })).join()
  expect(find({})).toBe('Bluekite,Empty,Nobody’s,Old Fort,amber')
  expect(find({ query: 'kesar' })).toBe('amber')
  // No brand is called so; Bluekite is found through its category.
  expect(find({ query: 'beer' })).toBe('Bluekite')
  expect(find({ hideAdded: true })).toBe('Bluekite,Empty,Nobody’s,Old Fort')
  expect(find({}, { showOnboarded: false })).toBe(find({ hideAdded: true }))
  expect(find({ sizes: new Set(['1.5L']) })).toBe('Old Fort')
  // One size within the limits is enough: 620 fits, though 1300 doesn't.
  expect(find({}, { minPrice: 600, maxPrice: 1000 })).toBe('Old Fort')
  // Empty has no price and comes first. Nobody’s stands behind Bluekite's 180, so its 400 counts
  // and not the 1 of the variant without a size.
  expect(find({}, { sortBy: 'price_asc' })).toBe('Empty,amber,Bluekite,Nobody’s,Old Fort')
  // Several of them don't filter by themselves.
  expect(find({}, { selectedCategoryIds: new Set(['Wine', 'Rum']) })).toBe(find({}))
  // Hiding what is already added isn't counted among the active filters.
  expect(activeFilters({ ...NO_FILTERS, showOnboarded: false })).toBe(0)
  expect(activeFilters({ ...NO_FILTERS, minPrice: 0, maxPrice: 10000, sortBy: 'price_desc' })).toBe(2)
})
