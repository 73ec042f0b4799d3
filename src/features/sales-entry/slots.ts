import type { DraftProductItem } from '#data/sales/SaleDraft.ts'

interface SalesEntrySlots {
  /** Stands between typing and sending: answers the rows that are confirmed, or undefined for back to typing. */
  salesSummary: ((rows: readonly DraftProductItem[]) => Promise<readonly DraftProductItem[] | undefined>) | undefined
  quickSale: ((shopId: string) => unknown) | undefined
}

/** What other work puts into the entry. While there is no summary, the typed rows count as confirmed. */
export const salesEntrySlots: SalesEntrySlots = { salesSummary: undefined, quickSale: undefined }
