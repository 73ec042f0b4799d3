/*
 * Checks how chat groups are searched, put below their shops, titled and ordered, with five
 * groups: two in each of two shops and one in none.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { shareSections } from './shareSections.ts'

const group = (name: string, shop_id?: string, operational_profile = '') =>
  readChatGroup(new JsonFields({ id: name, name, shop_id, operational_profile }))

/**
 * Shop b is met before a, so its section comes first. The blanks and capitals in ' SALES ' must
 * not keep Accounts B from leading its shop.
 */
const groups = [
  group('Vikram'),
  group('Cash', 'b'),
  group('Talk', 'a'),
  group('Accounts B', 'b', ' SALES '),
  group('Accounts A', 'a', 'sales'),
]
/**
 * b has no name here, so its title falls back to the id.
 */
const names: Readonly<Record<string, string>> = { a: 'Main Road' }
const shown = (search: string, all = groups) =>
  shareSections(all, search, (id) => names[id]).map(({ title, groups }) => [title, ...groups.map(({ name }) => name)])

test('groups stand below their shops, the sales group first; those without a shop come last', () => {
  const all = [
    ['b', 'Accounts B', 'Cash'],
    ['Main Road', 'Accounts A', 'Talk'],
    [undefined, 'Vikram'],
  ]
  expect(shown(' ')).toEqual(all)
  // One shop is left, and still there are two.
  expect(shown('TAL')).toEqual([['Main Road', 'Talk']])
  expect(shown('nonsense')).toEqual([])
  // With a single shop no section gets a title, and Vikram, first in the input, still moves behind
  // it.
  expect(shown('', [groups[0]!, groups[1]!])).toEqual([
    [undefined, 'Cash'],
    [undefined, 'Vikram'],
  ])
})
