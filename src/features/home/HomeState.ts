import { compareStructural, observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { readRole } from '#core/access/roles.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { hasPassed, LONG_AWAY_MS } from '#core/time/hasPassed.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { userDisplayName } from '#data/people/account/userDisplayName.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { CashToDecide } from './countCashToDecide.ts'
import type { WaitingSales } from './countWaiting.ts'
import type { NamedShop } from './slots.ts'
import { ACCOUNTS, INBOX, STOCK, type Workspace, workspaceTabsForRole } from './workspaces.ts'

const WAITING = 'home_waiting'

/** What the home shows of one person's shops: the workspace, the shops in view, the search, and what waits for him. */
export class HomeState extends InApp {
  workspace: Workspace = INBOX
  search = ''
  unreadOnly = false
  /** The chat beside the list, on a wide screen. */
  selected: OpenedGroup | undefined = undefined
  /** Rises whenever it opens anew: another one, or at a certain sheet. */
  selections = 0
  /** Rises whenever a first step of a shop may have been done. */
  stepsRevision = 0
  private chosenShopId: string | undefined = undefined
  readonly #auth = this.app.get(AuthProvider)
  readonly #selection = this.app.get(ShopSelectionProvider)
  readonly #sales: Load<ReadonlyMap<string, WaitingSales>>
  readonly #cash: Load<number>
  readonly #toDecide: Load<ReadonlyMap<string, CashToDecide>>
  readonly #memory = this.app.get(OwnMemory)
  readonly #changes = this.app.get(SalesTaazgi)
  readonly #cashNews = this.app.get(CashNews)
  readonly #clock = this.app.platform.clock

  constructor(app: App) {
    super(app)
    this.#sales = new Load(app, async () => (await import('./countWaiting.ts')).countPendingSales(app))
    this.#cash = new Load(app, async () => (await import('./countWaiting.ts')).countCashRequests(app))
    this.#toDecide = new Load(app, async () =>
      (await import('./countCashToDecide.ts')).countCashToDecide(app, this.role),
    )
    this.#restore(this.#memory.read(WAITING))
    makeState(this, { selected: observableRef, start: false })
  }

  /** While the home is on the screen; the answer ends it. */
  start(): () => void {
    return endAll([
      reaction(
        () => ({ sales: [...this.pendingSales], cash: this.cashRequests, toDecide: [...this.cashToDecide] }),
        (waiting) => this.#memory.write(WAITING, waiting),
        { equals: compareStructural },
      ),
      this.#countAnew(),
      reaction(() => this.#cashNews.revision, this.countCash),
      reaction(
        () => this.role,
        (_, before) => this.#changeRole(before),
      ),
    ])
  }

  /** He may stand in a workspace that he no longer has, and what waits for a manager was never counted for others. */
  readonly #changeRole = (before: string) => {
    if (!this.workspaces.includes(this.workspace)) this.show(INBOX)
    void this.countPendingSales()
    // At the start it is counted already.
    if (before) void this.countCash()
  }

  /** Once he is back from where he has approved sheets and handed cash over, or where he was for long. */
  #countAnew(): () => void {
    let counted = this.#changes.revision
    return reaction(
      () => (this.workspace === INBOX && pageStack.open.length === 0 ? this.#changes.revision : undefined),
      (revision) => {
        if (revision === undefined) return
        if (this.cashRequests > 0 || this.#isOld(this.#cash)) void this.countCashRequests()
        if (this.cashToDecide.size > 0 || this.#isOld(this.#toDecide)) void this.countCashToDecide()
        if (revision !== counted || this.#isOld(this.#sales)) void this.countPendingSales()
        counted = revision
      },
    )
  }

  /**
   * The list of chats counts anew after a long absence, but only while it is on the screen. What couldn't be counted is
   * old at once: without its number nobody is told that something waits.
   */
  #isOld = ({ readAt, isLoading, hasFailed }: Load<unknown>) =>
    !isLoading && (hasFailed || (readAt !== undefined && hasPassed(LONG_AWAY_MS, readAt, this.#clock.now())))

  /** What waited last time, so that its card stands at the first look. */
  #restore(kept: unknown) {
    const { sales, cash, toDecide } = (kept ?? {}) as {
      sales?: [string, number][]
      cash?: number
      toDecide?: [string, CashToDecide][]
    }
    if (sales) this.#sales.take(new Map(sales.map(([shopId, count]) => [shopId, { count }])), new Date(0))
    if (cash !== undefined) this.#cash.take(cash, new Date(0))
    if (toDecide) this.#toDecide.take(new Map(toDecide), new Date(0))
  }

  /** "" until the session is known. */
  get role(): string {
    return readRole(this.#auth.user?.role) ?? ''
  }

  get userName(): string {
    return this.#auth.user ? userDisplayName(this.#auth.user) : ''
  }

  get workspaces(): readonly Workspace[] {
    return workspaceTabsForRole(this.role)
  }

  get runsTheShop(): boolean {
    return runsTheShop(this.role)
  }

  get shops(): readonly NamedShop[] {
    return this.#selection.shops
  }

  get shopsKnown(): boolean {
    return this.#selection.hasLoaded || this.shops.length > 0
  }

  /** Nobody has said yet which shops there are. Their groups would stand among all others for a moment. */
  get shopsAreComing(): boolean {
    const { wasKept, failure } = this.#selection
    return !this.shopsKnown && !wasKept && !failure
  }

  /** The shop to which the home is narrowed, as long as there is one of that id. */
  get scopeShop(): NamedShop | undefined {
    return this.shops.find(({ id }) => id === this.chosenShopId)
  }

  /** What is shown where only one shop can be. */
  get singleShop(): NamedShop | undefined {
    const selected = this.#selection.selectedShop?.id
    return this.scopeShop ?? this.shops.find(({ id }) => id === selected) ?? this.shops[0]
  }

  get isSingleShop(): boolean {
    return this.workspace === STOCK || (this.workspace === ACCOUNTS && this.role === 'salesman')
  }

  /** How many sales wait for approval, by shop. */
  get pendingSales(): ReadonlyMap<string, number> {
    return new Map([...(this.#sales.value ?? [])].map(([shopId, { count }]) => [shopId, count]))
  }

  newestPendingSale(shopId: string): DailySalesRecord | undefined {
    return this.#sales.value?.get(shopId)?.newest
  }

  get cashRequests(): number {
    return this.#cash.value ?? 0
  }

  /** Cash that was handed to him or taken to the bank, and waits for his yes, by shop. */
  get cashToDecide(): ReadonlyMap<string, CashToDecide> {
    // What was counted for a manager leads a salesman to accounts where he decides nothing.
    return (this.#takesCash || !this.role ? this.#toDecide.value : undefined) ?? new Map()
  }

  /** As many as a tap leads to: those of the shop in view, or of all shops when nothing waits there. */
  get pendingSalesCount(): number {
    const here = this.scopeShop && this.pendingSales.get(this.scopeShop.id)
    return here || [...this.pendingSales.values()].reduce((sum, count) => sum + count, 0)
  }

  show(workspace: Workspace) {
    this.workspace = workspace
  }

  /** undefined: all shops. A single one is also remembered for the next start. */
  scopeTo(shopId: string | undefined) {
    this.chosenShopId = shopId
    if (shopId) void this.#selection.selectShopById(shopId)
  }

  type(search: string) {
    this.search = search
  }

  filterUnread(unreadOnly: boolean) {
    this.unreadOnly = unreadOnly
  }

  showAll() {
    this.search = ''
    this.unreadOnly = false
    this.chosenShopId = undefined
  }

  recheckSteps() {
    this.stepsRevision += 1
  }

  /** Answers whether it opens anew. */
  select(opened: OpenedGroup): boolean {
    const isOther = opened.group.id !== this.selected?.group.id || opened.initialRecord !== undefined
    this.workspace = INBOX
    this.selected = opened
    if (isOther) this.selections += 1
    return isOther
  }

  async countPendingSales(): Promise<void> {
    if (this.runsTheShop) await this.#sales.load()
  }

  countCashRequests(): Promise<void> {
    return this.#cash.load()
  }

  /** A salesman's accounts take no cash in. */
  get #takesCash(): boolean {
    return this.workspaces.includes(ACCOUNTS) && this.role !== 'salesman'
  }

  /** Costs a call for each shop. */
  async countCashToDecide(): Promise<void> {
    if (this.#takesCash) await this.#toDecide.load()
  }

  async countCash(): Promise<void> {
    await Promise.all([this.countCashRequests(), this.countCashToDecide()])
  }
}
