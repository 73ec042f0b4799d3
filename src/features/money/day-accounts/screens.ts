import type { DeclChatSummary } from '#data/money/day-reports/DeclChatSummary.ts'
import { defineBody, definePiece } from '#kit/stack/definePiece.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A day's report in the chat, or the answer to it. `role`: of whoever reads. */
export const DeclChatCard = definePiece<{ summary: DeclChatSummary; role: string }>(() => import(`./DeclChatCard.tsx`))

export interface OwnAccounts {
  readonly shop: { readonly id: string; readonly name: string }
  /** The role of whoever reads; a salesman unless said. */
  readonly role?: string
}

/** What somebody has reported of a shop's money, and what he holds: the workspace of a salesman. */
export const V2SalesmanKhate = defineBody<OwnAccounts>(() => import(`./V2SalesmanKhate.tsx`))

/** The same as a page, for whoever has another workspace. */
export const salesmanAccountsScreen = defineScreen<OwnAccounts>(() => import(`./SalesmanAccountsPage.tsx`))

export interface DayAccountCheck {
  /** Missing while no shop is chosen. */
  readonly shop: OwnAccounts['shop'] | undefined
  readonly role: string
}

/** What a shop's staff have reported of a day. Owner, admin and manager say that they have seen it, or ask. */
export const dayAccountCheckScreen = defineScreen<DayAccountCheck>(() => import(`./V2DinHisaabJaanch.tsx`))
