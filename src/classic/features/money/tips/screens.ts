import { defineScreen } from '#kit/stack/defineScreen.ts'

/** The staff's tips of this week, and who gets what of them. */
export const tipsScreen = defineScreen(() => import(`./TipsScreen.tsx`))
