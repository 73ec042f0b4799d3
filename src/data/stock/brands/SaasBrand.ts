import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'

/** A brand of the catalogue, from which a shop takes what it sells. */
export type SaasBrand = Readonly<ReturnType<typeof readSaasBrand>>
export type SaasBrandVariant = Readonly<ReturnType<typeof readVariant>>
export type OnboardingResult = Readonly<ReturnType<typeof readOnboardingResult>>

const readSaasBrand = (json: JsonFields) => ({
  id: json.text('id') ?? '',
  name: json.text('name') ?? '',
  displayName: json.text('display_name') ?? '',
  /** Which letters of the display name stand out. */
  boldStart: json.anyWhole('display_name_bold_start'),
  boldLength: json.anyWhole('display_name_bold_length'),
  picture: json.text('picture') ?? '',
  variants: json.list(json.value('brand_variants') === undefined ? 'variants' : 'brand_variants', readVariant),
  categoryName: json.text('category_name'),
  subcategoryName: json.text('subcategory_name'),
})

/** One size of it. Amounts in rupees. */
const readVariant = (json: JsonFields) => ({
  id: json.text('id') ?? '',
  size: json.text('size') ?? '',
  picture: json.text('picture') ?? '',
  sellingPrice: json.number('selling_price') ?? 0,
  mrp: json.number('mrp') ?? 0,
  /** The shop has it; of the whole firm, one of its shops. */
  isOnboarded: json.flag('is_onboarded') ?? false,
  currentStock: json.integer('current_stock') ?? 0,
  categoryName: json.object('category', readName, 'skip'),
  subcategoryName: json.object('subcategory', readName, 'skip'),
})

const readName = (json: JsonFields) => json.text('name')

/** Older servers send the list alone. */
export function readSaasBrands(json: unknown): SaasBrand[] {
  const list = isJsonObject(json) ? [json.data, json.brands].find(Array.isArray) : json
  return Array.isArray(list) ? listOf(readSaasBrand)(list) : []
}

export const readOnboardingResult = (json: JsonFields) => ({
  onboardedBrands: json.integer('onboarded_brands') ?? 0,
  /** Of these, a shop can sell each one now. */
  onboardedProducts: json.integer('onboarded_products') ?? 0,
  errors: json.texts('errors'),
})
