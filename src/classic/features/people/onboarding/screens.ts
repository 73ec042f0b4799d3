import { purchaseEntrySetupScreen } from '#classic/features/purchases/purchase-setup/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import type { SetupReads } from './setupSteps.ts'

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

/** Whether a new shop was running already. Without an answer: "later". */
export const shopSetupScreen = defineScreen<object, 'running' | 'fresh'>(() => import(`./ShopSetupScreen.tsx`))

/** Asks how a new shop starts, and opens the page where its stock comes from. */
export async function setUpShop(app: App): Promise<void> {
  if (!app.get(AuthProvider).may('manageFirm')) return
  const start = await open(shopSetupScreen)
  // Our team checks what is read.
  if (start === 'running') await open(aiStockSetupScreen, { queueMode: true })
  if (start === 'fresh') await open(purchaseEntrySetupScreen)
}

/** Asks a shop that starts fresh for the photo of its first bill. */
export const PehlaBillGuide = definePiece<{ onOk: () => unknown }>(() => import(`./PehlaBillGuide.tsx`))
