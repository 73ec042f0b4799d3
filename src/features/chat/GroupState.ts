import { makeAutoObservable, observable, reaction, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { endAll } from '#core/async/endAll.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import { AuthProvider } from '#data/account/AuthProvider.ts'
import { ChatFirstStore } from '#data/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import { ChatGroupController } from '#data/chat/ChatGroupController.ts'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { canEnterPurchase, closeTarget, type DayTarget, dayCardsTarget, type GroupSeen } from '#data/chat/groupRules.ts'
import { PdfPolicy } from '#data/chat/PdfPolicy.ts'
import { saveShopStartMark } from '#data/shops/shopStartMark.ts'
import { TimelineState } from '#kit/chat/timeline/TimelineState.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import { DayWork } from './day/DayWork.ts'
import { tellNoSheet } from './day/tellNoSheet.ts'
import { GroupPeople } from './GroupPeople.ts'
import { groupScreen, type OpenedGroup } from './screens.ts'
import { showDetails } from './showDetails.ts'
import type { ChatSlots } from './slots.ts'
import { sortPhoto } from './sortPhoto.ts'
import { messageRowKey } from './timelineRows.ts'
import { UnreadPlace } from './UnreadPlace.ts'
import { Composer } from './writing/Composer.ts'
import { GroupFiles } from './writing/GroupFiles.ts'
import { ReplyTarget } from './writing/ReplyTarget.ts'

const FLASH_MS = 1400
/** So far back a sheet is looked for among the messages. */
const MOST_PAGES = 20

/** One group, shown to one person. Another group or another person gets another object, so nothing is ever reset. */
export class GroupState {
  readonly opened: OpenedGroup
  readonly chat: ChatGroupController
  readonly reply = new ReplyTarget()
  readonly composer: Composer
  readonly files: GroupFiles
  readonly day: DayWork
  readonly people: GroupPeople
  readonly pdfs: PdfPolicy
  readonly timeline: TimelineState
  readonly unread: UnreadPlace
  /** false once somebody else has signed in: then nothing of the group may be seen, whatever still arrives. */
  isCurrent = true
  /** The message that lights up after a jump to it. */
  flashed: string | undefined = undefined
  /** Notices whose photo needs no sorting. */
  readonly ignored = observable.set<string>()
  /** Whether the reading place is found; before, nothing counts as seen. */
  #isPlaced = false
  #endFlash = () => {}
  readonly #app: App
  readonly #store: ChatFirstStore
  readonly #auth: AuthProvider
  readonly #session: AuthService
  readonly #clock: Clock

  constructor(app: App, opened: OpenedGroup) {
    this.opened = opened
    this.timeline = new TimelineState(app.platform.clock)
    this.chat = new ChatGroupController(app, opened.group, {
      isSeen: () => this.#isPlaced && this.timeline.atBottom && this.isOnTop,
      isFurtherUp: () => !this.timeline.atBottom,
    })
    this.unread = new UnreadPlace(opened.group, this.chat, app.platform.clock)
    this.composer = new Composer(app, opened.group.id, this.reply, () => this.hasWritten())
    this.files = new GroupFiles(app, this)
    this.people = new GroupPeople(app, opened.group)
    this.pdfs = new PdfPolicy(app, opened.group)
    this.day = new DayWork(app, { chat: this.chat, target: () => this.dayTarget })
    this.#app = app
    this.#store = app.get(ChatFirstStore)
    this.#auth = app.get(AuthProvider)
    this.#session = app.session
    this.#clock = app.platform.clock
    makeAutoObservable(
      this,
      {
        opened: false,
        chat: false,
        timeline: false,
        unread: false,
        reply: false,
        composer: false,
        files: false,
        day: false,
        ignored: false,
        people: false,
        pdfs: false,
        start: false,
      },
      { autoBind: true },
    )
  }

  get group(): ChatGroup {
    return this.opened.group
  }

  get title(): string {
    const { name, operationalProfile, shopId } = this.group
    const shopName = operationalProfile !== 'ops_review' && this.#store.shopName(shopId)
    // It may have been renamed since it was opened.
    return shopName || this.people.info?.name || name
  }

  /** Beside the list of chats it has no page of its own, and one that lies over it covers it. */
  get isOnTop(): boolean {
    const { top } = pageStack
    return !top || (top.door === (groupScreen as unknown) && (top.input as OpenedGroup).group.id === this.group.id)
  }

  get me(): string {
    return this.chat.me
  }

  get role(): string {
    return (this.#auth.user?.role ?? '').trim().toLowerCase()
  }

  get messages(): readonly ChatMessage[] {
    return this.isCurrent ? this.chat.visibleMessages : []
  }

  /** Whose days stand between the messages. */
  get dayTarget(): DayTarget | undefined {
    return dayCardsTarget(this.seen)
  }

  /** Whose day can be closed from here. */
  get closeTarget(): DayTarget | undefined {
    return closeTarget(this.seen)
  }

  /** Whether a bill can be entered from here. */
  get takesPurchases(): boolean {
    return canEnterPurchase(this.group)
  }

  get canApprove(): boolean {
    return this.dayTarget !== undefined && runsTheShop(this.role)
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
      this.#session.onChange(this.leave),
      reaction(
        () => this.messages.findLast(({ seq }) => seq > 0),
        (newest) => newest && this.#store.noteNewest(this.group.id, newest),
      ),
      when(
        // What this phone remembers of a group may end where the unread messages begin.
        () => this.chat.isLoaded || (this.chat.highestSeq > 0 && this.opened.initialRecord !== undefined),
        () => void this.findPlace(),
      ),
      reaction(
        () => this.isOnTop,
        (isOnTop) => isOnTop && this.reachedBottom(),
      ),
    ]
    endings.push(
      this.pdfs.start(),
      this.day.start(),
      reaction(
        () => this.chat.connected && !this.people.info,
        (isMissing) => isMissing && void this.people.load(),
      ),
    )
    void this.people.load()
    void this.composer.restore()
    void this.files.bringBack()
    if (this.opened.initialRecord) this.day.keep(this.opened.initialRecord)
    void this.chat.start()
    return endAll(endings)
  }

  loadOlder() {
    if (this.#isPlaced && this.isCurrent && this.chat.hasMore && !this.chat.loadingOlder) void this.chat.loadOlder()
  }

  /** What can't be had now stays as it was. */
  async refresh(): Promise<void> {
    await Promise.all([this.chat.resync(), this.day.load()])
  }

  reachedBottom() {
    if (this.#isPlaced) void this.chat.markRead()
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

  /** For other screens, which know a message by its id. false: it isn't loaded here. */
  takeReply(messageId: string): boolean {
    const message = this.messages.find(({ id, hidden }) => id === messageId && !hidden)
    if (message) this.answer(message)
    return message !== undefined
  }

  /** The photo of a notice: a bill, a page of the register, or nothing to care about. */
  sort(message: ChatMessage, action: string, mediaId: string): Promise<void> {
    return sortPhoto(this.#app, this, { message, action, mediaId })
  }

  showDetails(): Promise<void> {
    return showDetails(this.#app, this)
  }

  ignore(message: ChatMessage) {
    this.ignored.add(message.id)
  }

  /** To a sale sheet, wherever it stands; or it says why not. */
  async showSheet(recordId: string): Promise<void> {
    const found = await this.day.ask(recordId)
    if (!found || !this.isCurrent) return
    if (typeof found === 'string') return tellNoSheet(this.#app, found)
    // Among the messages of its day, or it would wander while those come.
    for (let page = 0; page < MOST_PAGES && this.chat.hasMore && this.isBefore(found.at); page++) {
      if (!(await this.chat.loadOlder())) break
    }
    // The days may come in meanwhile, and it stands among their sheets then.
    const amongDays = `parcha-${recordId}`
    await when(() => !this.isCurrent || this.timeline.holds(found.key) || this.timeline.holds(amongDays))
    await this.timeline.scrollToPiece(found.key, amongDays)
  }

  private isBefore(time: Date): boolean {
    const oldest = this.messages.find(({ seq }) => seq > 0)
    return oldest !== undefined && oldest.createdAt > time
  }

  /** A shop that begins today sends its first bill. */
  beginWithBill() {
    saveShopStartMark(this.#app, false, this.shopOfCards)
    return this.files.answerWithPhotos()
  }

  /** One that was open before sends the pages of its register. */
  beginWithRegister(upload: NonNullable<ChatSlots['registerUpload']>) {
    saveShopStartMark(this.#app, true, this.shopOfCards)
    return upload(this, [])
  }

  private get shopOfCards(): string {
    return this.dayTarget?.shopId ?? this.group.shopId ?? ''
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

  /** Where one has stopped reading, unless he has moved the list meanwhile. */
  private async findPlace() {
    const { interaction, atBottom } = this.timeline
    const isUntouched = () => this.isCurrent && atBottom && this.timeline.interaction === interaction
    const { initialRecord } = this.opened
    if (initialRecord) {
      await when(() => !this.isCurrent || !this.dayTarget || this.day.hasLoaded)
      await this.showSheet(initialRecord.id)
    } else if ((await this.unread.find(isUntouched)) && isUntouched()) {
      // Whoever writes meanwhile has read, and there is no such line any more.
      await when(() => !this.isCurrent || !this.unread.first || this.timeline.holds('unread-divider'))
      await this.timeline.scrollToPiece('unread-divider')
    }
    this.#isPlaced = true
    if (this.timeline.atBottom) this.reachedBottom()
    // What fits on the screen never scrolls, and would ask for nothing older.
    this.timeline.resized()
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
