/*
 * Shapes a product into the flat record that the editor of a brand's size works on. The conversion
 * goes one way and leaves the product as it is.
 */
import type { Product } from '../products/Product.ts'

/** One size of a brand, as its editor takes it. Amounts in rupees. */
export interface BrandVariantEditModel {
  readonly productId: string
  readonly brandId: string
  readonly brandName: string
  readonly categoryId: string
  readonly subcategoryId: string | undefined
  readonly size: string
  readonly alcoholContent: number
  readonly description: string
  readonly barcode: string
  readonly hsnCode: string
  readonly imageUrl: string | undefined
  readonly governmentDuty: number
  readonly buyingPrice: number
  readonly sellingPrice: number
  /**
   * Derived from the selling price, not read from the product: 200 gives about 220, unrounded.
   */
  readonly mrp: number
  readonly isActive: boolean
}

/**
 * Without a brand, the name is what stands before the first ' - ': 'Gold - 750 ml' gives 'Gold',
 * and a name without that separator is taken whole. An empty image URL becomes undefined.
 */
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
