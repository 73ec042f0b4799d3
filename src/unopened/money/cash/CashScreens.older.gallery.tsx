/*
 * A menu that opens the older cash pages, mostly for one shop. The shop and role are read when it
 * is drawn and handed to the pages that take them; other doors open without any properties.
 */
import { observer } from 'mobx-react-lite'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { cashSlipScreen } from '#unopened/money/cash-slip/screens.ts'
import { submitCashScreen } from '#unopened/money/deposits/screens.ts'
import {
  approvalsScreen,
  assistantManagersScreen,
  cashDashboardModern,
  cashDashboardScreen,
  cashHistoryScreen,
  cashManagementScreen,
  cashRequestsScreen,
  cashScreen,
  requestCashScreen,
  sendMoneyScreen,
} from './screens.ts'

/** The older pages around cash, with what whoever is signed in really holds. */
export default observer(function CashScreensGallery() {
  const app = useApp()
  const { shops, selectedShop } = app.get(ShopSelectionProvider)
  // The selected shop, else the first one; with no shops at all both become ''.
  const { id: shopId = '', name: shopName = '' } = selectedShop ?? shops[0] ?? {}
  const role = app.get(AuthProvider).user?.role ?? ''
  // Looks up the user's own rejected deposits at each tap and opens the form with the first. If
  // there is none, or the answer carries no data, nothing opens.
  const again = async () => {
    const userId = app.session.getUserId()
    const { data = [] } = await app.get(DepositClient).getSubmissions({ userId, status: 'rejected' })
    if (data[0]) await open(submitCashScreen, { shopId, submission: data[0] })
  }
  // A door is a label, a short key and what a tap does. `as const` keeps these as fixed triples;
  // otherwise TypeScript would widen them to arrays of mixed members.
  const doors = [
    ['Cash Management', 'dashboard', () => open(cashDashboardScreen, { shopId, role })],
    ['The same of the selected shop', 'selected', () => open(cashManagementScreen)],
    ['Available Balance', 'modern', () => open(cashDashboardModern, { shopId, role })],
    ['Cash', 'cash', () => open(cashScreen)],
    ['Pending Approvals', 'approvals', () => open(approvalsScreen, { shopId })],
    ['Cash Requests', 'requests', () => open(cashRequestsScreen)],
    ['Request Cash', 'request', () => open(requestCashScreen)],
    ['Send Money', 'send', () => open(sendMoneyScreen, { shopId })],
    ['Cash History', 'history', () => open(cashHistoryScreen, { shopId })],
    ['Submit cash to bank', 'submit', () => open(submitCashScreen, { shopId })],
    ['Submit a rejected deposit again', 'again', again],
    ['Cash slip', 'slip', () => open(cashSlipScreen, { shopId, shopName })],
    ['Assistant Managers', 'staff', () => open(assistantManagersScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="cash-screens" />
})
