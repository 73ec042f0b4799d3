/*
 * Opens the guided camera and answers the paths of its pages, each made smaller where
 * `reducePhoto` gives a smaller one. With many pages the work starts while the camera is still
 * open: `prepare` queues each path, and the final loop collects the results in the camera's order.
 * The checks for shake and paper are handed to the camera as callbacks, switched by configuration.
 * `captureOneWithGuidedCamera` uses the same path for a single photo, then removes the file and
 * answers a blob.
 */
import type { App } from '#core/App.ts'
import { AppConfig } from '#core/config/AppConfig.ts'
import { sha256 } from '#core/ids/sha256.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { PaperReader } from '#data/papers/paper/PaperReader.ts'
import { type ScanCameraInput, scanCamera } from '#features/papers/scan-camera/screens.ts'
import { open } from '#kit/stack/open.tsx'

interface GuidedCapture {
  readonly title: string
  readonly isMany: boolean
  /** Hears each page while the camera stays open. */
  readonly onPage?: (path: string) => Promise<void>
}

/** Takes pages with the camera that helps, and answers where they lie: none when the user has changed his mind. */
export async function guidedPages(app: App, { title, isMany, onPage }: GuidedCapture): Promise<readonly string[]> {
  const config = app.get(AppConfig)
  const log = app.get(RingLog)
  const ready = new Map<string, Promise<string>>()
  // The tail of the queue. Each `fitPage` starts when the one before it has ended, so only one
  // page is worked on at a time. `fitPage` answers the old path when its work fails, so one bad
  // page doesn't stop those after it.
  let last: Promise<unknown> = Promise.resolve()
  const prepare = (path: string) => {
    const page = last.then(() => fitPage(app, path))
    last = page
    ready.set(path, page)
    return page
  }
  // A limit of 1 or more turns the shake check off: with 0.6 it runs, with 1 the camera gets no
  // `pageCheck`.
  const isShakeOn = config.settingDouble('camera.shake_max') < 1
  const input: ScanCameraInput = {
    title,
    size: 'max',
    autoCapture: config.feature('camera_auto_click'),
    ...(isMany && {
      maxPages: config.settingInt('camera.max_pages'),
      sameViewMax: config.settingDouble('camera.same_view_max'),
      // The listener hears the path after fitting, not the one the camera gave, because the first
      // file may be deleted by then.
      onPage: (path) => void prepare(path).then(onPage),
    }),
    ...(isShakeOn && { pageCheck: (photo, isSteady) => isShaken(app, photo, isSteady) }),
    ...(config.feature('camera_auto_paper') && { paperCheck: (frame) => showsPaper(app, frame) }),
    onEvent: (name, fields) => log.add(`camera_${name}`, fields),
  }
  const paths = (await open(scanCamera, input)) ?? []
  const pages: string[] = []
  // Pages announced during the session are already in `ready`. Others, such as the one of a single
  // capture, are prepared only now.
  for (const path of paths) pages.push(await (ready.get(path) ?? prepare(path)))
  return pages
}

async function isShaken(app: App, photo: Blob, isSteady: boolean): Promise<boolean> {
  // A failed measurement becomes undefined and counts as not shaken, so an error in the worker
  // doesn't refuse the photo.
  const shake = await app
    .get(PhotoWorker)
    .run('shake', photo)
    .catch(() => undefined)
  const limit = app.get(AppConfig).settingDouble(isSteady ? 'camera.shake_max_sharp' : 'camera.shake_max')
  return shake !== undefined && shake > limit
}

async function showsPaper(app: App, frame: Blob): Promise<boolean> {
  const { kind, hits } = await app.get(PaperReader).glance(frame, await sha256(frame))
  // One of the three known kinds is enough. For another kind at least two hits are needed: one
  // gives false, two give true.
  return kind === 'saleSheet' || kind === 'invoice' || kind === 'gatePass' || hits.length >= 2
}

/** Larger than the desk needs it, a page only costs the user's line. */
async function fitPage(app: App, path: string): Promise<string> {
  const { files, clock } = app.platform
  const startedAt = clock.now().getTime()
  try {
    const photo = await files.read(path)
    const page = photo && (await reducePhoto(app.get(PhotoWorker), photo))
    // The same blob back means there was nothing to reduce, so the file stays as it is.
    if (!page || page === photo) return path
    // Cuts four characters, so it expects an ending like ".jpg": "p1.jpg" becomes "p1-k.jpg". The
    // new name leaves the first file whole until the smaller one is written.
    const fitted = `${path.slice(0, -4)}-k.jpg`
    await app.get(PhotoFiles).write(fitted, page)
    await files.delete(path)
    app.get(RingLog).add('camera_page_ready', { ms: clock.now().getTime() - startedAt, native: true })
    return fitted
  } catch {
    return path
  }
}

/** One photo for whoever keeps it himself. */
export async function captureOneWithGuidedCamera(app: App, title: string): Promise<Blob | undefined> {
  const [path] = await guidedPages(app, { title, isMany: false })
  if (!path) return undefined
  const { files } = app.platform
  const photo = await files.read(path)
  // What `read` gives ends with the file.
  const copy = photo && new Blob([await photo.arrayBuffer()], { type: 'image/jpeg' })
  // Only after the bytes are copied into `copy`, which must outlive the file.
  await files.delete(path)
  return copy
}
