/*
 * Checks how raw server pages become notifications, and how the rules then name, group, filter and
 * route them. Most cases send plain JSON through readNotifications first, so the reader and the
 * rules are tested together. All of them share one fixed NOW, which keeps default dates
 * predictable.
 */
import { expect, test } from 'vitest'
import { type AppNotification, readNotifications } from './AppNotification.ts'
import {
  dayGroupLabel,
  notificationActionLabel,
  notificationCategoryKey,
  notificationTypeLabel,
  parseStockItems,
  routeOfNotification,
  shownDetails,
  withoutOldUpdates,
} from './notificationRules.ts'

/**
 * Also the createdAt that a notification without a date is expected to get.
 */
const NOW = new Date('2026-03-10T12:00:00Z')
const readPage = readNotifications(NOW)
/**
 * Wraps a single notification in a page, because the reader takes whole pages only.
 */
const one = (json: object): AppNotification => readPage({ notifications: [json] }).notifications[0]!

test('what is missing in a notification has its usual value', () => {
  const usual = { type: 'system', title: '', message: '', isRead: false, createdAt: NOW, priority: 'normal' }
  expect(one({ id: 'a' })).toMatchObject({ id: 'a', ...usual })
  expect(readPage([1])).toEqual({ notifications: [], totalCount: 0, unreadCount: 0 })
  const older = { data: [{ body: 'b', severity: 'CRITICAL', isRead: true }], total: 3, unreadCount: 2 }
  expect(readPage(older)).toMatchObject({
    notifications: [{ message: 'b', priority: 'urgent', isRead: true }],
    totalCount: 3,
    unreadCount: 2,
  })
})

// Text is parsed as JSON in data but not in metadata. A category of its own wins over the one
// inside, an empty one does not, and an empty object, an array or broken JSON count as no
// metadata.
test.each([
  [{ metadata: '{"category":"sales"}' }, undefined, undefined],
  [{ category: '', data: '{"category":"sales"}' }, 'sales', { category: 'sales' }],
  [{ category: 'cash', metadata: { category: 'sales' } }, 'cash', { category: 'sales' }],
  [{ data: '{}' }, undefined, undefined],
  [{ data: '[1]' }, undefined, undefined],
  [{ data: 'no JSON' }, undefined, undefined],
])('more about it in %j', (json, category, metadata) => {
  expect(one(json)).toMatchObject({ category, metadata })
})

// One bad row or count rejects the whole page, unlike the body [1] above, which is read as an
// empty page.
test.each([{ notifications: [{ created_at: 'soon' }] }, { notifications: [7] }, { total_count: 12.5 }])(
  'a page with %j fails as a whole',
  (json) => {
    expect(() => readPage(json)).toThrow()
  },
)

// A known category decides first; 'other' is unknown, so transfer_done is placed by its type.
// cash_audit fits both finance and audit, and finance wins by standing earlier.
test.each([
  ['low_stock_alert', 'Sales', 'sales', 'Stock kam'],
  ['LOW_STOCK_ALERT', undefined, 'inventory', 'Stock kam'],
  ['transfer_done', 'other', 'inventory', 'Transfer done'],
  ['cash_audit', undefined, 'finance', 'Cash audit'],
  ['chat_message', undefined, 'system', 'Chat'],
  ['x', 'alarm', 'system', 'X'],
  ['licence_renewal', undefined, undefined, 'Licence renewal'],
  ['', undefined, undefined, 'Soochna'],
])('%s of %s stands under %s as "%s"', (type, category, key, label) => {
  expect([notificationCategoryKey({ type, category }), notificationTypeLabel(type)]).toEqual([key, label])
})

test('days are those of the phone, also at night', () => {
  // Months count from 0, so 2 is March, and the parts are read in the local time zone.
  const at = (day: number, hour: number) => new Date(2026, 2, day, hour)
  const days = [at(10, 2), at(9, 2), at(9, 23), at(8, 1), at(4, 5), at(3, 23)].map((time) =>
    dayGroupLabel(time, at(10, 9)),
  )
  expect(days).toEqual(['Today', 'Yesterday', 'Yesterday', 'This Week', 'This Week', 'March 3, 2026'])
})

// The first message stops at "+4 more", so C after the bullet is not listed. The last one has a
// hyphen, but its type is not about bottles.
test.each([
  ['low_stock', 'A - 750ml, B - 180ml, +4 more • C - 1L → Tap to view', ['A/750ml', 'B/180ml']],
  ['Out_Of_Stock', 'Old Fort - 90ml, Coral', ['Old Fort/90ml', 'Coral/']],
  ['low_stock', 'Nothing listed', []],
  ['deposit_rejected', 'Deposit rejected - slip not readable', []],
])('the bottles in a message of %s', (type, message, items) => {
  expect(parseStockItems({ type, message }).map(({ name, size = '' }) => `${name}/${size}`)).toEqual(items)
})

test.each([
  [{ type: 'sale_submitted' }, '/sales/list', 'Sale history kholo'],
  [{ type: 'x', metadata: { sale_id: '9f1b2c3d-0000-4000-8000-00000000000a' } }, undefined, 'Yahi sale kholo'],
  [{ type: 'x', action_url: '/reports/pnl', action_label: 'See it' }, '/reports/pnl', 'See it'],
  [{ type: 'cash_x', action_url: '/reports' }, '/reports', 'View Cash'],
  [{ type: 'general' }, undefined, undefined],
  [{ type: 'deposit_rejected' }, '/v2/deposits', 'View Details'],
])('where %j leads', (json, route, label) => {
  // The route is compared only where the row names one. The sale_id row checks just the label,
  // which needs a route with focus= in it.
  const found = routeOfNotification(one(json))
  if (route) expect(found).toBe(route)
  expect(found && notificationActionLabel(found, one(json))).toBe(label)
})

// SHOP_ID goes too, since names are compared in lower case.
test('ids are for the app, the rest for people', () => {
  expect(shownDetails({ sale_id: 1, SHOP_ID: 2, entered_by: 'Suresh', rows: [1] })).toEqual([
    ['Entered By', 'Suresh'],
    ['Rows', '[1]'],
  ])
})

test('news of an app that is here already is left out', () => {
  const update = (target_version?: string) => ({ type: 'app_update', metadata: { target_version } })
  const page = readPage({
    notifications: [update('2.3.0'), update('2.4.0'), update(), { type: 'sale' }],
    total_count: 4,
    unread_count: 4,
  })
  // Only the update to 2.3.0 is dropped, as an equal version counts as installed: both counts go
  // from 4 to 3. 2.4.0 is newer, and an update without a target can't be judged.
  expect(withoutOldUpdates(page, '2.3.0')).toMatchObject({ totalCount: 3, unreadCount: 3 })
  expect([withoutOldUpdates(page, ''), withoutOldUpdates(page, '2.2')]).toEqual([page, page])
})
