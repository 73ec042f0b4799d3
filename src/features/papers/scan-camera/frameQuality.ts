/*
 * Rates one grey frame for sharpness, light and edges, and reduces it to 64 cells by which two
 * views can be compared. rateFrame joins four independent measurements of the same pixels. They
 * only sample the frame, on steps that grow with its size or, for light, at a fixed distance of
 * 10. viewDifference works on two such signatures, not on frames, and nothing is remembered
 * between calls.
 */
import {
  blurTierOf,
  clamp,
  type LightingQualityTier,
  type ScanQualityResult,
} from '#data/papers/photo-quality/ScanQualityResult.ts'

/** The brightness of one frame of the live picture, row by row. */
export interface Frame {
  readonly width: number
  readonly height: number
  /**
   * The pixel at x, y is light[y * width + x], so width * height entries are needed.
   */
  readonly light: Uint8Array
}

/** Before any frame has been seen. */
export const neutralQuality: ScanQualityResult = {
  blurScore: 50,
  blurTier: 'good',
  lightingScore: 50,
  lightingTier: 'good',
  hasEdges: false,
  edgeCorners: 0,
  edgeConfidence: 0,
  thumbnail: undefined,
}

/** Of a very small frame it would be 0, and the measuring never end. */
const stepOf = (value: number) => Math.max(1, Math.round(value))

export const rateFrame = (frame: Frame): ScanQualityResult => ({
  ...blurOf(frame),
  ...lightingOf(frame),
  ...edgesOf(frame),
  thumbnail: signatureOf(frame),
})

/**
 * Sharpness as the mean square of how far a pixel differs from its four neighbours: flat areas
 * give 0, hard strokes much. 640 by 480 is sampled at steps of 4, and a mean square of 2500 scores
 * 2500 / 50 = 50.
 */
function blurOf({ width, height, light }: Frame): Pick<ScanQualityResult, 'blurScore' | 'blurTier'> {
  const stepX = stepOf(width / 160)
  const stepY = stepOf(height / stepOf((height * 160) / width))
  let sum = 0
  let count = 0
  for (let y = stepY; y < height - stepY; y += stepY) {
    for (let x = stepX; x < width - stepX; x += stepX) {
      const at = y * width + x
      const around = light[at - stepY * width]! + light[at + stepY * width]! + light[at - stepX]! + light[at + stepX]!
      sum += (4 * light[at]! - around) ** 2
      count += 1
    }
  }
  if (count === 0) return { blurScore: 50, blurTier: 'good' }
  const blurScore = clamp(sum / count / 50, 0, 100)
  return { blurScore, blurTier: blurTierOf(blurScore) }
}

function lightingOf({ width, height, light }: Frame): Pick<ScanQualityResult, 'lightingScore' | 'lightingTier'> {
  let [sum, count, dark, bright] = [0, 0, 0, 0]
  for (let y = 0; y < height; y += 10) {
    for (let x = 0; x < width; x += 10) {
      const value = light[y * width + x]!
      sum += value
      count += 1
      if (value < 50) dark += 1
      if (value > 200) bright += 1
    }
  }
  if (count === 0) return { lightingScore: 50, lightingTier: 'good' }
  const mean = sum / count
  const rated = (score: number, lightingTier: LightingQualityTier) => ({
    lightingScore: clamp(score, 0, 100),
    lightingTier,
  })
  // A mean of 20 scores 16.7, but the tier is tooDark only if over half of the samples are below
  // 50.
  if (mean < 60) return rated((mean / 60) * 50, dark / count > 0.5 ? 'tooDark' : 'acceptable')
  if (mean > 200) return rated(100 - ((mean - 200) / 55) * 50, bright / count > 0.3 ? 'tooBright' : 'acceptable')
  return rated(100 - (Math.abs(mean - 130) / 70) * 50, 'good')
}

function edgesOf({ width, height, light }: Frame) {
  const stepX = stepOf(width / 80)
  const rows = stepOf((height * 80) / width)
  const stepY = stepOf(height / rows)
  const gradientAt = (x: number, y: number): number => {
    // Keeps the reads inside the frame, also for the negative places that look() is given with a
    // very small one.
    if (x < stepX || x >= width - stepX || y < stepY || y >= height - stepY) return 0
    const value = light[y * width + x]!
    const right = Math.abs(value - light[y * width + x + stepX]!)
    return Math.trunc((right + Math.abs(value - light[(y + stepY) * width + x]!)) / 2)
  }
  let edges = 0
  let samples = 0
  const look = (x: number, y: number) => {
    samples += 1
    if (gradientAt(x, y) > 30) edges += 1
  }
  // Sixteen lines inward from each side. 640 by 480 has 80 columns and 60 rows of points, so 16 *
  // 280 = 4480 samples, of which more than 448 must be edges.
  for (let band = 0; band < 16; band++) {
    for (let column = 0; column < 80; column++) {
      look(column * stepX, band * stepY)
      look(column * stepX, height - 1 - band * stepY)
    }
    for (let row = 0; row < rows; row++) {
      look(band * stepX, row * stepY)
      look(width - 1 - band * stepX, row * stepY)
    }
  }
  const density = edges / samples
  const margin = Math.round(Math.min(width, height) * 0.15)
  const isTextured = (left: number, top: number) => {
    let sum = 0
    for (let y = 0; y < margin; y += stepY) for (let x = 0; x < margin; x += stepX) sum += gradientAt(left + x, top + y)
    // With 640 by 480 the margin is 72 and a corner has 9 by 9 points, whose gradients must add up
    // to more than 720.
    return sum > 10 * margin
  }
  const corners = [0, width - margin].flatMap((left) => [0, height - margin].map((top) => isTextured(left, top)))
  const edgeCorners = corners.filter(Boolean).length
  const hasEdges = density > 0.1
  // A density of 0.4 with four corners gives 0.2 + 0.3 + 0.2 = 0.7.
  const edgeConfidence = hasEdges && edgeCorners >= 2 ? clamp(density * 0.5 + 0.3 + edgeCorners * 0.05, 0, 1) : 0
  return { hasEdges, edgeCorners, edgeConfidence }
}

function signatureOf({ width, height, light }: Frame): Uint8Array {
  const cells = new Uint8Array(64)
  // Below 32 pixels the distance between samples would become 0, as 31 gives cells of 3 and a
  // quarter of that truncates to nothing.
  if (width < 32 || height < 32) return cells
  const [cellX, cellY] = [Math.trunc(width / 8), Math.trunc(height / 8)]
  const [subX, subY] = [Math.trunc(cellX / 4), Math.trunc(cellY / 4)]
  for (let cell = 0; cell < 64; cell++) {
    const left = (cell % 8) * cellX + Math.trunc(subX / 2)
    const top = Math.trunc(cell / 8) * cellY + Math.trunc(subY / 2)
    let sum = 0
    for (let sub = 0; sub < 16; sub++) {
      sum += light[(top + Math.trunc(sub / 4) * subY) * width + left + (sub % 4) * subX]!
    }
    cells[cell] = sum / 16
  }
  return cells
}

/** In grey levels. The same page in other light is the same view. */
export function viewDifference(view: Uint8Array, reference: Uint8Array): number {
  // Signatures that can't be compared count as wholly different.
  if (view.length !== reference.length || view.length === 0) return 255
  const sum = (cells: Uint8Array) => cells.reduce((total, value) => total + value, 0)
  const before = sum(reference)
  // A page of 100 seen at 150 has a gain of 1.5 and a difference of 0. At 250 the gain stops at 2,
  // which leaves 50.
  const gain = before === 0 ? 1 : clamp(sum(view) / before, 0.5, 2)
  return view.reduce((total, value, at) => total + Math.abs(value - reference[at]! * gain), 0) / view.length
}
