import { defineBody } from '#kit/stack/definePiece.tsx'

export interface AccountsProps {
  readonly role: string
  /** Missing while all shops are in view. */
  readonly shop: { readonly id: string; readonly name: string } | undefined
}

/** Where a shop's cash is and who holds it: the workspace of everybody but salesmen. */
export const V2KhateTab = defineBody<AccountsProps>(() => import(`./V2KhateTab.tsx`))
