import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { StockSetupInput } from './StockSetupState.ts'

/**
 * A shop's first stock, from photos of its register to the books. An older page; only the inventory leads to it. Answers
 * true when the stock is set, or on its way to whoever approves it.
 */
export const aiStockSetupScreen = defineScreen<StockSetupInput, true>(() => import(`./AiStockSetupScreen.tsx`))
