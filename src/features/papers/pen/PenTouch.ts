/*
 * Turns the fingers on a photo into calls on `PenState`. The first finger decides: it draws while
 * `pen.isDrawing` is set, else it takes the words under it, else the photo. A second one turns
 * that into a pinch, unless a line is already well under way. `doing` remembers the choice, and
 * `move` and `up` act on it. Fingers come in pixels of the view and are turned into pixels of the
 * photo with the place of that moment, while the limits below are in pixels of the view.
 */
import { hitsText, markLength, type PenText } from '#core/photos/pen/penMarks.ts'
import { distance, middleOf, PhotoGrip, type Point, pixelAt, withPixelAt } from '#core/photos/photoPlace.ts'
import type { Finger, PhotoTouch } from '#kit/photos/PhotoTouch.ts'
import type { PenState } from './PenState.ts'

/** So soon, or after so short a line, a second finger means that the photo is to be zoomed. */
const PINCH_MS = 260
const PINCH_PX = 14
const MOVED_PX = 6
const STEP_PX = 1.5
const SLACK_PX = 14
/**
 * The middle of the bin lies this far above the lower edge, halfway across; `reach` is the radius
 * around it.
 */
const BIN = { fromBottom: 34, reach: 52 }

/** Words as they were when the fingers took them. */
interface Taken {
  readonly pixel: Point
  readonly position: Point
  readonly spread: number
  readonly angle: number
  readonly scale: number
  readonly turn: number
}

/** What the fingers do: "over" once one has gone, until all are up. */
type Doing = 'nothing' | 'draw' | 'pan' | 'pinch' | 'text' | 'textPinch' | 'over'

/** Makes lines, moved words and a moved photo out of fingers. */
export class PenTouch implements PhotoTouch {
  private doing: Doing = 'nothing'
  private fingers: readonly Finger[] = []
  private first: Finger | undefined
  private hasMoved = false
  private grip: PhotoGrip | undefined
  private text: PenText | undefined
  private taken: Taken | undefined
  private readonly pen: PenState
  private readonly closeKeyboard: () => void

  constructor(pen: PenState, closeKeyboard = () => {}) {
    this.pen = pen
    this.closeKeyboard = closeKeyboard
  }

  down(finger: Finger) {
    const { pen } = this
    // At most two fingers are followed. After one of two has gone, new ones wait until all are up.
    if (!pen.canEdit || this.fingers.length >= 2 || this.doing === 'over') return
    this.closeKeyboard()
    if (this.fingers.length === 1) this.second(finger)
    else {
      this.fingers = [finger]
      this.first = finger
      this.hasMoved = false
      this.start(finger)
    }
  }

  move(finger: Finger, way: readonly Point[]) {
    // Fingers that were not taken up in `down` or `second` end here.
    if (!this.fingers.some(({ id }) => id === finger.id)) return
    this.fingers = this.fingers.map((old) => (old.id === finger.id ? finger : old))
    // Stays true even if the finger comes back, so a drag that ends where it began does not open
    // the editor.
    if (this.first?.id === finger.id && distance(this.first, finger) > MOVED_PX) this.hasMoved = true
    const { pen, grip } = this
    if (this.doing === 'draw') this.draw(way)
    else if (this.doing === 'pan' || this.doing === 'pinch') {
      if (grip) pen.sight.move(pen.hold(grip.placeFor(this.fingers, pen.limit)))
    } else if (this.doing === 'text' && this.hasMoved) {
      this.moveText()
      const { width, height } = pen.sight.area
      pen.drag(distance(finger, { x: width / 2, y: height - BIN.fromBottom }) <= BIN.reach)
    } else if (this.doing === 'textPinch') this.moveText()
  }

  up(finger: Finger, cancelled: boolean) {
    if (!this.fingers.some(({ id }) => id === finger.id)) return
    this.fingers = this.fingers.filter(({ id }) => id !== finger.id)
    const { pen, text } = this
    // A cancelled touch neither removes nor opens the words, but keeps them where they were moved.
    if (this.doing === 'text' && text && !cancelled) {
      if (pen.dragged?.overBin) pen.remove(text)
      else if (!this.hasMoved) pen.write(text)
    }
    if (this.doing === 'draw') {
      if (cancelled) pen.drop()
      else pen.keep()
    }
    this.text = undefined
    pen.letGo()
    this.doing = this.fingers.length > 0 ? 'over' : 'nothing'
  }

  wheel(at: Point, delta: number) {
    const { sight, limit, hold } = this.pen
    // Multiplying makes equal turns cancel out: a delta of -400 enlarges about 2.7 times, within
    // the limits.
    const scale = limit(sight.place.scale * Math.exp(-delta / 400))
    // The pixel under the pointer stays there, except where `hold` has to shift the photo.
    sight.move(hold(withPixelAt(pixelAt(sight.place, at), at, scale)))
  }

  private start(finger: Finger) {
    const { pen } = this
    const { place } = pen.sight
    const pixel = pixelAt(place, finger)
    if (pen.isDrawing) {
      pen.begin(pixel)
      this.doing = 'draw'
      return
    }
    // The slack is the same on the screen at each zoom: at a scale of 0.5 it is 28 pixels of the
    // photo.
    const isHit = (mark: PenText) => hitsText(mark, pixel, SLACK_PX / place.scale)
    // Where words overlap, those later in the list are taken.
    this.text = pen.marks.findLast((mark): mark is PenText => mark.tool === 'text' && isHit(mark))
    if (this.text) {
      pen.take()
      this.take(this.text)
    } else this.grip = new PhotoGrip(place, this.fingers)
    this.doing = this.text ? 'text' : 'pan'
  }

  private second(finger: Finger) {
    const { pen, first, text } = this
    const { live, sight } = pen
    if (this.doing === 'draw' && first && live) {
      // Either is enough: a second finger after 100 ms zooms however long the line is, and after a
      // second it still does if the line is under 14.
      const isTap = finger.at - first.at < PINCH_MS || markLength(live) * sight.place.scale < PINCH_PX
      if (!isTap) return
    }
    this.fingers = [...this.fingers, finger]
    pen.drop()
    pen.letGo()
    // Taken anew with both fingers. Measured from the first finger alone, the words would leap to
    // the middle between the two and change their size.
    if (text) this.take(text)
    else this.grip = new PhotoGrip(sight.place, this.fingers)
    this.doing = text ? 'textPinch' : 'pinch'
  }

  private draw(way: readonly Point[]) {
    const { pen } = this
    const { place } = pen.sight
    for (const point of way) {
      const pixel = pixelAt(place, point)
      const { live } = pen
      const last = live && 'points' in live ? live.points.at(-1) : undefined
      // Points closer than `STEP_PX` to the last one kept are left out. Circles and arrows have no
      // points, so their end follows each move.
      if (!last || distance(last, pixel) * place.scale >= STEP_PX) pen.extend(pixel)
    }
  }

  private take({ position, scale, turn }: PenText) {
    const pixel = pixelAt(this.pen.sight.place, middleOf(this.fingers))
    this.taken = { pixel, position, scale, turn, ...this.spread }
  }

  private moveText() {
    const { pen, text, taken } = this
    if (!text || !taken) return
    const { x, y } = pixelAt(pen.sight.place, middleOf(this.fingers))
    const position = pen.inPhoto({
      x: taken.position.x + x - taken.pixel.x,
      y: taken.position.y + y - taken.pixel.y,
    })
    const { spread, angle } = this.spread
    // Measured from the moment of taking, not from the last move: a scale of 1 taken at 20 apart
    // is 2 at 40.
    const scale = Math.min(8, Math.max(0.3, (taken.scale * spread) / taken.spread))
    // `pen.change` finds the mark by identity and puts a new one in its place. Without keeping
    // that one, the next move would change nothing.
    this.text = pen.change(text, { position, scale, turn: taken.turn + angle - taken.angle })
  }

  private get spread(): { spread: number; angle: number } {
    const [one, other] = this.fingers
    // With one finger both values stay the same, so dragging neither resizes nor turns the words.
    if (!one || !other) return { spread: 1, angle: 0 }
    return { spread: Math.max(1, distance(one, other)), angle: Math.atan2(other.y - one.y, other.x - one.x) }
  }
}
