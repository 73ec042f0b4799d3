import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Answers true when a supplier was added. */
export const addSupplierScreen = defineScreen<object, true>(() => import(`./V2SupplierJodoScreen.tsx`))

/** Records a payment to him, or sends one again that is still waiting. Answers true when it is booked. */
export const bhugtaanScreen = defineScreen<{ vendor: Pick<Vendor, 'id' | 'name'> }, true>(
  () => import(`./V2SupplierBhugtaan.tsx`),
)
