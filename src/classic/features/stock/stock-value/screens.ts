import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface StockInput {
  /** What the button below does. */
  readonly onPurchase: () => unknown
}

/** The selected shop's bottles by brand, and what they are worth: the chat-first page. */
export const stockScreen = defineScreen<StockInput>(() => import(`./StockScreen.tsx`))
