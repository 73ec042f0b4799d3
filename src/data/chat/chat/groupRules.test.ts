/*
 * Checks whose day a person sees and may close from a group, which slips a group takes, and where
 * a purchase can be entered. Groups and controls are built by the same readers that take server
 * answers, so the rules meet the values those readers fill in for missing fields.
 */
import { expect, test } from 'vitest'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { readChatGroup, readChatPdfControls } from './ChatGroup.ts'
import { canEnterPurchase, closeTarget, dayCardsTarget, type GroupSeen, slipKindsOf } from './groupRules.ts'

const SALES = 'AAAAAAAA-0000-4000-8000-000000000001'
const REVIEW = 'aaaaaaaa-0000-4000-8000-000000000002'
const group = (more: JsonObject) => readChatGroup(new JsonFields({ id: REVIEW, shop_id: 's', ...more }))
const sales = group({ id: SALES, operational_profile: 'sales' })
/**
 * Unless a row says otherwise, an owner looks at a group that isn't opened for accounts, and
 * belongs to the sales group.
 */
const seen = (more: JsonObject, controls: JsonObject, other: Partial<GroupSeen> = {}): GroupSeen => ({
  group: group(more),
  controls: readChatPdfControls(new JsonFields(controls)),
  role: 'owner',
  groups: [sales],
  isAccounts: false,
  ...other,
})

const review = { operational_profile: 'ops_review' }
/**
 * All three are needed for a private review: without the source there is no sales group whose day
 * could be shown.
 */
const privately = {
  processing_cards_allowed: true,
  processing_private_review: true,
  processing_source_group_id: SALES,
}
const ofSales = { groupId: SALES, shopId: 's' }
const own = { groupId: REVIEW, shopId: 's' }

// Each row gives the target of the day cards, then that of closing. The manager gets neither,
// although his group has a shop: a private review that finds no target for him hides processing
// altogether. Another group of a shop shows no cards, but its day can still be closed.
test.each<[string, GroupSeen, unknown, unknown]>([
  ['the accounts of a shop', seen({}, {}, { isAccounts: true }), own, own],
  ['another group of a shop', seen({}, {}), undefined, own],
  ['a group without a shop', seen({ shop_id: '' }, {}, { isAccounts: true }), undefined, undefined],
  ['cards switched off', seen({}, { processing_cards_allowed: false }, { isAccounts: true }), undefined, undefined],
  ['an owner before a private review', seen(review, privately), ofSales, ofSales],
  ['a manager before it', seen(review, privately, { role: 'manager' }), undefined, undefined],
  ['a review of another shop', seen({ ...review, shop_id: 'other' }, privately), undefined, undefined],
  ['a review of a group that he isn’t in', seen(review, privately, { groups: [] }), undefined, undefined],
  ['a direct chat that claims a review', seen({ ...review, kind: 'dm' }, privately), undefined, undefined],
])('%s: whose day is shown, and whose can be closed', (_name, given, cards, close) => {
  expect([dayCardsTarget(given), closeTarget(given)]).toEqual([cards, close])
})

// A known profile decides first, trimmed and in lower case, so 'cash' takes nothing even in a
// group called Bank. An unknown one such as 'other' leaves it to the kind, and then to words in
// the name.
test.each([
  ['shop', '', ' Sales ', ['bikri', 'kharid', 'register']],
  ['shop', 'Bank', 'cash', []],
  ['shop', '', 'other', ['bikri', 'kharid', 'register']],
  ['ops', 'HDFC में जमा', '', ['jama']],
  ['ops', 'Orders', '', []],
])('a group of kind %j called %j with the profile %j takes %j', (kind, name, profile, kinds) => {
  expect(slipKindsOf(kind, name, profile)).toEqual(kinds)
})

test('a purchase is entered only where one shop keeps its goods', () => {
  const workspace = { scope: 'shops' }
  // The plain group passes; an empty shop or a workspace is each enough to refuse.
  expect([{}, { shop_id: '' }, { workspace }].map((more) => canEnterPurchase(group(more)))).toEqual([
    true,
    false,
    false,
  ])
})
