/*
 * Checks the search for brand names against a test server and a clock that the tests move, and
 * beside it the placing of the list and the comparing of names. `open` signs in and makes fresh
 * rows for each test that searches, so the counted requests are its own.
 */
import { expect, test } from 'vitest'
import { signIn, testApp } from '#core/testApp.ts'
import { normalizeBrandName } from '#data/stock/products/normalizeBrandName.ts'
import { masterNames } from './masterNames.ts'
import { placeBeside } from './placeBeside.ts'

const PATH = '/api/inventory/master-brands/search'

async function open() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const names = masterNames(phone.app, { size: '750ML' })
  // Counts the searches among all that was sent, signing in included.
  const asked = () => phone.sent.filter((line) => line.endsWith(PATH)).length
  // Polls, since an answer arrives some time after the call that asked for it.
  const answered = () => expect.poll(() => names.isLoading).toBe(false)
  return { ...phone, names, asked, answered }
}

test('asks once for what is typed in one go, and never for what was chosen', async () => {
  const { names, asked, answered, clock } = await open()
  names.look('')
  await answered()
  // A blank is trimmed to the same empty text, so the first answer still holds.
  names.look(' ')
  expect([names.value?.length, names.value?.[0]?.isPopular, asked()]).toEqual([15, true, 1])

  // The second text comes after 100 ms, within the debounce of 180, so "co" is never sent and the
  // count goes from 1 to 2.
  names.type('co')
  await clock.move(100)
  names.type('coral')
  await clock.move(180)
  await answered()
  expect([names.value?.[0]?.displayName, names.value?.[0]?.isPopular, asked()]).toEqual(['Coral Bay', false, 2])

  // Taking a name has to drop the search for "cora" that is still waiting.
  names.type('cora')
  names.take('Coral Bay')
  await clock.move(1000)
  names.look('Coral Bay')
  expect(asked()).toBe(2)
})

test('a search that failed is none that found nothing, and can be tried again', async () => {
  const { names, answered, order } = await open()
  await order('fail', { path: PATH, status: 422 })
  names.look('coral')
  await answered()
  expect([names.hasFailed, names.value]).toEqual([true, undefined])
  void names.load()
  await answered()
  expect([names.hasFailed, names.value?.[0]?.displayName]).toEqual([false, 'Coral Bay'])
})

test('a late answer never replaces that of a newer text', async () => {
  const { names, answered, order, clock } = await open()
  await order('delay', { path: PATH, ms: 3000 })
  names.look('coral')
  // Asked while the answer for "coral" is held back; that one is due only when the clock moves by
  // 3000.
  names.look('old fort')
  await answered()
  await clock.move(3000)
  expect(names.value?.[0]?.displayName).toBe('Old Fort')
})

// Second case: below are 500 - 430 - 12 = 58, above 380 - 12 = 368, so it goes above, cut to 320.
// Third: 78 below beats 48 above, and is raised to 120.
test.each([
  ['room below', { top: 100, bottom: 150 }, 800, { isAbove: false, maxHeight: 320 }],
  ['the keyboard is up', { top: 380, bottom: 430 }, 500, { isAbove: true, maxHeight: 320 }],
  ['little room anywhere', { top: 60, bottom: 110 }, 200, { isAbove: false, maxHeight: 120 }],
])('the list stands where it fits: %s', (_, field, bottom, place) => {
  expect(placeBeside(field, { top: 0, bottom })).toEqual(place)
})

test('neither size nor capitals tell names apart', () => {
  for (const name of ['Old  FORT - 750 ml ', 'old fort 750ML', 'Old Fort'])
    expect(normalizeBrandName(name)).toBe('old fort')
})
