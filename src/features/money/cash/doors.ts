import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { CashShop } from './screens.ts'

export interface CashForm extends CashShop {
  /** The ids of the requests that the user has made so far; missing when their list could not be loaded. */
  readonly known?: readonly string[] | undefined
}

/** Asks a colleague for cash. Answers true when the request is there. */
export const cashRequestForm = defineScreen<CashForm, true>(() => import(`./V2NakadMaangForm.tsx`))
