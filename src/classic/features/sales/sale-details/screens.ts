import { defineSheet } from '#classic/kit/stack/defineSheet.ts'
import type { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { open } from '#kit/stack/open.tsx'

export interface SaleDetailsInput {
  readonly record: DailySalesRecord
  /** Whoever looks may approve the sale and send it back, as long as it waits. */
  readonly showActions: boolean
  /** Why its approval was refused elsewhere: its rows say so, and can be answered. */
  readonly jhagda?: JhagdaNatija | undefined
}

/** What was decided there, and stands in the books already: nobody may ask again. */
export type SaleDecision = 'approved' | 'rejected'

const saleDetails = defineSheet<SaleDetailsInput, SaleDecision>(() => import(`./SaleDetailsModal.tsx`), {
  heights: [0.5, 0.75, 0.95],
  start: 1,
  maxHeight: 0.95,
})

/** One sale with its photos, rows and money. Lists name only its first rows: the rest is loaded here. */
export const showSaleDetails = (
  record: DailySalesRecord,
  showActions = false,
  jhagda?: JhagdaNatija,
): Promise<SaleDecision | undefined> => open(saleDetails, { record, showActions, jhagda })
