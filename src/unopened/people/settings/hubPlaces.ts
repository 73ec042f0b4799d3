/*
 * Turns a tapped settings entry into the screen that opens for it. Each entry id maps to a
 * function that calls `open` with one imported screen and hands back its promise, so the caller
 * can wait on it. Nothing opens while the table is built, only when a caller looks up an id and
 * calls what it finds. The `Record` over `HubEntryId` makes the type checker insist on one place
 * for every id, so a new id has to gain a line here as well.
 */
import { expenseHeadingsScreen } from '#classic/features/money/expenses/screens.ts'
import { tipsScreen } from '#classic/features/money/tips/screens.ts'
import { securityScreen } from '#classic/features/people/account/screens.ts'
import { linkedDevicesScreen } from '#classic/features/people/devices/screens.ts'
import { shopsScreen } from '#classic/features/people/shops/screens.ts'
import { helpSupportScreen } from '#classic/features/people/support/screens.ts'
import { userManagementScreen } from '#classic/features/people/team/screens.ts'
import { financeMatrixScreen } from '#classic/features/reports/finance-matrix/screens.ts'
import { purchaReportScreen } from '#classic/features/reports/reports/screens.ts'
import { physicalAuditScreen } from '#classic/features/stock/audits/screens.ts'
import { brandShortcutsScreen } from '#classic/features/stock/brand-shortcuts/screens.ts'
import { aiStockSetupScreen } from '#classic/features/stock/stock-setup/screens.ts'
import { theftDetectionScreen } from '#classic/features/stock/theft/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { dialerScreen } from '#unopened/chat/calls/screens.ts'
import { notificationPreferencesScreen } from '#unopened/chat/notifications/screens.ts'
import { bankAccountsModernScreen } from '#unopened/money/banks/screens.ts'
import { expensesScreen } from '#unopened/money/expenses/screens.ts'
import { debugLogsScreen, loggingDashboardScreen } from '#unopened/people/logs/screens.ts'
import { vendorsScreen } from '#unopened/purchases/vendors/screens.ts'
import type { HubEntryId } from './hubEntries.ts'

/** Where each entry of the older settings leads. */
export const hubPlaces: Readonly<Record<HubEntryId, () => Promise<unknown>>> = {
  shops: () => open(shopsScreen),
  users: () => open(userManagementScreen),
  // Not to be confused with `expenses` further down: this leads to the headings, that one to the
  // expenses themselves, and the two screens come from different folders.
  expenseHeaders: () => open(expenseHeadingsScreen),
  stockSetup: () => open(aiStockSetupScreen),
  brandShortcuts: () => open(brandShortcutsScreen),
  vendors: () => open(vendorsScreen),
  bankAccounts: () => open(bankAccountsModernScreen),
  expenses: () => open(expensesScreen),
  notifications: () => open(notificationPreferencesScreen),
  teamCalls: () => open(dialerScreen),
  security: () => open(securityScreen),
  linkedDevices: () => open(linkedDevicesScreen),
  financeMatrix: () => open(financeMatrixScreen),
  tips: () => open(tipsScreen),
  purchaReport: () => open(purchaReportScreen),
  physicalAudit: () => open(physicalAuditScreen),
  theftDetection: () => open(theftDetectionScreen),
  help: () => open(helpSupportScreen),
  // Shares its module with `loggingDashboard`, yet each id opens a screen of its own.
  debugLogs: () => open(debugLogsScreen),
  loggingDashboard: () => open(loggingDashboardScreen),
}
