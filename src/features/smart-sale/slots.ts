import type { SaleWork } from '#data/smart-sale/SaleWork.ts'

interface SmartSaleSlots {
  /** Where the rows are checked and the sale is booked. Answers true when it is booked. */
  resultPage: ((work: SaleWork) => Promise<boolean | undefined>) | undefined
}

/** What other work puts into the start screen. While it is empty, the rows wait in the draft. */
export const smartSaleSlots: SmartSaleSlots = { resultPage: undefined }
