import type { HandedRows } from '#data/smart-purchase/handOver.ts'
import type { ParchaFile } from '#data/smart-purchase/ParchaFile.ts'
import { purchaseByHandScreen } from '#features/purchase-by-hand/screens.ts'
import { stockPurchaseHistoryScreen } from '#features/purchase-history/screens.ts'
import type { Door } from '#kit/stack/Door.ts'
import type { PurchaseInput } from './PurchaseEntryState.ts'

/** A bill that was read, for who enters it by hand after all. */
export interface HandedPurchase extends PurchaseInput, HandedRows {
  readonly shop: { readonly id: string; readonly name: string }
  readonly bills: readonly ParchaFile[]
  readonly gatePasses: readonly ParchaFile[]
  /** Of the pages, first of the bill, as the server has them. */
  readonly imageUrls: readonly string[]
  /** Once the purchase is booked, `SmartPurchaseDraftService.markSubmitted` gets it. Else the bill is offered again. */
  readonly draftKey: string | undefined
}

interface SmartPurchaseSlots {
  /** What a shop has bought. */
  purchaseHistory: Door<{ readonly shopId: string }, unknown> | undefined
  purchaseByHand: Door<HandedPurchase, unknown> | undefined
}

/**
 * What other work puts into the check of a bill. Without `purchaseByHand` nothing leads to it; without `purchaseHistory`
 * a tap on its button counts as the look into it.
 */
export const smartPurchaseSlots: SmartPurchaseSlots = {
  purchaseHistory: stockPurchaseHistoryScreen,
  purchaseByHand: purchaseByHandScreen,
}
