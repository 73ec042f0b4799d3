import { formatRupees } from '#core/money/rupees.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { shownPrice } from '#data/stock/products/prices.ts'
import { productDisplayName } from '#data/stock/products/productDisplayName.ts'
import { type DupInfo, effectiveStock, type ProductWithStock } from '#data/stock/products/shownProducts.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { goodsKindName } from '#l10n/goods/goodsKindName.ts'
import type { goodsKindTexts } from '#l10n/goods/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { inventoryTexts } from '../texts/index.ts'

export interface CardProps {
  row: ProductWithStock
  isSelected: boolean
  /** Only where several rows are this bottle. */
  dup: DupInfo | undefined
  /** Missing where nothing is ticked: then a tap opens the product. */
  onTick: (() => unknown) | undefined
  onOptions: () => unknown
}

type Words = TextsOf<typeof inventoryTexts>

export const priceText = (price: number): string =>
  price > 0 ? formatRupees(price, { paise: 'rounded', sign: '₹ ' }) : '₹ --'

export const kindAndSize = (t: Words, kinds: TextsOf<typeof goodsKindTexts>, { category, size }: Product): string =>
  `${category ? goodsKindName(kinds, category.name).toUpperCase() : t.custom} · ${sizeLabel(size) || '-'}`

/** Of all rows that are this bottle. */
export const displayedStock = ({ row, dup }: Pick<CardProps, 'row' | 'dup'>): number =>
  dup?.totalStock ?? effectiveStock(row)

/** What is read aloud of a product. */
export function spokenOf(t: Words, { row, dup }: Pick<CardProps, 'row' | 'dup'>): string {
  const { product } = row
  const size = sizeLabel(product.size) || '-'
  const stock = t.spokenStock(displayedStock({ row, dup }), priceText(shownPrice(product)))
  const rows = dup && t.duplicateRows(dup.count)
  const name = !product.nameVerified && t.nameUnverified
  return [productDisplayName(product), size, stock, rows, name].filter(Boolean).join(', ')
}

/** What the figure above doesn't say of this very row. */
export function stockNote(t: Words, { row, dup }: Pick<CardProps, 'row' | 'dup'>): string | undefined {
  const own = effectiveStock(row)
  if (dup && dup.totalStock !== own) return t.rowAlone(own)
  return own < 0 ? t.closingStock(own) : undefined
}
