import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { CashToAccept } from '#data/money/cash/CashToAccept.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { chooseWaitingShop } from './chooseWaitingShop.ts'
import { newChatSheet, shopScopeSheet } from './doors.ts'
import { firstSlots } from './firstSlots.ts'
import type { HomeActions } from './HomeActions.ts'
import { slots } from './slots.ts'
import { homeTexts } from './texts/index.ts'
import { ACCOUNTS } from './workspaces.ts'

/** What nobody but a tap on the home leads to. It comes after the first look at the chats. */
export class HomeTaps extends InApp {
  readonly #actions: HomeActions

  constructor(app: App, actions: HomeActions) {
    super(app)
    this.#actions = actions
  }

  /** The screens that everybody may open soon. */
  async fetchScreens(): Promise<void> {
    for (const door of [slots.settingsSheet, newChatSheet, shopScopeSheet, slots.addShopScreen]) {
      await door.screen.load()
    }
  }

  async newChat(): Promise<void> {
    const actions = this.#actions
    const result = await open(newChatSheet)
    if (!result) return
    const groupId = result === 'newGroup' ? await open(slots.newGroupScreen) : result.groupId
    if (groupId && actions.isCurrent()) await actions.openKnown(groupId)
  }

  /** Which shop, or all of them. */
  async pickScope(): Promise<void> {
    const { home, mayAddShop } = this.#actions
    const { isSingleShop, shops } = home
    const choice = await open(shopScopeSheet, {
      shops,
      currentShopId: (isSingleShop ? home.singleShop : home.scopeShop)?.id,
      allowAll: !isSingleShop && shops.length >= 2,
      allowAddShop: mayAddShop,
      note: isSingleShop && shops.length >= 2 ? this.app.get(Bhasha).of(shopTexts).oneShopAtATime : undefined,
    })
    if (!choice) return
    if (choice.addShop) await this.addShop()
    else home.scopeTo(choice.shopId)
  }

  async addShop(): Promise<void> {
    const { home } = this.#actions
    const shopId = await open(slots.addShopScreen)
    // What is narrowed to another shop would hide the new one.
    if (shopId && this.#actions.isCurrent() && home.scopeShop) home.scopeTo(shopId)
  }

  /** To the sale that waits for approval: in a group with much unread, nobody would find it. */
  async openWaitingSales(): Promise<void> {
    const { home, isCurrent, openAccounts } = this.#actions
    const t = this.app.get(Bhasha).of(homeTexts)
    const shopId = await chooseWaitingShop(home, {
      title: t.whoseSales,
      counts: home.pendingSales,
      say: t.salesWaitExplained,
      testId: 'v2-aapke-liye',
    })
    if (shopId && isCurrent()) await openAccounts(shopId, home.newestPendingSale(shopId))
  }

  /** To the accounts, where what was handed over stands; or to the deposits, when only these wait. */
  async openCashToDecide(): Promise<void> {
    const { home, isCurrent } = this.#actions
    const { cashToDecide } = home
    const t = this.app.get(Bhasha).of(homeTexts)
    const counts = new Map([...cashToDecide].map(([id, { handovers, deposits }]) => [id, handovers + deposits]))
    const shopId = await chooseWaitingShop(home, {
      title: t.whoseCash,
      counts,
      say: t.cashWaits,
      testId: 'v2-nakad-haan',
    })
    if (!shopId || !isCurrent()) return
    if (cashToDecide.get(shopId)?.handovers) {
      this.app.get(CashToAccept).seek()
      home.scopeTo(shopId)
      home.show(ACCOUNTS)
    } else await open(slots.depositHistoryScreen, { shopId })
  }

  async openCash(): Promise<void> {
    await open(firstSlots.cashHandoverScreen)
  }

  async openSettings(): Promise<void> {
    const actions = this.#actions
    const goThere = await open(slots.settingsSheet)
    if (actions.isCurrent()) await goThere?.()
    if (!actions.isCurrent()) return
    actions.home.recheckSteps()
    await actions.home.countCashRequests()
  }
}
