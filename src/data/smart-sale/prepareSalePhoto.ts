import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'

/** A page as the server reads it best: upright, and no larger than it needs. What can't be read here goes as it is. */
export async function prepareSalePhoto(app: App, photo: Blob): Promise<Blob> {
  try {
    return (await app.get(PhotoWorker).run('prepareSalePage', photo)) ?? photo
  } catch (error) {
    AppLogger.error('A page could not be made smaller', error)
    return photo
  }
}
