import { type Drawn, encode } from './Drawn.ts'

const WIDTHS = [1600, 1280, 1024, 800, 640]
/** Rising: of those that fit, the highest is taken. */
const QUALITIES = [35, 45, 55, 65, 75, 85]

/**
 * The widest photo that fits, and of those the finest. When the coarsest of a width is too large, so are all others;
 * trying them in the order of their quality would take eleven encodings for a page of 12 megapixels.
 */
export async function fitChat(photo: Drawn, limit: number): Promise<Blob> {
  for (const width of new Set(WIDTHS.map((width) => Math.min(width, photo.width)))) {
    const reduced = photo.at(photo.withWidth(width))
    const fitting = await finestWithin(limit, (quality) => encode(reduced, quality))
    if (fitting) return fitting
  }
  const small = await encode(photo.at(photo.withWidth(320)), 30)
  return small.size <= limit ? small : encode(photo.at(photo.withWidth(160)), 30)
}

export async function finestWithin(limit: number, make: (quality: number) => Promise<Blob>): Promise<Blob | undefined> {
  let best = await make(QUALITIES[0]!)
  if (best.size > limit) return undefined
  let low = 0
  let high = QUALITIES.length - 1
  while (low < high) {
    const middle = Math.ceil((low + high) / 2)
    const made = await make(QUALITIES[middle]!)
    if (made.size <= limit) {
      best = made
      low = middle
    } else high = middle - 1
  }
  return best
}
