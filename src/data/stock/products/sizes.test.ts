/*
 * Checks which range of its category a size falls into, and which sizes belong to a chosen size or
 * range name.
 */
import { expect, test } from 'vitest'
import { isOfSize, sizeRangeOf } from './sizeRanges.ts'

// Both ends of a range are included: 100ml ends the first one, 101 ml begins the next, and 2000000
// lies above every range.
test.each([
  ['Whisky', '100ml', '90ml (Nip)'],
  ['Rum', '101 ml', '180ml (Quarter)'],
  ['Whisky', '999ml', '750ml (Full)'],
  ['Wine', '1L', '1L+ (Large)'],
  ['Strong BEER', '400 ml', '330ml & Below'],
  ['Beer', '650 ML', '650ml'],
  ['Rum', '1 Litre', '1L+ (Large)'],
  ['Beer', '2000000', undefined],
])('%s of %s stands under %s', (category, size, label) => expect(sizeRangeOf(category, size)?.label).toBe(label))

test.each([
  ['750ML', ['750 ml (Pet)', '750', 'Full', ''], ['180 ml', '1 Ltr', 'Pint']],
  ['1000ML', ['1 Ltr', '1 Litre', '1L'], ['100 ml']],
  ['750ml (Full)', ['750 ML', '700ml', ''], ['1L', 'Pint']],
  ['90ml (Nip)', ['90', 'Nip', '60 ml'], ['180ml', 'Pint']],
  ['330ml & Below', ['330 ML', '275ml Can'], ['500ml']],
  ['', ['750ml', 'Pint'], []],
])('to the chosen size "%s" belong %j, not %j', (chosen, own, others) => {
  // Filtering keeps the order, so one comparison covers both lists.
  expect([...own, ...others].filter((size) => isOfSize(size, chosen))).toEqual(own)
})
