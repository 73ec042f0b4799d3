import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { CashShop } from './screens.ts'

export interface CashForm extends CashShop {
  /** The requests that are known already; missing when nobody could say. */
  readonly known?: readonly string[] | undefined
}

/** Asks a colleague for cash. Answers true when the request is there. */
export const cashRequestForm = defineScreen<CashForm, true>(() => import(`./V2NakadMaangForm.tsx`))
