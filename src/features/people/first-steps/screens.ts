import type { NamedShop } from '#data/people/first-steps/loadShuruatHaal.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'

export interface ShuruatCardProps {
  /** The shops in view. */
  readonly shops: readonly NamedShop[]
  /** Rises when a step may have been done. */
  readonly revision: number
  /** Opens the group that keeps a shop's accounts. */
  readonly openAccounts: (shopId: string) => void
}

/** What is still missing before a shop's first sale, for owners and admins. Nothing is shown while nothing is known. */
export const V2ShuruatCard = definePiece<ShuruatCardProps>(() => import(`./V2ShuruatCard.tsx`))
