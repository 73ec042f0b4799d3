/*
 * Checks the rules for the number and names of new shops, and the two marks kept on the phone for
 * each shop. A mark without a shop id holds for the shops that have none of their own.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { askForPehlaBill, endPehlaBillGuide, isPehlaBillPending } from './pehlaBillMark.ts'
import { checkShopCount, parseShopCount, validateShopNames } from './shopList.ts'
import { readShopStartMark, saveShopStartMark } from './shopStartMark.ts'

test.each([
  ['1', undefined, 1],
  [' 20 ', undefined, 20],
  ['21', 'bahut', undefined],
  ['0', 'gintiGalat', undefined],
  ['-3', 'gintiGalat', undefined],
  ['two', 'gintiGalat', undefined],
  ['', 'gintiGalat', undefined],
])('"%s" shops', (text, galti, count) => {
  expect([checkShopCount(text), parseShopCount(text)]).toEqual([galti, count])
})

test('names are missing, too short, too long, or there already', () => {
  // Each repeat is two code points, so this is exactly 60 and still allowed; one more letter makes
  // it too long. The shop emoji counts as one, though its `length` is 2.
  const sixty = 'दु'.repeat(30)
  expect([...validateShopNames(['Main', 'main ', ' ', '🏪', sixty, `${sixty}a`, 'MAIN'])]).toEqual([
    [1, 'dohra'],
    [2, 'khaali'],
    [3, 'chhota'],
    [5, 'lamba'],
    [6, 'dohra'],
  ])
})

test('whether a shop was running already is noted for each shop, else for all', () => {
  const { app } = testApp()
  expect(readShopStartMark(app, 'a')).toBeUndefined()
  saveShopStartMark(app, true)
  saveShopStartMark(app, false, 'a')
  expect([readShopStartMark(app, 'a'), readShopStartMark(app, 'b')]).toEqual([false, true])
})

test('a new shop is asked for its first bill until that is put away, for itself alone', () => {
  const { app } = testApp()
  expect(isPehlaBillPending(app, 'a')).toBe(false)
  askForPehlaBill(app)
  // The "done" of this shop outweighs the general "pending", which stays for the others.
  endPehlaBillGuide(app, 'a')
  expect([isPehlaBillPending(app, 'a'), isPehlaBillPending(app, 'b'), isPehlaBillPending(app)]).toEqual([
    false,
    true,
    true,
  ])
})
