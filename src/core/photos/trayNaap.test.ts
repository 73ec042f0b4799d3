/*
 * Compares `measureNaap`, which keeps only three rows at a time, with a slow calculation that can
 * reach the whole photo at once.
 */
import { expect, test } from 'vitest'
import { measureNaap } from './trayNaap.ts'

/**
 * Equal channels come back unchanged from `greyOf`, because its weights add up to 16384, which is
 * 2 to the 14th.
 */
const pixels = (greys: readonly number[]) => new Uint8ClampedArray(greys.flatMap((grey) => [grey, grey, grey, 255]))

/** Straight from the definition: every pixel against its four neighbours, mirrored at the borders. */
function sharpnessOf(greys: readonly number[], width: number, height: number): number {
  // The border pixel itself isn't repeated: in a width of 3, column -1 reads column 1, and column
  // 3 reads column 1 too.
  const mirrored = (at: number, size: number) => (at < 0 ? 1 : at === size ? size - 2 : at)
  const at = (x: number, y: number) => greys[mirrored(y, height) * width + mirrored(x, width)]!
  const edges = greys.map((grey, i) => {
    const [x, y] = [i % width, Math.floor(i / width)]
    return at(x, y - 1) + at(x, y + 1) + at(x - 1, y) + at(x + 1, y) - 4 * grey
  })
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
  // The variance, as the mean of the squares less the square of the mean.
  return mean(edges.map((edge) => edge * edge)) - mean(edges) ** 2
}

test.each([
  [3, 3],
  [7, 5],
  [4, 9],
])('a photo of %i × %i is measured on every pixel, in whatever strips it comes', (width, height) => {
  const greys = Array.from({ length: width * height }, (_, at) => (at * 97 + ((at * at) % 31) * 5) % 256)
  const whole = measureNaap({ width, height }, [pixels(greys)])!
  // The cut after the first row makes rows 0 and 1 neighbours across two strips, so rows must be
  // carried over.
  const strips = [pixels(greys.slice(0, width)), pixels(greys.slice(width))]
  expect(measureNaap({ width, height }, strips)).toEqual(whole)
  expect(whole.sharpness).toBeCloseTo(sharpnessOf(greys, width, height), 6)
  expect(whole.darkShare).toBeCloseTo(greys.filter((grey) => grey <= 140).length / greys.length)
})

test('a plain photo has no edges, and a tiny one can’t be measured', () => {
  const plain = measureNaap({ width: 4, height: 4 }, [pixels(Array(16).fill(90))])
  expect(plain).toMatchObject({ sharpness: 0, spread: 0, mean: 90, darkShare: 1 })
  expect(measureNaap({ width: 2, height: 2 }, [pixels([1, 2, 3, 4])])).toBeUndefined()
})
