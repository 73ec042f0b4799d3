import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface CashShop {
  /** Whose cash a new request asks for; the user chooses when it is missing. */
  readonly shopId?: string
  readonly shopName?: string
}

/** Who asks this user for cash, and what became of earlier requests. */
export const cashHandoverScreen = defineScreen<CashShop>(() => import(`./V2NakadSaunpScreen.tsx`))
