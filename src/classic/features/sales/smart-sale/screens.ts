import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Begins a sale from photographed pages of the register. Only older pages lead to it; it speaks English, mostly. */
export const smartSaleScreen = defineScreen(() => import(`./SmartSaleScreen.tsx`))
