import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Where purchases are approved before they count as stock. */
export const stockManagementScreen = defineScreen(() => import(`./StockManagementScreen.tsx`))
