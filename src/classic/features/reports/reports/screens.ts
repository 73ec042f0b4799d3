import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A day's sheet of the shop's register, on the screen and as a PDF. */
export const purchaReportScreen = defineScreen(() => import(`./PurchaReportScreen.tsx`))

/** A shop's month: a row for each product, a column for each day. */
export const monthlyRegisterScreen = defineScreen(() => import(`./MonthlyRegisterScreen.tsx`))
