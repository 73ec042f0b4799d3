/*
 * Starts the app repeatedly on one fake phone and checks what the clean-up wipes when the server's
 * host name has changed or is unknown. The drafts box stands for unsent work: it must survive each
 * start that has no reason to wipe. The later tests make stores fail or hang, and follow the list
 * of what is still to be wiped from one start to the next.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testPreferences } from '#platform/preferences/testPreferences.ts'
import { testSecrets } from '#platform/secrets/testSecrets.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { PuraniAppSafai } from './PuraniAppSafai.ts'

/** A phone that holds unsent drafts; each call to `start` starts the app, with whichever server. */
async function phone(preferences: Record<string, string> = {}, secrets: Record<string, string> = {}) {
  const platform = testPlatform({
    clock: testClock(),
    preferences: testPreferences(preferences),
    secrets: testSecrets(secrets),
  })
  const drafts = platform.boxes.open('daily_sales_drafts')
  await drafts.put('draft', 'unsent')
  const start = (server = 'a.example') =>
    new App({ ...platform, defaultServerUrl: `https://${server}` }).get(PuraniAppSafai)
  return { ...platform, start, drafts: () => drafts.keys() }
}

const kept = { language: 'hi', 'language:u1': 'en', theme: 'light' }

test('a new phone and the same server lose nothing; another server’s data goes once', async () => {
  const device = await phone(kept)
  // Only preferences that may stay and no secrets: the phone counts as empty and is just stamped
  // with 'a.example'. What is written afterwards belongs to that server.
  expect(await device.start().cleanUp()).toBe(false)
  device.preferences.setString('user_id', 'u1')
  await device.secrets.write('auth_token', 'old')
  expect([await device.start().cleanUp(), await device.drafts()]).toEqual([false, ['draft']])

  const share = vi.fn(async () => {})
  expect(await device.start('b.example').cleanUp({ share })).toBe(true)
  expect([await device.drafts(), await device.secrets.readAll(), share.mock.calls.length]).toEqual([[], {}, 1])
  expect(device.preferences.keys().toSorted()).toEqual(['bv_server_stamp', 'language', 'language:u1', 'theme'])
  expect(await device.start('b.example').cleanUp()).toBe(false)
})

test('unsent work survives a browser that loses its preferences alone', async () => {
  const device = await phone()
  await device.start().cleanUp()
  device.preferences.remove('bv_server_stamp')
  // With a secret the phone no longer counts as empty, so the drafts are saved only by the second
  // stamp, in the 'server_stamp' box. Once both stamps are gone, everything is wiped.
  await device.secrets.write('device_id', 'dev_1')
  expect([await device.start().cleanUp(), await device.drafts()]).toEqual([false, ['draft']])
  await device.boxes.open('server_stamp').clear()
  device.preferences.remove('bv_server_stamp')
  expect([await device.start().cleanUp(), await device.drafts()]).toEqual([true, []])
})

test('what can’t be wiped stays listed: a store that must be clean stays closed, a sign-in is never wiped', async () => {
  const device = await phone({ user_id: 'old' })
  const remove = vi.spyOn(device.database, 'delete').mockRejectedValue(new Error('locked'))
  device.secrets.failing = true
  await device.start().cleanUp()
  device.secrets.failing = false
  // Wiped stores leave the list one by one. 'share' and 'fcm' are off it too, since without a
  // function for them there is nothing to fail.
  expect(device.preferences.getString('bv_server_stamp_baaki')).toBe(
    'a.example|secure,db:brevanto_chat.db,db:brevanto_chat_history.db,db:brevanto_logs.db',
  )
  const app = device.start()
  expect(await app.kholneSePehle('db:brevanto_chat.db', true)).toBe(false)
  // Not required to be clean, so it opens although the wipe failed, and is taken off the list.
  // Otherwise a later start would delete what is written into it from now on.
  expect(await app.kholneSePehle('db:brevanto_chat_history.db')).toBe(true)
  expect(await app.kholneSePehle('hive:smart_sale_drafts', true)).toBe(true)

  const { session } = new App({ ...device, defaultServerUrl: 'https://a.example' })
  // Signing in takes 'secure' and 'prefs' off the list; the next clean-up would otherwise delete
  // the new token.
  await session.saveSession({ token: 't', userId: 'u', userName: '', email: '', role: 'owner' })
  remove.mockRestore()
  await device.start().cleanUp()
  expect([await session.rereadToken(), device.preferences.getString('bv_server_stamp')]).toEqual(['t', 'a.example'])
})

test('a store that hangs holds the start up for 20 seconds at most', async () => {
  const device = await phone({ user_id: 'old' })
  vi.spyOn(device.database, 'delete').mockReturnValue(new Promise(() => {}))
  const done = vi.fn()
  void device
    .start()
    .cleanUp({ share: () => new Promise(() => {}) })
    .then(done)
  await device.clock.move(19_999)
  expect(done).not.toHaveBeenCalled()
  await device.clock.move(1)
  expect(done).toHaveBeenCalledWith(false)
  // Each database is given 8 seconds: the third begins at 16 and gives up at 24, after the start
  // has stopped waiting at 20. The loop then ends, leaving 'share' and 'fcm' listed.
  await device.clock.move(10_000)
  expect(device.preferences.getString('bv_server_stamp_baaki')).toContain('share,fcm')
})
