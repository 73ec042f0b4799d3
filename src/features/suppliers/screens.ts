import type { App } from '#core/App.ts'
import type { VendorTransaction } from '#data/suppliers/VendorTransaction.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All suppliers, and what is due to them. */
export const godamScreen = defineScreen(() => import(`./V2GodamScreen.tsx`))

/** One supplier, by his id. */
export const supplierScreen = defineScreen<{ id: string }>(() => import(`./V2SupplierDetail.tsx`))

// A door brings the names of all files behind it: only the list and the page are there from the start.
export { bhugtaanScreen } from './doors.ts'

export const askWhetherAnother = async (app: App, equal: VendorTransaction): Promise<boolean | undefined> =>
  (await import(`./isAnotherPayment.ts`)).isAnotherPayment(app, equal)
