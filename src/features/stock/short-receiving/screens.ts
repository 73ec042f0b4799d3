import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface ShortReceivingInput {
  readonly shop: { readonly id: string; readonly name: string }
}

/** Purchases of a shop that came with fewer bottles than were billed, and what was brought later. */
export const shortReceivingScreen = defineScreen<ShortReceivingInput>(() => import(`./V2ShortReceivingScreen.tsx`))
