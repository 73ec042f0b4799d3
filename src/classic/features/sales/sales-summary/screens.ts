import type { DraftProductItem } from '#data/sales/sale-entry/SaleDraft.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { SaleKind } from '#data/stock/products/goodsKind.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import type { ReadSource, SummarySource, TypedSource } from './makeSummary.ts'

export interface CheckedSale {
  /** Of a typed sale. */
  readonly rows: readonly DraftProductItem[]
  readonly notes: string
  /** He went back to typing, with what he had corrected. */
  readonly isLeft?: true
}

/** What the typed rows are a part of. */
export type TypedContext = Omit<TypedSource, 'typed'>

const salesSummaryScreen = defineScreen<{ source: SummarySource }, CheckedSale>(
  () => import(`./SalesSummaryScreen.tsx`),
)

/** Checks and books what was read from a register. "submitted": it is in the books. */
export const summariseReading = async (read: ReadSource): Promise<'submitted' | undefined> =>
  (await open(salesSummaryScreen, { source: { of: 'reading', ...read } })) && 'submitted'

/** Goes through a typed sale once more. Answers it as it was confirmed; undefined for back to typing. */
export const summariseTyped = (
  typed: readonly DraftProductItem[],
  about: TypedContext,
): Promise<CheckedSale | undefined> => open(salesSummaryScreen, { source: { of: 'typing', typed, ...about } })

/** What was sold already of one kind and range of sizes. */
export const showSubmittedSales = async (sold: {
  readonly kind: SaleKind
  readonly range: string
  readonly records: readonly DailySalesRecord[]
}): Promise<void> => {
  await open(salesSummaryScreen, { source: { of: 'books', ...sold } })
}
