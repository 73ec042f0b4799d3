/*
 * Paints the cells of a questionnaire over a photo, in the photo's own pixels. Cells come as
 * shares of the photo and are multiplied by its size, while margins, corners and line widths are
 * divided by the zoom. The dark cover goes down first, then the frames of the other cells, and the
 * asked cell's frame last, so that it lies on top.
 */
import type { Size } from '../photoPlace.ts'

const DARK = 'rgb(0 0 0 / 58%)'
const ANSWERED = 'rgb(45 190 108 / 85%)'
const WAITING = 'rgb(255 255 255 / 45%)'
const ASKED = 'rgb(217 48 37)'
const GLOW = 'rgb(217 48 37 / 28%)'

/** In shares of the photo. */
interface Cell {
  readonly x: number
  readonly y: number
  readonly w: number
  readonly h: number
}

export interface CellsInQuestion {
  readonly asked: Cell | undefined
  readonly others: readonly { readonly box: Cell; readonly isAnswered: boolean }[]
}

/** Darkens all but the cell that is asked about, and frames the others. */
export function paintQuestions(
  context: OffscreenCanvasRenderingContext2D,
  { width, height }: Size,
  { asked, others }: CellsInQuestion,
  scale: number,
): void {
  // So a line is as wide on the screen at every zoom.
  const unit = scale > 0 ? 2 / scale : 2
  const framed = ({ x, y, w, h }: Cell, grown: number, radius: number) => {
    // At a scale of 0.5 a unit is 4 pixels of the photo, so a growth of 5 adds 20 on each side.
    const more = grown * unit
    const frame = new Path2D()
    frame.roundRect(x * width - more, y * height - more, w * width + 2 * more, h * height + 2 * more, radius * unit)
    return frame
  }
  const stroke = (frame: Path2D, lineWidth: number, colour: string) => {
    context.lineWidth = lineWidth * unit
    context.strokeStyle = colour
    context.stroke(frame)
  }
  if (asked) {
    const around = framed(asked, 5, 6)
    // With the whole photo in the same path, the even-odd rule fills what lies between the two
    // outlines and leaves the cell clear.
    around.rect(0, 0, width, height)
    context.fillStyle = DARK
    context.fill(around, 'evenodd')
  }
  for (const { box, isAnswered } of others) stroke(framed(box, 3, 5), 1.5, isAnswered ? ANSWERED : WAITING)
  if (asked) {
    stroke(framed(asked, 7.5, 6), 5, GLOW)
    stroke(framed(asked, 5, 6), 2.5, ASKED)
  }
}
