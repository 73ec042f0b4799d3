import { definePiece } from '#kit/stack/definePiece.tsx'
import type { SetupReads } from '#unopened/people/onboarding/setupSteps.ts'

export type { SetupReads }

export interface ShuruatCardProps {
  /** The signed-in user's unless given. */
  readonly userRole?: string
  /** The selected one unless given. */
  readonly shopId?: string
  /** Another number: ask anew. */
  readonly refreshKey: number
  readonly reads: SetupReads
  /** Opens the page of an address, and resolves when the user is back. */
  readonly openPlace: (address: string) => Promise<unknown>
  readonly openShopChat: (shopId: string) => unknown
}

/** The first steps of one shop, above the older list of chats. */
export const ShuruatCard = definePiece<ShuruatCardProps>(() => import(`./ShuruatCard.tsx`))

/** Asks a shop that starts fresh for the photo of its first bill. */
export const PehlaBillGuide = definePiece<{ onOk: () => unknown }>(() => import(`./PehlaBillGuide.tsx`))
