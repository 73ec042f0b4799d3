/*
 * Gives the places that the homes lead to short names, and makes the handler with which a header
 * changes the shop. Tiles can hold a mere name, and the app is passed in at the tap. `satisfies`
 * checks each entry against OpenPlace but leaves the keys literal, so HomePlace can be derived
 * from them.
 */
import { shopsScreen } from '#classic/features/people/shops/screens.ts'
import { userManagementScreen } from '#classic/features/people/team/screens.ts'
import { purchaReportScreen } from '#classic/features/reports/reports/screens.ts'
import { dailySalesScreen } from '#classic/features/reports/sales-report/screens.ts'
import { salesEntrySetupScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { inventoryScreen } from '#classic/features/stock/inventory/screens.ts'
import { stockUpdateApprovalsScreen } from '#classic/features/stock/stock-changes/screens.ts'
import { stockTransferApprovalsScreen } from '#classic/features/stock/transfers/screens.ts'
import { showShopPicker } from '#classic/kit/pick/showShopPicker.tsx'
import type { App } from '#core/App.ts'
import { DateFilterProvider, filterOf } from '#core/preferences/DateFilterProvider.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { cashDashboardScreen } from '#unopened/money/cash/screens.ts'
import { financeScreen } from '#unopened/money/finance/screens.ts'
import { settingsScreen } from '#unopened/people/settings/screens.ts'
import { reportsScreen } from '#unopened/reports/reports/screens.ts'

/** Resolves when the user is back. */
export type OpenPlace = (app: App) => Promise<unknown>

/** Where the homes lead. */
export const homePlaces = {
  sale: () => open(salesEntrySetupScreen),
  // The filter has to be set before the screen opens. Yesterday is counted from the day of
  // ServerClock.
  yesterdaysSale: (app) => {
    // The entry begins with the day that all pages of sales share.
    app.get(DateFilterProvider).setFilter(filterOf('Yesterday', app.get(ServerClock).today))
    return open(salesEntrySetupScreen)
  },
  cash: async (app) => {
    // Without a selected shop this resolves with nothing opened, since the cash dashboard is
    // opened for a shop id.
    const shopId = app.get(ShopSelectionProvider).selectedShop?.id
    // `||` also turns an empty role into 'salesman', which `??` would let through.
    const role = app.get(AuthProvider).user?.role || 'salesman'
    return shopId && open(cashDashboardScreen, { shopId, role })
  },
  inventory: () => open(inventoryScreen),
  reports: () => open(reportsScreen),
  saleReports: () => open(dailySalesScreen, { title: 'Sale Reports' }),
  purchaseReport: () => open(purchaReportScreen),
  finance: () => open(financeScreen),
  stockUpdates: () => open(stockUpdateApprovalsScreen),
  transfers: () => open(stockTransferApprovalsScreen, {}),
  team: () => open(userManagementScreen),
  shops: () => open(shopsScreen),
  settings: () => open(settingsScreen),
} satisfies Record<string, OpenPlace>

export type HomePlace = keyof typeof homePlaces

/** Missing when the user has this one shop only. While the shops aren't known, a tap loads them. */
export function shopPicker(app: App): (() => Promise<void>) | undefined {
  // The provider itself is kept, not its lists, so the handler sees what is there at the time of
  // the tap.
  const known = app.get(ShopSelectionProvider)
  // Judged when the header renders: an empty list, or one that is still loading, gets a handler
  // all the same.
  if (known.shops.length === 1 && !known.isLoading) return undefined
  return async () => {
    if (known.shops.length === 0 || known.isLoading) await known.loadShops()
    // Must be read after the wait; taken earlier, these would be the shops from before the load.
    const { shops, selectedShop } = known
    // Loading may reveal no shop or just one, and then there is nothing to choose.
    if (shops.length < 2) return
    const shop = await showShopPicker({ shops, currentId: selectedShop?.id })
    // Leaving the picker without a choice keeps the selected shop.
    if (shop) known.selectShop(shop)
  }
}
