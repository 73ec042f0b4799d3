import { type Drawn, encode } from '../Drawn.ts'
import { paintMarks } from './paintMarks.ts'
import { loadFaces, type PenFace } from './penFaces.ts'
import { PEN_LONG_SIDE, type PenMark } from './penMarks.ts'

/** Of the photo that shows in place of what is blurred: a figure of a register page is smaller than one of its blocks. */
const COARSE_SIDE = 70
const MOST_BYTES = 1900 * 1024
const QUALITIES = [88, 80, 70]
const SMALL = { side: 1600, qualities: [78, 60] }

const reduced = (photo: Drawn, side: number) => photo.at(photo.withLongSide(Math.min(side, photo.longSide)))

/** One JPEG of the photo and its marks. Rejects when it can't be made small enough for the chat. */
export async function drawMarks(photo: Drawn, marks: readonly PenMark[], faces: readonly PenFace[]): Promise<Blob> {
  const words = marks.flatMap((mark) => (mark.tool === 'text' ? mark.lines : [])).join('')
  if (words) await loadFaces(faces, words)
  const canvas = reduced(photo, PEN_LONG_SIDE)
  paintMarks(canvas.getContext('2d')!, canvas, marks, reduced(photo, COARSE_SIDE))
  for (const quality of QUALITIES) {
    const made = await encode(canvas, quality)
    if (made.size <= MOST_BYTES) return made
  }
  const scale = SMALL.side / Math.max(canvas.width, canvas.height)
  const small = new OffscreenCanvas(Math.round(canvas.width * scale), Math.round(canvas.height * scale))
  const context = small.getContext('2d')!
  context.imageSmoothingQuality = 'high'
  context.drawImage(canvas, 0, 0, small.width, small.height)
  for (const quality of SMALL.qualities) {
    const made = await encode(small, quality)
    if (made.size <= MOST_BYTES) return made
  }
  throw new Error('Photo too big')
}
