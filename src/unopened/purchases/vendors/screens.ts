import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older pages of the suppliers. */
export const vendorsScreen = defineScreen(() => import(`./VendorsScreen.tsx`))

/** Adds a supplier, or changes the given one. */
export const vendorFormScreen = defineScreen<{ vendor?: Vendor }>(() => import(`./VendorFormScreen.tsx`))

export const vendorDetailScreen = defineScreen<{ vendorId: string }>(() => import(`./VendorDetailScreen.tsx`))
