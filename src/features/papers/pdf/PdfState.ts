/*
 * Loads a PDF, opens it and holds what the viewer shows of it. `start` begins the first attempt
 * and answers with the clean-up; `open` can run again for a retry and first releases what the
 * attempt before held. Attempts can overlap because they wait, so each asks `isWanted` before it
 * changes the shared state. The links follow from a worker once the pages are there.
 */
import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { OpenPdf } from '#platform/pdf/Pdf.ts'
import { WorkerCalls } from '#platform/workers/WorkerCalls.ts'
import { PdfPictures } from './PdfPictures.ts'
import type { PdfPageLinks } from './pdfPageLinks.ts'
import { within } from './within.ts'

/** What a phone can still hold beside a chat. */
const IN_CHAT = { bytes: 26 * 1024 * 1024, pages: 100 }
const LOAD_MS = 30_000
const OPEN_MS = 20_000

const linksThread = () =>
  new Worker(new URL('./linksThread.ts', import.meta.url), { type: 'module', name: 'pdf links' })

/** A PDF that is being read. */
export class PdfState extends InApp {
  status: 'loading' | 'open' | 'failed' = 'loading'
  pageCount = 0
  /** The one that is seen, from 1. */
  page = 1
  /** They come after the pages: a large file is long searched for them. */
  links: ReadonlyMap<number, PdfPageLinks> = new Map()
  pictures: PdfPictures | undefined = undefined
  #pdf: OpenPdf | undefined
  readonly #linkSearch = new WorkerCalls(linksThread)
  readonly #latest: LatestLoad
  readonly #reader = this.app.platform.pdf
  readonly #clock = this.app.platform.clock
  readonly #load: () => Promise<Blob>
  readonly #most: typeof IN_CHAT

  constructor(app: App, load: () => Promise<Blob>, most = IN_CHAT) {
    super(app)
    this.#latest = new LatestLoad(app.session)
    this.#load = load
    this.#most = most
    // Both are replaced as a whole, so MobX needs to watch the reference only, not what is inside.
    makeState(this, { links: observableRef, pictures: observableRef })
  }

  start(): () => void {
    void this.open()
    return () => {
      this.#latest.drop()
      this.release()
    }
  }

  see(page: number) {
    this.page = page
  }

  async open(): Promise<void> {
    const isWanted = this.#latest.start()
    this.release()
    Object.assign(this, { status: 'loading', page: 1, pageCount: 0 })
    // Declared outside the `try` so that the `catch` can close a PDF that did open but has too
    // many pages or none.
    let pdf: OpenPdf | undefined
    try {
      const file = await within(this.#clock, LOAD_MS, this.#load())
      if (!isWanted()) return
      if (file.size === 0 || file.size > this.#most.bytes) throw new Error('PDF size limit')
      pdf = await within(this.#clock, OPEN_MS, this.#reader.open(file), (late) => late.close())
      if (pdf.pageCount < 1 || pdf.pageCount > this.#most.pages) throw new Error('PDF page limit')
      // `#pdf` doesn't hold it yet, so `release` can't reach it and it has to be closed here.
      if (!isWanted()) return void pdf.close()
      this.show(pdf)
      void this.findLinks(file, isWanted)
    } catch {
      void pdf?.close()
      if (!isWanted()) return
      runInAction(() => {
        this.status = 'failed'
      })
    }
  }

  private show(pdf: OpenPdf) {
    this.#pdf = pdf
    this.pictures = new PdfPictures(pdf, this.#clock)
    this.pageCount = pdf.pageCount
    this.status = 'open'
  }

  private async findLinks(file: Blob, isWanted: () => boolean) {
    // A search that fails leaves the pages readable, just without links.
    const found = await this.#linkSearch.send('links', [file]).catch(() => new Map())
    // This comes before `end` because all attempts share one `#linkSearch`: an outdated one must
    // not end the search of a newer one.
    if (!isWanted()) return
    this.#linkSearch.end()
    runInAction(() => {
      this.links = found as typeof this.links
    })
  }

  private release() {
    void this.#pdf?.close()
    this.#pdf = undefined
    this.pictures = undefined
    this.#linkSearch.end()
    this.links = new Map()
  }
}
