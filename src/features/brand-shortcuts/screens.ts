import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What the registers call the shops' products. In English alone; nothing leads to it. */
export const brandShortcutsScreen = defineScreen(() => import(`./BrandShortcutsScreen.tsx`))
