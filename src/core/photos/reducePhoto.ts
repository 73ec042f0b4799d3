import { displaySize, probePhoto } from './imageHeader.ts'
import type { PhotoWorker } from './PhotoWorker.ts'

interface Bounds {
  readonly width?: number
  readonly height?: number
  /** Of the JPEG, in percent: 85 unless given. */
  readonly quality?: number | undefined
}

export const PICKED_SIDE = 3000
export const WHOLE = { x: 0, y: 0, width: 1, height: 1 }

/**
 * A photo that fits into these bounds; as a phone's own picker would hand it over unless said otherwise. One that fits
 * already is given back as it is. Rejects when the phone can't read it.
 */
export async function reducePhoto(worker: PhotoWorker, photo: Blob, bounds: Bounds = {}): Promise<Blob> {
  const info = await probePhoto(photo)
  const { width, height } = info ? displaySize(info) : { width: Number.POSITIVE_INFINITY, height: 1 }
  const scale = Math.min((bounds.width ?? PICKED_SIDE) / width, (bounds.height ?? PICKED_SIDE) / height)
  if (scale >= 1) return photo
  const longSide = info ? Math.round(Math.max(width, height) * scale) : PICKED_SIDE
  const reduced = await worker.run('cut', photo, { turns: 0, area: WHOLE, longSide, quality: bounds.quality ?? 85 })
  if (!reduced) throw new Error('The photo could not be read')
  return reduced
}
