/*
 * Checks the plain decisions about roles, alerts and the user's own entry with tables of cases,
 * and then takes a RoleHomeState through changes of shop, a late answer, a failure and a raised
 * revision. That last test is one long sequence: each part starts from the shop and figures the
 * part before has left. It judges by the summary the state shows and by the number of calls sent
 * to the summary path.
 */
import { runInAction } from 'mobx'
import { expect, test } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { homeAlerts } from './homeAlerts.ts'
import { homeOf, mainTabs } from './mainTabs.ts'
import { myEntry } from './myEntry.ts'
import { RoleHomeState } from './RoleHomeState.ts'

const SUMMARY = '/api/sales/dashboard/summary'

// Each row has the role, its home and its tabs with chats present. 'Manager' shows that upper case
// is accepted, and the accountant that home and tabs are decided apart.
test.each([
  ['salesman', 'salesman', 'home inventory cash profile chat'],
  [undefined, 'salesman', 'home inventory cash profile chat'],
  ['executive', 'salesman', 'home inventory cash profile chat'],
  ['Manager', 'manager', 'home inventory sales cash notifications chat'],
  ['assistant_manager', 'assistant_manager', 'home inventory sales cash notifications chat'],
  ['owner', 'admin', 'home inventory sales cash notifications chat'],
  ['accountant', 'salesman', 'home inventory sales cash notifications chat'],
])('the role %s begins at the home of a %s', (role, home, tabs) => {
  expect([homeOf(role), mainTabs(role, true).join(' ')]).toEqual([home, tabs])
})

test.each([
  [1, 1, 'salesman', ['1 sale pending approval', "1 salesman missing yesterday's entry"]],
  [3, 2, 'salesman', ['3 sales pending approval', "2 salesman missing yesterday's entry"]],
  [0, 2, 'salesmans', ["2 salesmans missing yesterday's entry"]],
] as const)('%i sales and %i salesmen to look into', (pendingSales, totalMissing, plural, alerts) => {
  // `homeAlerts` reads nothing but `totalMissing` from it, hence the cast of a partial object.
  const teamStatus = { totalMissing } as NonNullable<Parameters<typeof homeAlerts>[0]['teamStatus']>
  expect(homeAlerts({ pendingSales, teamStatus }, plural)).toEqual(alerts)
})

test.each([
  ['his own, whoever was first', [{ salesman_id: 'other' }, { salesman_id: 'me', status: 'APPROVED' }], 'approved'],
  ["nobody's", [{ status: 'pending' }], 'pending'],
  ['a status that nobody knows', [{ salesman_id: 'me', status: 'submitted' }], 'notSubmitted'],
  ['of another day', [{ record_date: '2026-03-01', status: 'approved' }], 'notSubmitted'],
])('my entry is %s', (_, sheets, status) => {
  // The row is spread after the default day, so its own `record_date` wins. That is how the last
  // row becomes a sheet of another day.
  const read = sheets.map((sheet) => readDailySalesRecord(new JsonFields({ record_date: '2026-03-04', ...sheet })))
  expect(myEntry(read, '2026-03-04', 'me').status).toBe(status)
})

test('a home shows yesterday of the shop that was picked last, whatever others have left in the dashboard', async () => {
  const phone = testApp()
  const { app, order, clock, sent } = phone
  await signIn(phone, '9000000003')
  const dashboard = app.get(DashboardProvider)
  // Puts the shared dashboard on other days first, so that following has to bring it back to
  // yesterday.
  dashboard.setDateFilter('last_30_days')
  const shops = app.get(ShopSelectionProvider)
  const state = new RoleHomeState(app)
  const stop = state.follow()
  await settle()
  expect(state.summary?.shopSummaries.map(({ shopId }) => shopId)).toEqual([shops.selectedShop?.id])
  expect(dashboard.filter).toBe('yesterday')

  const [, second, third] = shops.shops
  // Holds back just one summary call for 3000 ms. The second shop's answer thus arrives after the
  // third shop was picked, and must not take its place.
  await order('delay', { path: SUMMARY, times: 1, ms: 3000 })
  const before = sent.length
  runInAction(() => shops.selectShop(second!))
  // Checked without any wait: the first shop's figures must vanish in the same moment as the shop
  // changes.
  expect(state.summary).toBeUndefined()
  runInAction(() => shops.selectShop(third!))
  await clock.move(3000)
  await settle()
  expect(state.summary?.shopSummaries.map(({ shopId }) => shopId)).toEqual([third!.id])
  // One call for each of the two picked shops; the late answer causes no further one.
  expect(sent.slice(before).filter((call) => call === `GET ${SUMMARY}`)).toHaveLength(2)

  await order('fail', { path: SUMMARY, status: 400 })
  await state.refresh()
  // `hasFailed` needs a selected shop or a failure of the shops, besides the missing summary. Here
  // the shop is still selected, so the failed call alone brings it about.
  expect([state.summary, state.hasFailed]).toEqual([undefined, true])
  await state.refresh()
  expect(state.hasFailed).toBe(false)

  // A sale that is entered while another tab is shown.
  stop()
  const known = sent.length
  // Follows and stops at once. Shop, day and revision are all known by now, so this adds no call
  // to the count.
  state.follow()()
  app.get(SalesTaazgi).raise()
  // The revision was raised while nobody followed. `fireImmediately` compares it at the start
  // without the pause, so a single call goes out even though following ends right away.
  state.follow()()
  await settle()
  expect(sent.slice(known).filter((call) => call === `GET ${SUMMARY}`)).toHaveLength(1)
})
