import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What a shop has bought, and how each purchase stands. One's own can be taken back while it waits. */
export const stockPurchaseHistoryScreen = defineScreen<{ readonly shopId?: string | undefined }>(
  () => import(`./StockPurchaseHistoryScreen.tsx`),
)
