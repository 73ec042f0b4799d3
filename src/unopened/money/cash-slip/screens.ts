import { defineScreen } from '#kit/stack/defineScreen.ts'

interface CashSlipInput {
  readonly shopId: string
  readonly shopName: string
}

/** What a shop's money came to tonight, with photos of the slip. */
export const cashSlipScreen = defineScreen<CashSlipInput>(() => import(`./CashSlipScreen.tsx`))
