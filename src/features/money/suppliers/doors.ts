import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Answers who was added, also when he was there already. */
export const addSupplierScreen = defineScreen<object, Vendor>(() => import(`./V2SupplierJodoScreen.tsx`))

/** Records a payment to a supplier, or sends an unfinished one again. Answers true when it is booked. */
export const bhugtaanScreen = defineScreen<{ vendor: Pick<Vendor, 'id' | 'name'> }, true>(
  () => import(`./V2SupplierBhugtaan.tsx`),
)
