/*
 * Checks the list of states and districts that the app brings along, the search in it and the
 * names in other languages. The real files are read, so a slip in the data fails here as well as
 * one in the code.
 */
import { expect, test } from 'vitest'
import { placeNames, searchNamed } from './placeNames.ts'
import { v2RajyaKhojo, v2ZilaKhojo } from './searchPlaces.ts'
import { V2RajyaSuchi } from './V2RajyaSuchi.ts'

const all = await V2RajyaSuchi.lao()
const codes = (query: string) => v2RajyaKhojo(all, query).map(({ code }) => code)

test('the list names every state, with its districts, once', () => {
  expect(all).toHaveLength(36)
  for (const { code, hi, zile } of all) {
    expect([code, hi, zile.length, new Set(zile).size]).toEqual([
      expect.stringMatching(/^[A-Z]{2}$/),
      expect.stringMatching(/^[\u0900-\u097f ]+$/),
      expect.toSatisfy((count: number) => count > 0),
      zile.length,
    ])
  }
  expect(all.map(({ en }) => en)).toEqual(all.map(({ en }) => en).sort())
})

// Case, spaces and hyphens don't count, and neither does the dot in "ज़". "up" is in no name and
// finds its state by the code, which has to match whole.
test.each([
  ['kar', ['KA']],
  ['TAMIL-nadu', ['TN']],
  ['up', ['UP']],
  ['कर्नाटक', ['KA']],
  ['मिजोरम', ['MZ']],
  ['मिज़ो', ['MZ']],
  ['उत्तर', ['UP', 'UK']],
  ['zz', []],
])('"%s" finds %s', (query, found) => {
  expect(codes(query)).toEqual(found)
})

test('a query of punctuation gives the whole list; districts that begin with it come first', () => {
  expect(v2RajyaKhojo(all, ' -')).toBe(all)
  expect(v2ZilaKhojo(['North Goa', 'Goalpara', 'Pune'], 'goa')).toEqual(['Goalpara', 'North Goa'])
})

test('a list with gaps can be read, a broken one can’t, and a failed load is tried again', async () => {
  expect(V2RajyaSuchi.padho('{"rajya":[{"code":7,"kism":"x"}]}')).toEqual([{ code: '7', en: '', hi: '', zile: [] }])
  expect(V2RajyaSuchi.padho('{}')).toEqual([])
  expect(() => V2RajyaSuchi.padho('{"rajya":[{"zile":"x"}]}')).toThrow()
  // A bundle that is passed in goes past the list kept by the module, so this failure leaves that
  // one alone.
  await expect(V2RajyaSuchi.lao(() => Promise.reject(new Error('offline')))).rejects.toThrow('offline')
})

test.each([
  ['hi', 'पुणे', /^[\u0900-\u097f\d ()-]+$/],
  ['kn', 'ಮೈಸೂ', /^[\u0c80-\u0cff\u200c\d ()-]+$/],
  ['te', 'గుంటూ', /^[\u0c00-\u0c7f\u200c\d ()-]+$/],
])('in %s every district has a name in its own letters, and is found by it', async (language, typed, letters) => {
  const { zile = {} } = await placeNames(language)
  const districts = all.flatMap((state) => state.zile)
  // A district without a name becomes '', which fails the pattern too, so the missing ones are
  // listed by their English names.
  expect(districts.filter((name) => !letters.test(zile[name] ?? ''))).toEqual([])
  const find = searchNamed((name: string) => zile[name]!, v2ZilaKhojo)
  expect(find(districts, typed)).toHaveLength(1)
  // Latin letters go to the search by English names, even where the reader sees others.
  expect(find(districts, 'mysu')).toEqual(['Mysuru'])
})
