/*
 * Checks what callers get back from server calls: the fields made from a status and body, which
 * reads share one request, and how calls without an answer are named. The table of bodies runs
 * through `answering`, whose app gets one fixed response from `fetch`. The tests of shared reads
 * instead count the calls in `sent`, hold some back with a `delay` order and let them go by moving
 * the clock.
 */
import { expect, test, vi } from 'vitest'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { objectOf } from '../json/JsonFields.ts'
import { signIn, testApp } from '../testApp.ts'
import { ApiClient } from './ApiClient.ts'
import { apiPath } from './apiPath.ts'
import { ServerTransport } from './ServerTransport.ts'
import { serviceCall } from './serviceCall.ts'

/** The answer of a server that says just this. */
async function answering(status: number, body: unknown, read?: (json: unknown) => unknown) {
  // A 204 `Response` throws when given any body, even an empty text, hence null. Strings go out
  // unquoted, so 'hello' arrives as invalid JSON.
  const text = body === undefined ? null : typeof body === 'string' ? body : JSON.stringify(body)
  const { app } = testApp({ fetch: async () => new Response(text, { status }) })
  // Nobody is signed in here. Without a token of its own the call would end as 'signedOut'.
  return app.get(ApiClient).get('/api/x', { token: 'none', read })
}

/**
 * Shows in the result whether `read` ran and on what: `{ data: [1] }` must give `{ read: [1] }`,
 * while null data stays undefined, not `{ read: null }`.
 */
const wrapped = (json: unknown) => ({ read: json })

test.each([
  ['data', 200, { data: [1], message: 'Read' }, { success: true, data: { read: [1] } }],
  ['an object without data', 201, { id: 1 }, { success: true, data: { read: { id: 1 } } }],
  ['a list', 200, [1], { success: true, data: { read: [1] } }],
  ['data that is null', 200, { data: null }, { success: true, data: undefined }],
  ['nothing', 204, undefined, { success: true, data: undefined }],
  ['a plain text', 200, 'hello', { success: false, reason: 'unreadable', statusCode: 200 }],
  [
    'a conflict, with its data',
    409,
    { message: 'There' },
    { success: false, said: 'There', data: { read: { message: 'There' } } },
  ],
  ['a conflict with an error alone', 409, { error: 'There' }, { said: 'There' }],
  ['a conflict without a body', 409, 'x', { success: false, reason: 'conflict', data: { read: {} } }],
  [
    'wrong fields',
    422,
    { message: 'Invalid', errors: [{ field: 'phone', message: 'required' }, { field: 'x' }] },
    { said: 'Invalid\nphone: required', errors: { phone: 'required' } },
  ],
  ['a fault without words', 500, {}, { success: false, reason: 'refused', statusCode: 500 }],
  ['a fault told to developers', 500, { error: 'pq: SQL state 42' }, { said: undefined, reason: 'hidden' }],
  ['known words', 400, { error: 'invalid credentials', code: 'no' }, { reason: 'wrongLogin', code: 'no' }],
  ['known words after others', 400, { error: 'Login failed. Session expired' }, { reason: 'sessionOver' }],
  ['words that only hold known ones', 400, { error: 'OTP session expired' }, { said: 'OTP session expired' }],
  ['words beside an empty error', 422, { error: '', message: 'Too many' }, { said: 'Too many' }],
  ['words within an error', 422, { error: { code: 'x', message: 'Too many' } }, { said: 'Too many' }],
  ['the reason code of a role that may not', 403, { error: 'No', code: 'day_closed' }, { code: 'day_closed' }],
  [
    'a role that is too low',
    403,
    { message: 'No', required_role: 'owner', user_role: 'salesman' },
    {
      reason: 'denied',
      errors: { permission_denied: true, required_role: 'owner', user_role: 'salesman', raw_error: 'No' },
    },
  ],
])('reads %s', async (_case, status, body, expected) => {
  // Fields that a row leaves out aren't compared, but `said: undefined` is: it demands that the
  // server's words are held back.
  expect(await answering(status, body, wrapped)).toMatchObject(expected)
})

test('a record that can’t be read is a failure, not an exception', async () => {
  const read = () => {
    throw new Error('id is missing')
  }
  // The client logs the error it catches; this keeps that one entry out of the test output.
  vi.spyOn(console, 'error').mockReturnValueOnce()
  expect(await answering(200, {}, read)).toMatchObject({
    success: false,
    reason: 'unreadable',
    error: 'Error: id is missing',
  })
})

test('a conflict stays one, whatever it brings in place of the record', async () => {
  // The body below has no `id`, so this reader fails on it. At status 200 that would be
  // 'unreadable'; at 409 the status and code must survive, with the data left undefined.
  const read = objectOf((fields) => fields.required('text', 'id'))
  const answer = await answering(409, { code: 'taken' }, read)
  expect(answer).toMatchObject({ success: false, statusCode: 409, code: 'taken', data: undefined })
})

test('SMS codes that the server has switched off are known by any of their signs', async () => {
  const bodies = [{ code: 'backend_sms_off' }, { error: 'backend_sms_off' }, { message: 'off: backend_sms_off' }]
  // Five signs: three bodies at status 400, the bare status 501, and a code nested in the error of
  // a 401, which is found through `errors.server_body`.
  const signs = [
    ...bodies.map((body) => answering(400, body)),
    answering(501, {}),
    answering(401, { error: { code: 'backend_sms_off' } }),
  ]
  expect((await Promise.all(signs)).map((answer) => answer.isBackendSmsOff)).toEqual(Array(5).fill(true))
  expect((await answering(400, { error: 'other' })).isBackendSmsOff).toBe(false)
})

test('the same read at once goes out once, each caller with an object of his own, and never across a sign-in', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const api = phone.app.get(ApiClient)
  const read = (json: unknown) => json as { name: string }[]
  const [first, second] = await Promise.all([api.get('/api/shops', { read }), api.get('/api/shops', { read })])
  // Empties one caller's list. The other must still hold 7 shops, which works because each caller
  // parses the shared bytes anew.
  first.data!.length = 0
  expect([second.data?.length, phone.sent.filter((one) => one === 'GET /api/shops').length]).toEqual([7, 1])

  await phone.order('delay', { path: '/api/shops', ms: 1000, times: 1 })
  const late = api.get('/api/shops', { read })
  // The late read must have left before the user changes. `sent` also holds the earlier shared
  // read, so its own entry makes two.
  await vi.waitFor(() => expect(phone.sent.filter((one) => one === 'GET /api/shops')).toHaveLength(2))
  await signIn(phone, '9000000006')
  // The session's generation is part of the key for sharing, so this read goes out by itself and
  // finds the one shop of the new user.
  expect((await api.get('/api/shops', { read })).data).toHaveLength(1)
  await phone.clock.move(1000)
  // The held answer belongs to the earlier session, so its caller gets a cancelled call instead of
  // the former user's shops.
  expect(await late).toMatchObject({ success: false, errors: { dio_type: 'cancel' } })
})

test('a read after a write doesn’t join one that left before it', async () => {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const api = phone.app.get(ApiClient)
  await phone.order('delay', { path: '/api/auth/sessions', ms: 5000, times: 1 })
  const before = api.get('/api/auth/sessions')
  await vi.waitFor(() => expect(phone.sent).toContain('GET /api/auth/sessions'))
  // Once answered, a write raises the count that is part of the sharing key. `before` is still
  // held back, yet `after` has another key and must go out itself.
  await api.delete('/api/auth/sessions', { query: { exclude_current: 'true' } })
  const after = api.get('/api/auth/sessions')
  await phone.clock.move(5000)
  await Promise.all([before, after])
  expect(phone.sent.filter((call) => call === 'GET /api/auth/sessions')).toHaveLength(2)
})

test('a lost line is told by the names that screens know', async () => {
  const connectivity = testConnectivity()
  const { app } = testApp({ connectivity, fetch: () => Promise.reject(new TypeError('Failed to fetch')) })
  const api = app.get(ApiClient)
  const lost = { reason: 'offline', errors: { dio_type: 'connectionError' } }
  // The line broke after the request was handed to `fetch`, so the server may have saved the
  // write.
  expect(await api.post('/api/x', { token: 'none' })).toMatchObject({ ...lost, mayHaveArrived: true })
  connectivity.become('none')
  expect(await api.get('/api/x', { token: 'none' })).toMatchObject(lost)
  const notSent = { reason: 'notSent', mayHaveArrived: false }
  // With no network a write isn't sent at all, so it can be repeated without being saved twice. A
  // read in the same state is still 'offline'.
  expect(await api.post('/api/x', { token: 'none' })).toMatchObject(notSent)
  expect(await api.get('/api/x')).toMatchObject({ reason: 'signedOut' })
})

test('services that read the answer themselves', async () => {
  const answers: [Response | undefined, object][] = [
    [Response.json({ data: 1 }), { success: true, data: 1 }],
    [Response.json({ error: 'No such sale' }, { status: 404 }), { said: 'No such sale', statusCode: 404 }],
    [new Response('<html>', { status: 502 }), { reason: 'refused' }],
    [undefined, { reason: 'offline' }],
  ]
  // Looks up `answers[0]` at each call, so the `shift` in the loop below moves response and
  // expectation on together. An undefined entry becomes a failed connection.
  const phone = testApp({ fetch: async () => answers[0]![0] ?? Promise.reject(new TypeError('Failed to fetch')) })
  const server = phone.app.get(ServerTransport)
  const call = () => serviceCall(server, { method: 'GET', path: '/api/x' }, { read: (json) => json })
  expect((await call()).reason).toBe('signedOut')
  const someone = { token: 't', userId: 'u', userName: '', email: '', role: 'owner' }
  await phone.app.session.saveSession(someone)
  // A session without `tenantId` isn't enough for these services.
  expect((await call()).reason).toBe('noTenant')
  await phone.app.session.saveSession({ ...someone, tenantId: 'shop' })
  for (; answers.length; answers.shift()) expect(await call()).toMatchObject(answers[0]![1])
})

test('an id never changes the place that an address names', () => {
  expect(apiPath`/api/shops/${'a/../b?c'}/days/${3}`).toBe('/api/shops/a%2F..%2Fb%3Fc/days/3')
  // Encoding leaves '..' as it is, and a URL would resolve it to the parent path; an empty id
  // would leave its segment blank. Both must throw.
  for (const id of ['..', '']) expect(() => apiPath`/api/shops/${id}`).toThrow()
})
