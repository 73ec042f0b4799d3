import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A sample page, which leads to the day's sheet. Nothing opens these older pages. */
export const reportsScreen = defineScreen(() => import(`./ReportsScreen.tsx`))
