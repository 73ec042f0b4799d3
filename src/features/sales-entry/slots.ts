import type { DailySalesRecord } from '#data/sales/DailySalesRecord.ts'
import type { DraftProductItem } from '#data/sales/SaleDraft.ts'
import type { SaleKind } from '#data/sales/saleSizes.ts'

interface SubmittedSales {
  readonly kind: SaleKind
  /** "750ml (Full)" */
  readonly range: string
  readonly records: readonly DailySalesRecord[]
}

interface SalesEntrySlots {
  /** Stands between typing and sending: answers the rows that are confirmed, or undefined for back to typing. */
  salesSummary: ((rows: readonly DraftProductItem[]) => Promise<readonly DraftProductItem[] | undefined>) | undefined
  /** What was sold already of one kind and size. */
  submittedSales: ((sold: SubmittedSales) => unknown) | undefined
  quickSale: ((shopId: string) => unknown) | undefined
}

/** What other work puts into the entry. While there is no summary, the typed rows count as confirmed. */
export const salesEntrySlots: SalesEntrySlots = {
  salesSummary: undefined,
  submittedSales: undefined,
  quickSale: undefined,
}
