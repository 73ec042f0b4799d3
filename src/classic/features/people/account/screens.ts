import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The password, and the way to one's other phones. */
export const securityScreen = defineScreen(() => import(`./SecurityScreen.tsx`))
