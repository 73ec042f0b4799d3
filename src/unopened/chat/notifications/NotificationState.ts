import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { type NotificationQuery, NotificationService } from '#data/chat/notifications/NotificationService.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { type AppNotification, type NotificationListResponse, readNotifications } from './AppNotification.ts'
import { type NotificationCategory, notificationCategoryKey, withoutOldUpdates } from './notificationRules.ts'

const PAGE = { limit: 100, offset: 0 }
const NEWEST = { limit: 50, offset: 0 }
const COUNT_PAUSE_MS = 10_000

/** The ids that one tap has marked, so that only they are taken back when it fails. */
type Marked = readonly string[]
type Ask = () => Promise<ApiResponse>

/** What the server has announced to whoever is signed in, for the notification centre, the bell and its badges. */
export class NotificationState extends InApp {
  filter: NotificationCategory | undefined = undefined
  showsOnlyUnread = false
  private read: readonly Marked[] = []
  private deleted: readonly Marked[] = []
  readonly #server = this.app.get(NotificationService)
  readonly #pages = new Map<string, Load<NotificationListResponse>>()
  /** Pages that something has changed since. */
  readonly #old = new Set<Load<NotificationListResponse>>()
  readonly #count: Load<number>
  /** How many views show the list. */
  #shown = 0
  #countAskedAt: number | undefined
  #cancelCount: (() => void) | undefined

  constructor(app: App) {
    super(app)
    this.#count = new Load(app, this.#server.fetchUnreadCount)
    makeState<this, 'read' | 'deleted'>(this, { read: observableRef, deleted: observableRef })
    app.get(FCMService).handlers.notification = () => this.renew('news')
    app.session.onChange(this.forget)
  }

  /** The page of the chosen filter, as the server has it. */
  get page(): Load<NotificationListResponse> {
    const { filter: type, showsOnlyUnread } = this
    return this.#pageOf({ ...PAGE, type, unreadOnly: showsOnlyUnread || undefined })
  }

  /** The same with what this phone has just changed. */
  get visible(): NotificationListResponse | undefined {
    const page = this.page.value
    if (!page) return undefined
    const [read, deleted] = [new Set(this.read.flat()), new Set(this.deleted.flat())]
    let changed = 0
    const notifications = page.notifications.flatMap((one) => {
      const isGone = deleted.has(one.id)
      const isNewlyRead = !one.isRead && (isGone || read.has(one.id))
      if (isNewlyRead) changed += 1
      if (isGone) return []
      return isNewlyRead ? { ...one, isRead: true } : one
    })
    return { ...page, notifications, unreadCount: Math.max(0, page.unreadCount - changed) }
  }

  /** The server knows a filter's own rows by the same word, and sends others besides. */
  get listed(): readonly AppNotification[] {
    const all = this.visible?.notifications ?? []
    return this.filter ? all.filter((one) => notificationCategoryKey(one) === this.filter) : all
  }

  /** What the list itself says of unread ones; the server's count where there is no list. */
  get visibleUnread(): number {
    if (this.visible) return this.visible.unreadCount
    return this.page.hasFailed ? this.unreadCount : 0
  }

  /** For the bell and the badges. */
  get unreadCount(): number {
    return this.#count.value ?? 0
  }

  get isShown(): boolean {
    return this.#shown > 0
  }

  pick(filter: NotificationCategory | undefined) {
    this.filter = filter
    this.#ensure()
  }

  toggleUnread() {
    this.showsOnlyUnread = !this.showsOnlyUnread
    this.#ensure()
  }

  /** For as long as a view shows the list. Answers what ends that. */
  show(): () => void {
    this.#shown += 1
    this.#old.add(this.page)
    this.#ensure()
    this.askForCount()
    return () => {
      this.#shown -= 1
    }
  }

  /** Many views ask, and often: one question in ten seconds is enough, unless it is known that the count has changed. */
  askForCount(why: 'shown' | 'news' | 'changed' = 'shown') {
    const { clock } = this.app.platform
    const now = clock.now().getTime()
    const left = this.#countAskedAt === undefined ? 0 : this.#countAskedAt + COUNT_PAUSE_MS - now
    // A clock that was set back would else keep everybody waiting.
    if (why !== 'changed' && left > 0 && left <= COUNT_PAUSE_MS) {
      if (why === 'news') this.#cancelCount ??= clock.after(left, () => this.askForCount('changed'))
      return
    }
    this.#cancelCount?.()
    this.#cancelCount = undefined
    this.#countAskedAt = now
    void this.#count.load()
  }

  /** These three answer whether it was done; undefined when nobody waits for it any more. */
  markAsRead(id: string): Promise<boolean | undefined> {
    return this.markRead([id], () => this.#server.markAsRead(id))
  }

  markAllAsRead(): Promise<boolean | undefined> {
    const all = this.visible?.notifications.map(({ id }) => id) ?? []
    return this.markRead(all, this.#server.markAllAsRead)
  }

  deleteNotification(id: string): Promise<boolean | undefined> {
    const ids = [id]
    this.deleted = [...this.deleted, ids]
    return this.settle(
      () => this.#server.deleteNotification(id),
      () => {
        this.deleted = this.deleted.filter((one) => one !== ids)
      },
    )
  }

  /** The newest 50, without news of an app that this phone has already. */
  async newest(): Promise<NotificationListResponse | undefined> {
    const page = this.#pageOf(NEWEST)
    if (this.#isOld(page)) await this.#load(page)
    return page.value && withoutOldUpdates(page.value, this.app.platform.device.appVersion)
  }

  private markRead(ids: Marked, ask: Ask): Promise<boolean | undefined> {
    this.read = [...this.read, ids]
    return this.settle(ask, () => {
      this.read = this.read.filter((one) => one !== ids)
    })
  }

  private async settle(ask: Ask, takeBack: () => void): Promise<boolean | undefined> {
    const isCurrent = this.app.session.sameAsNow()
    // The server may have sent one without an id, and nobody can name it.
    const success = await ask().then(
      (answer) => answer.success,
      () => false,
    )
    if (!isCurrent()) return undefined
    if (success) this.renew('changed')
    else runInAction(takeBack)
    return success
  }

  private renew(why: 'news' | 'changed') {
    for (const page of this.#pages.values()) this.#old.add(page)
    if (this.isShown) this.#ensure()
    this.askForCount(why)
  }

  /** The next person finds nothing of this one; the pages empty themselves. */
  private forget() {
    this.filter = undefined
    this.showsOnlyUnread = false
    this.read = []
    this.deleted = []
    this.#countAskedAt = undefined
    this.#cancelCount?.()
    this.#cancelCount = undefined
  }

  #pageOf(query: NotificationQuery): Load<NotificationListResponse> {
    const key = JSON.stringify(query)
    const known = this.#pages.get(key)
    if (known) return known
    const { clock } = this.app.platform
    const page = new Load(this.app, (kept) =>
      kept.get(NotificationService).fetchNotifications(query, readNotifications(clock.now())),
    )
    this.#pages.set(key, page)
    return page
  }

  #isOld = (page: Load<NotificationListResponse>) => page.fresh === undefined || this.#old.has(page)

  #load(page: Load<NotificationListResponse>): Promise<void> {
    this.#old.delete(page)
    return page.load()
  }

  #ensure() {
    if (this.#isOld(this.page)) void this.#load(this.page)
  }
}
