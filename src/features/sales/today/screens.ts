import { defineBody } from '#kit/stack/definePiece.tsx'

export interface TodayProps {
  readonly shops: readonly { readonly id: string; readonly name: string }[]
  /** Opens the group that keeps a shop's accounts. */
  readonly openAccounts: (shopId: string) => void
}

/** What each of these shops has sold, in any period. */
export const V2AajTab = defineBody<TodayProps>(() => import(`./V2AajTab.tsx`))
