import type { Product } from '#classic/data/stock/products/Product.ts'
import { productDisplayName } from '#classic/data/stock/products/productDisplayName.ts'
import {
  type DupInfo,
  effectiveStock,
  type ProductWithStock,
  shownPrice,
} from '#classic/data/stock/products/shownProducts.ts'
import { formatRupees } from '#core/money/rupees.ts'

export interface CardProps {
  row: ProductWithStock
  isSelected: boolean
  /** Only where several rows are this bottle. */
  dup: DupInfo | undefined
  /** Missing where nothing is ticked: then a tap opens the product. */
  onTick: (() => unknown) | undefined
  onOptions: () => unknown
}

export const wholeRupees = (price: number): string =>
  price > 0 ? formatRupees(price, { paise: 'rounded', grouped: false, sign: '₹ ' }) : '₹ --'

export const tagOf = ({ category, size }: Product): string =>
  `${category ? category.name.toUpperCase() : 'CUSTOM'} · ${size || '-'}`

/** Of all rows that are this bottle. */
export const displayedStock = ({ row, dup }: Pick<CardProps, 'row' | 'dup'>): number =>
  dup?.totalStock ?? effectiveStock(row)

/** What is read aloud of a product. */
export function spokenOf({ row, dup }: Pick<CardProps, 'row' | 'dup'>): string {
  const { product } = row
  const size = product.size || '-'
  const stock = `${displayedStock({ row, dup })} in stock, price ${wholeRupees(shownPrice(product))}`
  const rows = dup && `${dup.count} duplicate rows`
  const name = !product.nameVerified && 'name unverified'
  return [productDisplayName(product), size, stock, rows, name].filter(Boolean).join(', ')
}

const DAY_MS = 86_400_000

/** Who has changed the price within the last month. */
export function priceChangeNote(product: Product, now: Date): string | undefined {
  const { lastMrpChangeAt: at, lastMrpChangeByName = '', lastMrpChangePrevious: before = 0 } = product
  const by = lastMrpChangeByName.trim()
  if (!at || !by) return undefined
  const days = Math.trunc((now.getTime() - at.getTime()) / DAY_MS)
  if (days >= 31) return undefined
  const when = days === 0 ? 'today' : days === 1 ? 'yesterday' : `${days}d ago`
  const price = shownPrice(product)
  const change =
    before > 0 && Math.abs(before - price) >= 0.5 ? ` · ₹${Math.round(before)} → ₹${Math.round(price)}` : ''
  return `Price changed by ${by} ${when}${change}`
}

/** What the figure above doesn't say of this very row. */
export function stockNote({ row, dup }: Pick<CardProps, 'row' | 'dup'>): string | undefined {
  const own = effectiveStock(row)
  if (dup && dup.totalStock !== own) return `This row: ${own} · group total above`
  return own < 0 ? `${own} closing stock` : undefined
}
