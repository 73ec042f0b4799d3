/** How a photo came out, measured on every pixel: reduced, a blurred one would look sharp. */
export interface TrayNaap {
  /** How much the edges differ from one place to another. */
  readonly sharpness: number
  /** Of the grey levels, from 0 to 255. */
  readonly mean: number
  readonly spread: number
  /** The share of pixels that are as dark as ink. */
  readonly darkShare: number
  readonly width: number
  readonly height: number
}

const INK = 140

export const greyOf = (red: number, green: number, blue: number): number =>
  (4899 * red + 9617 * green + 1868 * blue + 8192) >> 14

/** `strips` are whole rows of RGBA, from the top down. Only three grey rows are kept at a time. */
export function measureNaap(
  { width, height }: { readonly width: number; readonly height: number },
  strips: Iterable<Uint8ClampedArray>,
): TrayNaap | undefined {
  if (width <= 2 || height <= 2) return undefined
  const levels = new Float64Array(256)
  const sums = { edges: 0, squares: 0 }
  let above = new Uint8Array(width)
  let row = new Uint8Array(width)
  let below = new Uint8Array(width)
  let read = 0
  for (const strip of strips) {
    for (let at = 0; at < strip.length; read++) {
      for (let x = 0; x < width; x++, at += 4) {
        const grey = greyOf(strip[at]!, strip[at + 1]!, strip[at + 2]!)
        below[x] = grey
        levels[grey]! += 1
      }
      // Beyond a border the photo is mirrored.
      if (read > 0) addEdges(read === 1 ? below : above, row, below, sums)
      const free = above
      above = row
      row = below
      below = free
    }
  }
  addEdges(above, row, above, sums)

  const count = width * height
  let total = 0
  let squares = 0
  let dark = 0
  for (const [level, pixels] of levels.entries()) {
    total += level * pixels
    squares += level * level * pixels
    if (level <= INK) dark += pixels
  }
  const mean = total / count
  return {
    sharpness: Math.max(0, sums.squares / count - (sums.edges / count) ** 2),
    mean,
    spread: Math.sqrt(Math.max(0, squares / count - mean * mean)),
    darkShare: dark / count,
    width,
    height,
  }
}

function addEdges(
  above: Uint8Array,
  row: Uint8Array,
  below: Uint8Array,
  sums: { edges: number; squares: number },
): void {
  const last = row.length - 1
  let edges = 0
  let squares = 0
  for (let x = 0; x <= last; x++) {
    const left = row[x === 0 ? 1 : x - 1]!
    const right = row[x === last ? last - 1 : x + 1]!
    const edge = above[x]! + below[x]! + left + right - 4 * row[x]!
    edges += edge
    squares += edge * edge
  }
  sums.edges += edges
  sums.squares += squares
}
