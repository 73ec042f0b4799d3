import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older frame around all that a role works with, from its home on. Nothing leads to it. */
export const mainNavigationScreen = defineScreen(() => import(`./MainNavigationScreen.tsx`))
