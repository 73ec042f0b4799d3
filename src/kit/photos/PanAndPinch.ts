import { distance, PhotoGrip, type PhotoPlace, type Point, pixelAt, withPixelAt } from '#core/photos/photoPlace.ts'
import type { PhotoSight } from './PhotoSight.ts'
import type { Finger, PhotoTouch } from './PhotoTouch.ts'

const TAP_PX = 10
const TAP_MS = 500

interface Options {
  readonly onTap?: (at: Point) => void
  /** Keeps the scale within bounds: 1 is a pixel of the photo on each CSS pixel. */
  readonly limit?: (scale: number) => number
  /** Keeps the photo within its area, as `withoutGaps` does. */
  readonly hold?: (place: PhotoPlace) => PhotoPlace
  /** See `PhotoTouch`. */
  readonly movesPage?: () => boolean
}

/** One finger moves the photo, two zoom it, and a short touch is a tap. */
export class PanAndPinch implements PhotoTouch {
  private readonly sight: PhotoSight
  private readonly options: Options
  private fingers: readonly Finger[] = []
  private grip: PhotoGrip | undefined
  /** The first finger, for as long as it may become a tap. */
  private tap: Finger | undefined

  constructor(sight: PhotoSight, options: Options = {}) {
    this.sight = sight
    this.options = options
  }

  down(finger: Finger) {
    if (this.fingers.length === 2) return
    this.tap = this.fingers.length === 0 ? finger : undefined
    this.hold([...this.fingers, finger])
  }

  move(finger: Finger) {
    if (!this.fingers.some(({ id }) => id === finger.id)) return
    this.fingers = this.fingers.map((old) => (old.id === finger.id ? finger : old))
    if (this.tap && distance(this.tap, finger) > TAP_PX) this.tap = undefined
    if (!this.tap && this.grip) this.show(this.grip.placeFor(this.fingers, this.options.limit))
  }

  up(finger: Finger, cancelled: boolean) {
    const { tap } = this
    this.tap = undefined
    this.hold(this.fingers.filter(({ id }) => id !== finger.id))
    if (tap && !cancelled && finger.at - tap.at < TAP_MS) this.options.onTap?.(finger)
  }

  wheel(at: Point, delta: number) {
    const { place } = this.sight
    const { limit = (scale) => scale } = this.options
    this.show(withPixelAt(pixelAt(place, at), at, limit(place.scale * Math.exp(-delta / 400))))
  }

  movesPage(): boolean {
    return this.options.movesPage?.() ?? false
  }

  private hold(fingers: readonly Finger[]) {
    this.fingers = fingers
    this.grip = fingers.length > 0 ? new PhotoGrip(this.sight.place, fingers) : undefined
  }

  private show(place: PhotoPlace) {
    this.sight.move(this.options.hold?.(place) ?? place)
  }
}
