import type { App } from '#core/App.ts'
import type { ComparedSave } from '#core/pending/ComparedSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { ProductService } from '../products/ProductService.ts'
import { isSameText } from './BrandAliasService.ts'
import { editModelOf } from './BrandVariantEditModel.ts'

/** A brand that the catalogue lacks. Amounts in rupees. */
interface CustomBrand {
  readonly name: string
  readonly description: string
  readonly categoryId: string
  readonly subcategoryId: string | undefined
  /** In Base64. */
  readonly image: string | undefined
  readonly variants: readonly CustomVariant[]
}

interface CustomVariant {
  readonly size: string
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
  if (name.includes('wine')) return ['187ML', '375ML', '750ML', '1500ML']
  return ['90ML', '180ML', '375ML', '750ML', '1000ML', '1500ML']
}

/** Sent twice it would be two: products with its name and sizes that weren't there before are the proof. */
export function createCustomBrand(app: App, saving: ComparedSave<readonly string[]>, brand: CustomBrand) {
  const sizes = brand.variants.map(({ size }) => sizeMl(size))
  const write = saving.save({
    see: async () => {
      const { data } = await app.get(ProductService).getProducts({ search: brand.name, limit: ALL })
      return data?.products
        .filter((one) => isSameText(editModelOf(one).brandName, brand.name) && sizes.includes(sizeMl(one.size)))
        .map(({ id }) => id)
    },
    send: (id) => app.get(ApiClient).post('/api/inventory/brands/custom', { body: withRequestId(bodyOf(brand), id) }),
    isDone: (now, before) => now.some((id) => !before.includes(id)),
  })
  return app.get(StockTaazgi).after(write)
}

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
