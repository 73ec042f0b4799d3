/*
 * Checks signing in from outside, through requests to a whole world with a clock that the tests
 * move. Each test builds its own world, so sessions, codes and new firms do not leak into the
 * next. Several numbers belong to people with fixed traits, such as a second factor or a full set
 * of devices. The /standin routes supply codes and force events such as an expired token or a
 * blocked number.
 */
import { expect, test } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { People } from '../people/People.ts'
import { Sessions } from '../people/Sessions.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'

const DAY = 86_400_000

function start() {
  const clock = testClock()
  const world = new World({ clock })
  return { clock, world, phone: testPhone(world) }
}

test('a code serves once, for ten minutes, and not after five wrong ones', async () => {
  const { clock, phone } = start()
  const send = async () => {
    // Sending needs the number with +91, while the code is asked for by the ten digits alone; both
    // mean the same number.
    const { verification_id } = (await phone.call('POST /standin/phone/send', { phone: '+919000000001' })).json
    return { verification_id, code: (await phone.call('GET /standin/code?phone=9000000001')).json.code }
  }
  const check = async (sent: object) => (await phone.call('POST /standin/phone/check', sent)).json
  const first = await send()
  expect(first.code).toMatch(/^\d{6}$/)
  expect(await check(first)).toHaveProperty('id_token')
  // A used code answers like one that is too old.
  expect(await check(first)).toEqual({ code: 'code-expired' })
  const old = await send()
  // Exactly ten minutes: at the end itself the code no longer serves.
  await clock.move(600_000)
  expect(await check(old)).toEqual({ code: 'code-expired' })
  const guessed = await send()
  for (let wrong = 0; wrong < 5; wrong++) {
    expect(await check({ ...guessed, code: 'x' })).toEqual({ code: 'invalid-verification-code' })
  }
  // Carries the right code, which no longer helps after five misses.
  expect(await check(guessed)).toEqual({ code: 'too-many-requests' })
  expect((await phone.call('POST /standin/phone/send', { phone: '900' })).json).toEqual({
    code: 'invalid-phone-number',
  })
})

test('everybody sees his own shops, and nothing without a valid token', async () => {
  const { clock, world, phone } = start()
  expect((await phone.call('GET /api/shops')).status).toBe(401)
  const shops = async (number: string) => {
    await phone.signIn(number)
    return (await phone.call('GET /api/shops')).json.data.map((shop: { name: string }) => shop.name)
  }
  expect(await shops('9000000003')).toHaveLength(7)
  expect(await shops('9000000005')).toEqual(['Balaji Wines Main Road', 'Balaji Wines Station Road'])
  expect(await shops('9000000010')).toEqual(['Lakshmi Wines New Road'])
  // The token is valid but the tenant is not his, so the answer is 403 and not 401.
  const headers = { Authorization: `Bearer ${phone.token}`, 'X-Tenant-ID': 'another' }
  expect((await world.fetch(new Request('http://localhost/api/shops', { headers }))).status).toBe(403)
  await clock.move(30 * DAY)
  expect((await phone.call('GET /api/shops')).status).toBe(401)
})

test('a refresh whose answer was lost can be asked again; an ended session cannot', async () => {
  const { phone } = start()
  const { refresh_token, user } = (await phone.signIn('9000000003')).json.data
  const refresh = (token: string) => phone.call('POST /api/auth/refresh', { refresh_token: token, user_id: user.id })
  await phone.call('POST /standin/tokens/expire', { phone: '9000000003' })
  expect((await phone.call('GET /api/shops')).status).toBe(401)
  // The answer is thrown away, as if it had got lost; the same token must then work once more.
  await refresh(refresh_token)
  const second = (await refresh(refresh_token)).json
  phone.token = second.token
  expect((await phone.call('GET /api/shops')).status).toBe(200)
  // Using the second refresh token shows that it arrived, and from then on the first one is
  // refused.
  const third = (await refresh(second.refresh_token)).json
  expect((await refresh(refresh_token)).status).toBe(401)
  // Ends the session itself, so even the newest refresh token fails.
  await phone.call('POST /standin/sessions/end', { phone: '9000000003' })
  expect((await refresh(third.refresh_token)).status).toBe(401)
  expect((await phone.call('GET /api/shops')).status).toBe(401)
})

test('who is signed in stays so when the server starts anew, until he signs out', async () => {
  const { clock, world, phone } = start()
  const { refresh_token } = (await phone.signIn('9000000003')).json.data
  const next = new World({ clock })
  // Hands the sessions of the old world to the new one before the first request. Both share a
  // clock, so their times still agree.
  next.get(Sessions).takeBack(world.get(Sessions).kept())
  const after = testPhone(next)
  after.token = phone.token
  expect((await after.call('GET /api/shops')).status).toBe(200)
  const { id } = next.get(People).known('9000000003')
  // The refresh token from the old world must serve here too, not just the access token.
  expect(await after.call('POST /api/auth/refresh', { refresh_token, user_id: id })).toHaveProperty('status', 200)
  await after.call('POST /standin/sessions/end', { phone: '9000000003' })
  expect((await after.call('GET /api/shops')).status).toBe(401)
})

test('a phone too many is told so, the same phone again is not', async () => {
  const { world, phone } = start()
  // This person starts with two sessions on other devices and a limit of two.
  const refused = await phone.signIn('9000000008')
  expect([refused.status, refused.json.error, refused.json.max_devices]).toEqual([409, 'device_limit_reached', 2])
  expect(refused.json.active_sessions).toHaveLength(2)
  await phone.call('POST /standin/sessions/end', { phone: '9000000008' })
  // Three sign-ins from one device would break the limit of two if each counted.
  for (let again = 0; again < 3; again++) expect((await phone.signIn('9000000008')).status).toBe(200)
  // Another device takes the second place; the three sign-ins before it count as one.
  await testPhone(world, 'dev_2').signIn('9000000008')
  const own = (await phone.call('GET /api/auth/sessions')).json.data
  expect([own.active_count, own.sessions[0].is_current]).toEqual([2, true])
  await phone.call('DELETE /api/auth/sessions?exclude_current=true')
  expect((await phone.call('GET /api/auth/sessions')).json.data.active_count).toBe(1)
})

test('a second factor comes before the login', async () => {
  const { phone } = start()
  const { pending_token, requires_2fa, token } = (await phone.signIn('9000000009')).json.data
  // No token in this answer means that the phone is not signed in yet.
  expect([requires_2fa, token]).toEqual([true, undefined])
  // The last code sent to this number is now the one for the second factor, sent when the first
  // step was accepted.
  const { code } = (await phone.call('GET /standin/code?phone=9000000009')).json
  const answer = await phone.call('POST /api/auth/verify-2fa', { pending_token, code })
  expect(answer.json.data.user.phone).toBe('9000000009')
})

test('an unknown number opens a firm that is really there', async () => {
  const { clock, phone } = start()
  const open = async () => (await phone.signIn('9812345678')).json.data.registration_token
  const register = (registration_token: string, ...names: string[]) =>
    phone.call('POST /api/auth/register-with-firebase', {
      registration_token,
      business_name: 'Asha Wines',
      owner_name: 'Asha Patil',
      shops: names.map((name) => ({ name })),
    })
  const old = await open()
  // Exactly the life of a token, which is already too long.
  await clock.move(900_000)
  expect((await register(old, 'One')).status).toBe(410)
  // One token for all that follows: refused names, missing fields and a blocked number must not
  // use it up.
  const token = await open()
  // A position is expected where one shop is at fault, but not for too many shops. The third case
  // repeats two code points 31 times, which makes 62 and passes the limit of 60. In the last, "one
  // " clashes with "One" despite its case and its space.
  const cases: [string[], string, number?][] = [
    [Array.from({ length: 21 }, (_, index) => `Shop ${index}`), 'shops_too_many'],
    [['One', ' '], 'shop_name_required', 1],
    [['दु'.repeat(31)], 'shop_name_too_long', 0],
    [['One', 'Two', 'one '], 'shop_name_duplicate', 2],
  ]
  for (const [names, code, shop_index] of cases) {
    const { status, json } = await register(token, ...names)
    expect([status, json.code, json.shop_index]).toEqual([422, code, shop_index])
  }
  const missing = await phone.call('POST /api/auth/register-with-firebase', { registration_token: token })
  // Shops are not among the missing fields, since they may be left out.
  expect([missing.status, Object.keys(missing.json.errors)]).toEqual([400, ['business_name', 'owner_name']])
  await phone.call('POST /standin/phone/block', { phone: '9812345678' })
  expect((await register(token, 'One', 'Two')).status).toBe(401)
  await phone.call('POST /standin/phone/block', { phone: '9812345678', blocked: false })
  expect((await register(token, 'One', 'Two')).json.data.shops).toHaveLength(2)
  // 409 rather than 410, because the account is found before the used token is looked at.
  expect((await register(token, 'One', 'Two')).status).toBe(409)
  await phone.signIn('9812345678')
  expect((await phone.call('GET /api/shops')).json.data).toHaveLength(2)
})
