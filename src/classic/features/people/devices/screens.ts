import { defineScreen } from '#kit/stack/defineScreen.ts'

/** This phone, and apart from it the others on which one is signed in. An older page; only such pages lead to it. */
export const linkedDevicesScreen = defineScreen(() => import(`./LinkedDevicesScreen.tsx`))

/** The same phones in one list, with all that is known of each. */
export const myDevicesScreen = defineScreen(() => import(`./MyDevicesScreen.tsx`))
