import type { App } from '#core/App.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { addSupplierScreen } from '#features/money/suppliers/screens.ts'
import { open } from '#kit/stack/open.tsx'

/** For whoever chooses a supplier: adds one, and answers him. undefined for those who may add none. */
export const supplierAdding = (app: App): (() => Promise<Vendor | undefined>) | undefined =>
  app.get(AuthProvider).may('addSuppliers') ? () => open(addSupplierScreen) : undefined
