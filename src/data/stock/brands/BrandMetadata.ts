/*
 * Reads the categories and subcategories by which brands are sorted, and narrows the subcategories
 * to those that fit a chosen category.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'

export type BrandCategory = Readonly<ReturnType<typeof readBrandCategory>>
export type BrandSubcategory = Readonly<ReturnType<typeof readBrandSubcategory>>

/**
 * Without `is_active` an entry counts as active, so it isn't hidden.
 */
export const readBrandCategory = (json: JsonFields) => ({
  id: json.text('id') ?? '',
  name: json.text('name') ?? '',
  isActive: json.flag('is_active') ?? true,
})

export const readBrandSubcategory = (json: JsonFields) => ({
  ...readBrandCategory(json),
  /** "" or nothing but zeros: of every category. */
  categoryId: json.text('category_id') ?? '',
})

/** By what an own brand is entered. */
export const readBrandMetadata = (json: JsonFields) => ({
  categories: json.list('categories', readBrandCategory),
  subcategories: json.list('subcategories', readBrandSubcategory),
})

const ALL_CATEGORIES = ['', '00000000-0000-0000-0000-000000000000']

/**
 * For "c1" it keeps active entries of "c1" and those of every category; entries of "c2" and
 * inactive ones drop out.
 */
export const subcategoriesFor = (all: readonly BrandSubcategory[], category: string): BrandSubcategory[] =>
  all.filter(({ isActive, categoryId }) => isActive && (categoryId === category || ALL_CATEGORIES.includes(categoryId)))
