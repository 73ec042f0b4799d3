import { defineBody, definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import type { ClosingLook } from './salesman/cards/ClosingCard.tsx'

/** The older frame around all that a role works with, from its home on. */
export const mainNavigationScreen = defineScreen(() => import(`./MainNavigationScreen.tsx`))

/** A salesman's, also as a part of another navigation. */
export const SalesmanHome = defineBody(() => import(`./salesman/SalesmanHomeScreen.tsx`))

/** The closing of the day that `DashboardProvider` shows. */
export const DayClosingCard = definePiece<{ look?: ClosingLook }>(() => import(`./DayClosingCard.tsx`))
