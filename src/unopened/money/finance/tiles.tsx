/*
 * Defines the tiles of the finance screen as two constant lists, each tile with its texts, icon
 * and what a tap does. Most taps simply open a screen; the one for cash first needs a selected
 * shop. The handlers get the app only when tapped, so loading this module opens nothing and looks
 * up no provider.
 */
import { tipsScreen } from '#classic/features/money/tips/screens.ts'
import { financeMatrixScreen } from '#classic/features/reports/finance-matrix/screens.ts'
import { physicalAuditScreen } from '#classic/features/stock/audits/screens.ts'
import { theftDetectionScreen } from '#classic/features/stock/theft/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import {
  BankIcon,
  ChecklistIcon,
  GridIcon,
  LongReceiptIcon,
  ManageAccountsIcon,
  MoneyIcon,
  OfficeIcon,
  ShieldIcon,
  WalletIcon,
} from '#kit/icons.ts'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { bankAccountsModernScreen } from '#unopened/money/banks/screens.ts'
import { assistantManagersScreen, cashDashboardModern } from '#unopened/money/cash/screens.ts'
import { expensesScreen } from '#unopened/money/expenses/screens.ts'
import { vendorsScreen } from '#unopened/purchases/vendors/screens.ts'

/**
 * The id becomes the React key and part of the test id, so it has to be unique within its list,
 * and tests that look for a tile depend on it.
 */
export interface FinanceTile {
  readonly id: string
  readonly title: string
  readonly sub: string
  readonly Icon: typeof BankIcon
  readonly onTap: (app: App) => unknown
}

const SHOWN_MS = 4000

/**
 * Returns a handler instead of opening at once, because the lists below are built while the module
 * loads. The type admits doors that close without a result; a screen that needs input, such as the
 * cash dashboard, gets a handler of its own.
 */
const opens = (door: Door<object, void>) => () => open(door)

/** Cash lies in one shop. Not even the only one is chosen by itself. */
const openCash = (app: App) => {
  // Read at the tap and not earlier, so a shop chosen after the screen was drawn counts.
  const shop = app.get(ShopSelectionProvider).selectedShop
  // Ends here with a warning, since the dashboard can't be opened without a shop id.
  if (!shop) return SnackbarHelper.showWarning('Please select a shop first', SHOWN_MS)
  // With || an empty role falls back to "salesman" just as a missing user does; ?? would let the
  // empty one through.
  return open(cashDashboardModern, { shopId: shop.id, role: app.get(AuthProvider).user?.role || 'salesman' })
}

/**
 * Lets each entry below stand as a short call. Title and sub are both strings, so the compiler
 * does not notice if they are swapped.
 */
const tile = (
  id: string,
  Icon: typeof BankIcon,
  title: string,
  sub: string,
  onTap: FinanceTile['onTap'],
): FinanceTile => ({ id, Icon, title, sub, onTap })

/**
 * The tiles appear on the screen in the order of this list.
 */
export const MANAGEMENT: readonly FinanceTile[] = [
  tile('cash', WalletIcon, 'Cash Management', 'Track and manage hierarchical cash flow', openCash),
  tile('banks', BankIcon, 'Bank Accounts', 'Manage bank accounts and transactions', opens(bankAccountsModernScreen)),
  tile('expenses', LongReceiptIcon, 'Expenses', 'Track and manage all expenses', opens(expensesScreen)),
  tile('godams', OfficeIcon, 'Godams', 'Manage godam information', opens(vendorsScreen)),
  tile(
    'assistants',
    ManageAccountsIcon,
    'Assistant Managers',
    'Manage staff and payroll',
    opens(assistantManagersScreen),
  ),
]

export const PREMIUM: readonly FinanceTile[] = [
  tile(
    'matrix',
    GridIcon,
    'Finance Matrix',
    'AI-powered unified dashboard combining all metrics',
    opens(financeMatrixScreen),
  ),
  tile(
    'theft',
    ShieldIcon,
    'Theft Detection',
    'Z-score anomaly detection with real-time alerts',
    opens(theftDetectionScreen),
  ),
  tile('tips', MoneyIcon, 'Tips Management', 'Track tips with multiple distribution methods', opens(tipsScreen)),
  tile(
    'audit',
    ChecklistIcon,
    'Physical Audit',
    'Cash counting and inventory verification',
    opens(physicalAuditScreen),
  ),
]
