/*
 * Turns addresses such as '/staff/12' into calls that open a screen on the stack. openRoute hands
 * the address to placeAt, which splits off the query, looks for an exact row and then for one with
 * ':id', and returns a function that still needs the app. Rows wrapped in ifMay ask for the
 * permission only when that function runs, so an address can have a place and still open nothing.
 * The selected shop, the permissions and the flags are read from the app at each call and never
 * kept here.
 */
import { expenseHeadingsScreen } from '#classic/features/money/expenses/screens.ts'
import { tipsScreen } from '#classic/features/money/tips/screens.ts'
import { securityScreen } from '#classic/features/people/account/screens.ts'
import { linkedDevicesScreen } from '#classic/features/people/devices/screens.ts'
import { setUpShop } from '#classic/features/people/onboarding/screens.ts'
import { shopFormScreen, shopsScreen } from '#classic/features/people/shops/screens.ts'
import { helpSupportScreen } from '#classic/features/people/support/screens.ts'
import { userManagementScreen } from '#classic/features/people/team/screens.ts'
import { stockPurchaseHistoryScreen } from '#classic/features/purchases/purchase-history/screens.ts'
import { purchaseEntrySetupScreen } from '#classic/features/purchases/purchase-setup/screens.ts'
import { exciseHomeScreen } from '#classic/features/reports/excise/screens.ts'
import { financeMatrixScreen } from '#classic/features/reports/finance-matrix/screens.ts'
import { monthlyRegisterScreen, purchaReportScreen } from '#classic/features/reports/reports/screens.ts'
import { salesHistoryScreen } from '#classic/features/reports/sales-history/screens.ts'
import { salesEntrySetupScreen } from '#classic/features/sales/sales-entry/screens.ts'
import { physicalAuditScreen } from '#classic/features/stock/audits/screens.ts'
import { brandShortcutsScreen } from '#classic/features/stock/brand-shortcuts/screens.ts'
import { brandOnboardingScreen } from '#classic/features/stock/brands/screens.ts'
import { inventoryScreen } from '#classic/features/stock/inventory/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import { theftDetectionScreen } from '#classic/features/stock/theft/screens.ts'
import { stockTransferApprovalsScreen, stockTransferRequestScreen } from '#classic/features/stock/transfers/screens.ts'
import type { App } from '#core/App.ts'
import type { Permission } from '#core/access/permissions.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { bankScreen } from '#features/money/banks/screens.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { depositHistoryScreen } from '#features/money/deposits/screens.ts'
import { godamScreen, supplierScreen } from '#features/money/suppliers/screens.ts'
import { addShopScreen } from '#features/people/shops/screens.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { appWebScreen } from '#features/web/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { callHistoryScreen, callReliabilityScreen, dialerScreen } from '#unopened/chat/calls/screens.ts'
import { chatGroupsScreen } from '#unopened/chat/chat/screens.ts'
import { notificationsCenterScreen } from '#unopened/chat/notifications/screens.ts'
import { SDUIProvider } from '#unopened/homes/server-screens/SDUIProvider.ts'
import { serverNavigation, serverScreen } from '#unopened/homes/server-screens/screens.ts'
import { cashManagementScreen } from '#unopened/money/cash/screens.ts'
import { cashSlipScreen } from '#unopened/money/cash-slip/screens.ts'
import { expensesScreen } from '#unopened/money/expenses/screens.ts'
import { profileScreen } from '#unopened/people/account/screens.ts'
import { debugLogsScreen } from '#unopened/people/logs/screens.ts'
import { settingsScreen } from '#unopened/people/settings/screens.ts'
import { modernSalesDashboard } from '#unopened/reports/sales-dashboard/screens.ts'

/**
 * placeAt fills in both fields, also for exact rows, which have no use for the id: '/finance'
 * comes with the id 'finance'. Since OpenPlace lets a caller leave the whole object out, rows that
 * need it check for it first.
 */
interface Asked {
  /** What stands in the place of ":id". */
  readonly id: string
  /**
   * Empty, not missing, when the address has no "?".
   */
  readonly query: URLSearchParams
}

/** Resolves when the user is back. */
type OpenPlace = (app: App, asked?: Asked) => Promise<unknown>

/**
 * undefined while no shop is selected, and callers treat that differently: the cash handover opens
 * all the same, deposits need a shop from here or from the address, and the cash slip needs one
 * from here.
 */
function selectedShop(app: App) {
  const shop = app.get(ShopSelectionProvider).selectedShop
  return shop && { shopId: shop.id, shopName: shop.name }
}

/** Who may not do it stays where he is: a button that somebody else has described shows to him, too. */
const ifMay =
  (action: Permission, place: OpenPlace): OpenPlace =>
  async (app, asked) =>
    app.get(AuthProvider).may(action) && place(app, asked)

/**
 * For screens whose id is fixed in the table; '/sdui/:id' takes its id from the address instead.
 * No permission is asked here, so a row that needs one has to put ifMay around it, as '/shops/:id'
 * does.
 */
const server =
  (screenId: string): OpenPlace =>
  () =>
    open(serverScreen, { screenId })

/**
 * URLSearchParams gives null for a name that is not there, and this makes it undefined, as for an
 * input that was not given. An empty "?focus=" stays "", because ?? replaces only null and
 * undefined.
 */
const focused = (asked: Asked | undefined, name: string) => asked?.query.get(name) ?? undefined

/**
 * These six places each stand behind two or more addresses. Keeping each in one constant gives its
 * addresses the same permission and the same input, so change it here and not in a single row.
 */
const history: OpenPlace = (_, asked) => open(salesHistoryScreen, { focusRecordId: focused(asked, 'focus') })
const handover: OpenPlace = (app) => open(cashHandoverScreen, selectedShop(app))
/**
 * Without the permission the promise resolves with false and no screen is opened; the caller gets
 * no error.
 */
const team = ifMay('manageFirm', () => open(userManagementScreen))
const settings: OpenPlace = () => open(settingsScreen)
const help: OpenPlace = () => open(helpSupportScreen)
const audit = ifMay('auditShops', () => open(physicalAuditScreen))

/**
 * The older screens lead to each other by addresses, and the router would throw the user out into the newer home. Here
 * stands what opens in place of each. An address that is missing has no button.
 */
export const routeDoors: Readonly<Record<string, OpenPlace | undefined>> = {
  '/dashboard': () => open(serverNavigation),
  '/app-web': async (_, asked) => asked && open(appWebScreen, { path: asked.query.get('p') ?? '' }),
  '/shop-setup': setUpShop,
  '/v2/deposits': ifMay('seeDeposits', async (app, asked) => {
    // A shop named in the address wins over the selected one: "?shop=7" opens the deposits of shop
    // 7 while another is selected. The selected shop steps in only when the name is absent, and
    // with neither of them nothing opens.
    const shopId = focused(asked, 'shop') ?? selectedShop(app)?.shopId
    return shopId && open(depositHistoryScreen, { shopId })
  }),
  '/v2/dukan-jodo': ifMay('addShops', () => open(addShopScreen)),
  '/v2/team': ifMay('openTeam', () => open(teamScreen)),
  '/sdui/:id': async (_, asked) => asked && open(serverScreen, { screenId: asked.id }),
  '/sales/entry': () => open(salesEntrySetupScreen),
  '/sales/history': history,
  '/sales/list': history,
  '/sales/pending': server('sales_pending'),
  '/sales/dashboard': () => open(modernSalesDashboard),
  '/purchases/new': () => open(purchaseEntrySetupScreen),
  '/purchases/history': () => open(stockPurchaseHistoryScreen),
  '/purchases/list': () => open(stockPurchaseHistoryScreen),
  '/inventory': () => open(inventoryScreen),
  '/inventory/transfers': () => open(stockTransferRequestScreen),
  '/inventory/transfers/approvals': (_, asked) =>
    open(stockTransferApprovalsScreen, { focus: focused(asked, 'focus') }),
  '/finance': () => open(cashManagementScreen),
  '/finance/requests': handover,
  '/finance/approvals': handover,
  '/finance/submissions': server('cash_submit'),
  '/finance/history': server('cash_history'),
  '/vendors': ifMay('openSuppliers', () => open(godamScreen)),
  '/vendors/:id': ifMay('openSuppliers', async (_, asked) => asked && open(supplierScreen, { id: asked.id })),
  '/reports': server('reports'),
  '/reports/pnl': server('report_pnl'),
  '/reports/cashflow': server('report_cashflow'),
  '/reports/sales': server('report_sales'),
  '/reports/stock': server('report_stock'),
  '/staff': team,
  '/staff/new': team,
  '/staff/:id': ifMay('manageFirm', server('user_form')),
  '/shops': () => open(shopsScreen),
  '/shops/new': ifMay('manageFirm', () => open(shopFormScreen)),
  '/shops/:id': ifMay('manageFirm', server('shop_form')),
  '/chat': (_, asked) => open(chatGroupsScreen, { openGroupId: focused(asked, 'group') }),
  '/profile': () => open(profileScreen),
  '/profile/edit': server('profile_edit'),
  '/settings': settings,
  '/settings/expense-categories': () => open(expenseHeadingsScreen),
  '/settings/brand-shortcuts': () => open(brandShortcutsScreen),
  '/about': settings,
  '/help': help,
  '/help/faq': help,
  '/security': () => open(securityScreen),
  '/linked-devices': () => open(linkedDevicesScreen),
  '/debug-logs': () => open(debugLogsScreen),
  '/tips': () => open(tipsScreen),
  '/notifications': () => open(notificationsCenterScreen),
  '/notifications/preferences': server('notifications'),
  '/excise': () => open(exciseHomeScreen),
  '/audit': audit,
  '/physical-audit': audit,
  '/theft-detection': ifMay('auditShops', () => open(theftDetectionScreen)),
  '/brand-onboarding': () => open(brandOnboardingScreen),
  // Our team checks what is read; in the full setup the user does.
  '/ai-stock-setup': () => open(aiStockSetupScreen, { queueMode: true }),
  '/ai-stock-setup/full': () => open(aiStockSetupScreen),
  '/bank-accounts': ifMay('seeBanks', () => open(bankScreen)),
  '/expenses': () => open(expensesScreen),
  '/finance-matrix': () => open(financeMatrixScreen),
  '/purcha-report': () => open(purchaReportScreen),
  '/monthly-register': () => open(monthlyRegisterScreen),
  '/cash-slip': async (app) => {
    // Read when the address is opened, not when the table is built, so a shop chosen later is the
    // one that counts.
    const shop = selectedShop(app)
    // Without a config the flag is undefined, which counts as switched off.
    const isOn = app.get(SDUIProvider).config?.featureFlags.get('cash_slip')
    // The flag and a shop are both needed. Otherwise the promise resolves with undefined, and the
    // user stays where he is.
    return isOn && shop ? open(cashSlipScreen, shop) : undefined
  },
  '/team-calls': () => open(dialerScreen),
  '/team-calls/history': () => open(callHistoryScreen),
  '/team-calls/reliability': () => open(callReliabilityScreen),
}

/** For whole addresses, with what stands behind "?" or in place of ":id". undefined: there is no row for it. */
export function placeAt(address: string): ((app: App) => Promise<unknown>) | undefined {
  // '/chat?group=5' becomes '/chat' and 'group=5'. The limit of 2 drops whatever follows a second
  // "?".
  const [path = '', query] = address.split('?', 2)
  // Cuts off the last segment: '/vendors/12' gives the parent '/vendors' and the id '12', which is
  // passed on as written, without percent-decoding. A path that ends in a slash does not match;
  // parent is then undefined, and the second candidate below finds no row.
  const [, parent, id = ''] = /^(.*)\/([^/]+)$/.exec(path) ?? []
  // The exact path is tried first, so '/staff/new' gets its own row and is not taken for
  // '/staff/:id' with the id 'new'. Object.hasOwn keeps names that every object inherits, such as
  // 'constructor', from passing as rows.
  const row = [path, `${parent}/:id`].find((row) => Object.hasOwn(routeDoors, row))
  const place = row === undefined ? undefined : routeDoors[row]
  // This only binds the id and the query. Nothing opens and no permission is asked until the app
  // is passed in, so a caller can find out whether an address has a row without setting anything
  // off.
  return place && ((app) => place(app, { id, query: new URLSearchParams(query) }))
}

/** One without a row does nothing. */
export const openRoute = async (app: App, address: string): Promise<void> => void (await placeAt(address)?.(app))
