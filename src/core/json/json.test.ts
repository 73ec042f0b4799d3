/*
 * Reads one shared object through the strict and the converting getters, then nested answers
 * through `objectOf` and `listOf`, and compares JSON values with `sameJson`. Strict getters throw
 * an error that names the path, while converting ones give `undefined`. The nested cases show how
 * the path grows on the way down and what "skip" does and doesn't forgive.
 */
import { expect, test } from 'vitest'
import { readWholeNumber } from './convert.ts'
import { JsonFields, listOf, objectOf } from './JsonFields.ts'
import { sameJson } from './sameJson.ts'

/**
 * Each field is a borderline case for some getter: `on` is a text but no real day, `name` is there
 * but blank, `minus` cuts to a negative zero.
 */
const json = new JsonFields({
  none: null,
  id: 7,
  name: ' ',
  brand: ' Old Oak ',
  rate: '440.5',
  cut: 2.9,
  minus: -0.4,
  word: 'x12',
  on: '2024-02-30',
  at: '2024-03-05T10:00:00Z',
  yes: true,
  list: ['a', 3, null, {}],
})

test('checked fields take the first present key and refuse another kind by its place, not its value', () => {
  // Null and missing keys are passed over, and the outer blanks stay: only `nonEmptyText` trims.
  expect(json.text('none', 'missing', 'brand')).toBe(' Old Oak ')
  expect(json.number('missing')).toBeUndefined()
  expect(json.wholeNumber('cut')).toBe(2)
  expect(json.dateTime('at')).toEqual(new Date(Date.UTC(2024, 2, 5, 10)))
  expect(() => json.text('id')).toThrow('id: a text expected, number found')
  // Anchored at both ends, so the message can't carry the value "440.5" along.
  expect(() => json.number('rate')).toThrow(/^rate: a number expected, string found$/)
  expect(() => json.integer('cut')).toThrow('cut')
  expect(() => json.flag('word')).toThrow('word')
  // Passes as a text first, then fails as a date because February has no 30th.
  expect(() => json.dateTime('on')).toThrow('on: a date')
  expect(json.required('text', 'word')).toBe('x12')
  expect(() => json.required('text', 'none', 'missing')).toThrow('none or missing')
})

test('a text loses the marks that would turn an amount behind it, and keeps the joiners of its script', () => {
  const texts = new JsonFields({ last_sender: '\u202eRavi\u200f', shop: 'ಬ್ಯಾಂಕ್\u200cಗೆ', cities: ['\u202eHubballi'] })
  const read = (key: string) => [texts.text(key), texts.anyText(key), texts.nonEmptyText(key)]
  expect(read('last_sender')).toEqual(['Ravi', 'Ravi', 'Ravi'])
  expect(read('shop')).toEqual(['ಬ್ಯಾಂಕ್\u200cಗೆ', 'ಬ್ಯಾಂಕ್\u200cಗೆ', 'ಬ್ಯಾಂಕ್\u200cಗೆ'])
  expect([texts.texts('cities'), texts.anyTexts('cities')]).toEqual([['Hubballi'], ['Hubballi']])
})

test('converting fields never fail', () => {
  expect(json.anyText('id')).toBe('7')
  expect(json.anyText('list')).toBeUndefined()
  expect(['rate', 'cut', 'word', 'name'].map((key) => json.anyNumber(key))).toEqual([440.5, 2.9, undefined, undefined])
  // The text "440.5" is refused while the number 2.9 is cut to 2. -0.4 cuts to -0, which `+ 0`
  // turns into 0; `toEqual` tells the two apart.
  expect(['rate', 'cut', 'minus', 'word', 'none'].map((key) => json.anyWhole(key))).toEqual([
    undefined,
    2,
    0,
    undefined,
    undefined,
  ])
  // `map` passes the index as well. `readWholeNumber` ignores it, where `asWhole` would take it
  // for its `cut`.
  expect([2.5, '12', '2.5', null].map(readWholeNumber)).toEqual([3, 12, undefined, undefined])
  expect(json.anyDateTime('on')).toBeUndefined()
  // `name` is present but blank, so the search goes on to `brand`; the other getters would stop at
  // `name`.
  expect(json.nonEmptyText('none', 'name', 'brand')).toBe('Old Oak')
  expect([json.isTrue('yes'), json.isTrue('word')]).toEqual([true, false])
  // The number becomes a text; null and the object are dropped without an error.
  expect(json.texts('list')).toEqual(['a', '3'])
})

test('lists and objects inside: strangers fail the answer or are left out, wrong fields always fail it', () => {
  const read = (e: JsonFields) => ({ amount: e.number('amount') ?? 0 })
  const page = (members: unknown) => ({ data: { expenses: members } })
  const strict = objectOf((e) => e.object('data', (data) => data.list('expenses', read)))
  const lenient = objectOf((e) => e.object('data', (data) => data.list('expenses', read, 'skip')))
  expect(strict(page([{ amount: 5 }, {}]))).toEqual([{ amount: 5 }, { amount: 0 }])
  // A null list counts as missing, and so as empty.
  expect(strict(page(null))).toEqual([])
  expect(() => strict(page([{}, 'x']))).toThrow('data.expenses[1]: an object expected')
  expect(lenient(page(['x', { amount: 5 }]))).toEqual([{ amount: 5 }])
  // "skip" forgives only members that are no objects. The index stays the one in the server's
  // list, 1, though the member before it was left out.
  expect(() => lenient(page(['x', { amount: '5' }]))).toThrow('data.expenses[1].amount')
  // An object in place of the list fails even with "skip"; `anyList` is the getter that would give
  // an empty one.
  expect(() => lenient(page({}))).toThrow('data.expenses: a list expected')
  expect(strict({})).toBeUndefined()
  expect(listOf(read)([{ amount: 1 }])).toEqual([{ amount: 1 }])
  // `listOf` wraps the answer in an object of its own, so a whole answer goes through the same
  // list check.
  expect(() => listOf(read)({ error: 'no' })).toThrow('a list expected')
})

// The order of keys doesn't matter, but that of list members does. A key holding `undefined`
// equals a missing one; null doesn't.
test.each([
  [{ a: 1, b: [{ c: null }] }, { b: [{ c: null }], a: 1 }, true],
  [{ a: 1, b: undefined }, { a: 1 }, true],
  [{ a: null }, {}, false],
  [[1, 2], [2, 1], false],
  [[], {}, false],
  [{ a: 1 }, { a: '1' }, false],
  [{ a: 1 }, { a: 1, b: 0 }, false],
])('%j and %j are the same: %s', (a, b, same) => {
  expect(sameJson(a, b)).toBe(same)
  // Both ways round, since a comparison over the first value's keys alone would miss the extra `b`
  // in the last row.
  expect(sameJson(b, a)).toBe(same)
})
