import type { IsoDay } from '#core/time/businessDay.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface PurchaseSetupInput {
  /** Yesterday unless given, once one of the others is. */
  readonly initialDate?: IsoDay | undefined
  readonly initialLabel?: string | undefined
  readonly customLabel?: string | undefined
}

/** Where an entry of a delivery begins: its day, the kind of goods, and whether they are typed or photographed. */
export const purchaseEntrySetupScreen = defineScreen<PurchaseSetupInput, 'submitted'>(
  () => import(`./PurchaseEntrySetupScreen.tsx`),
)
