/*
 * Puts each category name to all five meanings of beer side by side, so that a change to one that
 * leaks into another shows up. "Strong Beer", for one, is beer on receipts but not on the shelf.
 */
import { expect, test } from 'vitest'
import { isBeer, isBeerInCalendar, isBeerInPrint, isBeerOnReceipt, isBeerOrWine } from './isBeer.ts'

test.each([
  ['Beer', 'typed, on the shelf, on receipts, in the calendar, in print'],
  ['Strong Beer', 'typed, on receipts, in the calendar'],
  ['Lager', 'on the shelf, on receipts, in the calendar'],
  ['Stout', 'on receipts, in the calendar'],
  ['Pilsner', 'in the calendar'],
  ['Red Wine', 'on the shelf'],
  ['Wine', 'on the shelf, in print'],
  ['बीयर', 'typed'],
  ['Non Beer', ''],
  ['non_beer', ''],
  ['Whisky', ''],
  ['', ''],
])('"%s" counts as beer: %s', (categoryName, where) => {
  const answers = {
    typed: isBeer(categoryName),
    'on the shelf': isBeerOrWine(categoryName),
    'on receipts': isBeerOnReceipt({ categoryName }),
    'in the calendar': isBeerInCalendar({ categoryName }),
    'in print': isBeerInPrint(categoryName),
  }
  // Places are joined in the order of `answers`, so the expected texts must list them in that
  // order, too.
  const found = Object.entries(answers).flatMap(([place, is]) => (is ? place : []))
  expect(found.join(', ')).toBe(where)
})
