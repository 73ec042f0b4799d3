/*
 * Turns the server's JSON about products, categories, brands and bottle sizes into read-only
 * values. The exported types of the first three are derived from their readers, so a changed
 * reader changes the type for whoever uses it. `productsPage` doesn't read products itself: it
 * takes those already read and adds the totals and the place in the list from the same answer.
 * Sizes go another way, from several possible shapes through one map that merges equal labels. No
 * state is kept between calls.
 */
import { asText } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, listOf, type Read } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { listUnder } from '#core/server/readInPieces.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'

/** One size of a brand, as the firm sells it. Amounts in rupees. */
export type Product = Readonly<ReturnType<typeof readProduct>>
export type Category = Readonly<ReturnType<typeof readCategory>>
export type Subcategory = Readonly<ReturnType<typeof readSubcategory>>
export type Brand = Readonly<ReturnType<typeof readBrand>>

/** Reads strictly: a bottle with half its data would be booked as another one. */
export function readProduct(json: JsonFields) {
  // Called for the check alone, as no time gets into the result. A product must have both times;
  // its category, subcategory and brand pass no such demand.
  checkTimes(json, 'needed')
  const text = (key: string) => json.text(key) ?? ''
  const real = (key: string) => json.number(key) ?? 0
  /** Older servers send the name alone. */
  const named = (part: 'category' | 'brand') => {
    const [id, name] = [text(`${part}_id`), text(`${part}_name`)]
    // Both parts are needed: an id without a name gives undefined, and the product then has only
    // what a nested object tells.
    return id && name ? { id, name, description: '', isActive: true } : undefined
  }
  const category = named('category')
  const brand = named('brand')
  // Only a real number counts: 2.7 becomes 2, while the text "2" leaves the priority undefined.
  const priority = json.value('purchase_priority')
  return {
    id: text('id'),
    name: text('name'),
    /** "" when it is no other than the name. */
    displayName: text('display_name'),
    /** Which letters of the display name stand out. */
    boldStart: json.anyWhole('display_name_bold_start'),
    boldLength: json.anyWhole('display_name_bold_length'),
    categoryId: text('category_id'),
    category:
      json.object('category', readCategory) ?? (category && { ...category, sortOrder: 0, productCount: undefined }),
    subcategoryId: json.text('subcategory_id'),
    subcategory: json.object('subcategory', readSubcategory),
    brandId: text('brand_id'),
    brand: json.object('brand', readBrand) ?? (brand && { ...brand, category: undefined }),
    templateId: json.text('template_id'),
    /** As somebody has typed it. */
    size: text('size'),
    /** undefined when nobody knows it, as its cost and duty. */
    alcoholContent: json.number('alcohol_content'),
    description: text('description'),
    barcode: text('barcode'),
    sku: text('sku'),
    imageUrl: text('image_url'),
    nameVerified: json.value('name_verified') !== false,
    isActive: json.flag('is_active') ?? true,
    costPrice: json.number('cost_price'),
    dutyFee: json.number('duty_fee'),
    totalCost: real('total_cost'),
    sellingPrice: real('selling_price'),
    /** 0 when nobody knows it. */
    mrp: real('mrp'),
    /** As the server told it with the list; below zero when more was sold than anybody knew of. */
    currentStock: json.integer('current_stock', 'stock_quantity'),
    lastMrpChangeAt: json.anyDateTime('last_mrp_change_at'),
    lastMrpChangeByName: json.anyText('last_mrp_change_by_name'),
    lastMrpChangePrevious: json.number('last_mrp_change_previous') || undefined,
    /** The brand of the catalogue that it is. */
    saasBrandId: typeof json.value('saas_brand_id') === 'string' ? text('saas_brand_id') || undefined : undefined,
    purchasePriority: typeof priority === 'number' ? Math.trunc(priority) : undefined,
    frontImageUrl: json.anyText('front_image_url') ?? '',
    backImageUrl: json.anyText('back_image_url') ?? '',
    /** As the label's photo shows it. */
    backImageMrp: json.anyNumber('back_image_mrp') ?? 0,
    verifiedViaImageFront: json.isTrue('verified_via_image_front'),
    verifiedViaImageBack: json.isTrue('verified_via_image_back'),
  }
}

function checkTimes(json: JsonFields, times?: 'needed') {
  for (const key of ['created_at', 'updated_at']) times ? json.required('dateTime', key) : json.dateTime(key)
}

const readCategory = (json: JsonFields) => {
  checkTimes(json)
  return {
    ...readNamed(json),
    sortOrder: json.integer('sort_order') ?? 0,
    productCount: json.integer('product_count', 'PRODUCT_COUNT'),
  }
}

const readSubcategory = (json: JsonFields) => {
  checkTimes(json)
  return {
    ...readNamed(json),
    categoryId: json.text('category_id') ?? '',
    priceRange: json.text('price_range') ?? '',
    sortOrder: json.integer('sort_order') ?? 0,
  }
}

const readBrand = (json: JsonFields) => {
  checkTimes(json)
  return { ...readNamed(json), category: json.text('category') }
}

/**
 * What categories, subcategories and brands have in common; one without `is_active` counts as
 * active.
 */
const readNamed = (json: JsonFields) => ({
  id: json.text('id') ?? '',
  name: json.text('name') ?? '',
  description: json.text('description') ?? '',
  isActive: json.flag('is_active') ?? true,
})

const readListUnder =
  <T>(key: string, read: Read<T>) =>
  (json: unknown): T[] => {
    // An answer without a list under the key gives an empty list, so the caller can't tell it from
    // a firm that has none.
    const list = listUnder(key, json)
    return Array.isArray(list) ? listOf(read)(list) : []
  }

export const readCategoryList = readListUnder('categories', readCategory)
export const readBrandList = readListUnder('brands', readBrand)

export interface ProductsResponse {
  readonly products: readonly Product[]
  /** All that match, on every page. */
  readonly total: number
  /** From 1. */
  readonly page: number
  /**
   * The server's own limit where it names one, else the limit asked for; it may differ from the
   * number of products here.
   */
  readonly limit: number
  /** The bottles of all that match. */
  readonly totalStock: number
}

/** `json` is the answer in which these products stood. */
export function productsPage(
  asked: { readonly page: number; readonly limit: number },
  json: unknown,
  products: readonly Product[],
): ProductsResponse {
  // A bare list tells nothing of other pages: the total is just its own length, and the bottles
  // count as 0.
  if (Array.isArray(json)) return { ...asked, products, total: products.length, totalStock: 0 }
  // Neither a list nor an object: the products handed in are dropped too, and the page is an empty
  // first one.
  if (!isJsonObject(json)) return { products: [], total: 0, page: 1, limit: 30, totalStock: 0 }
  // Missing or null `products` passes as an empty list; anything else that is no list throws.
  if (!Array.isArray(json.products ?? [])) throw new WrongJson('products', 'a list', json.products)
  const fields = new JsonFields(json)
  const limit = fields.integer('limit') ?? asked.limit
  // The page follows from the offset: offset 60 with limit 30 gives 60 / 30 + 1 = page 3. With
  // limit 0 there is nothing to divide by, so the page asked for stands.
  const offset = fields.integer('offset') ?? (asked.page - 1) * asked.limit
  const stock = json.total_stock
  return {
    products,
    total: fields.integer('total') ?? products.length,
    page: limit > 0 ? Math.trunc(offset / limit) + 1 : asked.page,
    limit,
    totalStock: typeof stock === 'number' ? Math.trunc(stock) : 0,
  }
}

export interface SizeWithCount {
  readonly size: string
  readonly productCount: number
  readonly totalStock: number
}

/** The sizes of bottles, each once however it was typed, the smallest first. */
export function readSizesWithCounts(json: unknown): SizeWithCount[] {
  // The first of these that is a list wins, even an empty one; when none is, the result is empty.
  const lists = isJsonObject(json) ? [json.sizes, json.data, json.items] : [json]
  const entries: readonly unknown[] = lists.find(Array.isArray) ?? []
  // The first entry decides for all. If it is an object, entries that aren't are left out;
  // otherwise each entry is taken as a mere label with counts of 0.
  const read = isJsonObject(entries[0])
    ? entries.filter(isJsonObject).map((entry) => readSize(new JsonFields(entry)))
    : entries.map((label) => ({ size: (asText(label) ?? '').toUpperCase(), productCount: 0, totalStock: 0 }))
  const sizes = new Map<string, SizeWithCount>()
  for (const { size: label, productCount, totalStock } of read) {
    // Makes differently typed labels the same key: "650 ml" with 3 products and "650ML" with 2 end
    // as one "650ML" with 5. Labels with a bracket, "Below" or "Bulk" keep their case and spaces,
    // so they merge only when spelled alike.
    const size = /\(|Below|Bulk/.test(label) ? label : label.toUpperCase().replace(/\s/g, '')
    const same = sizes.get(size)
    sizes.set(size, {
      size,
      productCount: productCount + (same?.productCount ?? 0),
      totalStock: totalStock + (same?.totalStock ?? 0),
    })
  }
  // Sizes of equal volume stay in the order in which they first came, because the map keeps that
  // order and the sort is stable.
  return [...sizes.values()].sort((a, b) => sizeMl(a.size) - sizeMl(b.size))
}

/**
 * Takes the keys in either case. An entry without a size isn't dropped but gets the label "", and
 * all such entries are later added up as one.
 */
const readSize = (json: JsonFields): SizeWithCount => {
  const label = (json.anyText('SIZE', 'size') ?? '').trim()
  return {
    size: /\(|Below|Bulk|Large/.test(label) ? label : label.toUpperCase(),
    productCount: json.anyWhole('PRODUCT_COUNT', 'product_count', 'count') ?? 0,
    totalStock: json.anyWhole('TOTAL_STOCK', 'total_stock', 'stock_total') ?? 0,
  }
}
