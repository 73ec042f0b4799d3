import type { App } from '#core/App.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { addSupplierScreen } from '#features/money/suppliers/screens.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'

/** The older pages of the suppliers. */
export const vendorsScreen = defineScreen(() => import(`./VendorsScreen.tsx`))

/** Adds a supplier, or changes the given one. */
export const vendorFormScreen = defineScreen<{ vendor?: Vendor }>(() => import(`./VendorFormScreen.tsx`))

export const vendorDetailScreen = defineScreen<{ vendorId: string }>(() => import(`./VendorDetailScreen.tsx`))

/** For whoever chooses a supplier: adds one, and answers him. undefined for those who may add none. */
export function supplierAdding(app: App): (() => Promise<Vendor | undefined>) | undefined {
  if (!app.get(AuthProvider).may('addSuppliers')) return undefined
  return async () => {
    const service = app.get(VendorService)
    const before = service.getVendors()
    if (!(await open(addSupplierScreen))) return undefined
    const known = (await before).data?.map(({ id }) => id)
    const { data = [] } = await service.getVendors({ forceRefresh: true })
    // Without a network there was no list before. Where there is one supplier now, it is he.
    const [added, ...others] = data.filter(({ id }) => !known?.includes(id))
    return others.length > 0 ? undefined : added
  }
}
