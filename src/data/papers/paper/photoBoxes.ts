import type { PhotoRegion } from '#data/papers/precheck/TrayServerJawab.ts'
import type { Point } from '#platform/ocr/TextReader.ts'

export interface PhotoSize {
  readonly width: number
  readonly height: number
}

/** By the mark of a field: "B1" the shop, "B2" the date, "B4" the grand total, "B4:amount" one cell of it. */
export type FieldBoxes = Readonly<Record<string, PhotoRegion>>

/** In shares of the photo, and inside it. */
export function boxAround(points: readonly Point[], { width, height }: PhotoSize): PhotoRegion {
  const share = (value: number, whole: number) => Math.min(1, Math.max(0, value / whole))
  const xs = points.map(({ x }) => share(x, width))
  const ys = points.map(({ y }) => share(y, height))
  const [x, y] = [Math.min(...xs), Math.min(...ys)]
  return { x, y, width: Math.max(...xs) - x, height: Math.max(...ys) - y }
}

export const largeEnough = (boxes: FieldBoxes): FieldBoxes =>
  Object.fromEntries(Object.entries(boxes).filter(([, { width, height }]) => width >= 0.02 && height >= 0.005))
