/*
 * Takes pages from the camera, the gallery or a document picker and adds them to one paper of the
 * purchase form. Picking runs at once, but what follows is queued: duplicates are dropped, the
 * rest is checked for quality, doubtful pages are put to the user, and wanted ones are written to
 * disk. The accepted pages go into the state together at the end. Since the form may be left
 * during any of these waits, the code asks the state again and again whether it is still shown.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import { isPdf } from '#core/files/isPdf.ts'
import { InApp } from '#core/InApp.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { InventoryImageQualityPreflight } from '#data/papers/photo-quality/InventoryImageQualityPreflight.ts'
import { MOST_BILL_PAGES, type ParchaFile, parchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { Paper, PurchaseEntryState } from '../PurchaseEntryState.ts'
import { smartPurchaseTexts } from '../texts/index.ts'
import { askAboutPage } from './askAboutPage.tsx'

type SlipSource = 'camera' | 'gallery' | 'document'

interface NewPage {
  /**
   * The bytes of the page. Its hash is remembered by this object's identity, so a copy read again
   * counts as a new one.
   */
  readonly file: Blob
  /** Where it lies already. */
  readonly path?: string
}

/** Brings pages of a bill or gate pass into the form: each once, looked at, and on the disk. */
export class SlipCapture extends InApp {
  /** To which pages are being added now. */
  busy: ReadonlySet<Paper> = new Set()
  readonly #state: PurchaseEntryState
  readonly #files = this.app.get(PhotoFiles)
  /** Pages are looked at in the order in which they were picked. */
  readonly #attaching = new KeyedQueue()
  /**
   * Promises are stored rather than finished hashes, so a second request for the same blob joins
   * the first. Weak keys let removed pages be collected.
   */
  readonly #hashes = new WeakMap<Blob, Promise<string>>()

  constructor(app: App, state: PurchaseEntryState) {
    super(app)
    this.#state = state
    makeState(this)
  }

  /**
   * Doesn't throw for a failed pick or check: the error is logged and shown. A second call for the
   * same paper is ignored until the first is through, while the other paper can be picked
   * meanwhile.
   */
  async add(paper: Paper, from: SlipSource): Promise<void> {
    if (this.busy.has(paper)) return
    this.occupy(paper, true)
    try {
      const picked = await this.#pagesFrom(from)
      // Both papers share one key, so their checks run one after the other. The state has a single
      // adding value; if two ran at once, the first to finish would clear it for the other.
      await this.#attaching.run('', async () => {
        this.#state.setAdding(paper)
        try {
          await this.#attach(paper, picked, from === 'document')
        } finally {
          this.#state.setAdding(undefined)
        }
      })
    } catch (error) {
      AppLogger.error('[AIPurchaseEntry] Pick error', error)
      const t = this.#texts
      const why = thrownText(error).replaceAll('Exception: ', '')
      // The document picker gets a fixed message; for photos the cause is shown, freed of its
      // prefix.
      SnackbarHelper.showError(from === 'document' ? t.noDocumentPicker : t.photoNotAttached(why))
    } finally {
      this.occupy(paper, false)
    }
  }

  get #texts() {
    return this.app.get(Bhasha).of(smartPurchaseTexts)
  }

  private occupy(paper: Paper, isBusy: boolean) {
    // A new set is assigned each time and the old one is never changed, as its read-only type
    // promises.
    this.busy = new Set(isBusy ? [...this.busy, paper] : [...this.busy].filter((one) => one !== paper))
  }

  /**
   * Gets pages from the picker or the scanner. Scanned pages come with a path because they already
   * lie on disk; picked ones have none until they are kept.
   */
  async #pagesFrom(source: SlipSource): Promise<readonly NewPage[]> {
    // The scanner takes one saved photo at a time, and a bill has ten.
    const picked = source !== 'camera' && (await choosePhotos(this.app, { many: true, pdfs: source === 'document' }))
    // An empty array is truthy, so picking nothing ends here with no pages and doesn't start the
    // scanner.
    if (picked) return picked.map((file) => ({ file }))
    const scan = await this.app.get(DocumentScannerService).scan(scannerConfigs.invoice)
    // Done before the check for cancelling, so the raw photos go in that case as well.
    for (const path of scan.rawImages) await this.#files.delete(path)
    if (scan.cancelled) return []
    const pages: NewPage[] = []
    for (const path of scan.images) {
      const file = await this.app.platform.files.read(path)
      // A path that can't be read is passed over; if none can be, the scan counts as failed below.
      if (file) pages.push({ path, file })
    }
    if (pages.length > 0 || !this.#state.isShown) return pages
    AppLogger.error(`[AIPurchaseEntry] Scanner non-fatal: ${scan.errorType} — falling back to plain picker`)
    // The plain camera stands in for one scan, so one photo at most is taken from it.
    return (await choosePhotos(this.app, { camera: true })).slice(0, 1).map((file) => ({ file }))
  }

  /**
   * Turns picked pages into pages of the form. Every page that isn't wanted and already has a file
   * loses that file, and the user hears of duplicates, rejected pages and those beyond the limit.
   */
  async #attach(paper: Paper, picked: readonly NewPage[], areFiles: boolean): Promise<void> {
    if (picked.length === 0 || !this.#state.isShown) return
    const pages = await this.#withoutTwins(paper, picked)
    const twins = picked.length - pages.length
    const t = this.#texts
    if (pages.length === 0) return SnackbarHelper.showInfo(areFiles ? t.filesAreThere : t.imagesAreThere)
    if (twins > 0) SnackbarHelper.showInfo(t.twinsSkipped(twins))

    const preflight = this.app.get(InventoryImageQualityPreflight)
    // All checks run side by side, but the questions below come one by one in picking order; the
    // verdict at an index belongs to the page at that index.
    const verdicts = await Promise.all(pages.map(({ file }) => preflight.check(file)))
    const accepted: ParchaFile[] = []
    let [rejected, left] = [0, 0]
    for (const [at, page] of pages.entries()) {
      const { advisory, isServiceAvailable, ...verdict } = verdicts[at]!
      // Without the quality service a page is kept without a question and isn't marked as kept
      // anyway.
      const isDoubtful = advisory && isServiceAvailable
      if (!this.#state.isShown) return
      // Accepted pages aren't in the state yet, so they are counted on top. With 9 pages there and
      // 3 new good ones, the first makes 10 and the other two are left out.
      const hasRoom = this.#state.pagesOf(paper).length + accepted.length < MOST_BILL_PAGES
      const about = { ...verdict, ...page, at, of: pages.length, paper }
      // The order matters: nobody is asked about a page for which there is no room.
      const isWanted = hasRoom && (!isDoubtful || (await askAboutPage(t, about)))
      if (isWanted) accepted.push(await this.#keep(page, isDoubtful))
      else if (page.path) await this.#files.delete(page.path)
      // A page without room is also unwanted, so this comes first; otherwise it would be counted
      // as rejected.
      if (!hasRoom) left++
      else if (!isWanted) rejected++
    }
    if (!this.#state.isShown) return
    if (accepted.length > 0) await this.#state.addPages(paper, accepted)
    const said = [
      rejected > 0 && t.addedAndRejected(accepted.length, rejected),
      left > 0 && this.app.get(Bhasha).of(olderTexts).photosNotAdded(left, MOST_BILL_PAGES),
    ].filter(Boolean)
    if (said.length > 0) SnackbarHelper.showInfo(said.join(' '))
  }

  /** By what they show: a phone calls every photo "image.jpg". */
  async #withoutTwins(paper: Paper, picked: readonly NewPage[]): Promise<readonly NewPage[]> {
    // Only pages of the same paper are compared: one photo may serve as both bill and gate pass.
    const seen = new Set(await Promise.all(this.#state.pagesOf(paper).map(({ file }) => this.#hashOf(file))))
    const pages: NewPage[] = []
    for (const page of picked) {
      const hash = await this.#hashOf(page.file)
      if (!seen.has(hash)) pages.push(page)
      else if (page.path) await this.#files.delete(page.path)
      // Added after the comparison, so that of two equal pages in one pick the first stays and the
      // second goes.
      seen.add(hash)
    }
    return pages
  }

  #hashOf(file: Blob): Promise<string> {
    // Reuses a known hash, else has the worker compute it, and computes it here if the worker
    // fails.
    const hash =
      this.#hashes.get(file) ??
      this.app
        .get(PhotoWorker)
        .run('hash', file)
        .catch(() => sha256(file))
    this.#hashes.set(file, hash)
    return hash
  }

  /** What was picked may be gone from the phone's gallery tomorrow. */
  async #keep({ file, path }: NewPage, isKeptAnyway: boolean): Promise<ParchaFile> {
    // A scanned page stays where the scanner put it; only picked ones are written below.
    if (path) return this.#sameHash(file, parchaFile(path, file, isKeptAnyway))
    // Some apps hand over a file without its type.
    const ending = isPdf({ mime: file.type, name: file instanceof File ? file.name : '' }) ? 'pdf' : 'jpg'
    const place = `purchase/${crypto.randomUUID()}.${ending}`
    await this.#files.write(place, file)
    // Goes on with the stored copy, or with the picked blob if reading it back yields nothing.
    const kept = (await this.app.platform.files.read(place)) ?? file
    return this.#sameHash(file, parchaFile(place, kept, isKeptAnyway))
  }

  /**
   * The stored copy is another blob object, so it is given the hash of the picked one. Later picks
   * are then compared with what was picked, and the copy needn't be hashed.
   */
  #sameHash(file: Blob, page: ParchaFile): ParchaFile {
    this.#hashes.set(page.file, this.#hashOf(file))
    return page
  }
}
