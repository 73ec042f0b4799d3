import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The older overview of a shop's sales. */
export const modernSalesDashboard = defineScreen(() => import(`./ModernSalesDashboard.tsx`))

/** The older counter. */
export const modernPOSScreen = defineScreen(() => import(`./ModernPOSScreen.tsx`))
