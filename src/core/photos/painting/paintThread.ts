import { answerCalls } from '#platform/workers/answerCalls.ts'
import { loadFaces, type PenFace } from '../pen/penFaces.ts'
import type { PhotoPlace, Size } from '../photoPlace.ts'
import { type PaintedPhoto, type PhotoDrawing, painters } from './painters.ts'

/** Of the photo that shows in place of what is blurred. */
const COARSE_SIDE = 70

interface PhotoView {
  /** In pixels of the screen. */
  readonly size: Size
  readonly place: PhotoPlace
  /** Pixels of the screen for one of CSS. */
  readonly ratio: number
}

interface Layer {
  readonly canvas: OffscreenCanvas
  drawing?: PhotoDrawing
  isStale: boolean
  /** A canvas costs a cheap phone memory and time from its first painting on, even if nothing is on it. */
  isUntouched: boolean
}

/** The photo lies on the first one. */
let layers: readonly Layer[] = []
let view: PhotoView | undefined
let photo: Omit<PaintedPhoto, 'scale'> | undefined
let nextPainting: Promise<void> | undefined

const paintJobs = {
  open(canvases: readonly OffscreenCanvas[]) {
    layers = canvases.map((canvas) => ({ canvas, isStale: true, isUntouched: true }))
    for (const layer of layers) {
      // A phone that was short of memory gives the canvas back empty.
      layer.canvas.addEventListener('contextrestored', () => change(layer))
    }
  },

  show(picture: ImageBitmap | undefined) {
    photo?.picture.close()
    photo = picture && { picture, coarse: coarseOf(picture) }
    return change(...layers)
  },

  look(next: PhotoView) {
    view = next
    return change(...layers)
  },

  draw(place: number, drawing: PhotoDrawing) {
    const layer = layers[place]
    if (!layer) return undefined
    layer.drawing = drawing
    return change(layer)
  },

  learnLetters: (faces: readonly PenFace[], words: string) => loadFaces(faces, words),
}
export type PaintJobs = typeof paintJobs

/**
 * Ends when it has been painted. All that has arrived is painted at once: where that takes longer than the finger, only
 * the latest counts.
 */
function change(...changed: readonly Layer[]): Promise<void> {
  for (const layer of changed) layer.isStale = true
  nextPainting ??= new Promise((due) => setTimeout(due)).then(() => {
    nextPainting = undefined
    for (const layer of layers) if (layer.isStale) paint(layer)
  })
  return nextPainting
}

function paint(layer: Layer) {
  const draw = drawerOf(layer)
  if (!draw && layer.isUntouched) return
  const { canvas } = layer
  const context = canvas.getContext('2d')
  if (!context || !view) return
  layer.isStale = false
  layer.isUntouched = false
  const { size, place, ratio } = view
  if (canvas.width !== size.width) canvas.width = size.width
  if (canvas.height !== size.height) canvas.height = size.height
  context.resetTransform()
  context.clearRect(0, 0, size.width, size.height)
  context.scale(ratio, ratio)
  context.translate(place.x, place.y)
  context.scale(place.scale, place.scale)
  context.save()
  draw?.(context, place.scale)
  context.restore()
}

type Draw = (context: OffscreenCanvasRenderingContext2D, scale: number) => void

/** undefined: there is nothing to be seen on this layer. */
function drawerOf({ canvas, drawing }: Layer): Draw | undefined {
  if (!photo) return undefined
  const { picture, coarse } = photo
  if (canvas === layers[0]?.canvas) {
    return (context) => {
      context.imageSmoothingQuality = 'medium'
      context.drawImage(picture, 0, 0)
    }
  }
  if (!drawing || (Array.isArray(drawing.values) && drawing.values.length === 0)) return undefined
  const draw = painters[drawing.painter] as (context: unknown, values: unknown, photo: PaintedPhoto) => void
  return (context, scale) => draw(context, drawing.values, { picture, coarse, scale })
}

function coarseOf(picture: ImageBitmap): OffscreenCanvas {
  const scale = Math.min(1, COARSE_SIDE / Math.max(picture.width, picture.height))
  const [width, height] = [picture.width, picture.height].map((side) => Math.max(1, Math.round(side * scale)))
  const coarse = new OffscreenCanvas(width!, height!)
  const context = coarse.getContext('2d')!
  context.imageSmoothingQuality = 'medium'
  context.drawImage(picture, 0, 0, coarse.width, coarse.height)
  return coarse
}

answerCalls(paintJobs)
