/*
 * Gives each entry id of the older settings a function that opens its screen. The record is keyed
 * by `HubEntryId`, so the type check reports an id that has no place here and a place whose id
 * doesn't exist. Each function returns the promise of `open`, so a caller can wait for it. No
 * entry passes props to its screen.
 */
import { securityScreen } from '#features/account/older/screens.ts'
import { physicalAuditScreen } from '#features/audits/screens.ts'
import { bankAccountsModernScreen } from '#features/banks/older/screens.ts'
import { brandShortcutsScreen } from '#features/brand-shortcuts/screens.ts'
import { dialerScreen } from '#features/calls/screens.ts'
import { linkedDevicesScreen } from '#features/devices/screens.ts'
import { expenseHeadingsScreen, expensesScreen } from '#features/expenses/screens.ts'
import { financeMatrixScreen } from '#features/finance-matrix/screens.ts'
import { debugLogsScreen, loggingDashboardScreen } from '#features/logs/screens.ts'
import { notificationPreferencesScreen } from '#features/notifications/older/screens.ts'
import { purchaReportScreen } from '#features/reports/screens.ts'
import { shopsScreen } from '#features/shops/older/screens.ts'
import { aiStockSetupScreen } from '#features/stock-setup/screens.ts'
import { helpSupportScreen } from '#features/support/screens.ts'
import { userManagementScreen } from '#features/team/older/screens.ts'
import { theftDetectionScreen } from '#features/theft/screens.ts'
import { tipsScreen } from '#features/tips/screens.ts'
import { vendorsScreen } from '#features/vendors/screens.ts'
import { open } from '#kit/stack/open.tsx'
import type { HubEntryId } from './hubEntries.ts'

/** Where each entry of the older settings leads. */
export const hubPlaces: Readonly<Record<HubEntryId, () => Promise<unknown>>> = {
  // A function and not the promise itself: without the arrow, the screens would be opened as soon
  // as this module loads.
  shops: () => open(shopsScreen),
  users: () => open(userManagementScreen),
  expenseHeaders: () => open(expenseHeadingsScreen),
  // Opened without props, while `setUpShop` opens a screen of the same name with `queueMode`.
  stockSetup: () => open(aiStockSetupScreen),
  brandShortcuts: () => open(brandShortcutsScreen),
  vendors: () => open(vendorsScreen),
  bankAccounts: () => open(bankAccountsModernScreen),
  expenses: () => open(expensesScreen),
  notifications: () => open(notificationPreferencesScreen),
  // The id and the screen have different names here, so a search for the dialer among the entry
  // ids finds nothing.
  teamCalls: () => open(dialerScreen),
  security: () => open(securityScreen),
  linkedDevices: () => open(linkedDevicesScreen),
  financeMatrix: () => open(financeMatrixScreen),
  tips: () => open(tipsScreen),
  purchaReport: () => open(purchaReportScreen),
  physicalAudit: () => open(physicalAuditScreen),
  theftDetection: () => open(theftDetectionScreen),
  help: () => open(helpSupportScreen),
  // This entry and the next take their screens from the same module, but each has its own id and
  // can be listed without the other.
  debugLogs: () => open(debugLogsScreen),
  loggingDashboard: () => open(loggingDashboardScreen),
}
