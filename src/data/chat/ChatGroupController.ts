import { computed, makeObservable, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Platform } from '#platform/Platform.ts'
import { ChatApi, type ChatApiResult } from './ChatApi.ts'
import type { ChatGroup, ChatMember } from './ChatGroup.ts'
import { ChatHistory } from './ChatHistory.ts'
import { type ChatMessage, tombstone } from './ChatMessage.ts'
import type { ChatMessageStatus } from './ChatMessageStatus.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { ChatReceipts } from './ChatReceipts.ts'
import { ChatSocket } from './ChatSocket.ts'
import { ChatTimeline } from './ChatTimeline.ts'
import { ChatTyping } from './ChatTyping.ts'
import { mergeMessages } from './mergeMessages.ts'
import {
  hideMessage,
  hideMessageForMe,
  type MessagePage,
  messagesBefore,
  messagesSince,
  NEWER_PAGE,
  newestMessages,
} from './messageCalls.ts'
import { messageOfRow } from './OutboxRow.ts'
import type { OutgoingMessage } from './OutgoingMessage.ts'
import { isPaperReview } from './paperReview.ts'
import { RecentChats } from './RecentChats.ts'

const RESYNC_MS = 10_000
const ROSTER_MS = 45_000
const FRESH_MS = 3000
const MOST_BUFFERED = 200

interface Options {
  /** Whether the newest messages are before the user's eyes. Without it, whenever the app is in front. */
  readonly isSeen?: () => boolean
}

/**
 * One open group, kept up to date until it is disposed. Whoever shows it makes it, starts it and disposes it; when
 * somebody else signs in, it does nothing more.
 */
export class ChatGroupController {
  readonly group: Pick<ChatGroup, 'id' | 'lastReadSeq'>
  readonly me: string
  /** The session that it belongs to. */
  readonly generation: number
  /** Until there is something to show, or nothing has been found. */
  loading = true
  /** Whether the server has older messages. */
  hasMore = false
  loadingOlder = false
  private readonly api: ChatApi
  private readonly outbox: ChatOutbox
  private readonly history: ChatHistory
  private readonly recent: RecentChats
  private readonly session: AuthService
  private readonly phone: Platform
  private readonly timeline = new ChatTimeline()
  private readonly typing: ChatTyping
  private readonly receipts: ChatReceipts
  private readonly socket: ChatSocket
  private readonly resyncing = new SingleFlight<'resync', void>()
  private readonly endings: (() => void)[] = []
  private echoes: readonly ChatMessage[] = []
  /** Rises with every change of the timeline, which MobX would watch message by message. */
  private version = 0
  /** Up to here nothing is missing. The live line may bring later messages while earlier ones are still to come. */
  private syncedSeq = 0
  private hasGap = false
  private isLoaded = false
  private isLoadingFirst = false
  private buffer: ChatMessage[] = []
  private lastFetchAt = 0
  private started = false
  private disposed = false

  constructor(app: App, group: Pick<ChatGroup, 'id' | 'lastReadSeq'>, { isSeen = () => true }: Options = {}) {
    this.group = group
    this.session = app.session
    this.me = app.session.getUserId() ?? ''
    this.generation = app.session.generation
    this.phone = app.platform
    this.api = app.get(ChatApi)
    this.outbox = app.get(ChatOutbox)
    this.history = app.get(ChatHistory)
    this.recent = app.get(RecentChats)
    this.typing = new ChatTyping(app.platform.clock)
    this.receipts = new ChatReceipts(app, {
      group,
      me: this.me,
      isCurrent: () => this.isCurrent(),
      isSeen,
      syncedSeq: () => this.syncedSeq,
      ownMessages: (most) => this.ownMessages(most),
    })
    this.socket = new ChatSocket(app, group.id, {
      onConnect: () => void this.resync(true),
      onMessage: (message) => this.onSocketMessage(message),
      onTyping: (userId) => {
        if (userId !== this.me) this.typing.heard(userId)
      },
      onReceiptUpdate: () => this.receipts.refreshSoon(),
    })
    makeObservable<this, 'echoes' | 'version'>(this, {
      loading: observable,
      hasMore: observable,
      loadingOlder: observable,
      echoes: observableRef,
      version: observable,
      pending: computed,
      visibleMessages: computed,
    })
  }

  /** What the screen shows, oldest first. The same list until something changes. */
  get visibleMessages(): readonly ChatMessage[] {
    void this.version
    return mergeMessages(this.timeline, this.echoes, this.pending)
  }

  /** The user's messages that haven't left the phone, oldest first. */
  get pending(): readonly ChatMessage[] {
    return this.outbox.waiting(this.group.id).map(messageOfRow)
  }

  get highestSeq(): number {
    void this.version
    return this.timeline.highestSeq
  }

  /** One that the server has, if it is held here. */
  messageWithId(id: string): ChatMessage | undefined {
    void this.version
    return this.timeline.withId(id)
  }

  get connected(): boolean {
    return this.socket.connected
  }

  get roster(): readonly ChatMember[] {
    return this.receipts.roster
  }

  statusOf = (messageId: string): ChatMessageStatus | undefined => this.receipts.statuses.get(messageId)

  /** As far as everybody else has read; 0 when nobody has, or there is nobody. */
  get readUpTo(): number {
    const others = this.roster.filter(({ userId }) => userId !== this.me)
    return others.length ? Math.min(...others.map(({ lastReadSeq }) => lastReadSeq)) : 0
  }

  get typingNames(): readonly string[] {
    const nameOf = (id: string) => this.roster.find(({ userId }) => userId === id)?.name || 'Koi'
    return [...this.typing.until.keys()].map(nameOf)
  }

  async start(): Promise<void> {
    if (this.started || !this.isCurrent()) return
    this.started = true
    const { clock, lifecycle, connectivity } = this.phone
    this.endings.push(
      this.outbox.onSent((message) => this.onSent(message)),
      lifecycle.onChange((state) => state === 'front' && void this.refreshAfterReturn()),
      connectivity.onChange((kind) => kind !== 'none' && void this.refreshAfterReturn()),
    )
    this.outbox.open().catch(() => {})
    const firstPage = this.loadFirst()
    void this.socket.connect()
    await this.showHeld()
    await firstPage
    if (!this.isCurrent()) return
    this.endings.push(
      clock.every(RESYNC_MS, () => void this.resync()),
      clock.every(ROSTER_MS, () => void this.receipts.refreshRoster()),
    )
    await this.receipts.refreshRoster()
  }

  /** Fetches what is new. `fresh`: unless that has just been done. */
  async resync(fresh = false): Promise<void> {
    if (!this.isCurrent() || this.isLoadingFirst) return
    if (!this.isLoaded) return this.loadFirst()
    await this.resyncing.run('resync', async () => {
      const now = this.phone.clock.now().getTime()
      if (fresh && now - this.lastFetchAt < FRESH_MS && !this.hasGap) return
      this.lastFetchAt = now
      await this.catchUp()
    })
  }

  /** The page before the oldest message held. Answers how many were new. */
  async loadOlder(): Promise<number> {
    const oldest = this.timeline.messages[0]
    if (!this.isCurrent() || this.loadingOlder || !this.hasMore || !oldest) return 0
    runInAction(() => {
      this.loadingOlder = true
    })
    const { value } = await messagesBefore(this.api, this.group.id, oldest.seq)
    if (!this.isCurrent()) return 0
    return runInAction(() => {
      this.loadingOlder = false
      if (!value) return 0
      const added = value.messages.filter(({ id }) => !this.timeline.withId(id)).length
      this.hasMore = value.hasMore && added > 0
      this.apply(value.messages)
      return added
    })
  }

  /** Ends when the message is safe on this phone. Rejects when it isn't, as on a full phone: then keep the text. */
  async sendText(text: string, more: Omit<OutgoingMessage, 'groupId' | 'body'> = {}): Promise<void> {
    await this.outbox.enqueue({ ...more, groupId: this.group.id, body: text })
  }

  retry = (clientMsgId: string): Promise<void> => this.outbox.retry(clientMsgId)
  discard = (clientMsgId: string): Promise<void> => this.outbox.discard(clientMsgId)
  sendTyping = (): void => this.socket.sendTyping()
  markRead = (): Promise<void> => this.receipts.markRead()
  refreshStatuses = (): Promise<void> => this.receipts.refreshStatuses()
  refreshRoster = (): Promise<void> => this.receipts.refreshRoster()

  deleteForEveryone = (message: ChatMessage): Promise<ChatApiResult<true>> =>
    this.empty(message, hideMessage(this.api, message.id))

  hideForMe = (message: ChatMessage): Promise<ChatApiResult<true>> =>
    this.empty(message, hideMessageForMe(this.api, message.id))

  /** Done by itself when the app comes back to the front or the network returns. */
  async refreshAfterReturn(): Promise<void> {
    if (!this.isCurrent()) return
    this.socket.reconnectNow()
    this.lastFetchAt = 0
    await this.resync(true)
    await this.markRead()
  }

  dispose(): void {
    this.disposed = true
    for (const end of this.endings) end()
    this.receipts.stop()
    this.typing.stop()
    this.socket.close()
  }

  private isCurrent = (): boolean => !this.disposed && this.generation === this.session.generation

  private get recentKey(): string {
    return `${this.generation}/${this.me}/${this.group.id}`
  }

  /** What this phone remembers, for as long as the server hasn't answered. */
  private async showHeld(): Promise<void> {
    const recent = this.recent.get(this.recentKey)
    const held = recent.length ? recent : await this.history.load(this.group.id, this.generation)
    if (!held.length || this.isLoaded || !this.isCurrent()) return
    runInAction(() => {
      for (const message of held) this.timeline.put(message)
      this.loading = false
      this.version += 1
    })
  }

  private async loadFirst(): Promise<void> {
    if (this.isLoadingFirst) return
    this.isLoadingFirst = true
    this.lastFetchAt = this.phone.clock.now().getTime()
    const result = await newestMessages(this.api, this.group.id)
    this.isLoadingFirst = false
    const missed = this.buffer
    this.buffer = []
    if (!this.isCurrent()) return
    runInAction(() => {
      this.loading = false
      if (!result.value) return this.forgetIfRefused(result)
      this.isLoaded = true
      this.hasMore = result.value.hasMore
      this.timeline.clear()
      this.syncedSeq = 0
      this.applyPage(result.value)
      this.history.replace(this.group.id, this.timeline.messages, this.generation)
      for (const message of missed) this.applyLive(message)
    })
    await this.markRead()
  }

  private async catchUp(): Promise<void> {
    for (let isMore = true; isMore; ) {
      this.hasGap = false
      const result = await messagesSince(this.api, this.group.id, this.syncedSeq)
      const { value } = result
      if (!this.isCurrent()) return
      if (!value) return runInAction(() => this.forgetIfRefused(result))
      if (value.messages.length) runInAction(() => this.applyPage(value))
      isMore = value.messages.length === NEWER_PAGE || this.hasGap
    }
    void this.markRead()
  }

  /** Who is no member any more keeps nothing of the group. */
  private forgetIfRefused({ status }: ChatApiResult<unknown>) {
    if (status !== 403 && status !== 404) return
    this.timeline.clear()
    this.echoes = []
    this.syncedSeq = 0
    this.isLoaded = false
    this.hasMore = false
    this.version += 1
    this.recent.forget(this.recentKey)
    this.history.replace(this.group.id, [], this.generation)
  }

  private onSocketMessage(message: ChatMessage) {
    if (message.groupId !== this.group.id || !this.isCurrent()) return
    if (this.isLoadingFirst) {
      this.buffer.push(message)
      if (this.buffer.length > MOST_BUFFERED) this.buffer.shift()
    }
    // Only the answer to its own request says whether the server holds the money of a paper.
    const isReview = (row: ChatMessage) => row.clientMsgId === message.clientMsgId && isPaperReview(row.metadata)
    if (message.clientMsgId && this.pending.some(isReview)) return
    runInAction(() => this.applyLive(message))
    if (message.senderId !== this.me) void this.markRead()
  }

  private applyLive(message: ChatMessage) {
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

  private apply(messages: readonly ChatMessage[]) {
    const changed = messages.filter((message) => {
      this.receipts.note(message)
      return this.timeline.put(message)
    })
    const isDone = (echo: ChatMessage) =>
      this.timeline.withId(echo.id) || (echo.clientMsgId && this.timeline.hasClientId(echo.clientMsgId))
    if (this.echoes.some(isDone)) this.echoes = this.echoes.filter((echo) => !isDone(echo))
    this.version += 1
    if (!changed.length) return
    this.recent.keep(this.recentKey, this.timeline.messages)
    this.history.put(this.group.id, changed, this.generation)
  }

  /** The outbox has brought it to the server; the server's own news of it may take a while, or have come before. */
  private onSent(message: ChatMessage) {
    if (message.groupId !== this.group.id || !this.isCurrent() || this.timeline.withId(message.id)) return
    this.echoes = [...this.echoes.filter(({ id }) => id !== message.id), message]
    this.receipts.refreshSoon()
  }

  private async empty(message: ChatMessage, call: Promise<ChatApiResult<true>>): Promise<ChatApiResult<true>> {
    const result = await call
    const held = this.timeline.withId(message.id)
    if (result.value && held && this.isCurrent()) runInAction(() => this.apply([tombstone(held)]))
    return result
  }

  private ownMessages(most: number): readonly ChatMessage[] {
    const own: ChatMessage[] = [...this.echoes]
    const { messages } = this.timeline
    for (let place = messages.length - 1; place >= 0 && own.length < most; place--) {
      const message = messages[place]!
      if (message.senderId === this.me && message.seq > 0 && !message.hidden) own.push(message)
    }
    return own
  }
}
