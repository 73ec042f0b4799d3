import { paintMarks } from '../pen/paintMarks.ts'
import type { PenMark } from '../pen/penMarks.ts'
import { type CellsInQuestion, paintQuestions } from './paintQuestions.ts'

type Context = OffscreenCanvasRenderingContext2D

export interface PaintedPhoto {
  readonly picture: ImageBitmap
  /** In a few large blocks. */
  readonly coarse: OffscreenCanvas
  /** How large one of its pixels is seen. */
  readonly scale: number
}

/**
 * What can be drawn over a photo, in its own pixels. The worker that paints knows nothing of the page: one more kind of
 * drawing is one more line here, with plain values.
 */
export const painters = {
  marks: (context: Context, marks: readonly PenMark[], { picture, coarse }: PaintedPhoto) =>
    paintMarks(context, picture, marks, coarse),
  questions: (context: Context, cells: CellsInQuestion, { picture, scale }: PaintedPhoto) =>
    paintQuestions(context, picture, cells, scale),
}

type Painters = typeof painters
export type PhotoDrawing = {
  [Painter in keyof Painters]: { readonly painter: Painter; readonly values: Parameters<Painters[Painter]>[1] }
}[keyof Painters]
