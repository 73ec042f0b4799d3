/*
 * Checks how a typed bottle size becomes millilitres, and under which range a size of a category
 * is listed.
 */
import { expect, test } from 'vitest'
import { sizeMl } from './sizeMl.ts'
import { sizeRangeOf } from './sizeRanges.ts'

// "1000 l" stays 1000, since only numbers below 100 are taken as litres.
test.each([
  ['750ML', 750],
  ['180 ml', 180],
  ['1L', 1000],
  ['1 LITRE', 1000],
  ['2 LTR', 2000],
  ['1.5L', 1500],
  ['0.75 L', 750],
  ['Approx. 650 ml.', 650],
  ['1000 l', 1000],
  ['Quarter', 0],
])('"%s" is %i ml', (size, ml) => expect(sizeMl(size)).toBe(ml))

// 100 and 101 ml lie on either side of a border between two ranges.
test.each([
  ['Whisky', '100ml', '90ml (Nip)'],
  ['Rum', '101 ml', '180ml (Quarter)'],
  ['Whisky', '999ml', '750ml (Full)'],
  ['Wine', '1L', '1L+ (Large)'],
  ['Strong BEER', '400 ml', '330ml & Below'],
  ['Beer', '650 ML', '650ml'],
  ['Beer', '2000000', undefined],
])('%s of %s stands under %s', (category, size, label) => expect(sizeRangeOf(category, size)?.label).toBe(label))
