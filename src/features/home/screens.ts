import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { HomeLinks } from './HomeLinks.ts'

export { ACCOUNTS, workspaceTabsForRole } from './workspaces.ts'

/** Where everybody lands who is signed in. */
export const homeScreen = defineScreen<HomeLinks>(() => import(`./V2Shell.tsx`))
