import { sha256 } from '../ids/sha256.ts'
import { averagedGrey, drawnGrey, type GreyRows, withStoredGrey } from './averagedGrey.ts'
import { base64Of } from './base64Of.ts'
import { isBinarised } from './binarised.ts'
import { fitChat } from './chatSteps.ts'
import { CLARITY_SIDE, clarityOf, UNMEASURED } from './clarity.ts'
import { type Cut, canvasOf, Drawn, encode } from './Drawn.ts'
import { enhancedDocument } from './enhance.ts'
import { displaySize, probePhoto } from './imageHeader.ts'
import type { PenFace } from './pen/penFaces.ts'
import type { PenMark } from './pen/penMarks.ts'
import { drawMarks } from './pen/penPhoto.ts'
import { shakeOf } from './shake.ts'
import { type PageLimits, shapeWithin } from './shapeSteps.ts'
import { measureNaap } from './trayNaap.ts'

const PAPER_LONG_SIDE = 3000
const PAPER_STEPS = [
  { side: PAPER_LONG_SIDE, quality: 85 },
  { side: PAPER_LONG_SIDE, quality: 78 },
  { side: 2400, quality: 80 },
]
const ENHANCED_SIDE = 1800
const SHAKE_SIDE = 1600

const reduced = (drawn: Drawn, side: number) => drawn.withLongSide(Math.min(side, drawn.longSide))

/**
 * What the worker does with a photo. `undefined` from each of them: it is no photo that this phone can read. One more
 * job is one more line here, with its work in a file of its own.
 */
export const photoJobs = {
  /** Of its bytes. On a slow phone the page would stand still while it copies them. */
  hash: (photo: Blob) => sha256(photo),

  /** For calls that take no files. */
  base64: (photo: Blob) => base64Of(photo),

  fitChat: (photo: Blob, limit: number) => Drawn.with(photo, (drawn) => fitChat(drawn, limit)),

  /** As a JPEG of at most 3000 pixels. */
  preparePaper: (photo: Blob) => Drawn.with(photo, (drawn) => encode(drawn.at(reduced(drawn, PAPER_LONG_SIDE)), 85)),

  fitPaper: (photo: Blob, limit: number) =>
    Drawn.with(photo, async (drawn) => {
      for (const { side, quality } of PAPER_STEPS) {
        const made = await encode(drawn.at(reduced(drawn, side)), quality)
        if (made.size <= limit) return made
      }
      return fitChat(drawn, limit)
    }),

  /** Turned and cut out of the whole photo, at most as long as asked. */
  cut: (photo: Blob, { quality, ...cut }: Cut & { readonly quality: number }) =>
    Drawn.with(photo, (drawn) => encode(drawn.cut(cut), quality)),

  shape: async (photo: Blob, limits: PageLimits) => {
    const shaped = await Drawn.with(photo, async (drawn) => {
      let canvas: OffscreenCanvas | undefined
      const made = await shapeWithin(drawn.longSide, limits, async (side, quality) => {
        const size = drawn.withLongSide(side)
        if (canvas?.width !== size.width) canvas = drawn.at(size)
        const page = await encode(canvas, quality)
        if (await isPage(page, side)) return page
        throw new Error('page could not be encoded')
      })
      return { ...made, original: { width: drawn.width, height: drawn.height } }
    })
    if (!shaped) return undefined
    const binarised = await Drawn.with(shaped.photo, (drawn) => isBinarised(drawn.pixels()))
    return { ...shaped, binarised: binarised === true }
  },

  clarity: async (photo: Blob) => {
    const measure = async (rows: GreyRows) => clarityOf(await averagedGrey(rows, CLARITY_SIDE))
    const measured = await withStoredGrey(photo, measure)
    return measured ?? (await Drawn.with(photo, (drawn) => measure(drawnGrey(drawn)))) ?? UNMEASURED
  },

  /** From 0 to 1: near 1 the phone has moved. */
  shake: (photo: Blob) => Drawn.with(photo, (drawn) => shakeOf(drawn.pixels(reduced(drawn, SHAKE_SIDE)))),

  naap: (photo: Blob) => Drawn.with(photo, (drawn) => measureNaap(drawn, drawn.strips())),

  /** Decoded, to be drawn: whatever is larger than the screen shows costs each frame time. */
  openForScreen: (photo: Blob, longSide: number) =>
    Drawn.with(photo, (drawn) => drawn.at(reduced(drawn, longSide)).transferToImageBitmap()),

  drawMarks: (photo: Blob, marks: readonly PenMark[], faces: readonly PenFace[]) =>
    Drawn.with(photo, (drawn) => drawMarks(drawn, marks, faces)),

  enhance: (photo: Blob) =>
    Drawn.with(photo, (drawn) => encode(canvasOf(enhancedDocument(drawn.pixels(reduced(drawn, ENHANCED_SIDE)))), 95)),
}
export type PhotoJobs = typeof photoJobs

/** Some phones give back a smaller or an empty picture when their memory is short. */
async function isPage(made: Blob, side: number): Promise<boolean> {
  const info = await probePhoto(made)
  if (info?.mime !== 'image/jpeg' || (info.orientation ?? 1) !== 1) return false
  const { width, height } = displaySize(info)
  return Math.abs(Math.max(width, height) - side) < 3
}
