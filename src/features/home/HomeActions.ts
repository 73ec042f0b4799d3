import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { isAccountsGroup } from '#data/chat/groupsOfShops.ts'
import { shopTexts } from '#data/shops/texts/index.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { HomeState } from './HomeState.ts'
import type { InboxState } from './InboxState.ts'
import { newChatSheet, shopScopeSheet } from './screens.ts'
import { type OpenedGroup, slots } from './slots.ts'
import { homeTexts } from './texts/index.ts'
import { isWideLayout } from './wideLayout.ts'

/** What a tap on the home, or a link to it, leads to. After every wait it goes on only for the same person. */
export class HomeActions {
  readonly home: HomeState
  readonly inbox: InboxState
  private readonly isCurrent: () => boolean
  private readonly bhasha: Bhasha
  private readonly app: App

  constructor(app: App, home: HomeState, inbox: InboxState) {
    this.home = home
    this.inbox = inbox
    this.isCurrent = app.session.sameAsNow()
    this.bhasha = app.get(Bhasha)
    this.app = app
  }

  openGroup = async (opened: OpenedGroup): Promise<void> => {
    if (isWideLayout()) {
      if (!this.home.select(opened)) return
    } else {
      await open(slots.groupScreen, opened)
    }
    if (!this.isCurrent()) return
    this.home.recheckSteps()
    await this.inbox.refresh({ force: true })
  }

  /** The group that keeps a shop's accounts. */
  openAccounts = async (shopId: string): Promise<void> => {
    const group = this.inbox.entries.find((entry) => entry.shopId === shopId)?.group
    if (group) await this.openGroup({ group, hisaabWala: true })
    else snack(this.t.shopHasNoGroup)
  }

  /** One that the list knows already. */
  openKnown = async (groupId: string): Promise<void> => {
    const group = this.find(groupId)
    if (group) await this.openGroup({ group, hisaabWala: isAccountsGroup(group) })
    else snack(this.t.groupNotFound)
  }

  /** A sale, in the group where its shop's accounts are kept. `isWanted`: no other one has been asked for since. */
  openRecord = async (id: string, isWanted: () => boolean): Promise<void> => {
    const record = /^[0-9a-f-]{36}$/i.test(id) ? await this.loadSale(id) : undefined
    if (!this.isCurrent() || !isWanted()) return
    const group = this.inbox.store.visible.find((one) => isAccountsGroup(one) && one.shopId === record?.shopId)
    if (record?.id === id && group) await this.openGroup({ group, hisaabWala: true, initialRecord: record })
    else snack(this.t.recordNotOpened)
  }

  newChat = async (): Promise<void> => {
    const result = await open(newChatSheet)
    if (!result) return
    const groupId = result === 'newGroup' ? await open(slots.newGroupScreen) : result.groupId
    if (!this.isCurrent()) return
    await this.inbox.refresh({ force: true })
    // That may have been a load from before the group was made.
    if (groupId && !this.find(groupId)) await this.inbox.refresh({ force: true })
    if (groupId && this.isCurrent()) await this.openKnown(groupId)
  }

  /** Which shop, or all of them. */
  pickScope = async (): Promise<void> => {
    const { home } = this
    const { isSingleShop, shops } = home
    const choice = await open(shopScopeSheet, {
      shops,
      currentShopId: (isSingleShop ? home.singleShop : home.scopeShop)?.id,
      allowAll: !isSingleShop && shops.length >= 2,
      allowAddShop: this.mayAddShop,
      note: isSingleShop && shops.length >= 2 ? this.bhasha.of(shopTexts).oneShopAtATime : undefined,
    })
    if (!choice) return
    if (choice.addShop) await this.addShop()
    else home.scopeTo(choice.shopId)
  }

  get mayAddShop(): boolean {
    return may(this.home.role, 'addShops')
  }

  addShop = async (): Promise<void> => {
    const shopId = await open(slots.addShopScreen)
    // What is narrowed to another shop would hide the new one.
    if (shopId && this.isCurrent() && this.home.scopeShop) this.home.scopeTo(shopId)
  }

  /** To the sales that wait for approval: those of one shop at a time. */
  openWaitingSales = async (): Promise<void> => {
    const { chooseWaitingShop } = await import('./chooseWaitingShop.ts')
    const shopId = await chooseWaitingShop(this.home, this.t)
    if (shopId && this.isCurrent()) await this.openAccounts(shopId)
  }

  openCash = async (): Promise<void> => {
    if (slots.cashHandoverScreen) await open(slots.cashHandoverScreen)
    if (this.isCurrent()) await this.home.countCashRequests()
  }

  openSettings = async (): Promise<void> => {
    const goThere = await open(slots.settingsSheet)
    if (this.isCurrent()) await goThere?.()
    if (!this.isCurrent()) return
    this.home.recheckSteps()
    await this.home.countCashRequests()
  }

  private async loadSale(id: string) {
    const { dailySale } = await import('#data/sales/dailySalesCalls.ts')
    return (await dailySale(this.app.get(ApiClient), id)).data
  }

  private find = (groupId: string) => this.inbox.store.visible.find(({ id }) => id === groupId)

  private get t() {
    return this.bhasha.of(homeTexts)
  }
}
