/*
 * Loads a PDF, opens it within limits of size, pages and time, and draws its pages as pictures
 * that are kept until the document is released. `start` begins the loading and answers the
 * function that ends it. `open` can be called again: it drops the document before it and begins
 * anew, and `isWanted` keeps an overtaken attempt from writing its result. `picture` and `sharper`
 * work only once `pdf` is set.
 */
import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import type { Size } from '#core/photos/photoPlace.ts'
import type { Clock } from '#platform/clock/Clock.ts'
import type { OpenPdf, Pdf } from '#platform/pdf/Pdf.ts'
import { WorkerCalls } from '#platform/workers/WorkerCalls.ts'
import type { PdfPageLinks } from './pdfPageLinks.ts'

const MOST_BYTES = 26 * 1024 * 1024
export const MOST_PAGES = 100
/**
 * The limits apply to each step, not to the whole. A page may take 15 s for its size and 15 s for
 * each of four drawings, 75 s at most.
 */
const LOAD_MS = 30_000
const OPEN_MS = 20_000
const DRAW_MS = 15_000
const PICTURE = { width: 1200, height: 1535, bytes: 2 * 1024 * 1024 }
/** Of the one before, for a page whose picture has become too large. */
const SMALLER = 0.65

/**
 * One for the module, shared by all `PdfState` objects.
 */
const links = new WorkerCalls(
  () => new Worker(new URL('./linksThread.ts', import.meta.url), { type: 'module', name: 'pdf links' }),
)

/** A PDF that is being read. */
export class PdfState {
  status: 'loading' | 'open' | 'failed' = 'loading'
  pageCount = 0
  /** The one that is seen, from 1. */
  page = 1
  /**
   * Observed by reference: put a new map here, since a change inside the old one would go unseen.
   */
  links: ReadonlyMap<number, PdfPageLinks> = new Map()
  private pdf: OpenPdf | undefined
  /**
   * Keeps promises, not blobs, so two callers that ask for a page during its drawing share the
   * same work.
   */
  private pictures = new Map<number, Promise<Blob>>()
  private readonly latest: LatestLoad
  private readonly reader: Pdf
  private readonly clock: Clock
  private readonly load: () => Promise<Blob>
  private readonly mostPages: number

  constructor(app: App, load: () => Promise<Blob>, mostPages = MOST_PAGES) {
    this.latest = new LatestLoad(app.session)
    this.reader = app.platform.pdf
    this.clock = app.platform.clock
    this.load = load
    this.mostPages = mostPages
    // The private names must be listed in the type for MobX to accept them as keys. What is set to
    // false stays plain: `picture` and `sharper` are therefore not bound, and must be called on
    // the object.
    makeAutoObservable<this, 'pdf' | 'pictures' | 'latest' | 'reader' | 'clock' | 'load' | 'mostPages' | 'within'>(
      this,
      {
        links: observableRef,
        pdf: false,
        pictures: false,
        latest: false,
        reader: false,
        clock: false,
        load: false,
        mostPages: false,
        within: false,
        picture: false,
        sharper: false,
      },
      { autoBind: true },
    )
  }

  start(): () => void {
    void this.open()
    // Dropping comes first, so that an `open` still under way finds itself unwanted and closes its
    // own document.
    return () => {
      this.latest.drop()
      this.release()
    }
  }

  see(page: number) {
    this.page = page
  }

  async open(): Promise<void> {
    const isWanted = this.latest.start()
    this.release()
    Object.assign(this, { status: 'loading', page: 1, pageCount: 0 })
    let pdf: OpenPdf | undefined
    try {
      const file = await this.within(LOAD_MS, this.load())
      if (!isWanted()) return
      // An empty file is refused too. Exactly 26 MiB still passes.
      if (file.size === 0 || file.size > MOST_BYTES) throw new Error('PDF size limit')
      const opening = this.reader.open(file)
      // If the document opens after the time is up, nobody holds it any more, so it is closed on
      // arrival.
      pdf = await this.within(OPEN_MS, opening, (late) => late.close())
      if (pdf.pageCount < 1 || pdf.pageCount > this.mostPages) throw new Error('PDF page limit')
      // Links are an extra: if finding them fails, the map is empty and the document opens all the
      // same.
      const found = await links.send('links', [file]).catch(() => new Map())
      // `release` can't reach this document, as `this.pdf` isn't set yet, so it must be closed
      // here.
      if (!isWanted()) return void pdf.close()
      const opened = pdf
      // After an await the code no longer runs inside the action that MobX puts around `open`, so
      // the changes need their own. Together they show the new status only with its page count and
      // links.
      runInAction(() => {
        this.pdf = opened
        this.links = found as typeof this.links
        this.pageCount = opened.pageCount
        this.status = 'open'
      })
    } catch {
      // Reached with a document when it has too many pages or none, for example. It is closed even
      // if the attempt is no longer wanted.
      void pdf?.close().catch(() => {})
      if (!isWanted()) return
      runInAction(() => {
        this.status = 'failed'
      })
    }
  }

  /** Sharp enough for a page that fills the screen. Each is drawn once. */
  picture(page: number): Promise<Blob> {
    const known = this.pictures.get(page)
    if (known) return known
    // Keeps hold of this very map: a drawing that fails after `release` removes its entry from the
    // old map and not from the next document's.
    const { pdf, pictures } = this
    if (!pdf) return Promise.reject(new Error('no document'))
    const drawing = this.draw(pdf, page)
    pictures.set(page, drawing)
    // Asked again, it may succeed.
    drawing.catch(() => pictures.delete(page))
    return drawing
  }

  /** For a page that is zoomed: so many pixels wide. */
  async sharper(page: number, width: number): Promise<Blob> {
    const { pdf } = this
    if (!pdf) throw new Error('no document')
    const size = await pdf.size(page)
    // The same scale as in `draw`: a page 600 wide at 2400 pixels gives 288. These pictures aren't
    // kept, and have no limit of bytes or time here.
    return pdf.draw(page, (72 * width) / size.width)
  }

  private async draw(pdf: OpenPdf, page: number): Promise<Blob> {
    const size = await this.within(DRAW_MS, pdf.size(page))
    // Full size first, then 0.65, about 0.42 and about 0.27 of it. The first picture that isn't
    // empty and fits into 2 MiB is taken; if none does, the page fails.
    for (const shrink of [1, SMALLER, SMALLER ** 2, SMALLER ** 3]) {
      const raster = rasterSize(size.width, size.height, shrink)
      if (!raster) throw new Error('Invalid PDF page')
      const picture = await this.within(DRAW_MS, pdf.draw(page, (72 * raster.width) / size.width))
      if (picture.size > 0 && picture.size <= PICTURE.bytes) return picture
    }
    throw new Error('PDF page display limit')
  }

  private release() {
    void this.pdf?.close().catch(() => {})
    this.pdf = undefined
    this.pictures = new Map()
    this.links = new Map()
  }

  /** Rejects when it takes longer. `late`: what to do with what comes afterwards. */
  private async within<T>(ms: number, work: Promise<T>, late: (value: T) => unknown = () => {}): Promise<T> {
    // Set before the rejection, so that a result arriving later is known to be late and goes to
    // `late`. The work itself isn't stopped.
    let isLate = false
    const tooLong = this.clock.wait(ms).then(() => {
      isLate = true
      throw new Error(`It took over ${ms} ms`)
    })
    tooLong.catch(() => {})
    void work.then(
      (value) => isLate && late(value),
      () => {},
    )
    return Promise.race([work, tooLong])
  }
}

/** The size in pixels at which a page is drawn. undefined: no page has this shape. */
export function rasterSize(width: number, height: number, shrink = 1): Size | undefined {
  // Zero, negative and NaN sizes fail these comparisons, and so does a page more than a hundred
  // times longer than it is wide, or the reverse.
  const isPage = width > 0 && height > 0 && width / height >= 0.01 && width / height <= 100
  if (!isPage || !(shrink > 0 && shrink <= 1)) return undefined
  // The tighter side decides, so the page keeps its shape. For 600 by 600 the scales are 2 and
  // about 2.56, which gives 1200 by 1200, and with a shrink of 0.65 it gives 780 by 780.
  const scale = Math.min(PICTURE.width / width, PICTURE.height / height) * shrink
  const pixels = (length: number, most: number) => Math.min(most, Math.max(1, Math.floor(length * scale)))
  return { width: pixels(width, PICTURE.width), height: pixels(height, PICTURE.height) }
}
