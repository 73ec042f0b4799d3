/*
 * Pins down how typed sizes are read, compared, labelled and cut out of names. The tables mostly
 * feed several spellings through one function and expect a single answer, since goods are matched
 * by these results. The last two run a name through related functions together, so that what one
 * takes off and another adds stay in step.
 */
import { expect, test } from 'vitest'
import {
  readSize,
  shortSize,
  sizeInName,
  sizeKey,
  sizeLabel,
  sizeMl,
  withoutSize,
  withoutSizeAndPack,
  withSize,
} from './bottleSize.ts'

// A litre unit counts only below 60, so "90 l" is 90 while "1.5l" is 1500. A comma before exactly
// three digits groups thousands; elsewhere it is a decimal point. "1/2 L" is 1 × 1000 / 2.
test.each([
  [
    '750',
    ['750ML', ' 750 ml. ', '750', '750 ml (Full)', 'Approx. 750 mls', '0.75 L', '0,75 L', '.75L', '75 cl', '750 mt'],
  ],
  ['90', ['90 x 96', '96 x 90', '90 l']],
  ['500', ['1/2 L', '0.5 litre']],
  ['1000', ['1 लीटर', '1L', '1 Ltr', '1 LITRE', '1 Lt', '1,000 ml', '1000 l', '1L+ (Large)']],
  ['1500', ['1.5l', '1,5 L', '1,500 ml', '1.50 litres', '1500']],
  ['2000', ['2 Litres', '2LTR', '2 liter']],
  ['330', ['330ml & Below']],
  // Words, and what only looks like a size.
  ['Pint', ['Pint']],
  ['75O ml', ['75O ml']],
  ['750x', ['750x']],
  ['', ['', '  ']],
])('%s: %j', (key, typed) => {
  // One member in the set means that all spellings fell together; a stray one would show up as a
  // second.
  expect(new Set(typed.map(shortSize))).toEqual(new Set([key]))
})

// In "2x375" both numbers are read, but only 375 is a usual bottle size, so the 2 is left to the
// pack.
test.each([
  ['650ml Can', 650, 'can'],
  ['650MLCAN', 650, 'can'],
  ['750 ml (Pet)', 750, 'pet'],
  ['180 Tetra', 180, 'tetra'],
  ['750ml x 12', 750, 'x12'],
  ['750MLX12', 750, 'x12'],
  ['2 x 180ml', 180, '2x'],
  ['2x375', 375, '2x'],
  ['Canister', 0, ''],
])('"%s" has %i ml, packed as "%s"', (typed, ml, pack) => expect(readSize(typed)).toEqual({ ml, pack }))

// A pack with an "x" in it keeps its text, as "180 ML" would hide that there are two bottles.
test.each([
  [['750', '750ml', '750 ML', '0.75 L'], '750 ML'],
  [['1 Ltr', '1000ML'], '1000 ML'],
  [['650mlCAN', '650 ml (Can)'], '650 ML can'],
  [['Half', ' Half '], 'Half'],
  [['2 x 180ml'], '2 x 180ml'],
])('%j are written "%s"', (typed, label) => expect(new Set(typed.map(sizeLabel))).toEqual(new Set([label])))

test('words of the catalogue are sizes, and stay words in a list', () => {
  const words = ['Nip', 'quarter', 'Half Bottle', 'FULL', 'Litre', 'Beer']
  expect(words.map(sizeMl)).toEqual([90, 180, 375, 750, 1000, 0])
  // `shortSize` converts only texts with a digit, whereas `sizeKey` turns "HALFBOTTLE" into 375.
  expect(words.map(shortSize)).toEqual(words)
  expect(['HALFBOTTLE', '180 ml', 'PINT', 'Old Pint'].map(sizeKey)).toEqual(['375', '180', 'pint', 'oldpint'])
})

// A letter right after the unit rules a size out, so the "L" of "5 Lions" is not litres.
test.each([
  ['Old Fort - 750ml', '750ml', 'Old Fort', 'Old Fort'],
  ['Old Fort (750 ml)', '750 ml', 'Old Fort', 'Old Fort'],
  ['750 ML - Old Fort', '750 ML', 'Old Fort', 'Old Fort'],
  ['Grain Vodka 1.5 LTR Pet', '1.5 LTR', 'Grain Vodka Pet', 'Grain Vodka'],
  ['Kite 650ml (Can)', '650ml', 'Kite Can', 'Kite'],
  ['99 Lanterns 180Ml', '180Ml', '99 Lanterns', '99 Lanterns'],
  ['5 Lions', '', '5 Lions', '5 Lions'],
])('"%s" tells "%s", and is "%s" or "%s" without it', (name, size, short, bare) => {
  expect([sizeInName(name), withoutSize(name), withoutSizeAndPack(name)]).toEqual([size, short, bare])
})

// A bare number at the end goes only if it equals the size and a gap stands before it: 750 is cut
// from "Old Fort 750", but not from "Old Fort 1750".
test.each([
  ['Old Fort', '750 ml', 'Old Fort', 'Old Fort 750 ML'],
  ['Old Fort', '750', 'Old Fort', 'Old Fort 750 ML'],
  ['Old Fort 750', '750ml', 'Old Fort', 'Old Fort 750'],
  ['Old Fort (750 ml)', '750 ml', 'Old Fort', 'Old Fort (750 ml)'],
  ['Old Fort – 750ML ', '750', 'Old Fort', 'Old Fort – 750ML '],
  ['Old Fort 1750', '750ml', 'Old Fort 1750', 'Old Fort 1750 750 ML'],
  ['Old Fort (Gold)', '750ml', 'Old Fort (Gold)', 'Old Fort (Gold) 750 ML'],
  ['Kite - Pint', 'PINT', 'Kite', 'Kite - Pint'],
  ['Kite', 'PINT', 'Kite', 'Kite PINT'],
  ['Kite', 'N/A', 'Kite', 'Kite'],
  ['750ml', '750ml', '750ml', '750ml'],
  ['A - 1', '', 'A - 1', 'A - 1'],
  ['Old Fort -', '', 'Old Fort', 'Old Fort -'],
])('"%s" of the size "%s" is "%s" beside it, and "%s" alone', (name, size, short, whole) => {
  expect([withoutSize(name, size), withSize(name, size)]).toEqual([short, whole])
})
