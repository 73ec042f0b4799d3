/*
 * Runs the session service on a fake phone: sign-ins, sign-outs and renewed tokens, seen from
 * several windows and after restarts. The stores belong to the phone, so one App finds what
 * another has written, while a shared channel tells open windows of changes. Breakdowns are made
 * by failing secrets, by single entries deleted or overwritten, and by preferences set back to an
 * earlier state. What counts afterwards is what the session answers and, in many tests, what is
 * left in the secrets.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { testSecrets } from '#platform/secrets/testSecrets.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { testPhoneWindows } from '#platform/windows/testWindows.ts'
import { App } from '../App.ts'
import type { NewSession } from './AuthService.ts'

const asha: NewSession = {
  token: 'asha-1',
  refreshToken: 'asha-r1',
  userId: 'u1',
  tenantId: 't1',
  userName: 'Asha Rao',
  email: '',
  role: 'manager',
  phone: '9000000003',
}
/**
 * He has no tenant, refresh token or phone, so any of these showing up after his sign-in was
 * inherited. His owner therefore reads '/u2'.
 */
const ravi: NewSession = { token: 'ravi-1', userId: 'u2', userName: 'Ravi', email: '', role: 'salesman' }

/** One phone: every call opens the app once more, in a further window or after a restart. */
function phone() {
  const kept = testPlatform({ preferences: testPreferences(), secrets: testSecrets(), clock: testClock() })
  const windows = testPhoneWindows()
  return { ...kept, open: () => new App({ ...kept, windows: windows() }).session }
}

test('a session is there after a restart, and gone after a sign-out', async () => {
  const { open } = phone()
  await open().saveSession(asha)
  const again = open()
  expect([again.owner, again.getUserEmail(), await again.getToken()]).toEqual(['t1/u1', '', 'asha-1'])
  await again.clearSession()
  expect([open().owner, await open().getToken(), await open().getRefreshToken()]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
})

test('the same user keeps what a new sign-in leaves out; another user inherits nothing', async () => {
  const session = phone().open()
  await session.saveSession(asha)
  // Same userId, so the tenant falls back to the one in memory. The refresh token isn't written at
  // all, and the stored one survives because forget() runs only when the user differs.
  await session.saveSession({ ...asha, token: 'asha-2', refreshToken: undefined, tenantId: undefined })
  expect([session.getTenantId(), await session.getRefreshToken()]).toEqual(['t1', 'asha-r1'])
  await session.saveSession(ravi)
  expect([session.owner, await session.getToken(), await session.getRefreshToken()]).toEqual([
    '/u2',
    'ravi-1',
    undefined,
  ])
})

test('what loads while a sign-in is still being stored gets the new token', async () => {
  const session = phone().open()
  await session.saveSession(asha)
  const loads: Promise<unknown>[] = []
  // Listeners are called after the storing step has been queued on the lock, so a token read from
  // here has to wait its turn behind it.
  session.onChange(() => void loads.push(session.getToken().then((token) => [session.getUserId(), token])))
  await session.saveSession(ravi)
  expect(await Promise.all(loads)).toEqual([['u2', 'ravi-1']])
})

test('half a sign-out counts', async () => {
  const device = phone()
  const session = device.open()
  await session.saveSession(asha)
  // The deletes fail, so forget() answers false and the signed-out mark stays in the preferences.
  // The next start finds a complete sign-in in the secrets, and only that mark keeps restore()
  // from bringing it back.
  device.secrets.failing = true
  await session.clearSession()
  device.secrets.failing = false
  const next = device.open()
  expect([next.owner, await next.getToken(), await device.secrets.readAll()]).toEqual([undefined, undefined, {}])

  await next.saveSession(asha)
  await device.secrets.delete('auth_token')
  const afterDeath = device.open()
  // The token is asked for first on purpose: the constructor still takes the user from the
  // preferences, and only settle() discovers that the token is missing and empties the session.
  expect([await afterDeath.getToken(), afterDeath.owner]).toEqual([undefined, undefined])
  expect(await device.secrets.readAll()).toEqual({})
})

test('a sign-in that can’t be stored leaves nobody signed in', async () => {
  const device = phone()
  const session = device.open()
  await session.saveSession(asha)
  device.secrets.failing = true
  // The old secrets can't be deleted, so the storing step throws before anything of the new user
  // is written. He is already current in memory by then, which is why saveSession has to sign out
  // again.
  await expect(session.saveSession(ravi)).rejects.toThrow()
  device.secrets.failing = false
  expect([session.owner, device.open().owner]).toEqual([undefined, undefined])
})

test('tokens of a refresh are stored only for the session that asked for them', async () => {
  const device = phone()
  const [here, there] = [device.open(), device.open()]
  await here.saveSession(asha)
  const { generation } = here
  expect(await here.saveTokens('asha-r2', 'asha-2')).toBe(true)
  expect(await there.getToken()).toBe('asha-2')
  await there.clearSession()
  // The generation from before the sign-out is passed explicitly. Left out, it would default to
  // the current one, and the late answer would look as if it belonged to the session of now.
  expect(await here.saveTokens('asha-r3', 'asha-3', generation)).toBe(false)
  expect(await device.secrets.readAll()).toEqual({})
})

test('renewed tokens that a full phone can’t store work in all its windows, and are stored once there is room', async () => {
  const device = phone()
  const [here, there] = [device.open(), device.open()]
  await here.saveSession(asha)
  let told = 0
  here.onNotStored(() => told++)
  const { write } = device.secrets
  // Only writing fails, so what was stored before can still be read.
  device.secrets.write = async () => Promise.reject(new Error('No room'))
  vi.spyOn(console, 'error').mockReturnValue()
  // The second renewal brings no refresh token, so 'asha-r2' from the first has to stay with
  // 'asha-3'. Both count although neither could be stored.
  expect([await here.saveTokens('asha-r2', 'asha-2'), await here.saveTokens(undefined, 'asha-3')]).toEqual([true, true])
  for (const session of [here, there, device.open()]) {
    // No write has succeeded since 'asha-1', so these answers can't come from the secrets, not
    // even in the window that was opened last.
    expect([await session.rereadToken(), await session.getRefreshToken()]).toEqual(['asha-3', 'asha-r2'])
  }
  await device.clock.move(60_000)
  device.secrets.write = write
  await vi.waitFor(async () => {
    // Each poll moves the fake clock another minute, as a further attempt needs time to pass on
    // it.
    await device.clock.move(60_000)
    expect(await device.secrets.read('auth_token')).toBe('asha-3')
  })
  expect([await device.secrets.read('refresh_token'), told]).toEqual(['asha-r2', 1])
  expect(await there.rereadToken()).toBe('asha-3')
})

test('tokens that are tried once more leave newer ones alone, which were first in turn', async () => {
  const device = phone()
  const session = device.open()
  await session.saveSession(asha)
  const { write } = device.secrets
  device.secrets.write = async () => Promise.reject(new Error('No room'))
  vi.spyOn(console, 'error').mockReturnValue()
  await session.saveTokens('asha-r2', 'asha-2')
  const room = Promise.withResolvers<void>()
  // Writing works again but is held until `room` resolves. The newer save is thus still under way
  // when the minute passes and the older tokens are due once more; written after it, they would
  // replace 'asha-3' with 'asha-2'.
  device.secrets.write = (name, value) => room.promise.then(() => write(name, value))
  const newer = session.saveTokens('asha-r3', 'asha-3')
  await device.clock.move(60_000)
  room.resolve()
  await newer
  expect([await session.rereadToken(), await session.getRefreshToken()]).toEqual(['asha-3', 'asha-r3'])
})

test('a sign-out in the middle of storing new tokens leaves none of them', async () => {
  const device = phone()
  const session = device.open()
  await session.saveSession(asha)
  const { write } = device.secrets
  device.secrets.write = async (name, value) => {
    await write(name, value)
    // The access token is already on the phone when the sign-out begins, so it isn't enough to
    // refuse the save: what was written has to go too.
    if (value === 'asha-2') void session.clearSession()
  }
  expect(await session.saveTokens('asha-r2', 'asha-2')).toBe(false)
  expect([await session.getToken(), await device.open().getToken()]).toEqual([undefined, undefined])
})

test.each(['this', 'another'])(
  'a sign-out in %s window has the last word over a sign-in that is being stored',
  async (which) => {
    const device = phone()
    const [here, there] = [device.open(), device.open()]
    const { write } = device.secrets
    device.secrets.write = async (name, value) => {
      await write(name, value)
      // Not awaited: clearSession waits for the lock that this very write is holding, and both
      // would hang. The values in memory change at once, though, so mustBe() throws as soon as the
      // storing step reaches it.
      if (name === 'auth_token') void (which === 'this' ? here : there).clearSession()
    }
    await expect(here.saveSession(asha)).rejects.toThrow()
    expect([here.owner, there.owner, await device.open().getToken()]).toEqual([undefined, undefined, undefined])
  },
)

test('windows follow each other, and none takes another person’s token for its own', async () => {
  const device = phone()
  const [here, there] = [device.open(), device.open()]
  await here.saveSession(asha)
  expect([there.owner, there.generation]).toEqual(['t1/u1', 1])
  // Same stores but a message channel of its own, so it never hears of the next sign-in.
  const deaf = new App({ ...device, windows: testPhoneWindows()() }).session
  await deaf.getToken()
  await here.saveSession(ravi)
  expect([there.owner, await there.getToken()]).toEqual(['/u2', 'ravi-1'])
  // its message hasn't come: who asks for a token learns that this is another session
  await deaf.rereadToken()
  // The reread found a foreign stamp, took over the preferences and answered undefined, moving the
  // generation from 0 to 1. Only the next question gets the new user's token.
  expect([deaf.owner, deaf.generation, await deaf.getToken()]).toEqual(['/u2', 1, 'ravi-1'])
})

test('a browser that dies while it stores a sign-in leaves nobody half signed in', async () => {
  const device = phone()
  await device.open().saveSession(asha)
  // A sign-in writes its stamp first, so this leaves a new stamp beside the old token. It no
  // longer matches the stamp in the preferences, and settle() drops both.
  await device.secrets.write('session_stamp', 'of the sign-in that was cut off')
  const next = device.open()
  expect([await next.getToken(), next.owner, await device.secrets.readAll()]).toEqual([undefined, undefined, {}])
})

test('who signed in stays signed in when the browser dies before it has written its preferences', async () => {
  const another = { user_id: 'u2', tenant_id: 't2', session_stamp: 'ravi', share_in_last_user: 'u2' }
  for (const onDisk of [undefined, another]) {
    const device = phone()
    const first = device.open()
    // Without a tenant the owner must become '/u1'. Were the preferences not emptied before the
    // restore, 't2' of the other user could remain in it.
    await first.saveSession({ ...asha, tenantId: undefined })
    await first.saveSessionId('s1')
    // the disk as it was before the sign-in
    const restarted = { ...device, preferences: testPreferences(onDisk) }
    const windows = testPhoneWindows()
    const open = () => new App({ ...restarted, windows: windows() }).session
    // All three are built before any has settled. The first in turn restores from the secrets; the
    // others then see another stamp in the preferences and adopt it.
    for (const session of [open(), open(), open()]) {
      // Where the disk names 'u2', the first question doesn't wait for settle(), and its read is
      // dropped because the generation has moved meanwhile. The second one gets the token.
      expect(await session.getToken().then((token) => token ?? session.getToken())).toBe('asha-1')
      expect([session.owner, session.getUserName(), session.getSessionId()]).toEqual(['/u1', 'Asha Rao', 's1'])
    }
    await open().clearSession()
    expect([await open().getToken(), await device.secrets.readAll()]).toEqual([undefined, {}])
  }
})

// In the first case the secrets are whole and the mark alone forbids the restore. In the others
// the preferences are empty, and a missing token or stamp makes the kept values incomplete.
test.each([
  ['a sign-out that could delete nothing', { signed_out: 'true' }, undefined],
  ['a sign-out that was cut off', {}, 'auth_token'],
  ['a sign-in that was cut off', {}, 'session_stamp'],
])('%s brings nobody back', async (_, onDisk, deleted) => {
  const device = phone()
  await device.open().saveSession(asha)
  if (deleted) await device.secrets.delete(deleted)
  const next = new App({ ...device, preferences: testPreferences(onDisk) }).session
  expect([await next.getToken(), next.owner]).toEqual([undefined, undefined])
})

test('what waits for the last person is dropped only when another one signs in', async () => {
  const { open } = phone()
  const session = open()
  const dropped: (string | undefined)[] = []
  session.onOtherUser(() => dropped.push(session.getUserId()))
  for (const next of [asha, asha, ravi]) {
    await session.saveSession(next)
    await session.clearSession()
  }
  // The first sign-in has nobody before it and the second is the same person, so only the third
  // drops anything. The listener already sees 'u2', as the new session is current by then.
  expect(dropped).toEqual(['u2'])
})

test('a listener that fails stops neither the others nor the sign-out', async () => {
  const { open } = phone()
  const session = open()
  await session.saveSession(asha)
  let heard = 0
  // Added first, so that it throws before the counting listener has had its turn.
  session.onChange(() => {
    throw new Error('broken')
  })
  session.onChange(() => heard++)
  vi.spyOn(console, 'error').mockReturnValueOnce()
  await session.clearSession()
  expect([heard, open().owner]).toEqual([1, undefined])
})
