import { purchaseEntrySetupScreen } from '#classic/features/purchases/purchase-setup/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'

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
