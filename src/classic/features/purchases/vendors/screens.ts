import type { App } from '#core/App.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { addSupplierScreen } from '#features/money/suppliers/screens.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'

/** The older pages of the suppliers. */
export const vendorsScreen = defineScreen(() => import(`./VendorsScreen.tsx`))

/** Adds a supplier, or changes the given one. */
export const vendorFormScreen = defineScreen<{ vendor?: Vendor }>(() => import(`./VendorFormScreen.tsx`))

export const vendorDetailScreen = defineScreen<{ vendorId: string }>(() => import(`./VendorDetailScreen.tsx`))

/** For whoever chooses a supplier: leads to where one is added. undefined for those who may add none. */
export const supplierAdding = (app: App): (() => Promise<unknown>) | undefined =>
  app.get(AuthProvider).may('addSuppliers') ? () => open(addSupplierScreen) : undefined
