import { crores, formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import { compareText } from '#core/text/compareText.ts'
import { sizeInName, sizeKey, sizeLabel, sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeerOnReceipt } from '#data/stock/stock/isBeer.ts'

/** One line of a sale, as the table shows it. Amounts are in rupees. */
export interface ReceiptItem {
  readonly productId?: string | undefined
  /** As somebody has entered it, often with the size in it. */
  readonly productName?: string | undefined
  readonly brandName?: string | undefined
  readonly categoryName?: string | undefined
  readonly size?: string | undefined
  readonly quantity: number
  readonly unitPrice: number
  readonly totalPrice: number
  readonly openingStock: number | undefined
  readonly closingStock: number | undefined
}

/** What the table needs of a sale. */
export interface ReceiptSale {
  readonly subTotal: number
  readonly totalAmount: number
  readonly items: readonly ReceiptItem[]
}

/** The item's own size, else the one in its name or its category. */
export const sizeLabelOf = ({ size, productName = '', categoryName = '' }: ReceiptItem): string =>
  sizeLabel(size || sizeInName(productName) || sizeInName(categoryName))

const mlOf = (item: ReceiptItem) => sizeMl(sizeLabelOf(item))
const nameOf = ({ brandName, productName }: ReceiptItem) => (brandName ?? productName ?? '').toLowerCase()

/** The cheapest first, then by name, then the larger bottle. */
const bySizeAndPrice = (a: ReceiptItem, b: ReceiptItem): number =>
  a.unitPrice - b.unitPrice || compareText(nameOf(a), nameOf(b)) || mlOf(b) - mlOf(a)

export interface SizeGroup {
  /** Empty when nobody knows it. */
  readonly size: string
  readonly items: readonly ReceiptItem[]
}

/** Beer in one list; everything else by the size of its bottles, the largest first. */
export function sectionsOf(items: readonly ReceiptItem[]) {
  const { beer = [], spirits: others = [] } = Object.groupBy(items.toSorted(bySizeAndPrice), (item) =>
    isBeerOnReceipt(item) ? 'beer' : 'spirits',
  )
  const sizes = Map.groupBy(others, (item) => sizeKey(sizeLabelOf(item)))
  const spirits: SizeGroup[] = [...sizes.values()]
    .map((items) => ({ size: sizeLabelOf(items[0]!), items }))
    .sort((a, b) => sizeMl(b.size) - sizeMl(a.size))
  return { beer, spirits }
}

const TOTALS = [crores(1), lakhs(1), thousands(1, 10_000)]
const PRICES = [thousands(0, 100_000), thousands(1, 10_000)]

/** "₹12.3K": so short that a row never wraps its figures. */
export const formatTotalCompact = (rupees: number): string => `₹${formatCompact(rupees, TOTALS)}`
export const formatPriceCompact = (rupees: number): string => `₹${formatCompact(rupees, PRICES)}`
