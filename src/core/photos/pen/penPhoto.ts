import { type Drawn, encode } from '../Drawn.ts'
import { paintMarks } from './paintMarks.ts'
import type { PenMark } from './penMarks.ts'
import { penFont } from './penText.ts'

const LONGEST_SIDE = 2400
/** Of the photo that shows in place of what is blurred: a figure of a register page is smaller than one of its blocks. */
const COARSE_SIDE = 70
const MOST_BYTES = 1900 * 1024
const QUALITIES = [88, 80, 70]
const SMALL = { side: 1600, qualities: [78, 60] }

const penSize = (photo: Drawn) => photo.withLongSide(Math.min(LONGEST_SIDE, photo.longSide))
const coarsePhoto = (photo: Drawn) => photo.at(photo.withLongSide(Math.min(COARSE_SIDE, photo.longSide)))

/** For the screen: the photo at the size in which it is drawn on, and in coarse blocks. */
export const openForPen = (photo: Drawn) => ({
  photo: photo.at(penSize(photo)).transferToImageBitmap(),
  coarse: coarsePhoto(photo).transferToImageBitmap(),
})

/** A typeface of the page, which a worker doesn't know by itself. */
export interface PenFace {
  readonly family: string
  readonly source: string
  readonly weight: string
  readonly unicodeRange: string
}

/** One JPEG of the photo and its marks. Rejects when it can't be made small enough for the chat. */
export async function drawMarks(photo: Drawn, marks: readonly PenMark[], faces: readonly PenFace[]): Promise<Blob> {
  const words = marks.flatMap((mark) => (mark.tool === 'text' ? mark.lines : [])).join('')
  if (words) await loadFaces(faces, words)
  const canvas = photo.at(penSize(photo))
  paintMarks(canvas.getContext('2d')!, canvas, marks, coarsePhoto(photo))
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

const known = new Set<string>()

async function loadFaces(faces: readonly PenFace[], words: string): Promise<void> {
  const { fonts } = self as unknown as { fonts: FontFaceSet }
  for (const { family, source, ...more } of faces) {
    if (known.has(source)) continue
    known.add(source)
    fonts.add(new FontFace(family, source, more))
  }
  // Without the network a phone's own letters are better than no drawing.
  await fonts.load(penFont(20), words).catch(() => {})
}
