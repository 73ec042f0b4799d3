import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Where purchases are approved before they count as stock. An older page, in English alone. Nothing leads to it. */
export const stockManagementScreen = defineScreen(() => import(`./StockManagementScreen.tsx`))
