import { compareShallow, observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { OwnMemory } from '#core/preferences/OwnMemory.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { isFound } from '#core/text/isFound.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { isAccountsGroup, shopGroupsOf, type V2DukaanKeGroup } from '#data/chat/chat/groupsOfShops.ts'
import { PushChatActivity } from '#data/chat/chat/PushChatActivity.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { activityLabel } from './activityLabel.ts'
import type { HomeState } from './HomeState.ts'
import type { ScrollPlace } from './InboxScrollView.tsx'
import { inboxPreviewText, isNewer, lastActivity } from './inboxPreview.ts'
import { homeTexts } from './texts/index.ts'

const BURST_MS = 250
const LOOK_EVERY_MS = 30_000
/** Every how many of these looks doesn't wait for a push. Not all news brings one: a deleted message doesn't. */
const SURE_LOOK = 10

/** One line of the list. */
export interface InboxRow {
  readonly testId: string
  readonly title: string
  /** Missing for a shop that has no group yet. */
  readonly group: ChatGroup | undefined
  /** Of a shop's own row. */
  readonly shopId: string
  readonly hisaabWala: boolean
  readonly preview: string
  readonly time: string
  /** Its group may still come. */
  readonly isComing: boolean
}

/** The list of chats: its rows, their last words, and how it stays fresh. */
export class InboxState extends InApp {
  readonly store = this.app.get(ChatFirstStore)
  /** Where the reader was, for when he comes back from another workspace. */
  readonly place: ScrollPlace
  readonly #home: HomeState
  readonly #api = this.app.get(ChatApi)
  readonly #bhasha = this.app.get(Bhasha)
  readonly #push = this.app.get(PushChatActivity)
  readonly #clock = this.app.platform.clock
  readonly #lifecycle = this.app.platform.lifecycle
  readonly #renewing: RunOnceMore
  /** Everything that the list itself needs has come. The first look at it waits for nothing else. */
  isWhole = false
  private serverText: (metadata: JsonObject) => string = () => ''
  #hasServerTexts = false
  private now: Date
  private isInFront: boolean
  /** News that came while nobody saw the list. */
  #isBehind = false
  #looks = 0
  /** The rows as they were last, by their ids. */
  readonly #rows = new Map<string, InboxRow>()

  constructor(app: App, home: HomeState) {
    super(app)
    this.#home = home
    this.place = keptPlace(app)
    this.now = this.app.get(ServerClock).now()
    this.isInFront = this.#lifecycle.state === 'front'
    this.#renewing = new RunOnceMore(() => this.#renew(), BURST_MS, this.#clock)
    makeState<this, 'serverText' | 'now'>(this, {
      store: false,
      place: false,
      serverText: observableRef,
      now: observableRef,
    })
  }

  /** Every shop with the group that keeps its accounts. */
  get entries(): readonly V2DukaanKeGroup[] {
    return shopGroupsOf(this.#home.shops, this.store.visible)
  }

  /** Until the groups have come once, nothing can be said of them. */
  get groupsKnown(): boolean {
    return this.isAnswered && !(this.store.groups.hasFailed && this.store.groups.groups.length === 0)
  }

  /** Whether the first load of the groups has ended, however it did. */
  get isAnswered(): boolean {
    const { groups, loading, hasFailed } = this.store.groups
    return groups.length > 0 || !loading || hasFailed
  }

  get shopRows(): readonly InboxRow[] {
    const t = this.#bhasha.of(homeTexts)
    return this.allShopRows.filter(({ title, group, preview }) =>
      this.isFound(title, t.shopAccounts, group?.name ?? '', preview),
    )
  }

  get groupRows(): readonly InboxRow[] {
    return this.allGroupRows.filter(({ group }) => group && this.isFound(this.store.titleOf(group), group.lastBody))
  }

  /** The chat beside the list. What the role may no longer see goes from the screen, too. */
  get chosen(): ChatGroup | undefined {
    const { visible, groups } = this.store
    return [...visible, ...groups.left].find(({ id }) => id === this.#home.selected?.group.id)
  }

  /** Before the search, which changes with each letter: a row that stays the same object isn't drawn anew. */
  private get allShopRows(): readonly InboxRow[] {
    const { scopeShop, unreadOnly } = this.#home
    return this.entries
      .filter(
        ({ shopId, group }) => (!scopeShop || shopId === scopeShop.id) && (!unreadOnly || (group?.unread ?? 0) > 0),
      )
      .map(({ shopId, shopName, group }) =>
        this.#keep({
          ...this.newsOf(group),
          testId: `v2-hisaab-${shopId}`,
          title: shopName,
          group,
          shopId,
          hisaabWala: true,
        }),
      )
  }

  /** Groups that were taken from him while something of his still waited to be sent there. */
  private get leftRows(): readonly InboxRow[] {
    const { notSent } = this.#bhasha.of(commonTexts)
    return this.store.groups.left.map((group) => ({
      testId: `v2-group-${group.id}`,
      title: this.store.titleOf(group) || group.name,
      group: { ...group, unread: 0 },
      shopId: '',
      hisaabWala: isAccountsGroup(group),
      preview: notSent,
      time: '',
      isComing: false,
    }))
  }

  private get allGroupRows(): readonly InboxRow[] {
    const { scopeShop, unreadOnly } = this.#home
    const main = new Set(this.entries.map(({ group }) => group))
    const rows = this.newestFirst
      .filter((group) => !main.has(group) && (!unreadOnly || group.unread > 0) && belongsTo(group, scopeShop?.id))
      .map((group) =>
        this.#keep({
          ...this.newsOf(group),
          testId: `v2-group-${group.id}`,
          title: this.store.titleOf(group) || group.name,
          group,
          shopId: '',
          hisaabWala: isAccountsGroup(group),
        }),
      )
    return [...this.leftRows, ...rows]
  }

  /** In the server's order, but whoever has spoken since stands above. */
  private get newestFirst(): readonly ChatGroup[] {
    const { visible, newest } = this.store
    const heard = (group: ChatGroup) => {
      const message = newest.get(group.id)
      return message && isNewer(message, group) ? message.createdAt.getTime() : 0
    }
    return visible.toSorted((a, b) => heard(b) - heard(a))
  }

  /** While the home is on the screen; the answer ends it. */
  start(): () => void {
    return endAll([
      this.#lifecycle.onChange(this.followFront),
      reaction(() => this.#push.revision, this.hear),
      reaction(() => this.isSeen, this.catchUp),
      this.#clock.every(LOOK_EVERY_MS, this.lookWithoutPush),
    ])
  }

  /** What the line has kept away comes with the next call. */
  async loadServerTexts(): Promise<void> {
    if (this.#hasServerTexts) return
    const file = await import('./serverText.ts').catch(() => undefined)
    if (!file || this.#hasServerTexts) return
    this.#hasServerTexts = true
    runInAction(() => {
      this.serverText = (metadata) => file.serverText(metadata, this.#bhasha)
    })
  }

  /** The groups themselves, and what the list of them doesn't tell. */
  async refresh(options?: { force?: boolean }): Promise<void> {
    await this.store.refresh(options)
    runInAction(() => {
      this.now = this.app.get(ServerClock).now()
    })
    await this.fetchPreviews()
  }

  finish() {
    this.isWhole = true
  }

  /** Asks for the last words of groups that the server lists without them. */
  async fetchPreviews(): Promise<void> {
    const isSameSession = this.app.session.sameAsNow()
    const silent = this.store.visible.filter((group) => {
      const isMute = !group.lastAt && !group.lastBody && !group.lastMediaKind && !group.lastMediaName
      return (
        group.lastSeq >= 1 && !group.lastHidden && isMute && (this.store.newest.get(group.id)?.seq ?? 0) < group.lastSeq
      )
    })
    if (silent.length === 0) return
    // The home is whole without them, and the next look at the groups asks again.
    const calls = await import('#data/chat/chat/messageCalls.ts').catch(() => undefined)
    if (!calls) return
    await mapConcurrent(silent, async ({ id }) => {
      const { value } = await calls.newestMessage(this.#api, id)
      const newest = value?.messages.findLast(({ hidden }) => !hidden)
      if (newest && isSameSession()) this.store.noteNewest(id, newest)
    })
  }

  /** A row that still says the same stays the same object: one read chat had the whole list drawn anew. */
  #keep(row: InboxRow): InboxRow {
    const before = this.#rows.get(row.testId)
    if (before && compareShallow(before, row)) return before
    this.#rows.set(row.testId, row)
    return row
  }

  private get isSeen(): boolean {
    return this.isInFront && pageStack.open.length === 0
  }

  private newsOf(group: ChatGroup | undefined): Pick<InboxRow, 'preview' | 'time' | 'isComing'> {
    const t = this.#bhasha.of(homeTexts)
    if (!group) return { preview: this.groupsKnown ? t.noGroupYet : '', time: '', isComing: !this.isAnswered }
    const newest = this.store.newest.get(group.id)
    return {
      preview: inboxPreviewText(group, newest, { t, serverText: this.serverText }),
      time: activityLabel(lastActivity(group, newest), this.now, this.#bhasha.of(dateTexts)),
      isComing: false,
    }
  }

  private isFound(...words: string[]): boolean {
    return isFound(this.#home.search, ...words)
  }

  private followFront(state: 'front' | 'hidden') {
    // What was pushed meanwhile may not have reached the page.
    if (state === 'front') this.#isBehind = true
    this.isInFront = state === 'front'
  }

  private async lookWithoutPush() {
    if (!this.isSeen) return
    this.#looks += 1
    if (this.#looks % SURE_LOOK !== 0 && (await this.#isPushed())) return
    this.hear()
    void this.#home.countCashRequests()
  }

  /** Muted groups get no pushes, and they tell of sales and cash, too. */
  async #isPushed(): Promise<boolean> {
    if (this.store.groups.groups.some(({ muted }) => muted)) return false
    const push = await import('#data/chat/push/FCMService.ts').catch(() => undefined)
    return push !== undefined && this.app.get(push.FCMService).isReached()
  }

  private hear() {
    this.#isBehind = true
    this.catchUp()
  }

  private catchUp() {
    if (!this.isSeen || !this.#isBehind) return
    this.#isBehind = false
    void this.#renewing.ask()
  }

  async #renew() {
    // The list may have been left within the wait.
    if (this.isSeen) await this.refresh({ force: true })
    else this.#isBehind = true
  }
}

/** Without a scope every group belongs; so does one of no shop, as a direct chat. */
function belongsTo({ workspace, shopId }: ChatGroup, scopeId: string | undefined): boolean {
  if (!scopeId) return true
  return workspace ? workspace.shopIds.includes(scopeId) : !shopId || shopId === scopeId
}

/** The next start finds the rows where this one has left them. */
function keptPlace(app: App): ScrollPlace {
  const memory = app.get(OwnMemory)
  let top = memory.read('home_top') as ScrollPlace['top']
  return {
    scrollTop: 0,
    get top() {
      return top
    },
    set top(size) {
      top = size
      memory.write('home_top', size)
    },
  }
}
