export interface Area {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

/** One thing that can be seen: a box, a line of words, a picture. All of it was read before the first is painted. */
export interface Mark {
  /** Paints it, in pixels of the window. `drawing` is that of `svg`, if the browser could draw it. */
  readonly paint: (brush: OffscreenCanvasRenderingContext2D, drawing: HTMLImageElement | undefined) => void
  /** What the browser has to draw first. The same text is drawn once. */
  readonly svg?: string
}

/** What holds for a mark by where it lies. */
export interface Place {
  /** The part of the window in which it can be seen. */
  readonly view: Area
  /** Round frames around it, such as that of a portrait. */
  readonly frames: readonly Path2D[]
  readonly opacity: number
  /** How it is turned, if it is, whatever its place. */
  readonly turn: DOMMatrix | undefined
}

/** The same mark, after the window was moved or turned so. */
export const moved = (mark: Mark, { a, b, c, d, e, f }: DOMMatrix): Mark => ({
  ...mark,
  paint: (brush, drawing) => {
    brush.transform(a, b, c, d, e, f)
    mark.paint(brush, drawing)
  },
})

export const meets = (a: Area, b: Area): boolean =>
  a.left < b.left + b.width && b.left < a.left + a.width && a.top < b.top + b.height && b.top < a.top + a.height

/** Without any size when they lie apart. */
export function overlap(a: Area, b: Area): Area {
  const [left, top] = [Math.max(a.left, b.left), Math.max(a.top, b.top)]
  const width = Math.min(a.left + a.width, b.left + b.width) - left
  const height = Math.min(a.top + a.height, b.top + b.height) - top
  return { left, top, width: Math.max(0, width), height: Math.max(0, height) }
}

export const pixels = (value: string, whole = 0): number =>
  value.endsWith('%') ? (Number.parseFloat(value) * whole) / 100 : Number.parseFloat(value) || 0
