import { defineSheet } from '#classic/kit/stack/defineSheet.ts'

/** The older navigation's way to all that can be done with sales. */
export const salesOptionsSheet = defineSheet(() => import(`./SalesOptionsSheet.tsx`))
