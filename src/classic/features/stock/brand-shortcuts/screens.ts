import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What the registers call the shops' products. */
export const brandShortcutsScreen = defineScreen(() => import(`./BrandShortcutsScreen.tsx`))
