import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { makeState } from '#core/makeState.ts'
import type { CapturedPage } from '#core/photos/CapturedPage.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { ScanQueue } from './ScanQueue.ts'
import { canSendAnyway, canSubmit, ScanSubmit } from './ScanSubmit.ts'
import { type SetupChange, StockScanFiles, scanFolder } from './StockScanFiles.ts'
import {
  isUnderWay,
  NO_ANSWER,
  newSetup,
  pageCount,
  type RejectedRowRef,
  resetSheet,
  type ScanPage,
  type StockScanSetup,
  sheetOf,
  withSheet,
} from './scanRecords.ts'

/** Made anew when it comes to the disk, and for a moment twice: doing it again changes nothing. */
interface Edit {
  readonly shopId: string
  readonly change: SetupChange
}

/**
 * The stock registers that are photographed on this phone, sheet by sheet. Each change shows at once and then goes to the
 * disk; the pages find their way to the server by themselves, and the user sends the whole register when all are read.
 */
export class StockScanStore extends InApp {
  /** Changes that aren't on the disk yet. */
  private edits: readonly Edit[] = []
  readonly #files = this.app.get(StockScanFiles)
  readonly #queue: ScanQueue
  readonly #submit: ScanSubmit
  readonly #config = this.app.get(AppConfig)
  readonly #log = this.app.get(RingLog)
  readonly #clock = this.app.platform.clock
  readonly #disk = this.app.platform.files
  readonly #photos = this.app.get(PhotoFiles)
  readonly #phone: App['platform']
  #opened: Promise<void> | undefined

  constructor(app: App) {
    super(app)
    this.#queue = new ScanQueue(app, this.#files)
    this.#submit = new ScanSubmit(app, this.#files)
    this.#phone = app.platform
    makeState<this, 'edits'>(this, { edits: observableRef, setupFor: false, canSubmit: false, canSendAnyway: false })
  }

  /** Brings back what lies on the phone, and goes on with it. */
  open(): Promise<void> {
    this.#opened ??= this.#files.load().then(() => {
      void this.#submit.clearSent()
      this.#phone.connectivity.onChange((kind) => kind !== 'none' && void this.drain(true))
      this.#files.onElsewhere(() => void this.#files.load().then(() => this.drain()))
    })
    return this.#opened
  }

  get isReady(): boolean {
    return this.#files.hasLoaded
  }

  get mostPages(): number {
    return this.#config.settingInt('upload.stock_setup.max_pages_per_request')
  }

  private get setups(): ReadonlyMap<string, StockScanSetup> {
    const setups = new Map(this.#files.setups)
    for (const { shopId, change } of this.edits)
      setups.set(shopId, change(setups.get(shopId) ?? this.#newSetup(shopId)))
    return setups
  }

  /** Of a shop that has none yet, an empty one. */
  setupFor = (shopId: string): StockScanSetup => this.setups.get(shopId) ?? this.#newSetup(shopId)

  get unsentSetups(): readonly StockScanSetup[] {
    return [...this.setups.values()].filter((setup) => pageCount(setup) > 0 && !setup.sentAll)
  }

  /** The pages lie on the disk. Those for which the sheet has no room are deleted. */
  async addPages(shopId: string, kind: string, captured: readonly CapturedPage[]): Promise<void> {
    if (isLocked(this.setupFor(shopId), kind)) return
    const pages = await this.#take(shopId, captured)
    const most = this.mostPages
    const isIn = (pages: readonly ScanPage[], { file }: ScanPage) => pages.some((page) => page.file === file)
    const after = await this.#editPages(shopId, kind, (present) => {
      const fitting = pages.filter((page) => !isIn(present, page)).slice(0, Math.max(0, most - present.length))
      return fitting.length > 0 ? [...present, ...fitting] : present
    })
    const dropped = pages.filter((page) => !isIn(sheetOf(after, kind).pages, page))
    for (const { file } of dropped) await this.#photos.delete(`${scanFolder(shopId)}/${file}`)
    if (dropped.length > 0) this.#log.add('scanner_result', { sheet: kind, over_limit_dropped: dropped.length })
  }

  /** Puts the first of the new pages in the place of an old one. */
  async replacePage(shopId: string, kind: string, index: number, captured: readonly CapturedPage[]): Promise<void> {
    const file = this.#fileAt(shopId, kind, index)
    const [page] = await this.#take(shopId, captured.slice(0, 1))
    if (file && page)
      await this.#editPages(shopId, kind, (pages) => pages.map((one) => (one.file === file ? page : one)))
  }

  async deletePage(shopId: string, kind: string, index: number): Promise<void> {
    const file = this.#fileAt(shopId, kind, index)
    await this.#editPages(shopId, kind, (pages) =>
      pages.some((one) => one.file === file) ? pages.filter((one) => one.file !== file) : pages,
    )
  }

  async movePage(shopId: string, kind: string, from: number, to: number): Promise<void> {
    const file = this.#fileAt(shopId, kind, from)
    await this.#editPages(shopId, kind, (pages) => {
      const at = pages.findIndex((one) => one.file === file)
      return at < 0 || at === to || !pages[to] ? pages : pages.toSpliced(at, 1).toSpliced(to, 0, pages[at]!)
    })
  }

  /** Starts a sheet anew that couldn't be read. */
  async sendAgain(shopId: string, kind: string): Promise<void> {
    await this.#edit(shopId, (setup) =>
      withSheet(setup, kind, (sheet) => (sheet.pages.length > 0 && !isLocked(setup, kind) ? resetSheet(sheet) : sheet)),
    )
    void this.drain()
  }

  /** Sends what waits. `isFresh`: the app has just been opened, or the network is back. */
  async drain(isFresh = false): Promise<void> {
    await this.open()
    await this.#queue.drain(isFresh)
  }

  canSubmit = (shopId: string): boolean => canSubmit(this.setupFor(shopId))

  canSendAnyway = (shopId: string): boolean => canSendAnyway(this.setupFor(shopId), this.#submit.rule)

  /** Hands the register to the desk. `whenSent` hears of the finished scan, which is then no longer here. */
  submit(shopId: string, anyway: boolean, whenSent: (setup: StockScanSetup) => void): Promise<void> {
    return this.#submit.submit(shopId, anyway, whenSent)
  }

  rereadRow(shopId: string, row: RejectedRowRef): Promise<string | undefined> {
    return this.#submit.rereadRow(shopId, row)
  }

  verifyRowByPhoto(shopId: string, row: RejectedRowRef, photo: Blob): Promise<string | undefined> {
    return this.#submit.verifyRowByPhoto(shopId, row, photo)
  }

  #newSetup = (shopId: string) => newSetup(shopId, this.#clock.now())

  /** Places move when pages go. */
  #fileAt = (shopId: string, kind: string, index: number) => sheetOf(this.setupFor(shopId), kind).pages[index]?.file

  async #take(shopId: string, captured: readonly CapturedPage[]): Promise<ScanPage[]> {
    const folder = scanFolder(shopId)
    const pages: ScanPage[] = []
    for (const { path, width, height, bytes, source, binarised, upscaleSkipped } of captured) {
      const name = path.slice(path.lastIndexOf('/') + 1)
      const isHere = path === `${folder}/${name}`
      const now = this.#clock.now()
      const file = isHere ? name : `pg_${now.getTime() * 1000}_${name}`
      const photo = isHere ? undefined : await this.#disk.read(path)
      if (photo) await this.#photos.write(`${folder}/${file}`, photo)
      pages.push({ file, capturedAt: now, width, height, bytes, source, binarised, upscaleSkipped })
    }
    return pages
  }

  async #editPages(
    shopId: string,
    kind: string,
    change: (pages: readonly ScanPage[]) => readonly ScanPage[],
  ): Promise<StockScanSetup> {
    const present = this.setupFor(shopId)
    // The change doesn't come later either, once the sheet is free: he has seen that nothing happens.
    if (isLocked(present, kind)) return present
    const after = await this.#edit(shopId, (setup) => {
      const sheet = sheetOf(setup, kind)
      const pages = isLocked(setup, kind) ? sheet.pages : change(sheet.pages)
      if (pages === sheet.pages) return setup
      const changed = { ...sheet, pages }
      return {
        ...withSheet(setup, kind, () => (isUnderWay(sheet.status) ? { ...changed, stale: true } : resetSheet(changed))),
        // What the desk said was about other pages. What it may have got it must still answer.
        submit: isAboutDoubt(setup) ? setup.submit : NO_ANSWER,
        sentAll: false,
      }
    })
    void this.drain()
    return after
  }

  async #edit(shopId: string, change: SetupChange): Promise<StockScanSetup> {
    const edit = { shopId, change }
    this.show([...this.edits, edit])
    try {
      await this.open()
      return await this.#files.change(shopId, change)
    } finally {
      runInAction(() => this.show(this.edits.filter((one) => one !== edit)))
    }
  }

  private show(edits: readonly Edit[]) {
    this.edits = edits
  }
}

const isAboutDoubt = ({ sheets, submit }: StockScanSetup) =>
  sheets.some(({ kind, mayHaveArrived }) => mayHaveArrived && kind === submit.sheet)

/** The desk has the sheet, or is just getting it, or may have it: read anew, it would reach the desk a second time. */
export function isLocked(setup: StockScanSetup, kind: string): boolean {
  const { sentAll, submit } = setup
  const { sent, mayHaveArrived } = sheetOf(setup, kind)
  return sentAll || submit.status === 'sending' || mayHaveArrived || sent
}
