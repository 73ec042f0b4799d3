/*
 * Checks where a tap on a notification leads, mostly as a table of data and expected routes. The
 * rows pin down which hint wins when several disagree: certain types, then the address, ids, the
 * action and the type. The last test calls the narrower function that skips the certain types.
 */
import { expect, test } from 'vitest'
import { notificationRoute, notificationRouteCandidate, type TapData } from './notificationRoute.ts'

/**
 * Mixed case on purpose: the expected routes repeat the id exactly as it came, without lowering
 * it.
 */
const ID = '9F1B2C3D-0000-0000-0000-00000000000a'

test.each<[string, TapData, string | undefined]>([
  ['the type knows better than the address', { type: ' Cash_Request ', action_url: '/reports' }, '/finance/requests'],
  ['the stock has a tab', { type: 'low_stock', record_id: ID }, '/home?tab=stock'],
  ['an address of the app’s own scheme', { action_url: 'brevanto://sales/list?x=1' }, '/sales/list?x=1'],
  ['one record', { action_url: `/m/sales/${ID}` }, `/sales/history?focus=${ID}`],
  ['more than a record', { action_url: `/m/sales/${ID}/x` }, '/sales/list'],
  ['one transfer', { action_url: `/m/inventory/transfers/${ID}` }, `/inventory/transfers/approvals?focus=${ID}`],
  ['a supplier', { action_url: `/m/vendors/${ID}?x=1` }, `/vendors/${ID}`],
  ['the longer section first', { action_url: '/m/finance/expenses/7' }, '/expenses'],
  ['no section', { action_url: '/m/reportsx' }, undefined],
  ['an address outside', { action_url: 'https://example.com/home', type: 'sale' }, '/sales/list'],
  ['a bad supplier leaves it to the type', { action_url: '/m/vendors/abc', type: 'cash', record_id: ID }, '/finance'],
  [
    'ids that aren’t ids are passed over',
    { record_id: 'x', sale_id: 7, daily_sales_id: ` ${ID} ` },
    `/sales/history?focus=${ID}`,
  ],
  ['a group by its id', { type: 'chat_message', group_id: ID }, `/chat?group=${ID}`],
  ['a group by its type', { type: 'chat', group_id: 'x&record=1' }, '/chat?group=x%26record%3D1'],
  ['an action', { action: ' View_Low_Stock', type: 'sale' }, '/inventory'],
  ['nothing known', { type: 'constructor' }, undefined],
  ['nothing at all', {}, undefined],
])('a tap: %s', (_what, data, route) => {
  expect(notificationRoute(data)).toBe(route)
})

// 'cash_request' is known only among the certain types, which this function doesn't consult, so it
// yields nothing; 'general' is found in the ordinary table.
test('the notification centre asks for a screen of its own only', () => {
  expect(notificationRouteCandidate('cash_request', '', {})).toBeUndefined()
  expect(notificationRouteCandidate('general', '', {})).toBe('/notifications')
})
