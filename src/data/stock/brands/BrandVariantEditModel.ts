import type { TextsOf } from '#l10n/texts.ts'
import type { Product } from '../products/Product.ts'
import type { olderBrandTexts } from './texts/index.ts'

/** One size of a brand, as its editor takes it. Amounts in rupees. */
export interface BrandVariantEditModel {
  readonly productId: string
  readonly brandId: string
  readonly brandName: string
  readonly categoryId: string
  readonly subcategoryId: string | undefined
  readonly size: string
  /** undefined when nobody knows it, as its duty and what it costs: then it isn't sent. */
  readonly alcoholContent: number | undefined
  readonly description: string
  readonly barcode: string
  readonly hsnCode: string
  readonly imageUrl: string | undefined
  readonly governmentDuty: number | undefined
  readonly buyingPrice: number | undefined
  readonly sellingPrice: number
  readonly mrp: number
  readonly isActive: boolean
}

export const editModelOf = (product: Product): BrandVariantEditModel => ({
  productId: product.id,
  brandId: product.brandId,
  brandName: product.brand?.name ?? product.name.split(' - ')[0]!,
  categoryId: product.categoryId,
  subcategoryId: product.subcategoryId,
  size: product.size,
  alcoholContent: product.alcoholContent,
  description: product.description,
  barcode: product.barcode,
  hsnCode: '',
  imageUrl: product.imageUrl || undefined,
  governmentDuty: product.dutyFee,
  buyingPrice: product.costPrice,
  sellingPrice: product.sellingPrice,
  mrp: 1.1 * product.sellingPrice,
  isActive: product.isActive,
})

/** What keeps it from being saved. */
export function whyUnsaved(t: TextsOf<typeof olderBrandTexts>, model: BrandVariantEditModel): string[] {
  const { brandName, categoryId, size, buyingPrice, sellingPrice, mrp } = model
  const problems: readonly (readonly [isWrong: boolean, why: string])[] = [
    [!brandName, t.nameRequired],
    [!categoryId, t.categoryRequired],
    [!size, t.sizeRequired],
    [(buyingPrice ?? 0) < 0, t.costBelowZero],
    [sellingPrice < 0, t.priceBelowZero],
    [mrp < sellingPrice, t.mrpBelowPrice],
  ]
  return problems.flatMap(([isWrong, why]) => (isWrong ? why : []))
}

/** Another brand or size makes another name. Else it stays as the shop calls the bottle. */
function nameOf({ brandName, size }: BrandVariantEditModel, product: Product): string {
  const before = editModelOf(product)
  return brandName === before.brandName && size === before.size ? product.name : `${brandName} - ${size}`
}

/**
 * What changes about the product. The MRP has a call of its own, and nothing takes the HSN code. A server's list may leave
 * out what stands in the books: an empty text that nobody has emptied isn't sent, or a new price would delete it.
 */
export const updateOf = (model: BrandVariantEditModel, product: Product) => ({
  name: nameOf(model, product),
  category_id: model.categoryId,
  ...(model.subcategoryId !== undefined && { subcategory_id: model.subcategoryId }),
  brand_id: model.brandId,
  size: model.size,
  ...(model.alcoholContent !== undefined && { alcohol_content: model.alcoholContent }),
  ...((model.description || product.description) && { description: model.description }),
  ...((model.barcode || product.barcode) && { barcode: model.barcode }),
  // Where it isn't the barcode, somebody has given it: it must outlive a new price.
  ...(product.sku && product.sku !== product.barcode
    ? { sku: product.sku }
    : (model.barcode || product.barcode) && { sku: model.barcode }),
  ...(model.imageUrl !== undefined && { image_url: model.imageUrl }),
  is_active: model.isActive,
  ...(model.buyingPrice !== undefined && { cost_price: model.buyingPrice, total_cost: model.buyingPrice }),
  ...(model.governmentDuty !== undefined && { duty_fee: model.governmentDuty }),
  // One that nobody knows stays unknown.
  ...(model.sellingPrice > 0 && { selling_price: model.sellingPrice }),
})

/** Whether the product is as that change wants it. */
export const isUpdated = (product: Product, update: ReturnType<typeof updateOf>): boolean =>
  product.name === update.name &&
  product.categoryId === update.category_id &&
  product.size === update.size &&
  product.description === (update.description ?? product.description) &&
  product.barcode === (update.barcode ?? product.barcode) &&
  product.isActive === update.is_active &&
  product.costPrice === (update.cost_price ?? product.costPrice) &&
  product.dutyFee === (update.duty_fee ?? product.dutyFee) &&
  product.alcoholContent === (update.alcohol_content ?? product.alcoholContent) &&
  product.sellingPrice === (update.selling_price ?? product.sellingPrice)
