import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Where an entry of a delivery begins: its day, the kind of goods, and whether they are typed or photographed. */
export const purchaseEntrySetupScreen = defineScreen<object, 'submitted'>(
  () => import(`./PurchaseEntrySetupScreen.tsx`),
)
