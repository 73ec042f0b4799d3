import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Begins a sale from photographed pages of the register. */
export const smartSaleScreen = defineScreen(() => import(`./SmartSaleScreen.tsx`))
