import type { SmartSaleResult } from '#data/smart-sale/SmartSaleResult.ts'
import type { ReadSale } from './ReadSale.ts'

/** What other work puts here. While it is missing, what was read waits with its job. */
interface AiEntrySlots {
  /** Where the rows are checked and booked: "submitted" once they are. */
  salesSummary?: (read: ReadSale & { readonly result: SmartSaleResult }) => Promise<'submitted' | undefined>
}

export const slots: AiEntrySlots = {}
