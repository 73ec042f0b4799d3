/*
 * Checks how a screen document and the dotted paths into an answer are read, on plain objects
 * without an app. A missing or null value gets a default, whereas one value of a wrong type makes
 * the whole read throw. The flags and `min_build` are more lenient: what can't be used there
 * becomes false or undefined.
 */
import { expect, test } from 'vitest'
import { demoScreens } from '#backend/app/demoScreens.ts'
import { readScreenDocument } from './ScreenDocument.ts'
import { recordsIn, recordsUnder, valueAt } from './valueAt.ts'

const withNode = (node: object) => ({ screens: { one: node } })

test('what is missing or null takes its usual value', () => {
  const document = readScreenDocument({
    theme: null,
    feature_flags: { on: true, said: 'true' },
    screens: { one: { api: {}, action: { route: null }, children: null } },
  })
  expect(document.theme.primaryColor).toBe('#0D47A1')
  // Only a real `true` switches a flag on; the text 'true' counts as off and doesn't reject the
  // document.
  expect([...document.featureFlags]).toEqual([
    ['on', true],
    ['said', false],
  ])
  expect(document.screens.get('one')).toMatchObject({
    type: 'unknown',
    api: { method: 'GET', cacheMinutes: 0 },
    children: [],
  })
  // On a plain object this key would find the inherited `constructor`.
  expect(document.screens.get('constructor')).toBeUndefined()
})

test.each([
  { theme: { primary_color: 1 } },
  { help: { chat_enabled: 'yes' } },
  { tracking: { sensitive_fields: [1] } },
  { navigation: { bottom_nav: [{ children: [{ label: 7 }] }] } },
  withNode({ conditions: { roles: ['owner', 5] } }),
  withNode({ children: [{ api: { cache_minutes: '5' } }] }),
  withNode({ style: [] }),
  { sheets: { one: 'text' } },
])('one wrong type rejects all of it: %j', (json) => {
  expect(() => readScreenDocument(json)).toThrow('expected')
})

test.each([
  [42, 42],
  [' 42 ', 42],
  ['4a', undefined],
  [4.5, undefined],
  [true, undefined],
])('the build %j is %j', (min_build, build) => {
  const { screens } = readScreenDocument(withNode({ conditions: { min_build } }))
  expect(screens.get('one')?.conditions?.minBuild).toBe(build)
})

test('the demo’s document can be read', () => {
  expect(readScreenDocument(demoScreens()).screens.size).toBe(8)
})

// `summary.inner` isn't an own key of `summary`, so it is found in its `data`, giving 6. A leading
// `data` that isn't there is skipped, and the inherited `toString` doesn't count.
test.each([
  ['summary.total', 5],
  ['summary.inner', 6],
  ['data.summary.total', 5],
  ['summary.toString', undefined],
  ['none.total', undefined],
])('at %s stands %j', (path, value) => {
  expect(valueAt({ summary: { total: 5, data: { inner: 6 } } }, path)).toBe(value)
})

test('records lie in the answer’s own list, or under the name that a node gives', () => {
  const [one, two] = [{ id: 1 }, { id: 2 }]
  expect(recordsIn({ items: [one, 'x'], others: [two] }, 'others')).toEqual([one])
  expect(recordsIn({ others: [two] }, 'others')).toEqual([two])
  // Without a field name the object itself is the candidate, and as it is no array the result is
  // empty.
  expect(recordsIn({ others: [two] })).toEqual([])
  expect(recordsIn(undefined, 'others')).toEqual([])
  expect(recordsUnder({ items: [one], others: [two] }, 'others')).toEqual([two])
  expect(recordsUnder({ items: [one], others: 5 }, 'others')).toEqual([one])
})
