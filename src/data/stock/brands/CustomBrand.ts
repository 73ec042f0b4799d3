/*
 * Saves a brand of a shop's own with its sizes, and says which sizes a category offers. The
 * booking posts the brand together with its request id. Whether it arrived is read from the
 * product list: a product counts as proof when name, category, size, price and cost fit one
 * variant. Prices are compared in paise, sizes in millilitres, so different spellings of the same
 * value still match.
 */
import type { App } from '#core/App.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import type { Product } from '../products/Product.ts'
import { ProductService } from '../products/ProductService.ts'
import { isSameText } from './BrandAliasService.ts'
import { editModelOf } from './BrandVariantEditModel.ts'

/** A brand that the catalogue lacks. Amounts in rupees. */
export interface CustomBrand {
  readonly name: string
  readonly description: string
  readonly categoryId: string
  readonly subcategoryId: string | undefined
  /** In Base64. */
  readonly image: string | undefined
  /**
   * With none, no product could be recognised as this brand's.
   */
  readonly variants: readonly CustomVariant[]
}

interface CustomVariant {
  readonly size: string
  /**
   * Sent, but not compared when the list is searched for proof.
   */
  readonly duty: number
  readonly cost: number
  readonly price: number
}

/** More than any name has. */
const ALL = 500

/** Which sizes are offered for a category. */
export function customSizes(category: string): readonly string[] {
  const name = category.toLowerCase()
  if (isBeer(category)) return ['330ML', '500ML', '650ML', '750ML']
  // Part of the name is enough: "Red Wine" gets these four, unless isBeer has claimed it first.
  if (name.includes('wine')) return ['187ML', '375ML', '750ML', '1500ML']
  return ['90ML', '180ML', '375ML', '750ML', '1000ML', '1500ML']
}

/** Sent twice it would be two: products that read as it does, and weren't there before, are the proof. */
export const customBrandBooking = (app: App): Booking<CustomBrand> => ({
  ...knownByList(async (brand) => {
    const { data } = await app.get(ProductService).getProducts({ search: brand.name, limit: ALL })
    // Without data this is undefined rather than an empty list, so a failed question doesn't pass
    // for "no such product".
    return data?.products.filter((one) => reads(one, brand))
  }),
  send: (brand, id) =>
    app.get(ApiClient).post('/api/inventory/brands/custom', { body: withRequestId(bodyOf(brand), id) }),
  onSaved: () => app.get(StockTaazgi).raise(),
})

/** What a server doesn't list of it can't differ. */
const reads = (product: Product, { name, categoryId, variants }: CustomBrand): boolean =>
  isSameText(editModelOf(product).brandName, name) &&
  (product.categoryId || categoryId) === categoryId &&
  variants.some(
    ({ size, cost, price }) =>
      sizeMl(size) === sizeMl(product.size) &&
      toPaise(price) === toPaise(product.sellingPrice) &&
      toPaise(cost) === toPaise(product.costPrice ?? cost),
  )

/**
 * The one price serves twice: 120 goes out as selling_price 120 and mrp 120. An empty subcategory
 * or image is left out altogether.
 */
const bodyOf = ({ name, description, categoryId, subcategoryId, image, variants }: CustomBrand) => ({
  brand_name: name,
  description,
  category_id: categoryId,
  ...(subcategoryId && { subcategory_id: subcategoryId }),
  ...(image && { image_base64: image }),
  variants: variants.map(({ size, duty, cost, price }) => ({
    size,
    duty_fee: duty,
    cost_price: cost,
    selling_price: price,
    mrp: price,
    barcode: '',
  })),
})
