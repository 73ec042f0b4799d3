import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older list of everybody who works here. */
export const userManagementScreen = defineScreen(() => import(`./UserManagementScreen.tsx`))
