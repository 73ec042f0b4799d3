/*
 * Pins how rupees are rounded, summed, shown and read from typed text. Tables pair each input with
 * its exact result, so a change to a shared helper such as toPaise or the removal of grouping
 * shows up in several tests. Refused input has to give undefined, never 0, because 0 is what an
 * empty field means.
 */
import { expect, test } from 'vitest'
import {
  exactPaise,
  formatAmountOrNull,
  formatRupees,
  groupIndian,
  type RupeeLook,
  rupeesToType,
  sumRupees,
  toPaise,
} from './rupees.ts'
import { readTypedPaise, readTypedRupees, typedRupees } from './typedAmount.ts'

test('digits are grouped by three, then by two', () => {
  const digits = ['0', '999', '1000', '123456', '1234567', '12345678']
  expect(digits.map(groupIndian)).toEqual(['0', '999', '1,000', '1,23,456', '12,34,567', '1,23,45,678'])
})

test('paise round halves away from zero; an exact amount holds no fraction of a paisa', () => {
  // Math.round alone would make -2 of -2.5, so toPaise rounds the size and puts the sign back:
  // -0.025 gives -3.
  expect([2.5, 0.025, -0.025, 1.15, 12.999].map(toPaise)).toEqual([250, 3, -3, 115, 1300])
  expect([2.5, 0.1 + 0.2, 1.15].map(exactPaise)).toEqual([250, 30, 115])
  // 2.505 is half a paisa off, a string is refused even if it reads as a number, and 1e14 rupees
  // exceed the limit of 1e15 paise.
  for (const wrong of [2.505, '2.5', Number.NaN, 1e14]) expect(exactPaise(wrong)).toBeUndefined()
})

test('sums, and amounts for a field, have the paise that there are', () => {
  // Added as whole paise: 100000 - 99999 is 1 paisa, where plain subtraction of the rupees leaves
  // a little less than 0.01.
  expect([sumRupees([0.1, 0.2]), sumRupees([1000, -999.99]), sumRupees([])]).toEqual([0.3, 0.01, 0])
  expect([1234.5, 92, -0.5].map(rupeesToType)).toEqual(['1234.50', '92', '-0.50'])
})

const short: RupeeLook = { paise: 'whenNeeded' }
/** Whole rupees, to which others add the sign. */
const whole: RupeeLook = { paise: 'cut', minus: '-₹', sign: '' }
// A minus shows only if a digit other than 0 is left: -0.001 rounds to no paise, and -0.9 is cut
// to 0, so both lose it.
test.each<[number, RupeeLook, string]>([
  [1234567.5, {}, '₹12,34,567.50'],
  [-50, {}, '₹-50.00'],
  [-50, { minus: '-₹' }, '-₹50.00'],
  [Number.POSITIVE_INFINITY, {}, '—'],
  [-0.001, {}, '₹0.00'],
  [1234.5, short, '₹1,234.50'],
  [12.999, short, '₹13'],
  [100000.05, short, '₹1,00,000.05'],
  [-250, { ...short, minus: 'none' }, '₹250'],
  [-2.5, { ...short, minus: '−₹' }, '\u2212₹2.50'],
  [-50, short, '₹-50'],
  [-250, { ...short, sign: '' }, '-250'],
  [1234.5, { paise: 'upToTwo', sign: '₹ ' }, '₹ 1,234.5'],
  [1234.05, { paise: 'upToTwo', sign: '₹ ' }, '₹ 1,234.05'],
  [123456.9, { paise: 'cut' }, '₹1,23,456'],
  [299.99999999999994, { paise: 'cut' }, '₹300'],
  [-0.9, { paise: 'cut' }, '₹0'],
  [999.99, whole, '999'],
  [100000, whole, '1,00,000'],
  [-0.4, whole, '0'],
  [-1500.9, whole, '-1,500'],
  [4560.5, { paise: 'rounded' }, '₹4,561'],
  [1234.5, { grouped: false }, '₹1234.50'],
])('%d with %j is shown as %s', (rupees, look, text) => {
  expect(formatRupees(rupees, look)).toBe(text)
})

test('an amount of any kind is shown, anything else isn’t', () => {
  expect([' 250 ', -50, 'free', Number.NaN, null].map(formatAmountOrNull)).toEqual([
    '₹250.00',
    '-₹50.00',
    undefined,
    undefined,
    undefined,
  ])
})

test('typed rupees: what the forms take and refuse', () => {
  const typed = (text: string) => readTypedRupees(text)
  expect(['₹ 1,23,456.5', '12.', '.5', '12.50', ' ', '₹'].map(typed)).toEqual([123456.5, 12, 0.5, 12.5, 0, 0])
  expect(['1,25,050', '1,250.50', '₹12,34,567'].map(typed)).toEqual([125_050, 1250.5, 1_234_567])
  expect([' 1 25 050', '₹ 1 250.50 ', '₹ 500 ₹'].map(typed)).toEqual([125_050, 1250.5, 500])
  // Blanks and ₹ are dropped only at the ends. Between digits they must group properly, with one
  // to three digits first and exactly three last, or two amounts would be read as one.
  for (const wrong of ['5000,500', '500 50', '5 0', '500 ₹50', '500₹50', '1 2345']) expect(typed(wrong)).toBeUndefined()
  for (const wrong of ['12.345', '-5', '1e3', '.', '1.2.3', '१२', '10000000000']) expect(typed(wrong)).toBeUndefined()
  // In other countries a comma stands before the paise.
  for (const wrong of ['1250,50', '10,5', '1.250,50', '1,25', ',500']) expect(typed(wrong)).toBeUndefined()
  expect(['-5', '-1,250'].map((text) => readTypedRupees(text, { negative: true }))).toEqual([-5, -1250])
  expect(readTypedRupees('10000000.01', { max: 10_000_000 })).toBeUndefined()
  expect(readTypedRupees('10000000', { max: 10_000_000 })).toBe(10_000_000)
  // Unlike readTypedRupees, an empty field is undefined here, while a typed 0 stays 0.
  expect([' ', '₹', '0', '92.50', '5x'].map(typedRupees)).toEqual([undefined, undefined, 0, 92.5, undefined])
})

test('typed paise: an empty field is 0, or missing where the form says so', () => {
  const typed = (text: string) => readTypedPaise(text)
  // Paise are filled up on the right: ".5" becomes "50", so 123456.5 is 12345600 + 50.
  expect([' ₹1,23,456.5 ', '12.05', '0.5', '₹'].map(typed)).toEqual([12_345_650, 1205, 50, 0])
  for (const wrong of ['12.', '.5', '1.234', '1234567890', '-1', '10,5']) expect(typed(wrong)).toBeUndefined()
  // An `undefined` that is passed counts as given, and differs from leaving the argument out,
  // which gives 0.
  expect(readTypedPaise(' ', undefined)).toBeUndefined()
})
