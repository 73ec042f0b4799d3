import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { PurchaseInput } from './PurchaseEntryState.ts'

export type PurchaseEnd = 'applied' | 'pehle_se' | 'switch_manual'

/**
 * A supplier's bill and its gate pass, from photos to the booked purchase. "pehle_se": that bill was entered before.
 * "switch_manual": he would rather type.
 */
export const aiPurchaseEntryScreen = defineScreen<PurchaseInput, PurchaseEnd>(
  () => import(`./AIPurchaseEntryScreen.tsx`),
)
