/*
 * Runs the log from a written line to the batches that the test server holds, with a simulated
 * clock, network and database. Each test begins with a salesman signed in on a new phone;
 * `started` then brings up the log, and `syncNow` or moving the clock sends it. Covered are
 * privacy, retries, change of person, recorded calls, limits on size and age, a second window and
 * a closed database.
 */
import { when } from 'mobx'
import { beforeEach, expect, test } from 'vitest'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { testDatabases } from '#platform/database/testDatabases.ts'
import type { App } from '../App.ts'
import { ApiClient } from '../server/ApiClient.ts'
import { ServerTransport } from '../server/ServerTransport.ts'
import { signIn, testApp } from '../testApp.ts'
import { callLog } from './callLog.ts'
import { LogDatabase } from './LogDatabase.ts'
import { LoggingService } from './LoggingService.ts'
import { LogSyncService } from './LogSyncService.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const UPLOAD = 'POST /api/logs/batch'

interface Batch {
  sent_by: string
  device: object
  session: { user_id: string }
  logs: { tag: string; message: string; level: string; screen_name?: string; stack_trace?: string; metadata: object }[]
}

/**
 * The helpers below read it at each call, so a test may put another phone here.
 */
let phone: ReturnType<typeof testApp<{ connectivity: ReturnType<typeof testConnectivity> }>>

beforeEach(async () => {
  phone = testApp({ connectivity: testConnectivity() })
  await signIn(phone, SALESMAN)
})

const batches = () => phone.world.holds().log_batches as Batch[]
/**
 * Only what the server has accepted, whereas `uploads` counts refused tries too.
 */
const sent = () => batches().flatMap(({ logs }) => logs)
const linesOf = (tag: string) => sent().flatMap((line) => (line.tag === tag ? line.message : []))
const uploads = () => phone.sent.filter((call) => call === UPLOAD).length

async function started(app: App = phone.app): Promise<LoggingService> {
  const log = app.get(LoggingService)
  // Written before `init`, to see that such a line isn't sent under the person who signs in.
  log.info('Early', 'before the log is there')
  await log.init()
  return log
}
const syncNow = (app: App = phone.app) => app.get(LogSyncService).syncNow()

test('a line reaches the server with phone, person and screen, and without secrets, also in its stack', async () => {
  const log = await started()
  log.info('Tray', 'sent by 9876543210', { screen: 'TrayScreen', otp: '4242', pages: 3 })
  log.error('Tray', 'Upload failed', undefined, new Error('Bearer abc.def refused'))
  expect(await syncNow()).toBe(true)
  const [batch] = batches()
  expect(batch).toMatchObject({
    sent_by: SALESMAN,
    device: { id: 'dev_1_1', model: 'Test phone', os: 'Android 14', app_version: '2.2.83+2561' },
    session: { user_id: phone.app.session.getUserId() },
  })
  expect(linesOf('Early')).toEqual([])
  const [first, second] = sent().filter(({ tag }) => tag === 'Tray')
  expect(first).toMatchObject({
    level: 'info',
    message: 'sent by ******3210',
    screen_name: 'TrayScreen',
    metadata: { screen: 'TrayScreen', otp: '[REDACTED]', pages: 3 },
  })
  expect(second).toMatchObject({ level: 'error', message: 'Upload failed: Error: [REDACTED] refused' })
  expect(second!.stack_trace).toContain('logs.test.ts')
  expect(JSON.stringify(batch)).not.toMatch(/abc\.def|9876543210|4242/)
  // The search takes no notice of capitals: 'UPLOAD' finds 'Upload failed'.
  expect(log.getRecentLogs({ search: 'UPLOAD' }).map(({ level }) => level)).toEqual(['error'])
})

test('120 lines written without a network arrive once, after a restart', async () => {
  const log = await started()
  // 120 lines would be enough to set off an upload by their number, yet without a network none is
  // tried.
  phone.platform.connectivity.become('none')
  for (let n = 0; n < 120; n++) log.info('Offline', `line ${n}`)
  await phone.clock.move(600)
  expect(uploads()).toBe(0)

  const next = phone.open()
  const again = await started(next)
  phone.platform.connectivity.become('mobile')
  again.info('Online', 'the network is back')
  await phone.clock.move(60_000)
  expect(linesOf('Offline').sort()).toEqual(Array.from({ length: 120 }, (_, n) => `line ${n}`).sort())
  // So 120 lines need at least three batches.
  expect(batches().every(({ logs }) => logs.length <= 50)).toBe(true)
})

test('after three refusals only the timer, the next hundred lines or the user try again', async () => {
  const log = await started()
  // Five refusals, one for each try that the test counts.
  await phone.order('fail', { path: '/api/logs', times: 5 })
  await syncNow()
  const triesAfter = async (ms: number) => {
    await phone.clock.move(ms)
    return uploads()
  }
  // The moves add up to 29, 31 and 89 seconds, then 91 and 291. The second try thus comes about 30
  // seconds after the first, the third about 60 after that, and then none.
  expect([await triesAfter(29_000), await triesAfter(2000), await triesAfter(58_000)]).toEqual([1, 2, 2])
  expect([await triesAfter(2000), await triesAfter(200_000)]).toEqual([3, 3])
  // 99 new lines leave it at rest; the hundredth sets off the fourth try.
  for (let n = 0; n < 99; n++) log.info('Many', `${n}`)
  expect(await triesAfter(0)).toBe(3)
  log.info('Many', 'enough')
  expect(await triesAfter(0)).toBe(4)
  // 291 seconds had gone by, and these ten pass the five minutes, when the timer tries without any
  // new line.
  expect(await triesAfter(10_000)).toBe(5)
})

test('switched off, nothing goes by itself, but what was begun by hand goes to its end', async () => {
  const log = await started()
  const upload = phone.app.get(LogSyncService)
  // Fewer than a hundred, so that the timer and not the number of lines makes the first try, which
  // is refused.
  for (let n = 0; n < 90; n++) log.info('Many', `${n}`)
  await phone.clock.move(600)
  await phone.order('fail', { path: '/api/logs' })
  await phone.clock.move(299_500)
  expect(uploads()).toBe(1)
  upload.setEnabled(false)
  // Long enough for both a retry and the timer, and neither comes.
  await phone.clock.move(600_000)
  expect(uploads()).toBe(1)
  // 90 lines don't fit into one batch of 50. The rest follows although sending is switched off.
  await syncNow()
  await phone.clock.move(10_000)
  expect(linesOf('Many')).toHaveLength(90)
  expect(phone.open().get(LogSyncService).enabled).toBe(false)
})

test('nobody sends what another one’s app has written', async () => {
  const log = await started()
  log.info('Mine', 'of the salesman')
  await phone.app.session.clearSession()
  // A line written while nobody is signed in belongs to no one and goes with the next person's
  // upload.
  log.info('Nobody', 'at the login')
  await signIn(phone, MANAGER)
  log.info('Mine', 'of the manager')
  await syncNow()
  expect([linesOf('Mine'), linesOf('Nobody')]).toEqual([['of the manager'], ['at the login']])
  await phone.app.session.clearSession()
  await signIn(phone, SALESMAN)
  await syncNow()
  expect(batches().at(-1)).toMatchObject({ sent_by: SALESMAN })
  // The salesman's line waited on the phone until he was back, so it arrives after the manager's.
  expect(linesOf('Mine')).toEqual(['of the manager', 'of the salesman'])
})

test('calls are written down with their end, the upload of the log isn’t', async () => {
  await started()
  // Observed only from here on, so the sign-in before the test leaves no line.
  phone.app.get(ServerTransport).observe(callLog(phone.app))
  const api = phone.app.get(ApiClient)
  await api.post('/api/none?token=abcd&page=2', { body: { password: 'rum42', name: 'x' } })
  await phone.order('fail', { path: '/api/shops', cut: true })
  await api.get('/api/shops')
  await syncNow()
  // Had the first upload been written down, this second one would bring its line to the server.
  await syncNow()
  expect(linesOf('API')).toEqual([
    'POST /api/none?token=[REDACTED]&page=2 → 404 (0ms)',
    'GET /api/shops → offline (0ms)',
  ])
  const rows = await (await phone.app.get(LogDatabase).open()).all('SELECT * FROM network_requests ORDER BY method')
  expect(rows).toMatchObject([
    { method: 'GET', status_code: null },
    { method: 'POST', status_code: 404, request_body: '{[REDACTED],"name":"x"}' },
  ])
  expect(JSON.stringify(rows)).not.toMatch(/Bearer|abcd|rum42/)
})

test('sessions are counted at their end, and all goes after seven days', async () => {
  const log = await started()
  log.logNavigation('/home', 'TrayScreen')
  log.logNavigation('TrayScreen', '/home')
  log.error('Tray', 'failed')
  await phone.app.session.clearSession()
  await phone.app.get(LogDatabase).flush()
  const all = async (app: App) =>
    (await app.get(LogDatabase).open()).all('SELECT * FROM sessions ORDER BY ended_at DESC')
  // The session begun after signing out has no end yet, and SQLite puts NULL last in descending
  // order, so the first row is the one that ended.
  expect((await all(phone.app))[0]).toMatchObject({
    log_count: 6,
    error_count: 1,
    screens_visited: 'TrayScreen,/home',
    ended_at: expect.stringMatching(/^2026-01-15T/),
  })
  await phone.clock.move(8 * 86_400_000)
  // Opening the database is enough to clear it. No log is started in the new app, so no new
  // session fills the table.
  expect(await all(phone.open())).toEqual([])
})

test('the log stays small on a phone that is never switched off, and whatever fails there', async () => {
  const log = await started()
  const database = phone.app.get(LogDatabase)
  // Lets SQLite make 30,000 rows by itself. Their time '9' sorts after "2026…" as text, so they
  // don't look old and only the limit on number can remove them.
  const numbers = 'WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 30000)'
  database.write(`INSERT INTO network_requests (id, method, url, timestamp) ${numbers} SELECT i, '', '', '9' FROM n`)
  database.write(
    `INSERT INTO log_entries (id, timestamp, level, tag, message, session_id, created_at)
      ${numbers} SELECT i, '9', '', '', '', '', '' FROM n`,
  )
  for (let n = 0; n < 1000; n++) log.info('Many', `${n}`)
  log.error('Tray', 'x'.repeat(1_000_000))
  await database.flush()
  const [size] = await (await database.open()).all(
    `SELECT (SELECT COUNT(*) FROM log_entries) AS lines, (SELECT COUNT(*) FROM network_requests) AS calls,
      MAX(LENGTH(message)) AS longest FROM log_entries`,
  )
  // Of a million letters 2000 stay, and the note names the other 998,000.
  expect(size).toEqual({ lines: 20_000, calls: 1000, longest: 2000 + '... [TRUNCATED 998000 chars]'.length })
})

test('a second window sends nothing, until the first has gone and its lines lie on the disk', async () => {
  // While this promise is open, the database behaves as if another window had it.
  const firstGone = Promise.withResolvers<void>()
  phone = testApp({ connectivity: testConnectivity(), database: testDatabases(firstGone.promise) })
  await signIn(phone, SALESMAN)
  const log = await started()
  log.info('Tray', 'from the second window')
  await syncNow()
  expect(uploads()).toBe(0)
  firstGone.resolve()
  const database = await phone.app.get(LogDatabase).open()
  // Uploads begin only once this window's lines have moved from memory to the file, so the test
  // waits for that and not for a time.
  await when(() => database.kept === 'file')
  await syncNow()
  expect(linesOf('Tray')).toEqual(['from the second window'])
})

test('the app goes on when the database is closed under the log, and nothing loops', async () => {
  const log = await started()
  await (await phone.app.get(LogDatabase).open()).close()
  log.error('Tray', 'failed')
  await phone.clock.move(1000)
  expect(await syncNow()).toBe(false)
  // The line is still found in memory, and just once: the failed write hasn't made it repeat.
  expect(log.getRecentLogs({ tag: 'Tray' })).toHaveLength(1)
})
