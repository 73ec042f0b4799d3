import { defineScreen } from '#kit/stack/defineScreen.ts'

export interface CashShop {
  /** Whose cash a new request asks for; the user chooses when it is missing. */
  readonly shopId?: string
  readonly shopName?: string
}

/** Who asks this user for cash, and what became of earlier requests. */
export const cashHandoverScreen = defineScreen<CashShop>(() => import(`./V2NakadSaunpScreen.tsx`))

// Only the handover has an address, and is known from the start.
export {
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
} from './classic/doors.ts'
