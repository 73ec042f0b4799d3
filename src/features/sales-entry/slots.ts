import type { Product } from '#data/products/Product.ts'
import type { ProductProvider } from '#data/products/ProductProvider.ts'
import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import type { DraftProductItem } from '#data/sales/SaleDraft.ts'
import type { SaleKind } from '#data/sales/saleSizes.ts'
import { quickSaleOCRScreen } from '#features/quick-sale/screens.ts'
import { showSubmittedSales, summariseTyped } from '#features/sales-summary/screens.ts'
import { open } from '#kit/stack/open.tsx'

interface SubmittedSales {
  readonly kind: SaleKind
  /** "750ml (Full)" */
  readonly range: string
  readonly records: readonly DailySalesRecord[]
}

/** What the typed rows are a part of. */
export interface EntryView {
  readonly goods: ProductProvider
  /** In view and on the shelf, but not among the rows. */
  readonly unsold: readonly Product[]
  /** How many bottles may be sold: in an approved sheet also those that it had sold. */
  readonly stockOf: (productId: string) => number
  /** "English" is all but beer; undefined for everything. */
  readonly category: string | undefined
  /** "750ml (Full)" */
  readonly range: string | undefined
  /** What the sheet says besides. */
  readonly notes: string
}

type Rows = readonly DraftProductItem[]

interface CheckedSale {
  readonly rows: Rows
  readonly notes: string
}

interface SalesEntrySlots {
  /**
   * Stands between typing and sending: answers the rows that are confirmed, or undefined for back to typing. They are
   * sold as they stand, with their prices.
   */
  salesSummary: ((rows: Rows, view: EntryView) => Promise<CheckedSale | undefined>) | undefined
  /** What was sold already of one kind and size. */
  submittedSales: ((sold: SubmittedSales) => unknown) | undefined
  quickSale: ((shopId: string) => unknown) | undefined
}

/** What other work puts into the entry. */
export const salesEntrySlots: SalesEntrySlots = {
  salesSummary: summariseTyped,
  submittedSales: showSubmittedSales,
  quickSale: (shopId) => open(quickSaleOCRScreen, { shopId }),
}
