import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All suppliers, and what is due to them. */
export const godamScreen = defineScreen(() => import(`./V2GodamScreen.tsx`))

/** One supplier, by his id. */
export const supplierScreen = defineScreen<{ id: string }>(() => import(`./V2SupplierDetail.tsx`))

// A door brings the names of all files behind it: only the list and the page are there from the start.
export { bhugtaanScreen } from './doors.ts'
