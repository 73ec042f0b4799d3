import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What the registers call the shops' products. In English alone; only older pages lead to it. */
export const brandShortcutsScreen = defineScreen(() => import(`./BrandShortcutsScreen.tsx`))
