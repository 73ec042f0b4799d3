import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What all shops have sold in a period: "Reports" from the sales sheet, "Sale Reports" from an administrator's home. */
export const dailySalesScreen = defineScreen<{ title?: 'Reports' | 'Sale Reports' }>(
  () => import(`./DailySalesScreen.tsx`),
)
