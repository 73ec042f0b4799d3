import { reaction, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { painted } from '#core/async/painted.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { ChatGroupController } from '#data/chat/chat/ChatGroupController.ts'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import {
  closeTarget,
  type DayTarget,
  dayCardsTarget,
  type GroupSeen,
  isProcessingHidden,
} from '#data/chat/chat/groupRules.ts'
import { PdfPolicy } from '#data/chat/chat/PdfPolicy.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { DinKaHisaab } from '#data/sales/sales/dayTotals.ts'
import { TimelineState } from '#kit/chat/timeline/TimelineState.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { StackEntry } from '#kit/stack/StackEntry.ts'
import { GroupPeople } from './GroupPeople.ts'
import { joinGroup, type NamedPart } from './joinGroup.ts'
import type { GroupPanel, GroupPart, OlderMessages, OpenGroup, RegisterUpload, SheetRows } from './OpenGroup.ts'
import { ReadingStart } from './ReadingStart.ts'
import type { OpenedGroup } from './screens.ts'
import { showDetails } from './showDetails.ts'
import { messageRowKey } from './timelineRows.ts'
import { reachOfUnread, UnreadPlace } from './UnreadPlace.ts'
import { Composer } from './writing/Composer.ts'
import { GroupFiles } from './writing/GroupFiles.ts'
import { ReplyTarget } from './writing/ReplyTarget.ts'

const OLDER_AGAIN_MS = 5000
const FLASH_MS = 1400
/** Longer than a group's first messages take to be drawn. */
const DRAWN_MS = 1000
/** So long a sheet waits for the messages around it. Without a network they never come. */
const ANSWER_MS = 5000
/** So far back a sheet is looked for among the messages. */
const MOST_PAGES = 20

/** One group, shown to one person. Another group or another person gets another object, so nothing is ever reset. */
export class GroupState extends InApp implements OpenGroup {
  readonly opened: OpenedGroup
  readonly chat: ChatGroupController
  readonly reply = new ReplyTarget()
  readonly composer: Composer
  readonly files: GroupFiles
  readonly people: GroupPeople
  readonly pdfs: PdfPolicy
  readonly timeline: TimelineState
  readonly unread: UnreadPlace
  readonly reading: ReadingStart
  /** What other subjects put into it. */
  readonly parts: readonly NamedPart[]
  /** false once somebody else has signed in: then nothing of the group may be seen, whatever still arrives. */
  isCurrent = true
  /** The message that lights up after a jump to it. */
  flashed: string | undefined = undefined
  #endFlash = () => {}
  #cancelOlder = () => {}
  readonly #page: StackEntry | undefined
  readonly #store = this.app.get(ChatFirstStore)
  readonly #auth = this.app.get(AuthProvider)
  readonly #session = this.app.session
  readonly #clock = this.app.platform.clock

  /** `page`: on which it stands; none beside the list of chats. */
  constructor(app: App, opened: OpenedGroup, page?: StackEntry) {
    super(app)
    this.opened = opened
    this.#page = page
    this.timeline = new TimelineState(app.platform.clock, true)
    this.chat = new ChatGroupController(app, opened.group, {
      isSeen: () => this.reading.isPlaced && this.timeline.atBottom && this.isOnTop,
      isFurtherUp: () => !this.timeline.atBottom,
      wanted: reachOfUnread(opened.group),
    })
    this.unread = new UnreadPlace(opened.group, this.chat, app.platform.clock)
    this.reading = new ReadingStart(this, app.platform.clock)
    this.composer = new Composer(app, opened.group.id, this.reply, () => this.hasWritten())
    this.files = new GroupFiles(app, this)
    this.people = new GroupPeople(app, opened.group)
    this.pdfs = new PdfPolicy(app, opened.group)
    makeState(this, {
      opened: false,
      chat: false,
      timeline: false,
      unread: false,
      reading: false,
      reply: false,
      composer: false,
      files: false,
      people: false,
      pdfs: false,
      parts: false,
      start: false,
    })
    this.parts = opened.askSource ? [] : joinGroup(this, app)
  }

  get group(): ChatGroup {
    return this.opened.group
  }

  get title(): string {
    const { operationalProfile, shopId } = this.group
    return (operationalProfile !== 'ops_review' && this.#store.shopName(shopId)) || this.name
  }

  /** It may have been renamed since it was opened. */
  get name(): string {
    return this.people.info?.name || this.group.name
  }

  /** A page that was opened from the group covers it. */
  get isOnTop(): boolean {
    return pageStack.topPage === this.#page
  }

  get me(): string {
    return this.chat.me
  }

  get role(): string {
    return (this.#auth.user?.role ?? '').trim().toLowerCase()
  }

  get peer(): ChatGroupMember | undefined {
    return this.people.peer
  }

  get messages(): readonly ChatMessage[] {
    return this.isCurrent ? this.chat.visibleMessages : []
  }

  messageWithId(id: string): ChatMessage | undefined {
    const message = this.isCurrent ? this.chat.messageWithId(id) : undefined
    return message?.hidden ? undefined : message
  }

  get panel(): GroupPanel | undefined {
    return this.isCurrent ? this.only((part) => part.panel?.()) : undefined
  }

  get days(): readonly DinKaHisaab[] {
    return (this.isCurrent && this.only((part) => part.days?.())) || []
  }

  get registerUpload(): RegisterUpload | undefined {
    return this.only((part) => part.registerUpload)
  }

  get SheetRows(): SheetRows | undefined {
    return this.only((part) => part.SheetRows)
  }

  /** Whose days stand between the messages. */
  get dayTarget(): DayTarget | undefined {
    return this.isCurrent ? dayCardsTarget(this.seen) : undefined
  }

  /** Whose day can be closed from here. */
  get closeTarget(): DayTarget | undefined {
    return this.isCurrent ? closeTarget(this.seen) : undefined
  }

  /** Whether its rules hide what becomes of its papers. */
  get isProcessingHidden(): boolean {
    return isProcessingHidden(this.seen)
  }

  private get seen(): GroupSeen {
    const { groups } = this.#store.groups
    const isAccounts = this.opened.hisaabWala
    return { group: this.group, controls: this.pdfs.controls, role: this.role, groups, isAccounts }
  }

  /** Keeps the group up to date until the answer is called. */
  start(): () => void {
    const endings = [
      this.end,
      () => this.chat.dispose(),
      () => this.#endFlash(),
      () => this.#cancelOlder(),
      this.#session.onChange(this.leave),
      reaction(
        () => this.messages.findLast(({ seq }) => seq > 0),
        (newest) => newest && this.#store.noteNewest(this.group.id, newest),
      ),
      this.reading.start(),
      reaction(
        () => this.isOnTop,
        (isOnTop) => isOnTop && this.reachedBottom(),
      ),
      reaction(
        () => this.reply.messageId && this.messages.find(({ id }) => id === this.reply.messageId),
        (message) => {
          if (!message) return
          // One that is deleted while he writes would still be quoted to him, and to nobody else.
          if (message.hidden) this.reply.clear()
          else if (this.reply.leftId) this.reply.choose(message)
        },
      ),
      reaction(
        () => this.reply.messageId,
        () => void this.composer.targetChanged(),
      ),
      reaction(
        () => this.chat.connected && !this.people.info,
        (isMissing) => isMissing && this.people.loadMissing(),
      ),
    ]
    void this.chat.start()
    void this.composer.restore()
    void this.startOthers(endings)
    return endAll(endings)
  }

  /** One with each picture, and none while the messages are drawn: a slow phone has no time for both. */
  private async startOthers(endings: (() => void)[]) {
    const others = [
      () => void this.openFiles(),
      () => this.people.loadMissing(),
      () => void endings.push(this.pdfs.start()),
    ]
    const isDrawn = this.isDrawn()
    for (const start of others) {
      await painted()
      if (!this.isCurrent) return
      start()
      // Without a network there may be no messages to wait for.
      await Promise.race([isDrawn, this.#clock.wait(DRAWN_MS)])
    }
    await isDrawn
    // What is older is asked for after the next picture.
    await painted()
    await painted()
    if (this.isCurrent) endings.push(...this.startParts())
  }

  /** What has just been shared comes before what was left here earlier. */
  private async openFiles() {
    const { shared } = this.opened
    if (shared?.paths.length) await this.files.preview(shared.paths, { caption: shared.text, onKept: shared.onTaken })
    else if (shared && (await this.composer.add(shared.text))) await shared.onTaken()
    if (this.isCurrent) await this.files.bringBack()
  }

  /** The messages come first, and take a slow phone several pictures. A hidden page draws none. */
  private async isDrawn(): Promise<void> {
    await when(() => !this.chat.loading)
    const isSeen = when(() => this.timeline.first.isInView && this.reading.isShown)
    await Promise.race([isSeen, this.#clock.wait(DRAWN_MS)])
  }

  private startParts(): (() => void)[] {
    return [
      ...this.parts.flatMap((part) => part.start?.() ?? []),
      reaction(
        () => this.chat.connected,
        () => void this.refreshParts(),
      ),
    ]
  }

  get older(): OlderMessages {
    const { hasMore, loadingOlder: isLoadingMore } = this.chat
    return { isLoading: false, hasMore, isLoadingMore, hasMoreFailed: false, loadMore: this.loadOlder }
  }

  async loadOlder(): Promise<void> {
    const { chat, reading, timeline } = this
    if (!reading.isPlaced || !this.isCurrent || !chat.hasMore || chat.loadingOlder) return
    this.#cancelOlder()
    const added = await chat.loadOlder()
    if (added || !chat.hasMore || !this.isCurrent) return
    // That page was lost. Who stands at the oldest message can't scroll any further up, and nothing would ask again.
    this.#cancelOlder = this.#clock.after(OLDER_AGAIN_MS, () => timeline.resized())
  }

  /** What can't be had now stays as it was. */
  async refresh(): Promise<void> {
    await Promise.all([this.chat.resync(), this.refreshParts()])
  }

  private refreshParts() {
    return Promise.all(this.parts.map((part) => part.refresh?.()))
  }

  /** Of what stands here once, whoever brings it. */
  private only<T>(read: (part: GroupPart) => T | false | undefined): T | undefined {
    for (const part of this.parts) {
      const found = read(part)
      if (found) return found
    }
  }

  reachedBottom() {
    if (this.reading.isPlaced) void this.chat.markRead()
  }

  /** Whoever writes has read, and sees his own words. */
  hasWritten() {
    this.unread.forget()
    this.timeline.neecheChalo()
  }

  /** The next text or photo answers it. */
  answer(message: ChatMessage) {
    if (!this.isCurrent || message.hidden || message.sendState !== 'sent') return
    this.reply.choose(message)
    this.composer.focus()
  }

  answerWithPhotos(message?: ChatMessage): Promise<void> {
    return this.files.answerWithPhotos(message)
  }

  async sendText(text: string, replyToId?: string): Promise<void> {
    if (!this.isCurrent) throw new Error('The group is closed')
    await this.chat.sendText(text, { replyToId })
    this.hasWritten()
  }

  preview(paths: readonly string[], caption?: string): Promise<void> {
    return this.files.preview(paths, { caption })
  }

  async write(text: string): Promise<void> {
    await this.composer.add(text)
  }

  showDetails(): Promise<void> {
    return showDetails(this.app, this)
  }

  stay(): () => boolean {
    const { timeline } = this
    const { interaction } = timeline
    timeline.stay()
    return () => timeline.interaction === interaction
  }

  /** To a sale sheet, wherever it stands; or it says why not. */
  async showSheet(sheet: string | DailySalesRecord): Promise<void> {
    const { timeline } = this
    const { interaction } = timeline
    const found = await this.only((part) => part.findSheet)?.(sheet)
    if (!found || !this.isCurrent) return
    await this.loadBackTo(found.at)
    await when(() => !this.isCurrent || timeline.holds(found.key))
    // Who has begun to read meanwhile isn't taken away from there.
    if (timeline.interaction === interaction) await timeline.scrollToPiece(found.key)
  }

  /** A sheet stands among the messages of its day, or it would wander while those come. */
  private async loadBackTo(time: Date): Promise<void> {
    const { chat } = this
    if (!this.isBefore(time)) return
    // Until the server has answered, nothing tells that there are older ones than this phone remembers.
    await Promise.race([when(() => chat.isLoaded || !this.isCurrent), this.#clock.wait(ANSWER_MS)])
    for (let page = 0; page < MOST_PAGES && this.isBefore(time); page++) {
      if (!chat.hasMore || !(await chat.loadOlder())) return
    }
  }

  private isBefore(time: Date): boolean {
    const oldest = this.messages.find(({ seq }) => seq > 0)
    return oldest !== undefined && oldest.createdAt > time
  }

  /** To the message that another one answers. */
  async showMessage(message: ChatMessage): Promise<void> {
    if (!(await this.timeline.scrollToPiece(messageRowKey(message)))) return
    this.#endFlash()
    runInAction(() => {
      this.flashed = message.id
    })
    this.#endFlash = this.#clock.after(FLASH_MS, () =>
      runInAction(() => {
        this.flashed = undefined
      }),
    )
  }

  private end() {
    this.isCurrent = false
  }

  private leave() {
    this.end()
    this.composer.leave()
    this.reply.clear()
  }
}
