/*
 * Holds what the scan screen shows for one shop and passes its actions on to StockScanStore. Until
 * the desk has accepted the scan, the setup is read live from the store; after that a kept copy in
 * `sent` takes its place and sending is switched off. New photos go through `#capture`, which
 * allows one capture at a time and reports failures in a snack.
 */
import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import type { CapturedPage } from '#core/photos/CapturedPage.ts'
import { PageCapture } from '#core/photos/PageCapture.ts'
import { scanFolder } from '#data/stock/stock-scans/StockScanFiles.ts'
import { isLocked, StockScanStore } from '#data/stock/stock-scans/StockScanStore.ts'
import { type RejectedRowRef, type StockScanSetup, sheetOf } from '#data/stock/stock-scans/scanRecords.ts'
import { pickLabelPhoto } from '#kit/photos/pickLabelPhoto.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** One shop's register on the screen. */
export class StockScanState extends InApp {
  /** A page is being photographed. */
  isCapturing = false
  readonly shopId: string
  /** The desk has it, and nothing of it is left on the phone. */
  private sent: StockScanSetup | undefined
  /**
   * Field initializers run after `super(app)` returns, so `this.app` is already there.
   */
  readonly #store = this.app.get(StockScanStore)

  /**
   * Given `sent`, the state is ready at once and reads its setup from there, not from the store;
   * the gallery relies on this.
   */
  constructor(app: App, shopId: string, sent?: StockScanSetup) {
    super(app)
    this.shopId = shopId
    this.sent = sent
    makeState<this, 'sent'>(this, { sent: observableRef, isLocked: false })
  }

  get isReady(): boolean {
    return this.sent !== undefined || this.#store.isReady
  }

  get setup(): StockScanSetup {
    return this.sent ?? this.#store.setupFor(this.shopId)
  }

  get mostPages(): number {
    return this.#store.mostPages
  }

  get canSubmit(): boolean {
    return !this.sent && this.#store.canSubmit(this.shopId)
  }

  get canSendAnyway(): boolean {
    return !this.sent && this.#store.canSendAnyway(this.shopId)
  }

  /**
   * The call inside is the imported function of the same name, not this field.
   */
  isLocked = (kind: string): boolean => isLocked(this.setup, kind)

  /** Sends what still waits. */
  start() {
    void this.#store.drain()
  }

  addPages(kind: string): Promise<void> {
    // With 4 pages allowed and 3 taken, room is 1; on a full sheet it is 0 and `#capture` returns
    // without opening the camera.
    const room = this.mostPages - sheetOf(this.setup, kind).pages.length
    return this.#capture(room, (pages) => this.#store.addPages(this.shopId, kind, pages))
  }

  retake(kind: string, index: number): Promise<void> {
    return this.#capture(1, (pages) => this.#store.replacePage(this.shopId, kind, index, pages))
  }

  move(kind: string, from: number, to: number): Promise<void> {
    return this.#store.movePage(this.shopId, kind, from, to)
  }

  delete(kind: string, index: number): Promise<void> {
    return this.#store.deletePage(this.shopId, kind, index)
  }

  sendAgain(kind: string): Promise<void> {
    return this.#store.sendAgain(this.shopId, kind)
  }

  send(anyway = false): Promise<void> {
    return this.#store.submit(this.shopId, anyway, this.end)
  }

  async verify(row: RejectedRowRef): Promise<void> {
    // A face other than 'back' counts as front. Without a photo nothing is sent and the row stays
    // as it was.
    const photo = await pickLabelPhoto(this.app, row.face === 'back' ? 'back' : 'front')
    if (photo) this.#say(await this.#store.verifyRowByPhoto(this.shopId, row, photo))
  }

  async reread(row: RejectedRowRef): Promise<void> {
    this.#say(await this.#store.rereadRow(this.shopId, row))
  }

  /** Where a page's photo lies. */
  pathOf(file: string): string {
    return `${scanFolder(this.shopId)}/${file}`
  }

  /** It came back black and white, and the server can't read that. */
  isGrey(isBinarised: boolean): boolean {
    // A black and white page is still fine when the setting allows it.
    return isBinarised && !this.app.get(AppConfig).settingBool('image.allow_binarised')
  }

  /**
   * Handed to the store by `send`. Once it has run, `setup` no longer asks the store, and both
   * canSubmit and canSendAnyway are false.
   */
  private end(sent: StockScanSetup) {
    this.sent = sent
  }

  private occupy(isCapturing: boolean) {
    this.isCapturing = isCapturing
  }

  /**
   * `keep` stores the new pages and runs before the flag is released, so no second capture can
   * begin in between. Its errors end in the same snack as those of the camera, and an empty
   * capture changes nothing. The `finally` matters: a flag left on would block further captures.
   */
  async #capture(count: number, keep: (pages: readonly CapturedPage[]) => Promise<void>): Promise<void> {
    if (this.isCapturing || count <= 0) return
    this.occupy(true)
    const t = this.app.get(Bhasha).of(photoTexts)
    try {
      const { pages } = await this.app
        .get(PageCapture)
        .capture('stockSetup', count, { outDir: scanFolder(this.shopId), cropTitle: t.cropImage })
      if (pages.length > 0) await keep(pages)
    } catch (error) {
      AppLogger.error('A page of the stock register could not be photographed', error)
      snack(t.notRead, { tone: 'error' })
    } finally {
      this.occupy(false)
    }
  }

  /**
   * The store's row checks answer with a text when something went wrong; undefined or empty means
   * there is nothing to show.
   */
  #say(trouble: string | undefined) {
    if (trouble) snack(trouble, { tone: 'error' })
  }
}
