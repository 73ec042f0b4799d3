import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'

const LONG_SIDE = 2400

/** Makes a page smaller as soon as it is chosen, so that sending doesn't wait for it. One that can't be read stays as it is. */
export async function stagePhoto(app: App, photo: Blob): Promise<Blob> {
  const wanted = { turns: 0, area: WHOLE, longSide: LONG_SIDE, quality: 95 } as const
  try {
    return (await app.get(PhotoWorker).run('cut', photo, wanted)) ?? photo
  } catch (error) {
    AppLogger.error('[AiStockSetup] Normalize failed (using original)', error)
    return photo
  }
}
