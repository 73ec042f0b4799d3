import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { CashShop } from './screens.ts'

/** Asks a colleague for cash. Answers true when the request is there. */
export const cashRequestForm = defineScreen<CashShop, true>(() => import(`./V2NakadMaangForm.tsx`))
