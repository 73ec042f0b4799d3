/*
 * Maps the names of the tools to functions that open the classic screens, so that callers know
 * neither the files nor the router. Most entries are built by place from a dynamic import and need
 * no input. The others choose by permission, pass props, go through the router or call a door that
 * the classic code offers. Two longer ways stand as functions at the end: one enters a slip, the
 * other sees to a chosen shop before it opens the export.
 */
import type { FunctionComponent } from 'react'
import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import type { ToolPlaces } from '#features/tools/ToolDoors.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { Router } from './Router.ts'

/** The screens themselves, not their `screens.ts`: on a slow line each file on the way to a page costs half a second. */
function place<Result = void>(fetch: () => Promise<{ default: FunctionComponent<ScreenProps<object, Result>> }>) {
  // Defined once per entry while this module loads, so repeated taps open the same screen object.
  // The returned function takes no arguments and ignores the app it is called with.
  const screen = defineScreen<object, Result>(fetch)
  return () => open(screen)
}

/**
 * These two stand outside the map because a single entry, transfers, picks between them.
 */
const approveTransfers = place(() => import('#classic/features/stock/transfers/StockTransferApprovalsScreen.tsx'))
const askForTransfer = place(() => import('#classic/features/stock/transfers/StockTransferRequestScreen.tsx'))
/**
 * Screens that need props can't go through place, which opens its screens without any.
 */
const exportScreen = defineScreen<{ shopId: string; shopName: string }>(
  () => import('#classic/features/papers/evidence/ExportScreen.tsx'),
)
const stockScreen = defineScreen<{ onPurchase: () => unknown }>(
  () => import('#classic/features/stock/stock-value/StockScreen.tsx'),
)

/** The app's one way into the classic interface. */
export const toolPlaces: ToolPlaces = {
  // This one has an address, so it goes through the router: on the home already, it closes what
  // lies over the page and changes the tab; elsewhere the home is laid over the current page.
  accounts: async (app) => app.get(Router).open('/home?tab=accounts'),
  // The door takes a list of sheets, so the one id is wrapped.
  correctSheet: async (app, id) =>
    (await import('#classic/features/sales/sales-entry/screens.ts')).editSubmittedSale(app, [id]),
  correctCash: async (_, holder) =>
    (await import('#classic/features/people/team/SetBalanceSheet.tsx')).showSetBalance(holder),
  sale: place(() => import('#classic/features/sales/sales-entry/SalesEntrySetupScreen.tsx')),
  photos: place(() => import('#classic/features/sales/smart-sale/SmartSaleScreen.tsx')),
  bill: enterSlip,
  received: place(() => import('#classic/features/purchases/purchase-setup/PurchaseEntrySetupScreen.tsx')),
  purchases: place(() => import('#classic/features/purchases/stock-purchases/StockManagementScreen.tsx')),
  bought: place(() => import('#classic/features/purchases/purchase-history/StockPurchaseHistoryScreen.tsx')),
  products: place(() => import('#classic/features/stock/inventory/InventoryScreen.tsx')),
  brands: place(() => import('#classic/features/stock/brands/onboarding/BrandOnboardingSetupScreen.tsx')),
  names: place(() => import('#classic/features/stock/brand-shortcuts/BrandShortcutsScreen.tsx')),
  // Asked at the tap, not when the map is made, so the rights of whoever is signed in then decide.
  transfers: (app) => (app.get(AuthProvider).may('decideTransfers') ? approveTransfers() : askForTransfer()),
  corrections: place(() => import('#classic/features/stock/stock-changes/StockUpdateApprovalsScreen.tsx')),
  prices: place(() => import('#classic/features/stock/stock-changes/ProductChangeApprovalScreen.tsx')),
  // The stock screen gets the way to the slip as a prop, already tied to this app, and needn't
  // import it.
  value: (app) => open(stockScreen, { onPurchase: () => enterSlip(app) }),
  report: place(() => import('#classic/features/reports/sales-report/DailySalesScreen.tsx')),
  sheets: place(() => import('#classic/features/reports/sales-history/SalesHistoryScreen.tsx')),
  register: place(() => import('#classic/features/reports/reports/PurchaReportScreen.tsx')),
  month: place(() => import('#classic/features/reports/reports/MonthlyRegisterScreen.tsx')),
  finance: place(() => import('#classic/features/reports/finance-matrix/FinanceMatrixScreen.tsx')),
  excise: place(() => import('#classic/features/reports/excise/ExciseHomeScreen.tsx')),
  audit: place(() => import('#classic/features/stock/audits/PhysicalAuditScreen.tsx')),
  warnings: place(() => import('#classic/features/stock/theft/TheftDetectionScreen.tsx')),
  inspector: exportPapers,
  shops: place(() => import('#classic/features/people/shops/ShopsScreen.tsx')),
  staff: place(() => import('#classic/features/people/team/UserManagementScreen.tsx')),
  tips: place(() => import('#classic/features/money/tips/TipsScreen.tsx')),
  expenses: place(() => import('#classic/features/money/expenses/ExpenseHeadingsScreen.tsx')),
  password: place(() => import('#classic/features/people/account/SecurityScreen.tsx')),
  phones: place(() => import('#classic/features/people/devices/LinkedDevicesScreen.tsx')),
  help: place(() => import('#classic/features/people/support/help/HelpSupportScreen.tsx')),
}

/**
 * The imported function has the same name and hides this one inside the body, so the last line
 * calls the door and not itself. Both imports start together and both must succeed: the screen's
 * module isn't used here, it is fetched so that it has arrived when the door opens it.
 */
async function enterSlip(app: App): Promise<unknown> {
  const [{ enterSlip }] = await Promise.all([
    import('#classic/features/purchases/slip-entry/screens.ts'),
    // Beside its door, not after it.
    import('#classic/features/purchases/slip-entry/SlipEntryScreen.tsx'),
  ])
  return enterSlip(app)
}

async function exportPapers(app: App): Promise<unknown> {
  const shops = app.get(ShopSelectionProvider)
  // After a failure it doesn't ask by itself.
  await (shops.failure ? shops.loadShops() : shops.ensureLoaded())
  // Read after the wait, since loading may have changed both. A selected shop is enough even if a
  // failure is noted; without one, a failure is thrown to the caller, and with neither the user is
  // told to choose a shop first.
  const { selectedShop: shop, failure } = shops
  if (shop) return open(exportScreen, { shopId: shop.id, shopName: shop.name })
  if (failure) throw new Error(failure.reason)
  return snack(app.get(Bhasha).of(shopTexts).chooseShopFirst)
}
