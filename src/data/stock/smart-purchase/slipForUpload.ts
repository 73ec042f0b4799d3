import { isPdfPath } from '#core/files/isPdf.ts'
import { displaySize, probePhoto } from '#core/photos/imageHeader.ts'
import type { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import type { ParchaFile } from './ParchaFile.ts'

/** Small print of a bill can't be read from less. */
const LEAST_SIDE = 3000
const QUALITY = 92

/** Smaller only as far as both sides keep 3000 pixels. PDFs, and what this phone can't read, go as they are. */
export async function slipForUpload(worker: PhotoWorker, page: ParchaFile): Promise<Blob> {
  const { file } = page
  if (isPdfPath(page.path)) return file.slice(0, file.size, 'application/pdf')
  const info = await probePhoto(file).catch(() => undefined)
  const { width, height } = info ? displaySize(info) : { width: LEAST_SIDE, height: LEAST_SIDE }
  const scale = Math.min(1, LEAST_SIDE / Math.min(width, height))
  const longSide = info ? Math.round(Math.max(width, height) * scale) : Number.POSITIVE_INFINITY
  const made = await worker
    .run('cut', file, { turns: 0, area: WHOLE, longSide, quality: QUALITY })
    .catch(() => undefined)
  return made ?? file.slice(0, file.size, 'image/jpeg')
}
