/*
 * Maps the addresses that older screens ask for to functions that open a screen on the page stack
 * instead of going through the router. A caller looks up an address, gets `undefined` if nothing
 * stands for it, and otherwise calls the function with the app and may await the user's return.
 * The screens for cash slips and for cash requests also take the shop that is selected at the
 * moment of the call, so it isn't fixed when the table is built.
 */
import type { App } from '#core/App.ts'
import { ShopSelectionProvider } from '#data/shops/ShopSelectionProvider.ts'
import { profileScreen, securityScreen } from '#features/account/older/screens.ts'
import { bankScreen } from '#features/banks/screens.ts'
import { brandShortcutsScreen } from '#features/brand-shortcuts/screens.ts'
import { dialerScreen } from '#features/calls/screens.ts'
import { cashHandoverScreen } from '#features/cash/screens.ts'
import { cashSlipScreen } from '#features/cash-slip/screens.ts'
import { linkedDevicesScreen } from '#features/devices/screens.ts'
import { expensesScreen } from '#features/expenses/screens.ts'
import { notificationsCenterScreen } from '#features/notifications/older/screens.ts'
import { stockPurchaseHistoryScreen } from '#features/purchase-history/screens.ts'
import { purchaseEntrySetupScreen } from '#features/purchase-setup/screens.ts'
import { purchaReportScreen } from '#features/reports/screens.ts'
import { salesHistoryScreen } from '#features/sales-history/screens.ts'
import { settingsScreen } from '#features/settings/older/screens.ts'
import { aiStockSetupScreen } from '#features/stock-setup/screens.ts'
import { helpSupportScreen } from '#features/support/screens.ts'
import { teamScreen } from '#features/team/screens.ts'
import { open } from '#kit/stack/open.tsx'

/** Resolves when the user is back. */
type OpenPlace = (app: App) => Promise<unknown>

/**
 * Cuts the selected shop down to the two fields that the cash screens take as input. With no shop
 * selected the empty value is passed on as it is, and each caller decides what that means.
 */
function selectedShop(app: App) {
  const shop = app.get(ShopSelectionProvider).selectedShop
  return shop && { shopId: shop.id, shopName: shop.name }
}

/**
 * The older screens lead to each other by addresses, and the router would throw the user out into the newer home. Here
 * stands what opens in place of each. An address that is missing has no button.
 */
export const routeDoors: Readonly<Record<string, OpenPlace | undefined>> = {
  '/sales/list': () => open(salesHistoryScreen),
  '/purchases/list': () => open(stockPurchaseHistoryScreen),
  '/purchases/new': () => open(purchaseEntrySetupScreen),
  '/expenses': () => open(expensesScreen),
  '/cash-slip': async (app) => {
    // A slip needs a shop: without one nothing opens and the promise resolves at once. The cash
    // requests below open even then, since their screen lets the user choose.
    const shop = selectedShop(app)
    return shop && open(cashSlipScreen, shop)
  },
  '/finance/requests': (app) => open(cashHandoverScreen, selectedShop(app)),
  '/notifications': () => open(notificationsCenterScreen),
  '/team-calls': () => open(dialerScreen),
  '/ai-stock-setup': () => open(aiStockSetupScreen),
  '/settings/brand-shortcuts': () => open(brandShortcutsScreen),
  '/bank-accounts': () => open(bankScreen),
  '/staff/new': () => open(teamScreen),
  '/settings': () => open(settingsScreen),
  '/profile': () => open(profileScreen),
  '/security': () => open(securityScreen),
  '/linked-devices': () => open(linkedDevicesScreen),
  '/help': () => open(helpSupportScreen),
  '/purcha-report': () => open(purchaReportScreen),
}
