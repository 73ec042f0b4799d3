import type { Shop } from '#data/people/shops/Shop.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

export const shopsScreen = defineScreen(() => import(`./ShopsScreen.tsx`))

/** Makes a shop, or changes the given one. */
export const shopFormScreen = defineScreen<{ shop?: Shop }>(() => import(`./ShopFormScreen.tsx`))
