import { defineBody } from '#kit/stack/definePiece.tsx'

export interface StockProps {
  /** One of the ids in `core/access/roles.ts`; "" for any other. */
  readonly role: string
  readonly shop: { readonly id: string; readonly name: string }
  /** He doesn't run the shop: he looks, and changes nothing here. */
  readonly viewOnly: boolean
}

/** What stands on a shop's shelves. */
export const V2StockTab = defineBody<StockProps>(() => import(`./V2StockTab.tsx`))
