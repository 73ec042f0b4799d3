/*
 * Brings photos into the tray from a camera or from paths on the phone, and swaps the photo of a
 * page by retaking or editing it. Each of these ways runs inside alone(), which holds the shared
 * tray.busy flag and turns a second caller away. take() picks the camera and gives both kinds of
 * result one shape. The photos then go to tray.add() or tray.replace(), or to tray.discard() when
 * their page has gone meanwhile. The worker is started after the pages have reached the state, and
 * once more when alone() is over, even if the work failed.
 */
import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import type { CapturedPage } from '#core/photos/CapturedPage.ts'
import { PageCapture } from '#core/photos/PageCapture.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { guidedPages } from './guidedPages.ts'
import type { Panna } from './Panna.ts'
import type { NewPage, TrayState } from './TrayState.ts'
import type { TrayWorker } from './TrayWorker.ts'

const GUIDED = 'guided_camera'

interface Capture {
  readonly source: string
  readonly pages: readonly NewPage[]
}

/** The ways in: new pages, one photographed anew, one cropped or turned. One of them at a time. */
export class TrayCamera extends InApp {
  private readonly tray: TrayState
  private readonly worker: TrayWorker
  private readonly capture = this.app.get(PageCapture)
  private readonly files = this.app.platform.files
  private readonly photos = this.app.get(PhotoFiles)
  private readonly config = this.app.get(AppConfig)
  private readonly log = this.app.get(RingLog)

  constructor(app: App, tray: TrayState, worker: TrayWorker) {
    super(app)
    this.tray = tray
    this.worker = worker
  }

  async addPages(): Promise<void> {
    await this.alone(undefined, async () => {
      // A page handed over while the camera was open may be in the final list too. If a and b came
      // through addNow and the list is a, b, c, only c is added at the end.
      const added = new Set<string>()
      const addNow = async (path: string) => {
        added.add(path)
        const page = { path, fromGuidedCamera: true }
        await this.tray.add([page], GUIDED, { while_camera_open: true })
        void this.worker.start()
      }
      const { source, pages } = await this.take(this.config.settingInt('scanner.page_limit.sale_tray_many'), addNow)
      await this.tray.add(
        pages.filter(({ path }) => !added.has(path)),
        source,
      )
    })
    // Nobody waits for the checks: the next page can be photographed at once.
    void this.worker.start()
  }

  /** Photos that the phone had already. Each is seen as soon as it is small enough for the user's line. */
  async import(paths: readonly string[]): Promise<void> {
    await this.alone(undefined, async () => {
      // All paths are noted before the first is reduced, so those still waiting for their turn are
      // remembered if the app dies.
      await this.tray.awaitPhotos(...paths)
      for (const path of paths) {
        const photo = await this.files.read(path)
        // A photo that reads as nothing is added unreduced. If reading or reducing throws, alone()
        // ends the import, and pages added before it stay.
        if (photo) await this.photos.reduce(path, photo)
        // add() sees one photo at a time here, so the size of the batch must be passed along:
        // three paths log scan_pages 3 for each.
        await this.tray.add([{ path }], 'import', paths.length > 1 ? { scan_pages: paths.length } : {})
        void this.worker.start()
      }
    })
  }

  retake = async (page: Panna): Promise<void> => {
    await this.alone(undefined, () => this.retakeAlone(page))
    void this.worker.start()
  }

  /** false: it could not be done. */
  async edit(page: Panna, title: string): Promise<boolean> {
    // Noted before the editor opens, to be compared with the page afterwards.
    const { path, version } = page
    const isDone = await this.alone(false, async () => {
      const edited = await this.capture.editPage(path, title)
      // Leaving without an edit counts as done; false is kept for an error or a busy tray.
      if (!edited) return true
      // The page was removed or replaced, or the tray closed, while the editor was open. The
      // edited file then belongs to no page and is deleted.
      if (!this.tray.isSame(page, version, path)) {
        await this.tray.discard(edited.path)
        return true
      }
      const replaced = page.photo
      await this.tray.replace(page, edited.path, { binarised: this.isRefused(edited), isRetake: false })
      this.log.add('tray_edit', { photo: page.photo, replaces: replaced })
      return true
    })
    void this.worker.start()
    return isDone
  }

  private async retakeAlone(page: Panna): Promise<void> {
    const { source, pages } = await this.take(1)
    const [photo, ...others] = pages
    // Only one photo can take the page's place; the rest would lie on the disk without an owner.
    for (const other of others) await this.tray.discard(other.path)
    if (!photo) return
    if (!this.tray.pages.includes(page)) return this.tray.discard(photo.path)
    // Read before replace(), because the log names the old photo beside the new one.
    const replaced = page.photo
    const binarised = photo.binarised === true
    await this.tray.replace(page, photo.path, { binarised, isRetake: true })
    this.log.add('tray_capture', {
      photo: page.photo,
      source,
      slot: this.tray.pages.indexOf(page) + 1,
      retake: page.retakes,
      replaces: replaced,
      ...(binarised && { binarised }),
    })
  }

  /** `onPage` hears pages of a camera that stays open for more. */
  private async take(limit: number, onPage?: (path: string) => Promise<void>): Promise<Capture> {
    // The guided camera needs its own switch on and the scanner's off. It learns of the limit only
    // as one or many: 1 gives isMany false, 5 gives true.
    if (!this.config.feature('scanner_mlkit') && this.config.feature('guided_camera3')) {
      const title = this.app.get(Bhasha).configText('tray.camera_page_n', { n: this.tray.pages.length + 1 })
      const paths = await guidedPages(this.app, { title, isMany: limit > 1, ...(onPage && { onPage }) })
      return { source: GUIDED, pages: paths.map((path) => ({ path, fromGuidedCamera: true })) }
    }
    const { pages } = await this.capture.capture('saleTray', limit, { onKept: this.tray.awaitPhotos })
    // The first page's source stands for all of them; with no pages it is 'camera'.
    return {
      source: pages[0]?.source ?? 'camera',
      pages: pages.map((page) => ({ path: page.path, binarised: this.isRefused(page) })),
    }
  }

  /** A scanner's filter takes away what the desk must see. */
  private isRefused = ({ binarised }: CapturedPage) => binarised && !this.config.settingBool('image.allow_binarised')

  private async alone<T>(otherwise: T, work: () => Promise<T>): Promise<T> {
    // Nothing is awaited between this test and setBusy(true), so two quick taps can't both get
    // through.
    if (this.tray.busy) return otherwise
    const setBusy = (busy: boolean) =>
      runInAction(() => {
        this.tray.busy = busy
      })
    setBusy(true)
    try {
      return await work()
    } catch (error) {
      AppLogger.error('No page came from the camera', error)
      return otherwise
    } finally {
      // Runs after a failure too: a flag left on would block each later capture and keep isReady
      // false.
      setBusy(false)
    }
  }
}
