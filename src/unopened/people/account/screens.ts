import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Who one is, and what one may change of it. An older page; only such pages lead to it. */
export const profileScreen = defineScreen(() => import(`./ProfileScreen.tsx`))
