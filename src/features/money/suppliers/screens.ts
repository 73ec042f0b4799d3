import { defineScreen } from '#kit/stack/defineScreen.ts'

/** All suppliers, and what is due to them. */
export const godamScreen = defineScreen(() => import(`./V2GodamScreen.tsx`))

/** One supplier, by his id. */
export const supplierScreen = defineScreen<{ id: string }>(() => import(`./V2SupplierDetail.tsx`))

// The other doors stand in `doors.ts`: each brings the names of all files behind it, and the start needs only two.
export { addSupplierScreen, bhugtaanScreen } from './doors.ts'
