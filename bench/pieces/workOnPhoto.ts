/*
 * Times the ways in which one large photo is prepared, and then the reading of its print. The
 * steps run one after another on the same worker and photo, so that they do not slow each other
 * down. A watch for blocks runs beside the preparation only.
 */
import { drawRegisterPage } from '#backend/media/drawRegisterPage.ts'
import { App } from '#core/App.ts'
import { ChatMedia } from '#core/photos/ChatMedia.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { pageForReading } from '#core/photos/pageForReading.ts'
import { reducePhoto } from '#core/photos/reducePhoto.ts'
import { browserTextReader } from '#platform/ocr/browserTextReader.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { watchForBlocks } from './watchForBlocks.ts'

export interface PhotoTimes {
  readonly measured: number
  /** On every pixel, as the tray does it. */
  readonly measuredForTray: number
  /** Its print, once the engine stands. */
  readonly read: number
  /**
   * Through `ChatMedia.forChat`.
   */
  readonly readyForChat: number
  /**
   * Through `ChatMedia.forPaper`.
   */
  readonly readyAsPaper: number
  /** Five pages of a sale. */
  readonly readyForReading: number
  /** The longest time in which the page could do nothing else. */
  readonly blocked: number
}

/** Milliseconds for a page of 12 megapixels, once the worker stands. */
export default async function workOnPhoto(): Promise<PhotoTimes> {
  const photo = new Blob([await drawRegisterPage('bench', { longSide: 4000 }).bytes()])
  const app = new App(testPlatform())
  const worker = app.get(PhotoWorker)
  const media = app.get(ChatMedia)
  const time = async (work: () => Promise<unknown>) => {
    const start = performance.now()
    await work()
    return performance.now() - start
  }
  // A first run with an empty photo, so that the start of the worker falls into none of the times.
  await worker.run('clarity', new Blob())
  const stopWatching = watchForBlocks()
  const measured = await time(() => worker.run('clarity', photo))
  const measuredForTray = await time(() => worker.run('naap', photo))
  const readyForChat = await time(() => media.forChat(photo))
  const readyAsPaper = await time(() => media.forPaper(photo))
  // All five are asked for at once, so this is the time until the last is ready, not the time of
  // one page.
  const readyForReading = await time(() => Promise.all(Array.from({ length: 5 }, () => pageForReading(worker, photo))))
  // Ends here, so neither the loading of the text reader nor the reading counts as blocking.
  const blocked = stopWatching()
  const reader = browserTextReader()
  await reader.load()
  // Reduced outside the clock: `read` is the time of the reader alone, on a page within 1600 by
  // 1600.
  const page = await reducePhoto(worker, photo, { width: 1600, height: 1600 })
  const read = await time(() => reader.readText(page, 60_000))
  return { measured, measuredForTray, read, readyForChat, readyAsPaper, readyForReading, blocked }
}
