import type { FunctionComponent } from 'react'
import type { App } from '#core/App.ts'
import { GroupPane, type OpenedGroup } from '#features/chat/chat/screens.ts'
import { privateGroupScreen } from '#features/chat/groups/screens.ts'
import { sendWaiting } from '#features/chat/offline-queue/screens.ts'
import { V2KhateTab } from '#features/money/accounts/screens.ts'
import { V2SalesmanKhate } from '#features/money/day-accounts/screens.ts'
import { depositHistoryScreen } from '#features/money/deposits/screens.ts'
import { type ChosenSetting, settingsSheet } from '#features/people/settings/screens.ts'
import { addShopScreen } from '#features/people/shops/screens.ts'
import { V2AajTab } from '#features/sales/today/screens.ts'
import { followRegisters } from '#features/stock/register/screens.ts'
import { V2StockTab } from '#features/stock/stock/screens.ts'
import { followScans } from '#features/stock/stock-scan/screens.ts'
import type { Door } from '#kit/stack/Door.ts'
import type { Body } from '#kit/stack/definePiece.tsx'

export interface NamedShop {
  readonly id: string
  readonly name: string
}

interface OfRole {
  /** One of the ids in `core/access/roles.ts`; "" for any other. */
  readonly role: string
}

interface OfShops {
  /** The shops in view. */
  readonly shops: readonly NamedShop[]
  /** Opens the group that keeps a shop's accounts. */
  readonly openAccounts: (shopId: string) => void
}

/**
 * Runs while one person is signed in, from the first look at his chats on, and ends when the answer is called. Bring
 * what is heavy by an `import()`.
 */
type ShellService = (app: App, owner: { readonly tenantId: string; readonly userId: string }) => () => void

/**
 * What other work puts into the home: a door or a piece from its own `screens.ts`, in one line. This file comes after the
 * first look at the home: nothing in it may be needed for that.
 */
interface HomeSlots {
  /** The group beside the list, on a wide screen. */
  readonly GroupPane: FunctionComponent<OpenedGroup>
  /** Answers the id of the group that was made. */
  readonly newGroupScreen: Door<object, string>
  /** Opened by the avatar. */
  readonly settingsSheet: Door<object, ChosenSetting>
  /** Answers the id of the new shop. */
  readonly addShopScreen: Door<object, string>
  readonly depositHistoryScreen: Door<{ shopId: string }, void>
  readonly Today: Body<OfShops>
  readonly Stock: Body<OfRole & { shop: NamedShop; viewOnly: boolean }>
  /** `shop` is missing while all are in view. */
  readonly Accounts: Body<OfRole & { shop: NamedShop | undefined }>
  readonly SalesmanAccounts: Body<{ shop: NamedShop }>
  readonly services: readonly ShellService[]
}

export const slots: HomeSlots = {
  newGroupScreen: privateGroupScreen,
  GroupPane,
  settingsSheet,
  addShopScreen,
  depositHistoryScreen,
  Today: V2AajTab,
  Stock: V2StockTab,
  Accounts: V2KhateTab,
  SalesmanAccounts: V2SalesmanKhate,
  services: [followRegisters, followScans, sendWaiting],
}
