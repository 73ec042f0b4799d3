/*
 * Checks what the filters keep of typed or pasted text, in three groups: what is kept, what is
 * refused outright, and what may be kept but must not be read as money. The last test covers
 * `acceptedBy`, with a filter of its own and with none.
 */
import { expect, test } from 'vitest'
import { readTypedPaise, readTypedRupees } from '#core/money/typedAmount.ts'
import { acceptedBy, filterTyped } from './typedText.ts'

// "₹.50/-" gives 50 because the dot goes with the sign before it. "1.536,12" keeps all its
// decimals: a comma that groups nothing stops the cutting.
test.each([
  ['decimal2', '12.34', '12.34'],
  ['decimal2', '12.345', '12.34'],
  ['decimal2', '12.3.4', '12.3'],
  ['decimal2', '₹1,23,456.50', '123456.50'],
  ['decimal2', '.5', '0.5'],
  ['decimal2', '1.536,12', '1.536,12'],
  ['decimal2', '10,5', '10,5'],
  ['decimal2', 'x', ''],
  ['rupees', '१,२३४.५0', '1,234.50'],
  ['rupees', 'रु. 50', ' 50'],
  ['decimal2', 'Rs.50', '50'],
  ['decimal2', '₹.50/-', '50'],
  ['plainRupees', '₹ १,२५,000.5', '125000.5'],
  ['plainRupees', '10,5', '10,5'],
  ['digits', '౦౯ ೦೯', '0909'],
  ['digits', '12 a3', '123'],
  ['digits', '1234.5678.90', '1234567890'],
  ['whole', 'Rs. 1,250.00', '1250'],
  ['whole', '250.00/-', '250'],
  ['whole', '12,5', '12'],
  ['whole', '1,25,000', '125000'],
  ['decimal2', '1 25 000.5', '125000.5'],
  ['balance', '₹ -१,२५०', '₹ -1,250'],
] as const)('%s: "%s" is kept as "%s"', (filter, typed, kept) => {
  expect(filterTyped(filter, typed)).toBe(kept)
})

test.each(['1e5', '-5', '₹ -5', '−5', '178-179', '0.1+0.2', '10:30', '5 x 12'])(
  'nothing is taken of "%s": its digits alone would be another figure',
  (pasted) => {
    // `digits` and `balance` are left out: the first would keep 15 of "1e5", the second takes a
    // leading minus.
    for (const filter of ['whole', 'rupees', 'plainRupees', 'decimal2'] as const)
      expect(filterTyped(filter, pasted)).toBeUndefined()
  },
)

test.each(['500 50', '178-179', '1e5', '-5', '1,000 500', '5000 500', '1 000,500'])(
  '"%s" becomes no amount in any field for money',
  (text) => {
    for (const filter of ['whole', 'rupees', 'plainRupees', 'decimal2', 'balance'] as const) {
      const kept = filterTyped(filter, text)
      // A refused or empty text is read by nobody, and `every` holds for an empty list. "500 50"
      // does pass `rupees`, so there both readers must refuse it.
      const read = kept ? [readTypedRupees(kept), readTypedPaise(kept)] : []
      expect(
        read.every((amount) => amount === undefined),
        filter,
      ).toBe(true)
    }
  },
)

test('a figure written with the digits of another script is read whole by every field that holds one', () => {
  // This filter knows only 0 to 9: unless the digits are changed first, "१५00" would lose its 15.
  const rupees = acceptedBy((text) => text.replace(/[^0-9.,]/g, ''), true)
  expect([rupees?.('Rs. १५00'), acceptedBy(undefined, true)?.('౧೨'), acceptedBy(undefined, false)]).toEqual([
    '1500',
    '12',
    undefined,
  ])
})
