/*
 * Sends calls through `ServerTransport` while the server is told beforehand, by `phone.order`, to
 * delay, fail or refuse, and checks how each call ends, how many requests left and how many
 * notices of an ended session came. Time-outs, pauses and delays run on the test's clock. A test
 * of them therefore starts the call without awaiting it, moves the clock, and awaits the reply
 * last. Where the session or connection changes in the middle of a call, `vi.waitFor` first makes
 * sure that the request is out, since a change before that would take another branch.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Connectivity } from '#platform/connectivity/Connectivity.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { signIn, testApp } from '../testApp.ts'
import { ConnectivityHelper } from './ConnectivityHelper.ts'
import type { ServerReply, ServerRequest } from './ServerRequest.ts'
import { ServerTransport } from './ServerTransport.ts'
import { TokenTaazgi } from './TokenTaazgi.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'
const SHOPS: ServerRequest = { method: 'GET', path: '/api/shops' }
/**
 * A write, so `send` repeats it after a time-out only if it is marked as `recognised`.
 */
const SIGN_OUT_OTHERS: ServerRequest = { method: 'DELETE', path: '/api/auth/sessions?exclude_current=true' }

const endOf = (reply: ServerReply) => (reply.answered ? reply.status : reply.reason)

let phone: ReturnType<typeof testApp>
let server: ServerTransport
let notices: number

beforeEach(async () => {
  phone = testApp()
  await signIn(phone, MANAGER)
  server = phone.app.get(ServerTransport)
  notices = 0
  phone.app.session.onExpired(() => notices++)
})

/**
 * The entries of `sent` are compared whole and hold method and path without the query.
 */
const times = (call: string) => phone.sent.filter((one) => one === call).length
/**
 * All ten are started before the first is awaited, so they meet the same expired token or ended
 * session together.
 */
const tenAtOnce = async () => (await Promise.all(Array.from({ length: 10 }, () => server.send(SHOPS)))).map(endOf)

test('ten calls with an expired token share one refresh', async () => {
  await phone.order('tokens/expire', { phone: MANAGER })
  expect(await tenAtOnce()).toEqual(Array(10).fill(200))
  expect(times('POST /api/auth/refresh')).toBe(1)
})

test('a refresh that fails signs nobody out', async () => {
  await phone.order('tokens/expire', { phone: MANAGER })
  await phone.order('fail', { path: '/api/auth/refresh', times: 2 })
  // Together with the line above, three refreshes fail, one after the other: the ten calls share
  // the first failure, the next two calls meet one each, and the fourth round gets its token. None
  // of these calls is repeated by itself, because only a time-out is.
  await phone.order('fail', { path: '/api/auth/refresh', cut: true })
  expect(await tenAtOnce()).toEqual(Array(10).fill('offline'))
  expect(endOf(await server.send(SHOPS))).toBe('offline')
  expect(endOf(await server.send(SHOPS))).toBe('offline')
  expect(endOf(await server.send(SHOPS))).toBe(200)
  expect(notices).toBe(0)
})

test('a session that the server has ended is over for everybody, with one notice', async () => {
  await phone.order('sessions/end', { phone: MANAGER })
  // Not 401: `expire` moves the session's generation on, and `sendAsOne` then answers
  // 'sessionChanged' in place of the refusal.
  expect(await tenAtOnce()).toEqual(Array(10).fill('sessionChanged'))
  expect([notices, phone.app.session.owner, endOf(await server.send(SHOPS))]).toEqual([1, undefined, 'signedOut'])
})

test('a refresh that ends after the sign-out stores nothing, and the next person’s calls are his own', async () => {
  await phone.order('tokens/expire', { phone: MANAGER })
  await phone.order('delay', { path: '/api/auth/refresh', ms: 5000, times: 1 })
  const late = server.send(SHOPS)
  // The refresh has to be under way before the sign-out. Otherwise the call would end without ever
  // asking for a new token.
  await vi.waitFor(() => expect(times('POST /api/auth/refresh')).toBe(1))
  await phone.app.session.clearSession()
  await signIn(phone, SALESMAN)
  const token = await phone.app.session.getToken()
  await phone.clock.move(5000)
  expect([endOf(await late), await phone.app.session.getToken(), notices]).toEqual(['sessionChanged', token, 0])
  // Only the first, refused trip of the manager was made. After the refresh `sendSigned` sees that
  // the session has moved and doesn't send his request again under the salesman's token.
  expect(times('GET /api/shops')).toBe(1)
})

test('a refusal to renew the last person’s session ends none of the next one', async () => {
  await phone.order('sessions/end', { phone: MANAGER })
  await phone.order('delay', { path: '/api/auth/refresh', ms: 5000, times: 1 })
  const refresh = phone.app.get(TokenTaazgi).refresh()
  await vi.waitFor(() => expect(times('POST /api/auth/refresh')).toBe(1))
  await signIn(phone, SALESMAN)
  await phone.clock.move(5000)
  // For 'atka' `sendSigned` answers 'offline' and leaves the session alone. Any outcome but this
  // and 'taaza' would lead it to `expire`.
  expect(await refresh).toBe('atka')
})

test('an answer that comes after another person has signed in is not handed out', async () => {
  await phone.order('delay', { path: '/api/shops', ms: 5000, times: 1 })
  const late = server.send(SHOPS)
  await vi.waitFor(() => expect(times('GET /api/shops')).toBe(1))
  await signIn(phone, SALESMAN)
  await phone.clock.move(5000)
  // The server did answer, so the call may have had its effect there, although its content is
  // withheld.
  expect(await late).toMatchObject({ reason: 'sessionChanged', mayHaveArrived: true })
  const { generation } = phone.app.session
  // With a generation that is already over, the call ends before its first trip.
  expect(endOf(await server.send({ ...SHOPS, generation: generation - 1 }))).toBe('sessionChanged')
})

test('two windows with one refresh token don’t sign each other out', async () => {
  const other = phone.open()
  await phone.order('tokens/expire', { phone: MANAGER })
  const replies = await Promise.all([server, other.get(ServerTransport)].map((one) => one.send(SHOPS)))
  expect(replies.map(endOf)).toEqual([200, 200])
  expect(times('POST /api/auth/refresh')).toBe(1)
})

// Each row has its name, the request, how many requests should leave, and how the call ends.
test.each([
  ['a read is asked again after 1, 2 and 4 seconds', SHOPS, 4, 200],
  ['so is a write whose repeat the server knows', { ...SIGN_OUT_OTHERS, recognised: true }, 4, 200],
  ['another write is sent once', SIGN_OUT_OTHERS, 1, 'timeout'],
  ['and so is a read of somebody who asks again himself', { ...SHOPS, once: true }, 1, 'timeout'],
] satisfies [string, ServerRequest, number, unknown][])(
  'after a time-out %s',
  async (_case, request, tries, result) => {
    const path = request.path.replace(/\?.*/, '')
    // 25 seconds is longer than the 20 that the server has to begin its answer, so the first three
    // tries time out and a fourth is answered at once.
    await phone.order('delay', { path, ms: 25_000, times: 3 })
    const reply = server.send(request)
    // Three time-outs of 20 seconds and the pauses of 1, 2 and 4 seconds between the tries: 67
    // seconds until the fourth try.
    await phone.clock.move(3 * 20_000 + 7000)
    expect([endOf(await reply), times(`${request.method} ${path}`)]).toEqual([result, tries])
  },
)

test.each(['finds the token expired and can’t renew it', 'never leaves the phone'])(
  'a write that may have arrived stays one when its repeat %s',
  async (what) => {
    const connectivity = testConnectivity()
    // `server` still belongs to the app of `beforeEach`, so this test has to take the transport
    // from the new app.
    phone = testApp({ connectivity })
    await signIn(phone, MANAGER)
    await phone.order('delay', { path: '/api/auth/sessions', ms: 60_000, times: 1 })
    const reply = phone.app.get(ServerTransport).send({ ...SIGN_OUT_OTHERS, recognised: true })
    // The first try has timed out at 20 seconds and its repeat is due at 21. What changes now, in
    // the middle of the pause, meets the repeat alone. `reachable` was asked before the pause, so
    // the repeat is still tried.
    await phone.clock.move(20_500)
    if (what.startsWith('never')) {
      connectivity.become('none')
      Object.assign(phone.app.platform, { fetch: () => Promise.reject(new TypeError('Failed to fetch')) })
    } else {
      await phone.order('tokens/expire', { phone: MANAGER })
      await phone.order('fail', { path: '/api/auth/refresh' })
    }
    await phone.clock.move(500)
    // The repeat by itself ends as 'offline' with `mayHaveArrived` false. `sendAsOne` hands out
    // the earlier time-out instead, because the first try may have changed something on the
    // server.
    expect(await reply).toMatchObject({ reason: 'timeout', mayHaveArrived: true })
  },
)

test('on a Wi-Fi without internet nobody waits for repeats', async () => {
  const connectivity = { ...testConnectivity(), reachable: async () => false }
  const { app, clock, sent, order } = testApp({ connectivity })
  await order('delay', { path: '/api/app', ms: 60_000, times: 4 })
  const reply = app.get(ServerTransport).send({ method: 'GET', path: '/api/app/version-check' })
  // Enough for the first time-out only. If a repeat were planned, `reply` would stay open, as
  // nothing moves the clock further.
  await clock.move(20_000)
  expect([endOf(await reply), sent.length]).toEqual(['timeout', 1])
})

test('limits: an answer too large, one that stops half way, a caller who gives up', async () => {
  expect(endOf(await server.send({ ...SHOPS, maxBytes: 100 }))).toBe('tooLarge')
  const stop = new AbortController()
  await phone.order('delay', { path: '/api/shops', ms: 5000, times: 1 })
  const given = server.send({ ...SHOPS, signal: stop.signal })
  // Two, because the answer that was too large came from a request to the same path.
  await vi.waitFor(() => expect(times('GET /api/shops')).toBe(2))
  stop.abort()
  expect(endOf(await given)).toBe('stopped')

  // The head of the answer comes at once, then 9 bytes, then neither more nor an end, so it is the
  // limit for going on with the answer that runs out. `once` below keeps the time-out from being
  // repeated.
  const half = testApp({
    fetch: async () => new Response(new ReadableStream({ start: (c) => c.enqueue(new Uint8Array(9)) })),
  })
  const reply = half.app.get(ServerTransport).send({ ...SHOPS, token: 'none', once: true })
  await half.clock.move(20_000)
  expect(endOf(await reply)).toBe('timeout')
})

test('an answer that comes slowly may take its time while it moves', async () => {
  const slow = testApp({
    fetch: async () => {
      const parts = new TransformStream<Uint8Array, Uint8Array>()
      const writer = parts.writable.getWriter()
      // No gap is longer than 15 seconds, which is within the 20 allowed, while the whole answer
      // takes 50. A limit on the total would fail here.
      for (const at of [15, 30, 45]) slow.clock.after(at * 1000, () => void writer.write(new Uint8Array(9)))
      slow.clock.after(50_000, () => void writer.close())
      return new Response(parts.readable)
    },
  })
  const reply = slow.app.get(ServerTransport).send({ ...SHOPS, token: 'none' })
  await slow.clock.move(60_000)
  expect(endOf(await reply)).toBe(200)
})

test('credentials go to our own server, and only to the place that the address names', async () => {
  const headers: (string | null)[] = []
  const fetch = async (request: Request) => {
    // Adds two entries for each request that leaves, the sign-in and the tenant, with null for
    // what is absent.
    headers.push(request.headers.get('Authorization') && 'signed', request.headers.get('X-Tenant-ID'))
    return new Response('{}')
  }
  const { app } = testApp({ fetch })
  await app.session.saveSession({ token: 't', userId: 'u', tenantId: 'shop', userName: '', email: '', role: 'owner' })
  const answers: unknown[] = []
  for (const path of [
    '/api/x',
    'http://localhost/api/x',
    'https://photos.example/x',
    'http://photos.example/x',
    '//photos.example/x',
    '/api/../x',
    '/api/%2e%2e/x',
    '/api//x',
    '/api\\x',
    'javascript:1',
  ]) {
    answers.push(endOf(await app.get(ServerTransport).send({ method: 'GET', path })))
  }
  expect(answers).toEqual([200, 200, 200, ...Array(7).fill('stopped')])
  // Six entries are three requests: two to our own server with credentials, and one to the other
  // https server without. The seven stopped addresses never came as far as `fetch`.
  expect(headers).toEqual(['signed', 'shop', 'signed', 'shop', null, null])
})

test('without a sign-in only open calls leave the phone, and codes by the server’s SMS never do', async () => {
  await phone.app.session.clearSession()
  const ask = async (path: string) => endOf(await server.send({ method: 'GET', path }))
  // The last path shows that capitals, a closing slash and a query don't hide an SMS path from the
  // check.
  expect([await ask('/api/shops'), await ask('/api/app/version-check'), await ask('/api/auth/Send-OTP/?x=1')]).toEqual([
    'signedOut',
    200,
    'stopped',
  ])
  // a wrong code is an answer for the login, not the end of a session
  expect(endOf(await server.send({ method: 'POST', path: '/api/auth/verify-firebase-token', json: {} }))).toBe(401)
  // A 401 is handed on as it is when no token went with the call or its path is open, so neither a
  // refresh nor an expiry follows.
  expect([notices, times('POST /api/auth/refresh')]).toEqual([0, 0])
})

test('who watches sees each trip begin and end, and can’t break it', async () => {
  const seen: unknown[] = []
  server.observe(({ method, url }) => {
    seen.push(`${method} ${url}`)
    return (reply) => seen.push(endOf(reply))
  })
  // Throws when the call begins, so it leaves no function for its end and fails just once.
  server.observe(() => {
    throw new Error('broken')
  })
  server.onVersionHeaders((...versions) => seen.push(versions))
  phone.world.apiHeaders.set('X-Min-App-Version', '2.0.0, 1.0.0')
  vi.spyOn(console, 'error').mockReturnValueOnce()
  expect(endOf(await server.send(SHOPS))).toBe(200)
  // The observer hears the reply before the version listeners are told. Of the two minimum
  // versions in the header the first counts, and the latest is undefined because the server named
  // none.
  expect(seen).toEqual(['GET http://localhost/api/shops', 200, ['2.0.0', undefined]])
})

test('only what can’t have left the phone counts as not sent', async () => {
  const connectivity: Connectivity = testConnectivity()
  const { app } = testApp({ connectivity, fetch: () => Promise.reject(new TypeError('Failed to fetch')) })
  const ask = () => app.get(ServerTransport).send({ method: 'POST', path: '/api/x', token: 'none' })
  expect(await ask()).toMatchObject({ reason: 'offline', mayHaveArrived: true })
  // The same rejection as before, and only the kind of connection differs: that alone decides
  // whether the write may have arrived.
  Object.assign(connectivity, { kind: 'none' })
  expect(await ask()).toMatchObject({ reason: 'offline', mayHaveArrived: false })
})

test('a phone without a connection asks nothing again, and says so when it has one', async () => {
  const connectivity = testConnectivity()
  const { app, clock, sent, order } = testApp({ connectivity })
  const helper = app.get(ConnectivityHelper)
  const heard: string[] = []
  const hear = (status: string) => void heard.push(status)
  helper.addListener(hear)
  // Adding the same listener twice must not make it hear twice: each status is expected once
  // below.
  helper.addListener(hear)
  await order('delay', { path: '/api/app', ms: 60_000 })
  const reply = app.get(ServerTransport).send({ method: 'GET', path: '/api/app/version-check' })
  // The request must be out before the connection goes, so that it ends as a time-out and the
  // question of a repeat comes up at all.
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  connectivity.become('none')
  await clock.move(60_000)
  expect([endOf(await reply), sent.length]).toEqual(['timeout', 1])
  connectivity.become('other')
  // The platform's 'other' reaches the listeners as 'wifi'.
  await vi.waitFor(() => expect(heard).toEqual(['none', 'wifi']))
})
