import { makeObservable, observable, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { nextTask } from '#core/async/nextTask.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { ChatApi, type ChatApiResult } from './ChatApi.ts'
import { ChatHistory } from './ChatHistory.ts'
import type { ChatMessage } from './ChatMessage.ts'
import { ChatTimeline } from './ChatTimeline.ts'
import {
  LARGEST_PAGE,
  type MessagePage,
  messagesBefore,
  messagesSince,
  NEWER_PAGE,
  newestMessages,
} from './messageCalls.ts'
import { RecentChats } from './RecentChats.ts'

const FRESH_MS = 3000
const MOST_BUFFERED = 200
/** A live line that stands sooner after the first page was asked for has missed nothing. */
const LATE_MS = 1000

interface FeedOf {
  readonly groupId: string
  /** So many messages are wanted at once, as when all of them are unread. */
  readonly wanted: number
  /** false once the screen has closed or somebody else has signed in. */
  isCurrent(): boolean
  /** Whether one reads further up than the newest messages. */
  isFurtherUp(): boolean
  /** Hears everything that is added or replaced, within the same step. */
  onApplied(messages: readonly ChatMessage[]): void
  /** Nothing of the group may stay here. */
  onForgotten(): void
  /** The server has been asked and nothing is missing. */
  onCaughtUp(): void
}

/** The server's messages of one group, without a hole: from the phone first, then from the server, then live. */
export class ChatFeed extends InApp {
  readonly timeline = new ChatTimeline()
  /** Until there is something to show, or nothing has been found. */
  loading = true
  /** Whether the server has answered; until then only what this phone remembers is here. */
  isLoaded = false
  /** Whether the server has said that this isn't the user's group. */
  isRefused = false
  /** Whether the server has older messages. */
  hasMore = false
  loadingOlder = false
  /** Rises with every change of the timeline, which MobX would watch message by message. */
  version = 0
  /** Up to here nothing is missing. The live line may bring later messages while earlier ones are still to come. */
  syncedSeq = 0
  private readonly of: FeedOf
  private readonly api = this.app.get(ChatApi)
  private readonly history = this.app.get(ChatHistory)
  private readonly recent = this.app.get(RecentChats)
  private readonly clock = this.app.platform.clock
  private readonly generation: number
  private readonly resyncing = new SingleFlight<'resync', void>()
  private readonly older = new SingleFlight<'older', number>()
  private hasGap = false
  private hasListened = false
  /** The live line was down, and what changed meanwhile hasn't been asked for. */
  private wasAway = false
  private isLoadingFirst = false
  private buffer: ChatMessage[] = []
  /** What the live line has told while all is asked for again: that answer may be older. */
  private heardMeanwhile: Set<string> | undefined
  private lastFetchAt = 0
  private firstAskedAt = 0

  constructor(app: App, of: FeedOf) {
    super(app)
    this.of = of
    this.generation = app.session.generation
    makeObservable(this, {
      isLoaded: observable,
      isRefused: observable,
      loading: observable,
      hasMore: observable,
      loadingOlder: observable,
      version: observable,
    })
  }

  /** Ends when the server has answered. What this phone remembers stands there long before. */
  async open(): Promise<void> {
    void this.showHeld()
    await this.loadFirst()
  }

  /** Fetches what is new. `fresh`: unless that has just been done. */
  async resync(fresh = false): Promise<void> {
    const isLate = this.firstAskedAt > 0 && this.clock.now().getTime() - this.firstAskedAt > LATE_MS
    this.wasAway ||= fresh && (this.hasListened || isLate)
    this.hasListened ||= fresh
    if (!this.of.isCurrent() || this.isLoadingFirst) return
    if (!this.isLoaded) return this.loadFirst()
    await this.resyncing.run('resync', async () => {
      const now = this.clock.now().getTime()
      if (fresh && now - this.lastFetchAt < FRESH_MS && !this.hasGap) return
      this.lastFetchAt = now
      await this.catchUp()
      if (this.wasAway) await this.renew()
    })
  }

  /** The next resync asks, however fresh the last one is. */
  becomeOld(): void {
    this.lastFetchAt = 0
  }

  /** The page before the oldest message held. Answers how many were new, also to who asks while it is on its way. */
  loadOlder(): Promise<number> {
    return this.older.run('older', async () => {
      const oldest = this.timeline.messages[0]
      if (!this.of.isCurrent() || !this.hasMore || !oldest) return 0
      runInAction(() => {
        this.loadingOlder = true
      })
      const { value } = await messagesBefore(this.api, this.of.groupId, oldest.seq)
      if (!this.of.isCurrent()) return 0
      return runInAction(() => {
        this.loadingOlder = false
        if (!value) return 0
        const added = value.messages.filter(({ id }) => !this.timeline.withId(id)).length
        this.hasMore = value.hasMore && added > 0
        this.apply(value.messages)
        return added
      })
    })
  }

  /** A message from the live line. */
  hear(message: ChatMessage): void {
    if (this.isLoadingFirst) {
      // The page on its way may be older than this, and replaces everything.
      this.buffer.push(message)
      if (this.buffer.length > MOST_BUFFERED) this.buffer.shift()
    }
    this.heardMeanwhile?.add(message.id)
    runInAction(() => this.applyLive(message))
  }

  apply(messages: readonly ChatMessage[]): void {
    const changed = messages.filter((message) => this.timeline.put(message))
    this.of.onApplied(messages)
    this.version += 1
    if (!changed.length) return
    this.recent.keep(this.of.groupId, this.timeline.messages)
    this.history.put(this.of.groupId, changed, this.generation)
  }

  private async showHeld(): Promise<void> {
    this.show(await this.recent.load(this.of.groupId))
    // More of them, and what has changed since.
    this.show(await this.history.load(this.of.groupId, this.generation))
    if (this.history.isOnDisk) return
    await when(() => this.history.isOnDisk || this.isLoaded)
    if (!this.isLoaded) this.show(await this.history.load(this.of.groupId, this.generation))
  }

  private show(held: readonly ChatMessage[]) {
    if (!held.length || this.isLoaded || !this.of.isCurrent()) return
    runInAction(() => {
      for (const message of held) this.timeline.put(message)
      this.loading = false
      this.version += 1
    })
  }

  private async loadFirst(): Promise<void> {
    if (this.isLoadingFirst) return
    this.isLoadingFirst = true
    this.lastFetchAt = this.clock.now().getTime()
    this.firstAskedAt = this.lastFetchAt
    const result = await newestMessages(this.api, this.of.groupId, this.of.wanted)
    // To read two hundred messages and to put them in place are too much for one go.
    await nextTask()
    this.isLoadingFirst = false
    const missed = this.buffer
    this.buffer = []
    if (!this.of.isCurrent()) return
    let isKept = false
    runInAction(() => {
      this.loading = false
      this.isRefused = false
      if (!result.value) return this.forgetIfRefused(result)
      this.isLoaded = true
      isKept = this.keepWhatIsRead(result.value)
      if (isKept) return
      this.hasMore = result.value.hasMore
      // The same objects for what is the same: else all that is on the screen would be drawn anew.
      const messages = result.value.messages.map(this.timeline.heldOr)
      this.timeline.clear()
      this.syncedSeq = 0
      this.applyPage({ ...result.value, messages })
      this.history.replace(this.of.groupId, this.timeline.messages, this.generation)
      for (const message of missed) this.applyLive(message)
    })
    if (isKept) await this.resync()
    else if (this.isLoaded) this.of.onCaughtUp()
  }

  /**
   * The newest page would take away what one reads meanwhile: then all that this phone remembers is asked for again,
   * and whatever has come since.
   */
  private keepWhatIsRead({ messages }: MessagePage): boolean {
    const oldest = this.timeline.messages[0]?.seq ?? 0
    if (!this.of.isFurtherUp() || oldest === 0 || oldest >= (messages[0]?.seq ?? 0)) return false
    this.hasMore = oldest > 1
    this.syncedSeq = Math.max(1, oldest - 1)
    return true
  }

  /** What was deleted while nobody listened keeps its number, and so is nothing new. */
  private async renew(): Promise<void> {
    const heard = new Set<string>()
    this.heardMeanwhile = heard
    const held = Math.min(this.timeline.messages.length, LARGEST_PAGE)
    const { value } = await newestMessages(this.api, this.of.groupId, held)
    this.heardMeanwhile = undefined
    if (!value || !this.of.isCurrent()) return
    this.wasAway = false
    runInAction(() => {
      this.apply(value.messages.filter(({ id }) => this.timeline.withId(id) && !heard.has(id)))
    })
  }

  private async catchUp(): Promise<void> {
    for (let isMore = true; isMore; ) {
      this.hasGap = false
      const result = await messagesSince(this.api, this.of.groupId, this.syncedSeq)
      const { value } = result
      if (!this.of.isCurrent()) return
      if (!value) {
        this.becomeOld()
        return runInAction(() => this.forgetIfRefused(result))
      }
      if (value.messages.length) runInAction(() => this.applyPage(value))
      isMore = value.messages.length === NEWER_PAGE || this.hasGap
    }
    this.of.onCaughtUp()
  }

  /** Who is no member any more keeps nothing of the group. */
  private forgetIfRefused({ status }: ChatApiResult<unknown>) {
    if (status !== 403 && status !== 404) return
    this.timeline.clear()
    this.syncedSeq = 0
    this.isLoaded = false
    this.isRefused = true
    this.hasMore = false
    this.version += 1
    this.of.onForgotten()
    this.recent.forget(this.of.groupId)
    this.history.replace(this.of.groupId, [], this.generation)
  }

  private applyLive(message: ChatMessage) {
    // One from further back, as when it is deleted, comes with its neighbours: alone it would hide that they are missing.
    if (message.seq < (this.timeline.messages[0]?.seq ?? 0)) return
    this.apply([message])
    this.advance()
    if (!this.isLoaded || message.seq <= this.syncedSeq) return
    this.hasGap = true
    void this.resync()
  }

  private applyPage({ messages }: MessagePage) {
    this.apply(messages)
    this.syncedSeq = Math.max(this.syncedSeq, messages.at(-1)?.seq ?? 0)
    this.advance()
  }

  private advance() {
    while (this.timeline.hasSeq(this.syncedSeq + 1)) this.syncedSeq += 1
  }
}
