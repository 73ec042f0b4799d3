/*
 * Runs the configuration service against a test server, with a hook in between that can change,
 * hold or lose the answers. A test signs in, orders a document on the server, starts the service
 * and moves the clock. Then it looks at one flag in AppConfig, at the number of requests and at
 * the log. Opening a second app on the same platform plays a restart and shows what was stored.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { AppDocument } from '#backend/app/AppDocument.ts'
import { RingLog } from '#core/logging/RingLog.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { AppConfig } from './AppConfig.ts'
import { AppConfigService } from './AppConfigService.ts'

const OWNER = '9000000001'
const OTHER_TENANT = '9000000010'
const CONFIG = 'GET /api/app/config'
const TTL_MS = 900_000

let phone: ReturnType<typeof testApp> & { platform: { lifecycle: ReturnType<typeof testLifecycle> } }
/** What the line makes of the server's answers on their way. */
let onTheWay: (answer: Response) => Response | Promise<Response>

beforeEach(() => {
  onTheWay = (answer) => answer
  const lifecycle = testLifecycle()
  const given = testApp({ lifecycle })
  const { fetch } = given.platform
  // fetch is replaced before the app is opened. The server answers first and onTheWay comes after
  // it, so a lost or altered answer still counts as a request. The hook is looked up for each
  // answer, so a test may exchange it midway.
  Object.assign(given.platform, {
    fetch: async (request: Request) => {
      const answer = await fetch(request)
      return new URL(request.url).pathname === '/api/app/config' ? onTheWay(answer) : answer
    },
  })
  phone = { ...given, app: given.open() } as typeof phone
})

async function start(app = phone.app) {
  const service = app.get(AppConfigService)
  // The unusable key stands first: it must not keep the next one from being tried.
  service.trustedKeys = ['not a key', await phone.world.get(AppDocument).publicKey()]
  service.follow()
  // the first fetch is under way, and this is its answer
  await service.fetch('pull')
  return service
}

const flag = (app = phone.app) => app.get(AppConfig).feature('day_queries')
const change = (document: object) => phone.order('config', document)
const asked = () => phone.sent.filter((call) => call === CONFIG).length
const logged = (app = phone.app) => app.get(RingLog).dumpText()

test('a document holds at once, is asked for again when it is old, and is there without a network', async () => {
  await signIn(phone, OWNER)
  await change({ features: { day_queries: { on: true } }, ttl_seconds: 59 })
  const service = await start()
  expect(await service.fetch('pull')).toBe('notModified')
  // Two requests: start made one, although it both follows and fetches, and the second brought
  // notModified.
  expect([flag(), asked()]).toEqual([true, 2])
  await change({ features: { day_queries: { on: false } }, ttl_seconds: 60 })
  // A ttl of 59 seconds is not followed: the next request comes after the full 900 seconds. The 60
  // of the next document is, as the move of 60 000 below shows.
  await phone.clock.move(TTL_MS - 1)
  expect([flag(), asked()]).toEqual([true, 2])
  await phone.clock.move(1)
  // Moving the clock only sets the request off. Its answer is worked through afterwards, hence the
  // polling.
  await expect.poll(() => [flag(), asked()]).toEqual([false, 3])
  await change({ features: { day_queries: { on: true } } })
  await phone.clock.move(60_000)
  await expect.poll(() => [flag(), asked()]).toEqual([true, 4])

  onTheWay = () => Promise.reject(new TypeError('no network'))
  // The new app has no network, so its flag can only come from the document that was stored.
  const again = phone.open()
  await start(again)
  expect(flag(again)).toBe(true)
  await vi.waitFor(() => expect(logged(again)).toContain('"error":"network"'))
})

// A single space before the text leaves the JSON's meaning alone but breaks the signature, which
// covers the text as it was sent. Signatures of 63 and 64 wrong bytes are refused alike, and a
// blank one counts as none.
test.each<[string, (answer: Response) => Promise<Response>]>([
  ['signature', async (answer) => new Response(` ${await answer.text()}`, answer)],
  ['signature', async (answer) => signed(answer, btoa('x'.repeat(63)))],
  ['signature', async (answer) => signed(answer, btoa('x'.repeat(64)))],
  ['unsigned', async (answer) => signed(answer, ' ')],
])('what the maker has not signed changes nothing: %s', async (why, tamper) => {
  await signIn(phone, OWNER)
  await change({ features: { day_queries: { on: true } } })
  const service = await start()
  await change({ features: { day_queries: { on: false } } })
  onTheWay = tamper
  expect(await service.fetch('pull')).toBe('rejected')
  await vi.waitFor(() => expect(logged()).toContain(`config_rejected  {"why":"${why}"}`))
  expect(flag()).toBe(true)
  // The answers are still spoilt here, so the restart shows that the last good document was kept
  // in store and not overwritten.
  const again = phone.open()
  await start(again)
  expect(flag(again)).toBe(true)
})

test('an older document that is played back changes nothing, also after a restart', async () => {
  await signIn(phone, OWNER)
  let old: Response | undefined
  onTheWay = async (answer) => {
    // Keeps the first answer, the one with the flag on. A body can be read only once, so a copy is
    // kept here and another is made for each replay.
    old ??= answer.clone()
    return answer
  }
  await change({ features: { day_queries: { on: true } } })
  const service = await start()
  await change({ features: { day_queries: { on: false } } })
  expect(await service.fetch('pull')).toBe('applied')
  onTheWay = async () => old!.clone()
  expect(await service.fetch('pull')).toBe('rejected')
  await vi.waitFor(() => expect(logged()).toContain('config_rejected  {"why":"older"}'))
  const again = phone.open()
  // The entries are worked out from left to right, so the last flag is read after the new app has
  // started and refused the old document twice. It can know the document is older only from what
  // was stored.
  expect([flag(), await (await start(again)).fetch('pull'), flag(again)]).toEqual([false, 'rejected', false])
})

/**
 * A response's parts are put together anew with another signature; the body passes through unread.
 */
function signed(answer: Response, signature: string): Response {
  const headers = new Headers(answer.headers)
  headers.set('x-config-signature', signature)
  return new Response(answer.body, { status: answer.status, headers })
}

// The first two documents have more than one fault. The reason logged shows the order of the
// checks: contract, then min_runtime, then config_version.
test.each([
  [{ contract: 'app-config-v2', min_runtime: 2 }, 'contract'],
  [{ min_runtime: 2, config_version: 'x' }, 'min_runtime'],
  [{ config_version: 1.5 }, 'config_version'],
])('a document that is signed but not for this app is refused: %j', async (document, why) => {
  await signIn(phone, OWNER)
  const service = await start()
  const { configVersion } = phone.app.get(AppConfig)
  await change(document)
  expect(await service.fetch('pull')).toBe('rejected')
  await vi.waitFor(() => expect(logged()).toContain(`config_rejected  {"why":"${why}"}`))
  // A version above 0 proves that a document was held before. Otherwise an unchanged 0 would prove
  // nothing.
  expect([phone.app.get(AppConfig).configVersion, configVersion > 0]).toEqual([configVersion, true])
})

test('nothing of one user reaches the next, not even an answer that comes late', async () => {
  await signIn(phone, OWNER)
  await change({ features: { day_queries: { on: true } } })
  await start()
  let answerNow = () => {}
  onTheWay = async (answer) => {
    await new Promise<void>((done) => {
      answerNow = done
    })
    return answer
  }
  await change({ features: { day_queries: { on: true } } })
  const late = phone.app.get(AppConfigService).fetch('pull')
  // Lets the request get as far as the hook, which sets answerNow. Called before that, it would do
  // nothing and the late answer would never come.
  await phone.clock.move(0)
  await phone.app.session.clearSession()
  expect(flag()).toBe(false)
  // The next user gets no answer of their own, so a document that showed up could only be the
  // former user's. The request already held keeps the old hook.
  onTheWay = () => Promise.reject(new TypeError('no network'))
  await signIn(phone, OTHER_TENANT)
  answerNow()
  await late
  await phone.clock.move(0)
  expect(phone.app.get(AppConfig).document).toBeUndefined()
  const again = phone.open()
  await start(again)
  expect(again.get(AppConfig).document).toBeUndefined()
})

test('a closed configuration is left alone for six hours, and what it said is forgotten', async () => {
  await signIn(phone, OWNER)
  await change({ features: { day_queries: { on: true } } })
  const service = await start()
  await phone.order('fail', { path: '/api/app/config', status: 404 })
  expect(await service.fetch('pull')).toBe('closed')
  // A 404 takes back even a document that was held, and still settles the configuration: the
  // built-in tables are now the answer.
  expect([flag(), phone.app.get(AppConfig).isSettled]).toEqual([false, true])
  // Not even a direct request goes out during the pause, so the count below stays at 2.
  expect(await service.fetch('pull')).toBe('skipped')
  await phone.clock.move(6 * 3_600_000 - 1)
  expect(asked()).toBe(2)
  await phone.clock.move(1)
  await expect.poll(() => [flag(), asked()]).toEqual([true, 3])
})

test('no burst of requests: not from a failing server, not without a token, not while the app is hidden', async () => {
  await signIn(phone, OWNER)
  await phone.order('fail', { path: '/api/app/config', status: 500, times: 1000 })
  await start()
  await phone.clock.move(600_000)
  // Ten minutes of a failing server bring no second try.
  expect(asked()).toBe(1)
  phone.platform.lifecycle.become('hidden')
  await phone.clock.move(2 * TTL_MS)
  expect(asked()).toBe(1)
  // Coming to the front asks at once, without waiting for the next turn of the clock.
  phone.platform.lifecycle.become('front')
  await phone.clock.move(0)
  expect(asked()).toBe(2)

  const silent = testApp()
  await signIn(silent, OWNER)
  // Signed in but without a token: both the stored one and the one the session would give are
  // taken away.
  await silent.platform.secrets.delete('auth_token')
  silent.app.session.getToken = async () => undefined
  silent.app.get(AppConfigService).follow()
  await silent.clock.move(600_000)
  expect(silent.sent).not.toContain(CONFIG)
})

test('a change that is announced while the phone is asking is asked for too', async () => {
  await signIn(phone, OWNER)
  const service = await start()
  onTheWay = async (answer) => {
    // The hook removes itself first, so that only this one answer meets a change.
    onTheWay = (next) => next
    await change({ features: { day_queries: { on: false } } })
    // The answer in hand was made before the change, so it still has the flag on. Joining the push
    // to the running request would lose the news; a third request must follow.
    service.onPush({ type: 'app_config_changed' })
    return answer
  }
  await change({ features: { day_queries: { on: true } } })
  await service.fetch('pull')
  await vi.waitFor(() => expect([flag(), asked()]).toEqual([false, 3]))
})

test('a push is taken when it is for the configuration, and sections never wait long', async () => {
  const service = phone.app.get(AppConfigService)
  expect(service.onPush({ type: ' app_config_changed ' })).toBe(true)
  expect(service.onPush({ type: 'chat' })).toBe(false)
  expect(await service.sduiSections()).toBeUndefined()
  await signIn(phone, OWNER)
  await change({
    app: { maintenance_message: { en: 'Back at six', hi: 'छह बजे' } },
    feature_flags: { a: true, b: 1, sale_tray: true },
    features: { sale_tray: { on: true, kill: true }, c: { on: 1 } },
    banners: [1],
    help: [],
  })
  await start()
  service.language = () => 'hi'
  const sections = await service.sduiSections()
  expect(sections).toMatchObject({
    config_version: String(phone.app.get(AppConfig).configVersion),
    app: { maintenance_message: 'छह बजे', latest_version: '2.2.83', force_update: false },
    feature_flags: { a: true, b: false, sale_tray: false },
    banners: [1],
  })
  expect(sections).not.toHaveProperty('help')

  // This answer never comes. After 4000 milliseconds the sections already held are given instead,
  // so the call is not awaited here but watched through ended.
  onTheWay = () => new Promise(() => {})
  let ended: unknown
  void service.sduiSections({ refetch: true }).then((answer) => {
    ended = answer
  })
  await phone.clock.move(3999)
  expect(ended).toBeUndefined()
  await phone.clock.move(1)
  expect(ended).toEqual(sections)
})
