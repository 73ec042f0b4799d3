/*
 * Checks that a round through the large sheet neither loses what the small one has set nor keeps
 * what was taken away.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { BrandOnboardingProvider } from '#data/stock/brands/BrandOnboardingProvider.ts'
import { CatalogueFilters } from './CatalogueFilters.ts'

test('the large sheet begins with what filters now, and takes a filter away, too', () => {
  const filters = new CatalogueFilters(new BrandOnboardingProvider(testApp().app))
  filters.apply({ ...filters.current, selectedCategoryIds: new Set(['Beer']) })
  filters.toggleCategory('Rum')
  filters.toggleSize('180ml')
  filters.apply({ ...filters.current, sortBy: 'price_asc' })
  expect([filters.category, [...filters.sizes], filters.config.sortBy]).toEqual(['Rum', ['180ml'], 'price_asc'])
  // Two categories don't fit into the single field, so 'Rum' stays.
  filters.apply({ ...filters.current, selectedCategoryIds: new Set(['Rum', 'Gin']) })
  expect(filters.category).toBe('Rum')
  // An empty set gives no first element, which clears the category.
  filters.apply({ ...filters.current, selectedCategoryIds: new Set() })
  expect(filters.category).toBeUndefined()
})
