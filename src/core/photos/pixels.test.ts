/*
 * Feeds small generated pictures to the enhancement, the clarity measure and the filter check, and
 * compares the results with fixed numbers. Colour pictures have four bytes a pixel, as the
 * enhancement and the filter check read them; clarity gets one grey byte a pixel. A change to a
 * threshold in the code under test is likely to show here first.
 */
import { expect, test } from 'vitest'
import { isBinarised } from './binarised.ts'
import { clarityOf } from './clarity.ts'
import { boost, edgeMap, enhancedDocument, type Pixels, shadesFor } from './enhance.ts'

type Colour = readonly [number, number, number]

function picture(width: number, height: number, colourAt: (x: number, y: number) => Colour): Pixels {
  const data = new Uint8ClampedArray(width * height * 4)
  // `at` counts pixels, so the byte offset is four times as much; alpha is always opaque.
  for (let at = 0; at < width * height; at++) data.set([...colourAt(at % width, Math.floor(at / width)), 255], at * 4)
  return { width, height, data }
}
const plain = (value: number) => picture(40, 24, () => [value, value, value])

/**
 * Edge strengths handed to `shadesFor`: the same colour may get another shade where something is
 * written.
 */
const FLAT = 0
const WRITTEN = 0.3
const GAIN = 1.225

// The cases sit close to borders: with a written edge, 39 becomes black while 40 becomes 49.
test.each<[string, Colour, number, Colour]>([
  ['near black', [30, 30, 30], FLAT, [0, 0, 0]],
  ['near black in writing', [39, 39, 39], WRITTEN, [0, 0, 0]],
  ['a dark mark on paper', [90, 90, 90], FLAT, [41, 41, 41]],
  ['a faint mark on paper', [140, 140, 140], FLAT, [186, 186, 186]],
  ['a coloured mark on paper', [200, 120, 120], FLAT, [224, 179, 179]],
  ['paper', [240, 240, 240], FLAT, [255, 255, 255]],
  ['paper in shade', [151, 151, 151], FLAT, [230, 230, 230]],
  ['blue ink', [40, 40, 160], WRITTEN, [30, 30, 172]],
  ['bright detail', [220, 220, 220], WRITTEN, [250, 250, 250]],
  ['dark print', [40, 40, 40], WRITTEN, [49, 49, 49]],
  ['lighter print', [139, 139, 139], WRITTEN, [154, 154, 154]],
])('the enhancement turns %s into its own shade', (_what, [red, green, blue], edge, shade) => {
  const colour = shadesFor(GAIN)(red, green, blue, edge)
  // The shade comes packed in one number, red in the highest of three bytes.
  expect([colour >> 16, (colour >> 8) & 255, colour & 255]).toEqual(shade)
})

test('a boost moves values away from the middle', () => {
  // 128 is the fixed point: 64 moves down to 58, while 0 and 255 stay at the ends of the range.
  expect([boost(128, 0.2), boost(64, 0.2), boost(0, 0.2), boost(255, 0.2)]).toEqual([128, 58, 0, 255])
})

test('the gain follows the paper, and edges are found where something is written', () => {
  expect([...enhancedDocument(plain(255)).data.slice(0, 4)]).toEqual([245, 245, 245, 255])
  // Black and white columns alternate in the first 16 only; the rest is even paper. So the first
  // entry of the map is strong and its neighbour 0.
  const written = picture(40, 20, (x) => (x < 16 && x % 2 ? [0, 0, 0] : [250, 250, 250]))
  const map = edgeMap(written)
  expect([map.length, map[0]! > 0.9, map[1]]).toEqual([6, true, 0])
})

const grey = (width: number, height: number, at: (x: number, y: number) => number) => ({
  width,
  height,
  data: Uint8ClampedArray.from({ length: width * height }, (_, index) => at(index % width, Math.floor(index / width))),
})

test('clarity is the difference between edges and plain paper', () => {
  // Hard stripes against a sine wave of about 50 pixels, which has contrast but no sharp edge. An
  // even grey scores 0, yet a picture of 2 × 2 gets the middling 50.
  const lines = clarityOf(grey(100, 100, (x) => (x % 6 < 2 ? 0 : 255)))
  const soft = clarityOf(grey(100, 100, (x) => 128 + 100 * Math.sin(x / 8)))
  expect([lines.quality, soft.quality, clarityOf(grey(50, 50, () => 90)).score]).toEqual(['excellent', 'tooBlurry', 0])
  expect(clarityOf(grey(2, 2, () => 90))).toEqual({ score: 50, quality: 'good' })
})

test('a page of black and white only has been through a filter', () => {
  const page = (middle: number) =>
    picture(100, 100, (x, y) => (y * 100 + x < middle ? [128, 128, 128] : x % 9 ? [255, 255, 255] : [0, 0, 0]))
  // Of 10,000 pixels, 299 in middle grey still count as filtered, and 300, exactly 3 percent, no
  // longer do.
  expect([isBinarised(page(299)), isBinarised(page(300))]).toEqual([true, false])
})
