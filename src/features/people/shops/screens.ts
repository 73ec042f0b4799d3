import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A further shop for the firm. Answers its id; it is selected then. */
export const addShopScreen = defineScreen<object, string>(() => import(`./V2DukanJodoScreen.tsx`))
