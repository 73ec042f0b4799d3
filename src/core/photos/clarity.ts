export interface Grey {
  readonly width: number
  readonly height: number
  readonly data: Uint8ClampedArray
}

export type BlurQuality = 'excellent' | 'good' | 'acceptable' | 'tooBlurry'

/** `score` runs from 0 to 100. */
export interface BlurScoreResult {
  readonly score: number
  readonly quality: BlurQuality
}

/** On its longer side. */
export const CLARITY_SIDE = 800

const VERDICTS: readonly BlurScoreResult[] = [
  { score: 60, quality: 'excellent' },
  { score: 40, quality: 'good' },
  { score: 20, quality: 'acceptable' },
  { score: 0, quality: 'tooBlurry' },
]

/** What can't be measured never holds anybody up. */
export const UNMEASURED: BlurScoreResult = { score: 50, quality: 'good' }

/** How much the edges differ from one place to another: a blurred page has none that are hard. */
export function clarityOf({ width, height, data }: Grey): BlurScoreResult {
  let count = 0
  let sum = 0
  let squares = 0
  for (let y = 1; y < height - 1; y += 2) {
    for (let x = 1; x < width - 1; x += 2) {
      const at = y * width + x
      const around = data[at - 1]! + data[at + 1]! + data[at - width]! + data[at + width]!
      const edge = Math.min(255, Math.max(0, around - 4 * data[at]!))
      count += 1
      sum += edge
      squares += edge * edge
    }
  }
  if (count === 0) return UNMEASURED
  const score = Math.min(100, Math.max(0, (squares / count - (sum / count) ** 2) / 8))
  const { quality } = VERDICTS.find((verdict) => score >= verdict.score) ?? VERDICTS.at(-1)!
  return { score, quality }
}
