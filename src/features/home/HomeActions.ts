/*
 * Turns taps and links on the home into opened groups, pages or a short message. Links first look
 * up the group, refreshing the inbox when it isn't listed, and then end in `openGroup` like a tap
 * on the list. The header's and other taps run through `#tapped`, which loads their code on first
 * use and keeps it. Since each wait may outlast the session or the user's interest, the methods
 * check again before they act.
 */
import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { InApp } from '#core/InApp.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { isAccountsGroup } from '#data/chat/chat/groupsOfShops.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { firstSlots } from './firstSlots.ts'
import type { HomeState } from './HomeState.ts'
import type { HomeTaps } from './HomeTaps.ts'
import type { InboxState } from './InboxState.ts'
import { homeTexts } from './texts/index.ts'
import { isWideLayout } from './wideLayout.ts'

/** What a tap on the home, or a link to it, leads to. After every wait it goes on only for the same person. */
export class HomeActions extends InApp {
  readonly home: HomeState
  readonly inbox: InboxState
  readonly isCurrent: () => boolean
  readonly #bhasha = this.app.get(Bhasha)
  #taps: HomeTaps | undefined
  #isFetching = false

  constructor(app: App, home: HomeState, inbox: InboxState) {
    super(app)
    this.home = home
    this.inbox = inbox
    // Taken once at construction, so later checks compare with whoever was signed in then.
    this.isCurrent = app.session.sameAsNow()
  }

  openGroup = async (opened: OpenedGroup): Promise<void> => {
    if (isWideLayout()) {
      // `select` answers false for the group already shown when no record is given; then there is
      // nothing to recheck or refresh.
      if (!this.home.select(opened)) return
    } else {
      // On a narrow layout the steps below wait until `open` has settled.
      await open(firstSlots.groupScreen, opened)
    }
    if (!this.isCurrent()) return
    this.home.recheckSteps()
    await this.inbox.refresh({ force: true })
  }

  /** The group that keeps a shop's accounts, at this sheet or where one has stopped reading. */
  openAccounts = async (shopId: string, initialRecord?: DailySalesRecord): Promise<void> => {
    // A shop without an entry and an entry without a group both end in the same message.
    const group = this.inbox.entries.find((entry) => entry.shopId === shopId)?.group
    if (group) await this.openGroup({ group, hisaabWala: true, initialRecord })
    else snack(this.t.shopHasNoGroup)
  }

  /** `isWanted`: nothing else has been opened since. */
  openKnown = async (groupId: string, isWanted = () => true): Promise<void> => {
    const group = await this.#listed(({ id }) => id === groupId)
    // Checked before the message as well, so an outdated link says nothing at all.
    if (!this.isCurrent() || !isWanted()) return
    if (group) await this.openGroup({ group, hisaabWala: isAccountsGroup(group) })
    else snack(this.inbox.store.groups.hasFailed ? this.#bhasha.of(commonTexts).noInternet : this.t.groupNotFound)
  }

  /** A sale, in the group where its shop's accounts are kept. */
  openRecord = async (id: string, isWanted: () => boolean): Promise<void> => {
    // Only 36 characters of hex digits and hyphens are sent to the server. Any other id, like a
    // failed call, counts as no record.
    const record = /^[0-9a-f-]{36}$/i.test(id) ? await this.loadSale(id).catch(() => undefined) : undefined
    // Without a record the lookup is skipped, which spares its refreshes.
    const group = record && (await this.#listed((one) => isAccountsGroup(one) && one.shopId === record.shopId))
    if (!this.isCurrent() || !isWanted()) return
    // The record must carry the very id that was asked for, otherwise it isn't opened.
    if (record?.id === id && group) await this.openGroup({ group, hisaabWala: true, initialRecord: record })
    else snack(this.t.recordNotOpened)
  }

  get mayAddShop(): boolean {
    return may(this.home.role, 'addShops')
  }

  /**
   * These are arrow fields, so they can be handed to a button without their object.
   */
  newChat = () => this.#tapped((taps) => taps.newChat())
  pickScope = () => this.#tapped((taps) => taps.pickScope())
  addShop = () => this.#tapped((taps) => taps.addShop())
  openWaitingSales = () => this.#tapped((taps) => taps.openWaitingSales())
  openCash = () => this.#tapped((taps) => taps.openCash())
  openCashToDecide = () => this.#tapped((taps) => taps.openCashToDecide())
  openSettings = () => this.#tapped((taps) => taps.openSettings())

  loadTaps = async (): Promise<HomeTaps> => {
    const { HomeTaps } = await import('./HomeTaps.ts')
    // Two callers may wait for the import at once; `??=` after the wait lets both end up with one
    // instance.
    this.#taps ??= new HomeTaps(this.app, this)
    return this.#taps
  }

  /** One that was made a moment ago isn't in the list yet; nor in the next one, when that was asked for before. */
  async #listed(isMeant: (group: ChatGroup) => boolean): Promise<ChatGroup | undefined> {
    const { store } = this.inbox
    // Looks before each refresh: a group already listed costs none, one that turns up after the
    // first costs one, and one that never does costs two and gives undefined.
    for (let looks = 0; looks < 2 && !store.visible.some(isMeant); looks++) await this.inbox.refresh({ force: true })
    return store.visible.find(isMeant)
  }

  async #tapped(tap: (taps: HomeTaps) => Promise<void>): Promise<void> {
    // Once loaded, a tap runs directly, without the check for open pages below.
    if (this.#taps) return tap(this.#taps)
    // Taps made while the code is being fetched are dropped, not queued.
    if (this.#isFetching) return
    this.#isFetching = true
    const taps = await this.loadTaps().catch(() => undefined)
    // Reset after a failure too, so that the next tap can try again.
    this.#isFetching = false
    if (!taps) snack(this.#bhasha.of(commonTexts).noInternet, { tone: 'error' })
    // He may have opened a chat meanwhile.
    else if (this.isCurrent() && pageStack.open.length === 0) await tap(taps)
  }

  private async loadSale(id: string) {
    // Imported on demand, so the sales calls load only when a record is opened.
    const { dailySale } = await import('#data/sales/sales/dailySalesCalls.ts')
    return (await dailySale(this.app.get(ApiClient), id)).data
  }

  /**
   * Looks only at what is listed now and asks for nothing, unlike `openKnown`.
   */
  find = (groupId: string) => this.inbox.store.visible.find(({ id }) => id === groupId)

  private get t() {
    return this.#bhasha.of(homeTexts)
  }
}
