/*
 * Checks `browserBoxes` by writing through some `PhoneStore`s and reading through another, so the
 * entries have to pass through what the stores share.
 */
import { expect, test } from 'vitest'
import { PhoneStore } from '../storage/PhoneStore.ts'
import { browserBoxes } from './browserBoxes.ts'

test('boxes keep texts and blobs apart from each other, and are there for the next window', async () => {
  const drafts = browserBoxes(new PhoneStore()).open('drafts')
  const other = browserBoxes(new PhoneStore()).open('drafts2')
  await drafts.putAll({ 'sale:2': 'two', 'sale:1': 'one', salf: 'no sale', photo: new Blob(['pixels']) })
  await other.put('sale:1', 'elsewhere')
  await drafts.putAll({ 'sale:2': undefined, 'sale:3': 'हिसाब' })

  const reopened = browserBoxes(new PhoneStore()).open('drafts')
  // `salf` sorts right behind the `sale:` keys, because f follows e, so a prefix range that ends
  // too late would let it into the next answer.
  expect(await reopened.keys()).toEqual(['photo', 'sale:1', 'sale:3', 'salf'])
  expect(await reopened.withPrefix('sale:')).toEqual([
    ['sale:1', 'one'],
    ['sale:3', 'हिसाब'],
  ])
  expect(await ((await reopened.get('photo')) as Blob).text()).toBe('pixels')
  // `drafts2` begins with the cleared box's name and still has to keep its entry.
  await reopened.clear()
  expect(await drafts.keys()).toEqual([])
  expect(await other.get('sale:1')).toBe('elsewhere')
})
