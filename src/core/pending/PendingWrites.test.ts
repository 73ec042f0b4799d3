/*
 * Checks that a scope holds at most one unsettled attempt, whichever window asks. Each `open()`
 * builds a new app and `PendingWrites` over the same test platform, so two of them play two
 * windows, and a later one plays the app after a restart. They share nothing but the platform's
 * store and locks.
 */
import { expect, test } from 'vitest'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { PENDING_WRITES_BOX } from '../session/PuraniAppSafai.ts'
import { PendingWrites } from './PendingWrites.ts'

interface Payment {
  id: string
  paise: number
}
/**
 * One test fills the box under this key by hand, so it has to be the function that the rules get.
 */
const keyOf = (vendor: string) => `v2.supplier_payment_attempt.v1|t|u|${vendor}`
const VENDOR = 'vendor'

function payments(where: 'boxes' | 'secrets' = 'boxes') {
  const platform = testPlatform()
  const open = () =>
    new PendingWrites<string, Payment>(new App(platform), {
      keyOf,
      // Text without `paise` counts as unreadable; the test of the blocked payment relies on it.
      read: (json) => ({ id: json.required('text', 'id'), paise: json.required('integer', 'paise') }),
      where,
    })
  return { platform, open }
}

test.each(['boxes', 'secrets'] as const)(
  'one attempt at a time, in all windows, until it is proved: %s',
  async (where) => {
    const { open } = payments(where)
    const [window, other] = [open(), open()]
    // Whether the second finds the lock held or the first attempt already written, it gets the
    // same answer.
    const begun = await Promise.all([
      window.begin(VENDOR, { id: 'a', paise: 250 }),
      other.begin(VENDOR, { id: 'b', paise: 250 }),
    ])
    expect(begun).toEqual(['started', 'occupied'])
    expect(await open().read(VENDOR)).toEqual({ found: { id: 'a', paise: 250 } })
    expect(await other.clear(VENDOR, 'b')).toBe(false)
    expect(await other.save(VENDOR, { id: 'b', paise: 1 })).toBe(false)
    expect(await window.clear(VENDOR, 'a')).toBe(true)
    expect(await other.read(VENDOR)).toBe('none')
  },
)

test('what can’t be read blocks a new payment and is never deleted', async () => {
  const { platform, open } = payments()
  const box = platform.boxes.open(PENDING_WRITES_BOX)
  await box.put(keyOf(VENDOR), '{"id":"a"}')
  const writes = open()
  expect(await writes.read(VENDOR)).toBe('blocked')
  // `begin` answers before it writes, because `replacesUnreadable` isn't set here.
  expect(await writes.begin(VENDOR, { id: 'b', paise: 1 })).toBe('occupied')
  expect(await box.get(keyOf(VENDOR))).toBe('{"id":"a"}')
})

test('the whole send holds the attempt, also against another window', async () => {
  const { open } = payments()
  const attempt = { id: 'a', paise: 250 }
  await open().begin(VENDOR, attempt)
  const sent: string[] = []
  const send = (name: string) =>
    open().exclusive(VENDOR, async (held) => {
      // The second send gets the lock only after the first has cleared the attempt. With nothing
      // left to parse, `isCurrent` answers false, and nothing goes out twice.
      if (!(await held.isCurrent(attempt))) return
      sent.push(name)
      await held.clear(attempt.id)
      // If `begin` waited for its turn, it would find the place free after `clear`, and pay as well.
      expect(await open().begin(VENDOR, { id: 'b', paise: 250 })).toBe('occupied')
    })
  await Promise.all([send('first'), send('second')])
  expect(sent).toEqual(['first'])
  expect(await open().begin(VENDOR, { id: 'b', paise: 250 })).toBe('started')
})

test('an attempt is recognised after a restart, whatever the order of its fields', async () => {
  const { open } = payments()
  const attempt = { paise: 250, id: 'a' }
  await open().begin(VENDOR, attempt)
  const writes = open()
  const waiting = (await writes.read(VENDOR)) as { found: Payment }
  const isCurrent = (one: Payment) => writes.exclusive(VENDOR, (held) => held.isCurrent(one))
  // Both sides pass through `read`, which puts `id` before `paise`, so only the values count: 250
  // matches, 251 doesn't.
  expect([await isCurrent(waiting.found), await isCurrent({ ...attempt, paise: 251 })]).toEqual([true, false])
})
