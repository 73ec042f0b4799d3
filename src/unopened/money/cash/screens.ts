import { defineScreen } from '#kit/stack/defineScreen.ts'

interface OfShop {
  readonly shopId: string
}

export interface CashDashboardInput extends OfShop {
  /** Of whoever is signed in. */
  readonly role: string
}

/** The older home of a shop's cash: who holds how much, and the way to all that can be done with it. */
export const cashDashboardScreen = defineScreen<CashDashboardInput>(() => import(`./CashDashboardScreen.tsx`))

/** Another one, around what the user holds himself. */
export const cashDashboardModern = defineScreen<CashDashboardInput>(() => import(`./CashDashboardModern.tsx`))

/** The dashboard of the selected shop. */
export const cashManagementScreen = defineScreen(() => import(`./CashManagementScreen.tsx`))

/** The cash of the selected shop, in the user's language. */
export const cashScreen = defineScreen(() => import(`./CashScreen.tsx`))

/** What waits for a decision: hand-overs and requests of one shop, deposits of all. */
export const approvalsScreen = defineScreen<OfShop>(() => import(`./ApprovalsScreen.tsx`))

/** The requests that the user has made, and those that he got. */
export const cashRequestsScreen = defineScreen(() => import(`./CashRequestsScreen.tsx`))

/** Asks a colleague for cash. Answers true when the request is there. */
export const requestCashScreen = defineScreen<object, true>(() => import(`./RequestCashScreen.tsx`))

/** The same of one shop, from a strip of colleagues. */
export const sendMoneyScreen = defineScreen<OfShop>(() => import(`./SendMoneyScreen.tsx`))

/** Each entry of the user's cash ledger. "" for all shops. */
export const cashHistoryScreen = defineScreen<OfShop>(() => import(`./CashHistoryScreen.tsx`))

export const assistantManagersScreen = defineScreen(() => import(`./AssistantManagersScreen.tsx`))
