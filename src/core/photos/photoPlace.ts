import type { Point } from '#platform/ocr/TextReader.ts'

export type { Point }

export interface Size {
  readonly width: number
  readonly height: number
}

/** A part of a photo, in its pixels or in shares of it. */
export interface PhotoPart {
  readonly left: number
  readonly top: number
  readonly right: number
  readonly bottom: number
}

/** Where a photo lies in its area: one of its pixels is seen at `pixel × scale + (x, y)`. */
export interface PhotoPlace extends Point {
  readonly scale: number
}

/** What lies under a point of the area, in pixels of the photo. */
export const pixelAt = ({ scale, x, y }: PhotoPlace, seen: Point): Point => ({
  x: (seen.x - x) / scale,
  y: (seen.y - y) / scale,
})

/** The scale at which all of the photo is seen. */
export function fitScale(photo: Size, area: Size): number {
  const scale = Math.min(area.width / photo.width, area.height / photo.height)
  return scale > 0 && Number.isFinite(scale) ? scale : 1
}

/** All of the photo, in the middle. */
export const wholePhoto = (photo: Size, area: Size): PhotoPlace =>
  withoutGaps({ scale: fitScale(photo, area), x: 0, y: 0 }, photo, area)

/** So that a pixel of the photo is seen at a point of the area. */
export const withPixelAt = (pixel: Point, seen: Point, scale: number): PhotoPlace => ({
  scale,
  x: seen.x - pixel.x * scale,
  y: seen.y - pixel.y * scale,
})

/** In the middle where the photo is smaller than the area; where it is larger, it fills it. */
export const withoutGaps = ({ scale, x, y }: PhotoPlace, photo: Size, area: Size): PhotoPlace => ({
  scale,
  x: along(x, photo.width * scale, area.width),
  y: along(y, photo.height * scale, area.height),
})

const along = (start: number, length: number, room: number) =>
  room >= length ? (room - length) / 2 : Math.min(0, Math.max(room - length, start))

export const middleOf = (fingers: readonly Point[]): Point => ({
  x: fingers.reduce((sum, { x }) => sum + x, 0) / fingers.length,
  y: fingers.reduce((sum, { y }) => sum + y, 0) / fingers.length,
})

export const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y)

/** One finger that drags a photo, or two that pinch it: the pixel under them stays under them. */
export class PhotoGrip {
  private readonly start: PhotoPlace
  private readonly pixel: Point
  private readonly spread: number

  constructor(start: PhotoPlace, fingers: readonly Point[]) {
    this.start = start
    this.pixel = pixelAt(start, middleOf(fingers))
    this.spread = spreadOf(fingers)
  }

  /** `limit` keeps the scale within its bounds. */
  placeFor(fingers: readonly Point[], limit = (scale: number) => scale): PhotoPlace {
    const scale = limit((this.start.scale * spreadOf(fingers)) / this.spread)
    return withPixelAt(this.pixel, middleOf(fingers), scale)
  }
}

const spreadOf = ([one, other]: readonly Point[]) => (one && other ? Math.max(1, distance(one, other)) : 1)
