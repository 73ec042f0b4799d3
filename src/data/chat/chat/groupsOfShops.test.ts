/*
 * Checks which groups salesmen see, which keep a shop's accounts, which one each shop is given,
 * and how a group is titled. A small helper builds the groups from kind, profile and shop.
 */
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroup } from './ChatGroup.ts'
import { groupTitle, isAccountsGroup, salesmanMaySee, shopGroupsOf } from './groupsOfShops.ts'

/**
 * The id is made of kind, profile and shop, so an empty profile leaves two spaces, as in 'shop
 * old' below.
 */
const group = (kind: string, profile: string, shop_id: string | null = 's1', name = '') =>
  readChatGroup(
    new JsonFields({ id: `${kind} ${profile} ${shop_id}`, kind, operational_profile: profile, shop_id, name }),
  )

test.each([
  // kind, profile, shop, seen by a salesman, keeps accounts
  ['dm', '', null, true, false],
  ['shop', 'sales', 's1', true, true],
  ['shop', 'sales', null, false, true],
  ['shop', 'Sales', 's1', false, true],
  ['shop', 'discussion', 's1', false, false],
  ['shop', '', 's1', false, true],
  ['ops', '', 's1', false, false],
  ['ops', 'sales', 's1', false, true],
])('a %s group of "%s" at shop %s', (kind, profile, shop, seen, accounts) => {
  // 'Sales' with a capital sets the two rules apart: accounts ignore case, while a salesman's view
  // needs the exact 'sales'.
  const one = group(kind, profile, shop)
  expect([salesmanMaySee(one), isAccountsGroup(one)]).toEqual([seen, accounts])
})

test('each shop gets the group that keeps its accounts, in the order of the shops', () => {
  const shops = ['old', 'new', 'talks only', 'none'].map((id) => ({ id, name: id }))
  const groups = [
    group('shop', 'discussion', 'new'),
    group('ops', '', 'old'),
    group('shop', 'sales', 'new'),
    group('shop', '', 'old'),
    group('shop', 'discussion', 'talks only'),
  ]
  // 'old' has no profiles, so its kind decides and the ops group before it is passed over. 'talks
  // only' has one, so only 'sales' would do and it gets no group.
  expect(shopGroupsOf(shops, groups).map(({ shopId, group }) => [shopId, group?.id])).toEqual([
    ['old', 'shop  old'],
    ['new', 'shop sales new'],
    ['talks only', undefined],
    ['none', undefined],
  ])
})

// Without a shop's name, ' Cash ' says nothing and gives '', but 'Night cash' stays. With one, the
// shop goes in front unless both names are the same.
test.each([
  ['shop', 'cash', 'Cash', 'Main Road', 'Main Road · Cash'],
  ['shop', 'sales', 'Main Road', 'Main Road', 'Main Road'],
  ['shop', 'cash', ' Cash ', undefined, ''],
  ['shop', 'cash', 'Night cash', undefined, 'Night cash'],
  ['shop', 'ops_review', 'Review', 'Main Road', 'Review'],
  ['dm', '', 'Suresh', 'Main Road', 'Suresh'],
])('a %s group of "%s" called "%s" at %s is titled "%s"', (kind, profile, name, shop, title) => {
  expect(groupTitle(group(kind, profile, 's1', name), shop)).toBe(title)
})
