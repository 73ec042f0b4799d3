/*
 * Runs the pages and their figures against a test app with its own backend, a clock that is moved
 * by hand and a connectivity that can be switched off. The first tests follow the document and the
 * figures through being fresh, kept, outdated, cleared and unreadable. The later ones check who
 * may see a node, which days a period means, and that a page gets its own period back from the
 * shared dashboard. The last ones fix the exact wording of the notices, so a changed text fails
 * here.
 */
import { expect, test } from 'vitest'
import { DailySales } from '#backend/sales/DailySales.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { ConnectionKind } from '#platform/connectivity/Connectivity.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { HomePeriod, periodOf } from './HomePeriod.ts'
import { NodeData } from './NodeData.ts'
import { SDUIMana } from './SDUIMana.ts'
import { SDUIProvider } from './SDUIProvider.ts'
import { SDUIService } from './SDUIService.ts'

const CONFIG = '/api/sdui/config'
const SUMMARY = '/api/sales/dashboard/summary'
const binding = (field?: string, endpoint = SUMMARY, method = 'GET') => ({ endpoint, method, field, cacheMinutes: 5 })

async function start(phoneNumber = '9000000003') {
  // This object is handed back to the test, which sets `kind` on it to take the network away or
  // restore it while the app runs.
  const connectivity = { kind: 'wifi' as ConnectionKind, onChange: () => () => {}, reachable: async () => true }
  const phone = testApp({ connectivity })
  await signIn(phone, phoneNumber)
  // Entries look like "GET /api/…", so the leading space together with `endsWith` demands the full
  // path; an address with a query after it isn't counted.
  const calls = (path: string) => phone.sent.filter((call) => call.endsWith(` ${path}`)).length
  return { ...phone, connectivity, calls }
}

test('the document is asked for once, kept for five minutes, and found again without a network', async () => {
  const { open, app, connectivity, clock, calls, order } = await start()
  const service = app.get(SDUIService)
  // Both calls start before an answer is there, and they must share one request and get the same
  // object.
  const [one, two] = await Promise.all([service.getConfig(), service.getConfig()])
  expect([one === two, (await service.getConfig()) === one, calls(CONFIG)]).toEqual([true, true, 1])
  // The forced read is the second request and starts the five minutes anew. 300,000 ms later the
  // copy has just expired, which makes the third.
  await service.getConfig(true)
  await clock.move(300_000)
  await service.getConfig()
  expect(calls(CONFIG)).toBe(3)

  // After a restart, and with an answer that can't be read.
  connectivity.kind = 'none'
  expect((await open().get(SDUIService).getConfig()).screens.size).toBe(8)
  connectivity.kind = 'wifi'
  // The status is a success, but `screens` is a list, so the document is refused while it is read.
  // The copy with eight screens has to survive that.
  await order('fail', { path: CONFIG, status: 200, body: { screens: [] } })
  expect((await service.getConfig(true)).screens.size).toBe(8)
})

test('the next person finds neither pages nor figures of the last one', async () => {
  const phone = await start()
  const { app, connectivity } = phone
  const provider = app.get(SDUIProvider)
  await provider.load()
  const figures = new NodeData(app, binding())
  await figures.load()
  expect([provider.bottomNav.length, figures.value?.total_revenue]).toEqual([6, expect.any(Number)])
  // Ending the session must empty the provider at once, before anybody else signs in.
  await app.session.clearSession()
  expect(provider.config).toBeUndefined()
  await signIn(phone, '9000000010')
  connectivity.kind = 'none'
  await provider.load()
  // Without a network and without a copy of their own, the second person gets three basic tabs,
  // not the six that were loaded before.
  expect(provider.bottomNav.map(({ id }) => id)).toEqual(['home', 'inventory', 'profile'])
  const theirs = new NodeData(app, binding())
  await theirs.load()
  expect([theirs.value, theirs.mana?.kind]).toEqual([undefined, 'netNahiBinaNakal'])
})

test('pages that were opened without a network come once there is one', async () => {
  const { app, connectivity } = await start()
  const provider = app.get(SDUIProvider)
  connectivity.kind = 'none'
  await provider.ensureLoaded()
  expect(provider.screen('home')).toBeUndefined()
  connectivity.kind = 'wifi'
  await provider.ensureLoaded()
  expect(provider.screen('home')).toBeDefined()
})

test('nothing in an answer is no failure, and no figure; what was fresh before midnight is asked for anew', async () => {
  const { app, calls, clock, order } = await start()
  await order('fail', { path: SUMMARY, status: 200, body: { data: null } })
  const nothing = new NodeData(app, binding())
  await nothing.load()
  expect([nothing.hasFailed, nothing.isWaiting, nothing.hasFigures]).toEqual([false, false, false])
  // The times run so: asked at 23:58, taken from the copy at 23:59, asked again at 00:01. That
  // last copy is only three minutes old and would hold for five, but it is from the day before.
  // Together with the empty answer that makes two requests up to midnight and three after it.
  const lateAt = new Date('2026-01-16T23:58+05:30')
  await clock.move(lateAt.getTime() - clock.now().getTime())
  for (const minutes of [1, 2]) {
    await new NodeData(app, binding()).load()
    await clock.move(minutes * 60_000)
  }
  expect(calls(SUMMARY)).toBe(2)
  await new NodeData(app, binding()).load()
  expect(calls(SUMMARY)).toBe(3)
})

test('two nodes of one address take each their own part, and old figures tell their age', async () => {
  const { app, connectivity, calls, clock, order } = await start()
  const total = new NodeData(app, binding('total_revenue'), 'yesterday')
  await total.load()
  const sales = new NodeData(app, binding('todays_sales'), 'yesterday')
  await sales.load()
  expect(calls(SUMMARY)).toBe(1)
  // A field that holds a bare number is wrapped as `{ value }`, whereas one that holds an object
  // is given as it is.
  expect(total.value).toEqual({ value: (sales.value as { total_amount: number }).total_amount })

  connectivity.kind = 'none'
  // Three hours are far beyond the five minutes of the binding, so the old copy is shown only
  // because there is no network, and with a notice of its age.
  await clock.move(3 * 3_600_000)
  const later = new NodeData(app, binding('total_revenue'), 'yesterday')
  await later.load()
  expect([later.value, later.mana?.kind]).toEqual([total.value, 'netNahiPuraniNakal'])
  expect(later.mana?.message('manager', clock.now())).toContain('की पुरानी है')
  // A week later the copy is too old to be shown even without a network.
  await clock.move(7 * 86_400_000)
  const tooLate = new NodeData(app, binding('total_revenue'), 'yesterday')
  await tooLate.load()
  expect(tooLate.value).toBeUndefined()

  connectivity.kind = 'wifi'
  for (const status of [400, 404, 200]) {
    await order('fail', { path: SUMMARY, status, body: status === 200 ? 'words' : {} })
    // The query gives each round an address of its own, so no figures kept from an earlier request
    // can stand in for the failure. A text in place of an object fails like a 400 or 404, and none
    // of the three brings a notice.
    const failed = new NodeData(app, binding(undefined, `${SUMMARY}?of=${status}`))
    await failed.load()
    expect([failed.value, failed.hasFailed, failed.mana]).toEqual([undefined, true, undefined])
  }
})

test('what is read by POST is sent once, however often its node is shown', async () => {
  const { app, calls } = await start()
  const path = '/api/search'
  const data = new NodeData(app, binding(undefined, path, 'POST'))
  data.begin()
  // The node is hidden and shown again while the request is still under way; the second `begin`
  // must not send it once more.
  data.stop()
  data.begin()
  await settle()
  expect([calls(path), data.isWaiting]).toEqual([1, false])
})

test('who sees a node', async () => {
  const { app } = await start()
  const provider = app.get(SDUIProvider)
  const only = (conditions: object) => provider.evaluate({ roles: [], notRoles: [], ...conditions })
  // The role is 'salesman' until the session is restored, and only then 'manager'. Empty lists set
  // no condition.
  expect([provider.role, only({ roles: ['manager'] }), only({})]).toEqual(['salesman', false, true])
  await app.get(AuthProvider).restoreSession()
  expect([provider.role, only({ roles: ['manager'] }), only({ notRoles: ['manager'] })]).toEqual([
    'manager',
    true,
    false,
  ])
  // As long as no document is loaded, a feature counts as off.
  expect(only({ feature: 'new_reports' })).toBe(false)
  await provider.load()
  expect([only({ feature: 'new_reports' }), only({ feature: 'old_reports' })]).toEqual([true, false])
  expect([only({ minBuild: 1 }), only({ minBuild: 999_999 })]).toEqual([true, false])
})

const today = '2026-03-05'
// The days end with yesterday: 18 to 28 February are 11 days and 1 to 4 March are 4, which makes
// 15. Where the dashboard has a filter of its own, its name is given instead of dates, and an
// unknown option gives undefined.
test.each([
  ['15d', { from: '2026-02-18', to: '2026-03-04' }],
  ['last_month', { from: '2026-02-01', to: '2026-02-28' }],
  ['7d', 'last_7_days'],
  ['90d', undefined],
] as const)('%s is %j', (option, days) => expect(periodOf(option, today)).toEqual(days))

test('a page’s figures are those of its chip, whoever has led the dashboard meanwhile', async () => {
  const { app, world, clock, order } = await start()
  const shops = app.get(ShopSelectionProvider)
  await shops.loadShops()
  const dashboard = app.get(DashboardProvider)
  const period = new HomePeriod(app)
  let isOnTop = true
  const stop = period.follow(() => isOnTop)
  await settle()
  // Counts the expected sum straight from the backend's sales: the selected shop, without rejected
  // ones, both end days included. Days written as year-month-day can be compared as text.
  const soldIn = (from: string, to: string) =>
    world
      .get(DailySales)
      .all.filter((sale) => sale.shopId === shops.selectedShop?.id && sale.status !== 'rejected')
      .reduce((sum, { day, amount }) => (day >= from && day <= to ? sum + amount : sum), 0)
  const { from, to } = periodOf('15d', period.today) as { from: string; to: string }
  // Only one answer is held back. The choice of '7d' is overtaken by '15d', and when the late
  // answer comes after three seconds it must not replace the newer figures.
  await order('delay', { path: SUMMARY, times: 1, ms: 3000 })
  period.choose('7d')
  period.choose('15d')
  await clock.move(3000)
  await settle()
  expect(dashboard.summary?.totalRevenue).toBe(soldIn(from, to))
  // While another page lies on top, the dashboard may be led elsewhere; the period only notes that
  // its figures aren't the ones shown.
  isOnTop = false
  dashboard.setDateFilter('today')
  await settle()
  expect(period.isShown).toBe(false)
  stop()
  isOnTop = true
  // Following again brings the dashboard back to '15d', so the choice outlives `stop`.
  const again = period.follow(() => isOnTop)
  await settle()
  expect(dashboard.summary?.totalRevenue).toBe(soldIn(from, to))
  again()
})

/**
 * Months count from 0 here, so 2 is March.
 */
const noon = new Date(2026, 2, 5, 12)
// A role named by the answer, here 'clerk', goes before the one that is passed in. A text sent by
// the server replaces the app's own, and a 404 has no notice at all.
test.each([
  [{ statusCode: 403 }, 'यह काम आपके role में नहीं है (salesman)। manager या मालिक कर सकते हैं।'],
  [
    { statusCode: 403, errors: { user_role: 'clerk' }, body: { trace: 't1' } },
    'यह काम आपके role में नहीं है (clerk)। manager या मालिक कर सकते हैं। (trace t1)',
  ],
  [{ statusCode: 500, body: { message_hi: 'बाद में आएँ' } }, 'बाद में आएँ'],
  [{ errors: { dio_type: 'receiveTimeout' } }, 'सर्वर जवाब नहीं दे रहा। आपका कुछ खोया नहीं — 1 मिनट में फिर कोशिश होगी।'],
  [{ statusCode: 404 }, undefined],
])('%j is told as %s', (answer, words) => {
  expect(SDUIMana.fromResponse(new ApiResponse({ success: false, ...answer }))?.message('salesman', noon)).toBe(words)
})

test.each([
  [new Date(2026, 2, 5, 9, 5), 'आज 09:05'],
  [new Date(2026, 2, 4, 23, 59), 'कल 23:59'],
  [new Date(2026, 2, 1, 8), '1-Mar 08:00'],
])('a copy of %s is of "%s"', (copiedAt, words) => {
  const mana = new SDUIMana({ kind: 'netNahiBinaNakal', status: 0 })
  expect(mana.withCopy(copiedAt).message('', noon)).toContain(` ${words} `)
  // Without a copy there is no time to tell, and the message is empty.
  expect(mana.withCopy(undefined).message('', noon)).toBe('')
})
