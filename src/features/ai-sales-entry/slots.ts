import type { SmartSaleResult } from '#data/smart-sale/SmartSaleResult.ts'
import { summariseReading } from '#features/sales-summary/screens.ts'
import type { ReadSale } from './ReadSale.ts'

/** What other work puts here. */
interface AiEntrySlots {
  /** Where the rows are checked and booked: "submitted" once they are. */
  salesSummary?: (read: ReadRows) => Promise<'submitted' | undefined>
}

interface ReadRows extends ReadSale {
  readonly result: SmartSaleResult
  /**
   * The same whenever this reading is handed over. An app that dies between the booking and its answer hands it over once
   * more, and it must not be booked again.
   */
  readonly jobId: string
}

export const slots: AiEntrySlots = { salesSummary: summariseReading }
