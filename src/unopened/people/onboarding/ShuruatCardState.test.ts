/*
 * Checks the card's state against made-up reads: which steps count as done, how the stock stands,
 * where the stock step leads and that a dismissal lasts. A table at the end checks how the reply
 * to the sales search is understood.
 */
import { expect, test } from 'vitest'
import { testApp } from '#core/testApp.ts'
import { saveShopStartMark } from '#data/people/shops/shopStartMark.ts'
import { ShuruatCardState } from './ShuruatCardState.ts'
import { hasApprovedSale, type SetupReads } from './setupSteps.ts'

/**
 * A single user is one short of a team, and the rejected bank read must count as no account.
 */
const NOTHING: SetupReads = {
  productCount: async () => 0,
  userCount: async () => 1,
  bankCount: () => Promise.reject(new Error('No connection')),
  approvedSales: async () => ({ records: [] }),
  stockStatus: async () => '',
}
const ALL: SetupReads = {
  productCount: async () => 3,
  userCount: async () => 2,
  bankCount: async () => 1,
  // Finds a sale only when asked without a shop, so "bikri" is done through the second, wider
  // question.
  approvedSales: async (shopId) => ({ records: shopId ? [] : [{}] }),
  stockStatus: async () => 'applied',
}

test.each<[string, Partial<SetupReads>, string, string]>([
  ['nothing yet', NOTHING, 'nahiBheja', ''],
  ['everything, with a sale in another shop', ALL, 'lagGaya', 'stock team bank bikri'],
  [
    'products while the desk checks',
    { ...ALL, stockStatus: async () => 'submitted' },
    'parkhiKePaas',
    'team bank bikri',
  ],
  ['applied without products', { ...ALL, productCount: async () => 0 }, 'lagGaya', 'team bank bikri'],
])('a shop with %s', async (_, reads, stock, done) => {
  const card = new ShuruatCardState(testApp().app, ' a ', { ...NOTHING, ...reads })
  await card.reloadSetupState()
  expect([card.stockJaanch, [...card.done!].join(' '), card.hidden]).toEqual([stock, done, false])
})

test('stock that was sent waits for the desk, then leads to where the shop gets it from; a closed card stays closed', async () => {
  const { app, platform } = testApp()
  const card = new ShuruatCardState(app, 'a', NOTHING)
  // With an empty status and no products, this mark alone makes the stock count as waiting at the
  // desk.
  platform.preferences.setString('stock_jaanch_bheja_a', 'true')
  await card.reloadSetupState()
  expect(card.placeOf('stock')).toBeUndefined()
  platform.preferences.remove('stock_jaanch_bheja_a')
  await card.reloadSetupState()
  expect(card.placeOf('stock')).toBe('/ai-stock-setup')
  saveShopStartMark(app, false, 'a')
  expect(card.placeOf('stock')).toBe('/purchases/new')
  card.hatao()
  // A second state of the same app finds the kept dismissal and asks nothing, so done stays
  // undefined although ALL would finish each step.
  const later = new ShuruatCardState(app, 'a', ALL)
  await later.reloadSetupState()
  expect([later.hidden, later.done]).toEqual([true, undefined])
})

// A list wins over a number, and total_count wins over total if it is a number, even 0. "many" is
// none, so " 2 " is read instead.
test.each([
  [{ items: [], total: 5 }, false],
  [{ data: [{}] }, true],
  [{ total_count: 'many', total: ' 2 ' }, true],
  [{ total_count: 0, total: 5 }, false],
  [undefined, false],
])('approved sales in %j: %s', (reply, found) => expect(hasApprovedSale(reply)).toBe(found))
