import type { PhotoWorker } from './PhotoWorker.ts'
import { WHOLE } from './reducePhoto.ts'

const LONG_SIDE = 2048

/** A page as the server reads it: upright, and no larger than it needs. What this phone can't make smaller goes as it is. */
export async function pageForReading(worker: PhotoWorker, photo: Blob, quality = 90): Promise<Blob> {
  const wanted = { turns: 0, area: WHOLE, longSide: LONG_SIDE, quality } as const
  const made = await worker.run('cut', photo, wanted).catch(() => undefined)
  return made ?? photo.slice(0, photo.size, 'image/jpeg')
}
