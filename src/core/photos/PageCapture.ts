import { AppConfig } from '../config/AppConfig.ts'
import { InApp } from '../InApp.ts'
import { RingLog } from '../logging/RingLog.ts'
import { type CapturedPage, type PageSource, pageOf } from './CapturedPage.ts'
import { PhotoFiles } from './PhotoFiles.ts'
import { PhotoScreens } from './PhotoScreens.ts'
import { PhotoWorker } from './PhotoWorker.ts'

export type CaptureWhere = 'saleTray' | 'stockSetup' | 'web'

export interface CaptureResult {
  readonly pages: readonly CapturedPage[]
  /** Why the phone's document scanner wasn't used. */
  readonly why?: string
  readonly cancelled: boolean
}

interface CaptureOptions {
  readonly cropTitle?: string
  /** Where the page's file goes: a folder for each `where` unless given. */
  readonly outDir?: string
  /** Hears where the camera's photo lies as soon as it does: to make it smaller takes a slow phone seconds. */
  readonly onKept?: ((path: string) => Promise<unknown>) | undefined
}

const FOLDER = 'bv_pages'
const CROP_TITLE = 'पन्ना काटें'
const CROPPED_SIDE = 16_384
const NO_SCANNER = 'missing_plugin: this browser has no document scanner'

/**
 * Photographs pages of paper. A page's file belongs to whoever asked for it: he keeps it through `KeptFiles` and
 * deletes it, or it goes after a week.
 */
export class PageCapture extends InApp {
  private readonly clock = this.app.platform.clock
  private readonly files = this.app.platform.files
  private readonly kept = this.app.get(PhotoFiles)
  private readonly config = this.app.get(AppConfig)
  private readonly log = this.app.get(RingLog)
  private readonly screens = this.app.get(PhotoScreens)
  private readonly worker = this.app.get(PhotoWorker)
  private made = 0

  /** Rejects when the page can't be read or kept. */
  async capture(where: CaptureWhere, pageLimit?: number, options: CaptureOptions = {}): Promise<CaptureResult> {
    const folder = options.outDir ?? `${FOLDER}/${where}`
    if (!this.config.feature('scanner_mlkit')) return this.takePlain(where, folder, options)
    const start = this.clock.now().getTime()
    const ms = () => this.clock.now().getTime() - start
    this.log.add('scanner_open', {
      mode: this.config.settingValue('scanner.mode'),
      where,
      page_limit: this.pageLimit(where, pageLimit),
      gallery: this.config.settingBool(
        where === 'stockSetup' ? 'scanner.gallery_import' : 'scanner.gallery_import.sale_tray',
      ),
    })
    this.log.add('fallback_used', { why: NO_SCANNER, where, ms: ms() })
    const raw = await this.take(folder)
    if (!raw) return { pages: [], why: NO_SCANNER, cancelled: true }
    const cropped = await this.crop(raw.photo, where, options.cropTitle ?? CROP_TITLE)
    const page = await this.shapePage(cropped, folder, 'fallback')
    await this.kept.delete(raw.path)
    this.log.add('scanner_result', {
      where,
      pages: 1,
      px: [sizeText(page)],
      bytes: [page.bytes],
      filter: 'unknown',
      binarised: [page.binarised],
      ms: ms(),
    })
    return { pages: [page], why: NO_SCANNER, cancelled: false }
  }

  /** Crops a page once more. undefined: he went back, and the page stays as it is. */
  async editPage(path: string, title: string): Promise<CapturedPage | undefined> {
    const page = await this.files.read(path)
    if (!page) throw new Error('page could not be read')
    const cropped = await this.screens.crop(page, { title, longSide: CROPPED_SIDE })
    return cropped && this.shapePage(cropped, `${FOLDER}/edited`, 'edit')
  }

  /** What a web page asks for through its bridge: the paths of the pages. */
  async webCapture(wishes: Readonly<Record<string, unknown>>): Promise<string[]> {
    const limit = wishes.page_limit
    const asked = typeof limit === 'number' && Number.isInteger(limit) ? Math.min(5, Math.max(1, limit)) : undefined
    const { pages } = await this.capture('web', asked)
    return pages.map(({ path }) => path)
  }

  /** Writes a photo once more as a JPEG that is large enough to read and small enough to send. */
  async shapePage(photo: Blob, folder: string, source: PageSource): Promise<CapturedPage> {
    const start = this.clock.now().getTime()
    const path = this.nextPath(folder)
    const limits = {
      minSide: this.config.settingInt('image.long_side_min_px'),
      maxSide: this.config.settingInt('image.long_side_max_px'),
      quality: this.config.settingInt('image.jpeg_quality'),
      maxBytes: this.config.settingInt('image.max_bytes'),
    }
    const shaped = await this.worker.run('shape', photo, limits)
    if (!shaped) throw new Error('page could not be read')
    const { binarised, quality, original } = shaped
    const upscaleSkipped = Math.max(original.width, original.height) < limits.minSide
    await this.kept.write(path, shaped.photo)
    const page = { ...(await pageOf(path, shaped.photo, source)), binarised, upscaleSkipped }
    this.log.add('compress', {
      in_px: sizeText(original),
      in_bytes: photo.size,
      out_px: sizeText(page),
      out_bytes: page.bytes,
      q: quality,
      ms: this.clock.now().getTime() - start,
      ...(upscaleSkipped && { upscale_skipped: true }),
      ...(page.bytes > limits.maxBytes && { over_max_bytes: true }),
      ...(binarised && { binarised: true }),
    })
    return page
  }

  private async takePlain(where: CaptureWhere, folder: string, { onKept }: CaptureOptions): Promise<CaptureResult> {
    this.log.add('scanner_open', { mode: 'off', where })
    const taken = await this.take(folder)
    if (!taken) return { pages: [], cancelled: true }
    await onKept?.(taken.path)
    const page = await pageOf(taken.path, await this.kept.reduce(taken.path, taken.photo), 'camera')
    this.log.add('scanner_result', { where, pages: 1, px: [sizeText(page)], bytes: [page.bytes], filter: 'none' })
    return { pages: [page], cancelled: false }
  }

  /** On the disk before anything else is done with it: until then it exists nowhere. */
  private async take(folder: string): Promise<{ path: string; photo: Blob } | undefined> {
    const photo = await this.screens.take()
    if (!photo || photo === 'refused') return undefined
    const path = this.nextPath(folder)
    await this.kept.write(path, photo)
    return { path, photo }
  }

  private async crop(photo: Blob, where: CaptureWhere, title: string): Promise<Blob> {
    try {
      const cropped = await this.screens.crop(photo, { title, longSide: CROPPED_SIDE })
      if (cropped) return cropped
      this.log.add('fallback_used', { why: 'crop_skipped', where })
    } catch (error) {
      this.log.add('fallback_used', { why: `crop_failed: ${error}`, where })
    }
    return photo
  }

  private pageLimit(where: CaptureWhere, asked: number | undefined): number {
    const key = where === 'stockSetup' ? 'scanner.page_limit.stock_setup' : 'scanner.page_limit.sale_tray'
    return Math.min(where === 'stockSetup' ? 5 : 10, Math.max(1, asked ?? this.config.settingInt(key)))
  }

  private nextPath(folder: string): string {
    // Two windows may take a photo in the same millisecond.
    const micros = this.clock.now().getTime() * 1000 + Math.floor(Math.random() * 1000)
    return `${folder}/pg_${micros}_${this.made++}.jpg`
  }
}

const sizeText = ({ width, height }: { width: number; height: number }) => `${width}x${height}`
