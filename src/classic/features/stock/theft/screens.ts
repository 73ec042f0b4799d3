import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What looks odd in the shops' cash, stock and sales. */
export const theftDetectionScreen = defineScreen(() => import(`./TheftDetectionScreen.tsx`))
