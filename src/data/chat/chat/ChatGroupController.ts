import { computed, makeObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { InApp } from '#core/InApp.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { Platform } from '#platform/Platform.ts'
import { ChatApi, type ChatApiResult } from './ChatApi.ts'
import { ChatFeed } from './ChatFeed.ts'
import type { ChatGroup, ChatMember } from './ChatGroup.ts'
import { type ChatMessage, tombstone } from './ChatMessage.ts'
import type { ChatMessageStatus } from './ChatMessageStatus.ts'
import { ChatOutbox } from './ChatOutbox.ts'
import { ChatReceipts } from './ChatReceipts.ts'
import { ChatSocket } from './ChatSocket.ts'
import { ChatTyping } from './ChatTyping.ts'
import { mergeMessages } from './mergeMessages.ts'
import { hideMessage, hideMessageForMe, messagesBefore } from './messageCalls.ts'
import { messageOfRow } from './OutboxRow.ts'
import type { OutgoingMessage } from './OutgoingMessage.ts'
import { isPaperReview } from './paperReview.ts'

const RESYNC_MS = 10_000
const ROSTER_MS = 45_000

interface Options {
  /** Whether the newest messages are before the user's eyes. Without it, whenever the app is in front. */
  readonly isSeen?: () => boolean
  /** Whether he reads further up: then nothing that he sees may go when the server answers. */
  readonly isFurtherUp?: () => boolean
  /** So many messages are wanted at once. */
  readonly wanted?: number
}

/**
 * One open group, kept up to date until it is disposed. Whoever shows it makes it, starts it and disposes it; when
 * somebody else signs in, it does nothing more.
 */
export class ChatGroupController extends InApp {
  readonly group: Pick<ChatGroup, 'id' | 'lastReadSeq'>
  readonly me: string
  /** The session that it belongs to. */
  readonly generation: number
  private readonly api = this.app.get(ChatApi)
  private readonly outbox = this.app.get(ChatOutbox)
  private readonly clock = this.app.get(ServerClock)
  private readonly session = this.app.session
  private readonly phone: Platform
  private readonly feed: ChatFeed
  private readonly typing: ChatTyping
  private readonly receipts: ChatReceipts
  private readonly socket: ChatSocket
  private readonly endings: (() => void)[] = []
  private readonly endStarted = endAll(this.endings)
  /** Taken by the server, which hasn't sent them round yet. */
  private echoes: readonly ChatMessage[] = []
  private started = false
  private disposed = false

  constructor(app: App, group: Pick<ChatGroup, 'id' | 'lastReadSeq'>, more: Options = {}) {
    super(app)
    const { isSeen = () => true, isFurtherUp = () => false, wanted = 0 } = more
    this.group = group
    this.me = app.session.getUserId() ?? ''
    this.generation = app.session.generation
    this.phone = app.platform
    this.typing = new ChatTyping(app.platform.clock)
    const isCurrent = () => this.isCurrent()
    this.feed = new ChatFeed(app, {
      groupId: group.id,
      wanted,
      isCurrent,
      isFurtherUp,
      onApplied: (messages) => this.onApplied(messages),
      onForgotten: () => {
        this.echoes = []
      },
      onCaughtUp: () => void this.markRead(),
    })
    this.receipts = new ChatReceipts(app, {
      group,
      me: this.me,
      isCurrent,
      isSeen,
      syncedSeq: () => this.feed.syncedSeq,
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
    makeObservable<this, 'echoes'>(this, { echoes: observableRef, pending: computed, visibleMessages: computed })
  }

  /** What the screen shows, oldest first. The same list until something changes. */
  get visibleMessages(): readonly ChatMessage[] {
    void this.feed.version
    return mergeMessages(this.feed.timeline, this.echoes, this.pending)
  }

  /** The user's messages that haven't left the phone, oldest first. */
  get pending(): readonly ChatMessage[] {
    return this.outbox.waiting(this.group.id).map((row) => messageOfRow(row, this.clock))
  }

  /** Until there is something to show, or nothing has been found. */
  get loading(): boolean {
    return this.feed.loading
  }

  /** Whether the server has answered; until then only what this phone remembers is here. */
  get isLoaded(): boolean {
    return this.feed.isLoaded
  }

  /**
   * Why there is nothing to read, although others may have written: the server couldn't be had, or this isn't the user's
   * group.
   */
  get missing(): 'notLoaded' | 'refused' | undefined {
    if (this.loading || this.isLoaded || this.highestSeq > 0) return undefined
    return this.feed.isRefused ? 'refused' : 'notLoaded'
  }

  /** Whether the server has older messages. */
  get hasMore(): boolean {
    return this.feed.hasMore
  }

  get loadingOlder(): boolean {
    return this.feed.loadingOlder
  }

  get highestSeq(): number {
    void this.feed.version
    return this.feed.timeline.highestSeq
  }

  get connected(): boolean {
    return this.socket.connected
  }

  get roster(): readonly ChatMember[] {
    return this.receipts.roster
  }

  /** As far as everybody else has read; 0 when nobody has, or there is nobody. */
  get readUpTo(): number {
    const others = this.roster.filter(({ userId }) => userId !== this.me)
    return others.length ? Math.min(...others.map(({ lastReadSeq }) => lastReadSeq)) : 0
  }

  get typingNames(): readonly string[] {
    const nameOf = (id: string) => this.roster.find(({ userId }) => userId === id)?.name || 'Koi'
    return [...this.typing.until.keys()].map(nameOf)
  }

  /** A message that the server has, if it is held here. */
  messageWithId(id: string): ChatMessage | undefined {
    void this.feed.version
    return this.feed.timeline.withId(id)
  }

  statusOf = (messageId: string): ChatMessageStatus | undefined => this.receipts.statuses.get(messageId)

  async start(): Promise<void> {
    if (this.started || !this.isCurrent()) return
    this.started = true
    const { clock, lifecycle, connectivity } = this.phone
    this.endings.push(
      this.outbox.onSent((message) => this.onSent(message)),
      lifecycle.onChange((state) => state === 'front' && void this.refreshAfterReturn()),
      this.session.onChange(() => this.dispose()),
      connectivity.onChange((kind) => kind !== 'none' && void this.refreshAfterReturn()),
    )
    void this.outbox.open()
    void this.socket.connect()
    await this.feed.open()
    if (!this.isCurrent()) return
    // Nobody looks at a hidden chat, and a phone in a pocket would ask all night. The live line goes on.
    const whenSeen = (work: () => Promise<void>) => () => void (lifecycle.state === 'front' && work())
    this.endings.push(
      clock.every(RESYNC_MS, whenSeen(this.resync)),
      clock.every(ROSTER_MS, whenSeen(this.refreshRoster)),
    )
    await this.refreshRoster()
  }

  /** Ends when the message is safe on this phone. Rejects when it isn't, as on a full phone: then keep the text. */
  async sendText(text: string, more: Omit<OutgoingMessage, 'groupId' | 'body'> = {}): Promise<void> {
    await this.outbox.enqueue({ ...more, groupId: this.group.id, body: text })
  }

  retry = (clientMsgId: string): Promise<void> => this.outbox.retry(clientMsgId)
  discard = (clientMsgId: string): Promise<void> => this.outbox.discard(clientMsgId)

  /** Fetches what is new. `fresh`: unless that has just been done. */
  resync = (fresh = false): Promise<void> => this.feed.resync(fresh)
  /** The page before the oldest message held. Answers how many were new. */
  loadOlder = (): Promise<number> => this.feed.loadOlder()
  sendTyping = (): void => this.socket.sendTyping()
  markRead = (): Promise<void> => this.receipts.markRead()
  refreshStatuses = (): Promise<void> => this.receipts.refreshStatuses()
  refreshRoster = (): Promise<void> => this.receipts.refreshRoster()

  deleteForEveryone = (message: ChatMessage): Promise<ChatApiResult<true>> =>
    this.empty(message, hideMessage(this.api, message.id))

  hideForMe = (message: ChatMessage): Promise<ChatApiResult<true>> =>
    this.empty(message, hideMessageForMe(this.api, message.id))

  /** As the server has it by now, here too. undefined: it can't be said. */
  async lookUp({ id, seq }: ChatMessage): Promise<ChatMessage | undefined> {
    const { value } = await messagesBefore(this.api, this.group.id, seq + 1)
    const now = this.isCurrent() ? value?.messages.find((message) => message.id === id) : undefined
    if (now) runInAction(() => this.feed.apply([now]))
    return now
  }

  /** Done by itself when the app comes back to the front or the network returns. */
  async refreshAfterReturn(): Promise<void> {
    if (!this.isCurrent()) return
    this.socket.reconnectNow()
    this.feed.becomeOld()
    await this.resync(true)
    await this.markRead()
    if (this.isCurrent()) await this.refreshRoster()
  }

  dispose(): void {
    this.disposed = true
    this.endStarted()
    this.receipts.stop()
    this.typing.stop()
    this.socket.close()
  }

  private isCurrent = (): boolean => !this.disposed && this.generation === this.session.generation

  private onSocketMessage(message: ChatMessage) {
    if (message.groupId !== this.group.id || !this.isCurrent()) return
    // Only the answer to its own request says whether the server holds the money of a paper.
    const isReview = (row: ChatMessage) => row.clientMsgId === message.clientMsgId && isPaperReview(row.metadata)
    if (message.clientMsgId && this.pending.some(isReview)) return
    this.feed.hear(message)
    if (message.senderId !== this.me) void this.markRead()
  }

  private onApplied(messages: readonly ChatMessage[]) {
    for (const message of messages) this.receipts.note(message)
    const { timeline } = this.feed
    const isThere = (echo: ChatMessage) =>
      timeline.withId(echo.id) || (echo.clientMsgId && timeline.hasClientId(echo.clientMsgId))
    if (this.echoes.some(isThere)) this.echoes = this.echoes.filter((echo) => !isThere(echo))
  }

  /** The outbox has brought it to the server, whose own news of it may take a while, or have come before. */
  private onSent(message: ChatMessage) {
    if (message.groupId !== this.group.id || !this.isCurrent() || this.feed.timeline.withId(message.id)) return
    // Without a number it is the newest, until the timeline has it.
    const seq =
      message.seq || Math.max(0, ...[...this.feed.timeline.messages, ...this.echoes].map((one) => one.seq)) + 1
    this.echoes = [...this.echoes.filter(({ id }) => id !== message.id), { ...message, seq }]
    this.receipts.refreshSoon()
  }

  private async empty(message: ChatMessage, call: Promise<ChatApiResult<true>>): Promise<ChatApiResult<true>> {
    const result = await call
    const held = this.feed.timeline.withId(message.id)
    if (result.value && held && this.isCurrent()) runInAction(() => this.feed.apply([tombstone(held)]))
    return result
  }

  private ownMessages(most: number): readonly ChatMessage[] {
    const own: ChatMessage[] = [...this.echoes]
    const { messages } = this.feed.timeline
    for (let place = messages.length - 1; place >= 0 && own.length < most; place--) {
      const message = messages[place]!
      if (message.senderId === this.me && message.seq > 0 && !message.hidden) own.push(message)
    }
    return own
  }
}
