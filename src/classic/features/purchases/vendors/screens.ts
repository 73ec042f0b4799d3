import type { App } from '#core/App.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { VendorService } from '#data/money/suppliers/VendorService.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { addSupplierScreen } from '#features/money/suppliers/screens.ts'
import { open } from '#kit/stack/open.tsx'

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
