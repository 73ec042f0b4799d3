import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Begins a sale from photographed pages of the register. An older page, in English but for a few words. Nothing leads to it. */
export const smartSaleScreen = defineScreen(() => import(`./SmartSaleScreen.tsx`))
