/** Red, green, blue and opacity of each pixel. */
export interface Pixels {
  readonly width: number
  readonly height: number
  /**
   * Four bytes for each pixel, row after row, so pixel (x, y) begins at (y * width + x) * 4.
   */
  readonly data: Uint8ClampedArray<ArrayBuffer>
}

const BLOCK = 16
/** Above it a block holds writing, and isn't plain paper. */
const WRITTEN = 0.25

const clamp = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** Strengthens the contrast, most in the middle and not at all at both ends. */
export function boost(value: number, strength: number): number {
  // Runs from −0.5 to 0.5, so values below the middle fall and those above it rise. With a
  // strength of 0.2, 64 becomes 58 and 191 becomes 197, while 0 and 255 stay.
  const middle = value / 255 - 0.5
  return clamp(Math.round((value / 255 + middle * strength * (1 - Math.abs(2 * middle))) * 255), 0, 255)
}

/** By series that end early, which makes the darkest print a little lighter than the exact power would. */
export function power(base: number, exponent: number): number {
  if (base <= 0) return 0
  if (base === 1) return 1
  // The logarithm of `base` is 2 · (s + s³/3 + s⁵/5 + …), cut here after four terms. For 0.5, s is
  // −1/3 and the sum −0.69313 instead of −0.69315; the closer `base` comes to 0, the more is
  // missing.
  const s = (base - 1) / (base + 1)
  return seriesExp(exponent * 2 * s * (1 + s ** 2 / 3 + s ** 4 / 5 + s ** 6 / 7))
}

function seriesExp(x: number): number {
  if (Math.abs(x) < 0.001) return 1 + x
  let sum = 1
  let term = 1
  for (let n = 1; n <= 10; n++) {
    term *= x / n
    sum += term
  }
  return sum
}

/** A photographed slip as a scanner would have copied it: white paper, dark print, and blue ink still blue. */
export function enhancedDocument(photo: Pixels): Pixels {
  const { width, height, data } = photo
  const columns = Math.ceil(width / BLOCK)
  const edges = edgeMap(photo)
  // Paper of 200 gives 1.225; paper of 150 would give 1.63 and is held at 1.3.
  const gain = clamp(245 / paperBrightness(photo, edges), 0.95, 1.3)
  // The curves depend on the gain alone, so they are worked out once for the photo and then only
  // looked up for each pixel.
  const shade = shadesFor(gain)
  const result = new Uint8ClampedArray(data.length)
  for (let y = 0, at = 0; y < height; y++) {
    const row = Math.floor(y / BLOCK) * columns
    for (let x = 0; x < width; x++, at += 4) {
      const colour = shade(data[at]!, data[at + 1]!, data[at + 2]!, edges[row + Math.floor(x / BLOCK)]!)
      result[at] = colour >> 16
      result[at + 1] = (colour >> 8) & 255
      result[at + 2] = colour & 255
      result[at + 3] = 255
    }
  }
  return { width, height, data: result }
}

/** What becomes of one pixel, by its colour and by how much is written around it: 0xRRGGBB. */
export function shadesFor(gain: number) {
  const curve = (shade: (value: number) => number) =>
    Uint8ClampedArray.from({ length: 256 }, (_, value) => shade(value))
  // Red and green are capped and blue has a floor, so ink keeps its hue: (80, 100, 160) becomes
  // (63, 81, 172).
  const bluer = {
    red: curve((red) => Math.min(100, boost(Math.round(red * 0.85), 0.15))),
    green: curve((green) => Math.min(120, boost(Math.round(green * 0.85), 0.15))),
    blue: curve((blue) => clamp(boost(Math.round(blue * 1.05), 0.15), 60, 230)),
  }
  const brightDetail = curve((value) => Math.min(250, boost(Math.round(value * gain * 0.95), 0.1)))
  const print = curve((light) => clamp(Math.round(255 * power(boost(light, 0.2) / 255, 0.85)), 15, 180))
  // Nothing darker than 230 is left, so soft shadows on the paper vanish: with a gain of 1, 170
  // comes to about 196 and is lifted to 230.
  const paper = curve((value) => clamp(Math.round(value * gain + (255 - value) * 0.3), 230, 255))

  return (red: number, green: number, blue: number, edge: number): number => {
    const light = Math.round(lightOf(red, green, blue))
    // Two thirds of the distance between the strongest and the weakest of the three, rounded down:
    // 53 for (80, 100, 160), 0 for any grey.
    const colour = Math.floor((Math.abs(red - green) + Math.abs(green - blue) + Math.abs(red - blue)) / 3)
    if (light < 40 && colour < 20) return rgb(0, 0, 0)
    if (edge > WRITTEN) {
      // Must be asked before the next case, which takes every colour of 35 or more and would treat
      // such ink as bright detail.
      const isBlueInk = blue > 1.15 * red && blue > 1.08 * green && blue > 50
      if (isBlueInk) return rgb(bluer.red[red]!, bluer.green[green]!, bluer.blue[blue]!)
      if (light >= 140 || colour >= 35) return rgb(brightDetail[red]!, brightDetail[green]!, brightDetail[blue]!)
      return rgb(print[light]!, print[light]!, print[light]!)
    }
    if (light > 150 && colour < 30) return rgb(paper[red]!, paper[green]!, paper[blue]!)
    if (light > 100) {
      // Grows with the light: a grey of 140 goes 0.4 of the way to white and becomes 186.
      const whiter = Math.min(0.6, (light - 100) / 100)
      const lighten = (value: number) => Math.round(value + (255 - value) * whiter)
      return rgb(lighten(red), lighten(green), lighten(blue))
    }
    // The darker the pixel, the more it loses: a grey of 100 becomes 50, one of 60 becomes 18.
    const darken = (value: number) => Math.round((value * light * 0.5) / 100)
    return rgb(darken(red), darken(green), darken(blue))
  }
}

/**
 * Each part must be a whole number from 0 to 255, or it would spill into its neighbour's bits.
 */
const rgb = (red: number, green: number, blue: number) => (red << 16) | (green << 8) | blue

const lightOf = (red: number, green: number, blue: number) => 0.299 * red + 0.587 * green + 0.114 * blue

/** For each block of 16 × 16 pixels how much neighbours differ in it, from 0 to 1. */
export function edgeMap({ width, height, data }: Pixels): Float64Array {
  const light = (x: number, y: number) => {
    const at = (y * width + x) * 4
    return lightOf(data[at]!, data[at + 1]!, data[at + 2]!)
  }
  const columns = Math.ceil(width / BLOCK)
  return Float64Array.from({ length: columns * Math.ceil(height / BLOCK) }, (_, block) => {
    const left = (block % columns) * BLOCK
    const top = Math.floor(block / columns) * BLOCK
    let sum = 0
    let count = 0
    // Both loops stop before the last row and column, as each sample also reads the pixel to its
    // right and the one below.
    for (let y = top; y < top + BLOCK && y < height - 1; y += 2) {
      for (let x = left; x < left + BLOCK && x < width - 1; x += 2) {
        const here = light(x, y)
        sum += (Math.abs(light(x + 1, y) - here) + Math.abs(light(x, y + 1) - here)) / 2
        count += 1
      }
    }
    // A mean difference of 16 gives 0.25, which is just `WRITTEN`. A block without samples, such
    // as a last strip one pixel wide, counts as plain.
    return count ? Math.min(1, sum / count / 64) : 0
  })
}

function paperBrightness({ width, height, data }: Pixels, edges: Float64Array): number {
  const columns = Math.ceil(width / BLOCK)
  let sum = 0
  let count = 0
  for (const [block, edge] of edges.entries()) {
    if (edge >= 0.15) continue
    // One pixel from the middle of the block stands for all of it; a block cut off by the border
    // may have no middle, hence the limit.
    const x = Math.min((block % columns) * BLOCK + BLOCK / 2, width - 1)
    const y = Math.min(Math.floor(block / columns) * BLOCK + BLOCK / 2, height - 1)
    const at = (y * width + x) * 4
    const light = lightOf(data[at]!, data[at + 1]!, data[at + 2]!)
    if (light <= 120) continue
    sum += light
    count += 1
  }
  return count ? clamp(sum / count, 150, 255) : 200
}
