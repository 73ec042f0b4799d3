import { observableShallow, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { makeState } from '#core/makeState.ts'
import { type KeptPage, type KeptTray, KeptTrays } from '#data/papers/precheck/KeptTrays.ts'
import { anjaan, isTransient, type TrayServerJawab } from '#data/papers/precheck/TrayServerJawab.ts'
import { Panna, type TrayNateeja } from './Panna.ts'
import { type PageState, pageState } from './pageState.ts'
import { phoneCodes } from './phoneQuality.ts'
import type { TrayInput } from './TrayInput.ts'

export interface NewPage {
  readonly path: string
  readonly binarised?: boolean
  readonly fromGuidedCamera?: boolean
}

interface CheckResult {
  readonly phone: TrayNateeja
  /** undefined: the server wasn't asked. */
  readonly reply: TrayServerJawab | undefined
  readonly sha: string | undefined
}

/** Which pages lie in the tray, and what happens to them. Checks, camera and sending work on it. */
export class TrayState extends InApp {
  readonly input: TrayInput
  pages: Panna[] = []
  /** Taken out as junk, without a word. They can be brought back. */
  setAside: Panna[] = []
  isSetAsideOpen = false
  isInfoOpen = false
  current: Panna | undefined = undefined
  /** Pages whose check runs now. */
  readonly checking = new Set<Panna>()
  /** A capture or an edit is under way. */
  busy = false
  /** The server's configuration may still change what may be sent. */
  configPending = false
  /** The server takes ordinary photos. */
  normalPhotoCapable = false
  caption: string
  isClosed = false
  readonly #config = this.app.get(AppConfig)
  readonly #session = this.app.session
  readonly #log = this.app.get(RingLog)
  readonly #connectivity = this.app.platform.connectivity
  #isPutAside = false
  readonly #kept: KeptTray
  readonly #keptTrays = this.app.get(KeptTrays)
  readonly #isSameSession: () => boolean
  /** Just taken, and not among the pages yet. */
  private coming: readonly Panna[] = []
  #nextPageId = 0
  #isGivenUp = false

  constructor(app: App, input: TrayInput) {
    super(app)
    this.input = input
    this.caption = input.initialCaption ?? ''
    this.#kept = this.#keptTrays.open(input.groupId)
    this.#isSameSession = app.session.sameAsNow()
    makeState(this, {
      input: false,
      pages: observableShallow,
      setAside: observableShallow,
      checking: observableShallow,
      stateOf: false,
      isSame: false,
      discard: false,
    })
  }

  /** Somebody else has signed in, or nobody: nothing may be written any more. */
  get isOfThisSession(): boolean {
    return this.#isSameSession()
  }

  get isNormalPhotoPossible(): boolean {
    return this.input.normalPhotoMode && this.normalPhotoCapable && this.isOfThisSession
  }

  get currentIndex(): number {
    return this.current ? this.pages.indexOf(this.current) : -1
  }

  get isReady(): boolean {
    // A photo that was just taken would stay behind.
    if (this.busy || this.configPending) return false
    return this.pages.length > 0 && this.pages.every((page) => this.stateOf(page).readyToSend)
  }

  /** What the phone must remember when the app dies now. */
  get notes(): readonly KeptPage[] {
    return this.#notesOf([...this.pages, ...this.setAside, ...this.coming])
  }

  /** Can be seen already, while it is made smaller. */
  get comingPath(): string | undefined {
    return this.coming[0]?.path
  }

  /** Pages that nothing but the network has kept from being checked. */
  get cutOff(): readonly Panna[] {
    return this.pages.filter(
      (page) => page.serverReply && isTransient(page.serverReply) && this.stateOf(page).serverCheckUnavailable,
    )
  }

  stateOf = (page: Panna): PageState => pageState(page, { generation: this.#session.generation, config: this.#config })

  /** Whether a late result still belongs to the page. */
  isSame(page: Panna, version: number, path: string): boolean {
    const isHere = !this.isClosed && this.isOfThisSession && this.pages.includes(page)
    return isHere && page.version === version && page.path === path
  }

  select(page: Panna | undefined) {
    if (!page || page === this.current) return
    this.current = page
    this.isInfoOpen = false
  }

  /** `side` is 1 for the next page, -1 for the one before. */
  selectBeside(side: 1 | -1) {
    this.select(this.pages[this.currentIndex + side])
  }

  /** They lie on the phone already, and become pages in a moment: should the app die now, they do so later. */
  async awaitPhotos(...paths: readonly string[]): Promise<void> {
    this.coming = paths.map((path) => new Panna(0, path, this.#keptTrays.known(path)))
    await this.writeNotes()
  }

  /** On the phone's disk first: a page that is seen here is never lost. */
  async add(photos: readonly NewPage[], source: string, more: Readonly<Record<string, unknown>> = {}): Promise<void> {
    const made = photos.map(({ path, ...options }) => {
      this.#nextPageId += 1
      return new Panna(this.#nextPageId, path, { ...options, ...this.#keptTrays.known(path) })
    })
    if (made.length === 0) return
    const paths = made.map(({ path }) => path)
    this.coming = [...this.#comingBut(paths), ...made]
    await this.writeNotes()
    if (this.#isGivenUp) return this.giveUp()
    if (this.isClosed) return
    for (const [index, page] of made.entries()) {
      this.#log.add('tray_capture', {
        photo: page.photo,
        source,
        slot: this.pages.length + index + 1,
        retake: 0,
        ...(photos.length > 1 && { scan_pages: photos.length }),
        ...(page.binarised && { binarised: true }),
        ...more,
      })
    }
    runInAction(() => {
      this.coming = this.#comingBut(paths)
      this.pages.push(...made)
      this.select(made.at(-1))
    })
  }

  /** Another photo in the place of this one. */
  async replace(page: Panna, path: string, options: { binarised: boolean; isRetake: boolean }): Promise<void> {
    const old = page.path
    page.replace(path, options)
    this.coming = this.#comingBut([path])
    await this.writeNotes()
    await this.discard(old)
  }

  async remove(page: Panna): Promise<void> {
    if (this.setAside.includes(page)) {
      this.#log.add('tray_side_list', { photo: page.photo, do: 'remove' })
      this.takeFromSetAside(page)
    } else this.takeOut(page)
    await this.writeNotes()
    await this.discard(page.path)
  }

  /** The user knows better than the check. */
  sendByHand(page: Panna) {
    this.#log.add('tray_side_list', { photo: page.photo, do: 'send_by_hand' })
    this.takeFromSetAside(page)
    this.pages.push(page)
    this.select(page)
  }

  sendAnyway(page: Panna) {
    this.#log.add('tray_send_anyway', { photo: page.photo, reds_in_a_row: page.redsInARow })
    page.sendAnyway = true
  }

  /** Shows what keeps the tray from being sent. */
  showBlockingPage() {
    const page = this.pages.find((page) => !this.stateOf(page).readyToSend)
    if (!page) return
    this.select(page)
    this.isInfoOpen = !this.stateOf(page).isNormalPhoto
  }

  toggleInfo() {
    this.isInfoOpen = !this.isInfoOpen
  }

  toggleSetAside() {
    this.isSetAsideOpen = !this.isSetAsideOpen
  }

  setCaption(text: string) {
    this.caption = text
    void this.writeNotes()
  }

  /** The server takes ordinary photos: what it called junk may be one. */
  allowNormalPhotos() {
    this.normalPhotoCapable = true
    const back = this.setAside
    for (const page of back) page.offerNormalPhoto = true
    this.pages = [...this.pages, ...back].sort((a, b) => a.pageId - b.pageId)
    this.current ??= this.pages[0]
    this.setAside = []
    this.isSetAsideOpen = false
  }

  /** What the phone and the server have found. */
  applyCheck(page: Panna, { phone, reply, sha }: CheckResult) {
    const isNoPage = reply?.verdict === 'kooda' || reply?.setAsideWhy !== undefined
    page.serverChecking = false
    page.checkedSourceSha = isNoPage ? sha : undefined
    page.offerNormalPhoto = isNoPage && this.isNormalPhotoPossible
    page.phoneResult = phone
    page.serverReply = reply
    const isSilent = !this.#config.reviewAction('precheck.junk_silent').show
    const isSetAside = reply?.verdict === 'kooda' && !this.isNormalPhotoPossible && isSilent
    const isHeld = page.binarised || phone !== 'theek' || reply?.verdict === 'laal' || reply?.verdict === 'anjaan'
    this.#log.add('tray_verdict', {
      photo: page.photo,
      phone: phoneCodes[phone],
      server: reply?.verdict ?? 'not_asked',
      ...(reply?.why && { why: reply.why }),
      ...(reply?.httpStatus && { status: reply.httpStatus }),
      ...(page.binarised && { binarised: true }),
      held: !isSetAside && isHeld,
      set_aside: isSetAside,
    })
    if (isSetAside) {
      this.takeOut(page)
      this.setAside.push(page)
      return
    }
    if (!reply || !isTransient(reply)) page.interrupted = false
    const { checkIncomplete, held } = this.stateOf(page)
    if (!checkIncomplete) page.redsInARow = held ? page.redsInARow + 1 : 0
  }

  /** The file isn't what was judged: it must be checked anew. */
  sourceChanged(page: Panna) {
    page.normalPhoto = undefined
    page.serverReply = anjaan('source_changed')
    page.phoneResult ??= 'theek'
  }

  /** How often a page must have been held before it may go all the same; undefined: never. */
  get redsForAnyway(): number | undefined {
    const { show, when } = this.#config.reviewAction('review.submit_anyway')
    const reds = when.reds_in_a_row_gte
    if (!show) return undefined
    return Number.isInteger(reds) ? (reds as number) : 3
  }

  mayGoAnyway(page: Panna): boolean {
    return this.redsForAnyway !== undefined && page.redsInARow >= this.redsForAnyway
  }

  /** On a full phone the tray works all the same; it only wouldn't come back. */
  writeNotes(): Promise<void> {
    return this.#kept.write(this.notes).catch(() => {})
  }

  /** Deletes a photo that no page of this tray needs. */
  async discard(path: string): Promise<void> {
    if ([...this.pages, ...this.setAside].some((page) => page.path === path)) return
    runInAction(() => {
      this.coming = this.#comingBut([path])
    })
    await this.#kept.discard(path)
  }

  /** The user gives up everything that lies here. */
  async giveUp(): Promise<void> {
    this.#isGivenUp = true
    const paths = this.notes.map(({ path }) => path)
    this.pages = []
    this.setAside = []
    this.coming = []
    this.current = undefined
    await this.writeNotes()
    for (const path of paths) await this.#kept.discard(path)
  }

  /** A page without a verdict can't be finished here, and mayn't hold whoever wants to leave. */
  get isUnchecked(): boolean {
    const isWithoutVerdict = (page: Panna) => {
      const { awaitingPhoneCheck, serverCheckUnavailable } = this.stateOf(page)
      return awaitingPhoneCheck || serverCheckUnavailable
    }
    return this.coming.length > 0 || this.pages.some(isWithoutVerdict)
  }

  /** What only the line holds up stays by itself, and comes back by itself. Answers whether it does. */
  async keepForNetwork(): Promise<boolean> {
    const isOffline = this.#connectivity.kind === 'none'
    const isWaiting = isOffline && this.pages.some((page) => this.stateOf(page).awaitingPhoneCheck)
    // Where the check is down all evening, the tray would lie over the chat each time, and each cross would keep it again.
    const isCutOff = this.cutOff.length > 0 && (isOffline || !this.input.hasComeBack)
    return (isWaiting || isCutOff) && this.#keep()
  }

  /** Its user wants it later: it waits until he taps the camera. Answers whether it does. */
  async putAside(): Promise<boolean> {
    this.#isPutAside = true
    this.#isPutAside = await this.#keep()
    return this.#isPutAside
  }

  /** On a full phone it wouldn't come back, and the user has to know. */
  #keep = (): Promise<boolean> =>
    this.#kept.write(this.notes).then(
      () => true,
      () => false,
    )

  /** The others go, and nobody has wanted these. */
  async dropSetAside(): Promise<void> {
    const paths = this.setAside.map(({ path }) => path)
    this.setAside = []
    await this.writeNotes()
    for (const path of paths) await this.#kept.discard(path)
  }

  /** The tray leaves the screen. What lies in it still comes back with the group's next opening. */
  close() {
    this.isClosed = true
    this.#kept.end()
  }

  #comingBut = (paths: readonly string[]) => this.coming.filter(({ path }) => !paths.includes(path))

  #notesOf(pages: readonly Panna[]): readonly KeptPage[] {
    const { caption } = this
    const { replyToId } = this.input
    const common = { caption, replyToId, ...(this.#isPutAside && { isPutAside: true }) }
    return pages.map(({ path, clientMsgId, operationId }) => ({ path, clientMsgId, operationId, ...common }))
  }

  private takeOut(page: Panna) {
    const at = this.pages.indexOf(page)
    if (at < 0) return
    this.pages.splice(at, 1)
    if (page !== this.current) return
    this.current = this.pages[Math.min(at, this.pages.length - 1)]
    this.isInfoOpen = false
  }

  private takeFromSetAside(page: Panna) {
    this.setAside = this.setAside.filter((one) => one !== page)
    if (this.setAside.length === 0) this.isSetAsideOpen = false
  }
}
