/*
 * Opens RingLog on simulated files, clock, lifecycle and locks, and checks what ends up in its
 * file, its dump and its export. Opening a second app on the same files plays a restart, or a
 * second window when both share one set of locks. The file is written only after `ensureInit`, by
 * a flush that is asked for, falls due on the clock or comes with leaving. Hiding and shortening
 * of fields are checked on the dump alone, without opening the file.
 */
import { expect, test, vi } from 'vitest'
import { testClock } from '#platform/clock/testClock.ts'
import { testFiles } from '#platform/files/testFiles.ts'
import { testLifecycle } from '#platform/lifecycle/testLifecycle.ts'
import { testLocks } from '#platform/locks/testLocks.ts'
import { testPlatform } from '#platform/testPlatform.ts'
import { App } from '../App.ts'
import { RingLog } from './RingLog.ts'

const FILE = 'bv_ring_log.jsonl'

/** One phone; each call opens the app on it once more. */
function phone() {
  // Files, clock and lifecycle outlive each `open`, but locks are new by default. A later app can
  // therefore take the file although the earlier one never let it go.
  const shared = { files: testFiles(), clock: testClock(), lifecycle: testLifecycle() }
  const open = (locks = testLocks()) => new App(testPlatform({ ...shared, locks })).get(RingLog)
  // Each line ends with a line break, so the last piece of the split is empty and is dropped. A
  // file that isn't there gives no lines.
  const lines = async () => ((await (await shared.files.read(FILE))?.text()) ?? '').split('\n').slice(0, -1)
  return { ...shared, open, lines }
}

/**
 * The first line is the heading. In the others two spaces part time, event and fields, so piece 1
 * is the event.
 */
const eventsOf = (text: string) =>
  text
    .split('\n')
    .slice(1)
    .map((line) => line.split('  ')[1])

test('a burst is written once, comes back at the next start, and the oldest goes', async () => {
  const { open, lines, clock, files } = phone()
  const log = open()
  log.add('startup')
  await log.ensureInit()
  const write = vi.spyOn(files, 'write')
  // With 'startup' that makes 2001 events for 2000 places, so 'startup' falls out. At the next
  // start 'startup again' joins the 2000 from the file and pushes out 'event 1'.
  for (let n = 1; n <= 2000; n += 1) log.add(`event ${n}`)
  await clock.move(400)
  expect(write).toHaveBeenCalledOnce()
  expect(await lines()).toHaveLength(2000)

  const next = open()
  next.add('startup again')
  await next.ensureInit()
  const events = eventsOf(next.dumpText())
  expect(events).toHaveLength(2000)
  expect([events[0], events.at(-1)]).toEqual(['event 2', 'startup again'])
})

test('what is leaving is written at once, damaged lines cost only themselves, and a full phone nothing', async () => {
  const { open, lines, lifecycle, files } = phone()
  // One good line, one broken off, a list and an empty line: only the first is an event. With
  // 'closing' the file then has two lines.
  await files.write(FILE, '{"ts":"t","event":"old","fields":{"n":1}}\n{"ts":"t","ev\n[]\n\n')
  const log = open()
  await log.ensureInit()
  log.add('closing')
  lifecycle.leave()
  await vi.waitFor(async () => expect(await lines()).toHaveLength(2))
  expect((await lines())[0]).toBe('{"ts":"t","event":"old","fields":{"n":1}}')
  // The failed write drops nothing from memory, so the flush after it writes all three events.
  files.full = true
  log.add('full')
  await log.flush()
  files.full = false
  await log.flush()
  expect(await lines()).toHaveLength(3)
})

test('of two windows one keeps the file; the other takes it over with what it has once the first is gone', async () => {
  const { open, lines, files } = phone()
  const locks = testLocks()
  // The spy keeps what `tryHold` gave back, so that the test can let go of the lock later as a
  // closing window would.
  const firstLocks = { ...locks, tryHold: vi.fn(locks.tryHold) }
  const first = open(firstLocks)
  const second = open(locks)
  await first.ensureInit()
  await second.ensureInit()
  second.add('in the second')
  await second.flush()
  // The first holds the file but has no events to write; the second has one but may not write it.
  expect(await lines()).toEqual([])
  first.add('in the first')
  await first.flush()
  expect(await lines()).toHaveLength(1)
  // A window without the file reads it for the export and puts its own events behind.
  const shared = await (await second.exportFile()).text()
  expect(eventsOf(shared)).toEqual(['in the first', 'in the second'])

  // Once the lock is free, the next flush of the second takes the file and sets the events found
  // there before its own.
  const release = await firstLocks.tryHold.mock.results[0]!.value
  release()
  await second.flush()
  expect(eventsOf(second.dumpText())).toEqual(['in the first', 'in the second'])
  expect(await lines()).toHaveLength(2)
  expect((await files.list()).map(({ path }) => path)).toEqual([FILE])
})

test('two writes never run side by side', async () => {
  const { open, files } = phone()
  const log = open()
  await log.ensureInit()
  let running = 0
  const write = vi.spyOn(files, 'write').mockImplementation(async () => {
    running += 1
    expect(running).toBe(1)
    await new Promise((done) => setTimeout(done))
    running -= 1
  })
  log.add('one')
  const first = log.flush()
  // 'two' must come after the first write has begun, or one write would carry both. The two
  // flushes asked for meanwhile share a single further write: three flushes, two writes.
  await vi.waitFor(() => expect(write).toHaveBeenCalled())
  log.add('two')
  await Promise.all([first, log.flush(), log.flush()])
  expect(write).toHaveBeenCalledTimes(2)
  expect(String(write.mock.lastCall?.[1])).toContain('"two"')
})

test('fields keep no secrets and no people at any depth, and stay short', () => {
  const log = phone().open()
  log.add('upload', {
    Phone: '9876543210',
    by: 'Ramesh, +91 9876543210',
    inner: { current_password: 'rum42', list: Array.from({ length: 60 }, (_, n) => n) },
    headers: new Headers({ authorization: 'rum42' }),
    session: `eyJ${'a'.repeat(9)}.${'b'.repeat(9)}.${'c'.repeat(9)}`,
    body: '{"otp":424242}',
    error: new Error('x '.repeat(600)),
    count: 3,
    none: null,
  })
  const [head, line] = log.dumpText().split('\n')
  expect(head).toBe('Brevanto ring log — 1 events (newest last)')
  const [ts, event, fields] = line!.split('  ', 3)
  expect([ts, event]).toEqual(['2026-01-15T12:00:00.000+05:30', 'upload'])
  const kept = JSON.parse(line!.slice(line!.indexOf('{')))
  expect(fields).toBeDefined()
  expect(kept).toEqual({
    Phone: '[hidden]',
    by: 'Ramesh, [phone]',
    inner: { current_password: '[hidden]', list: Array.from({ length: 50 }, (_, n) => n) },
    headers: { authorization: '[hidden]' },
    session: '[token]',
    body: '{[REDACTED]}',
    error: expect.stringMatching(/^Error: x .*…$/),
    count: 3,
    none: null,
  })
  // 500 letters and the "…".
  expect(kept.error).toHaveLength(501)
})

test('an ignored setting is told once, and a strange field stops nothing', () => {
  const log = phone().open()
  log.configIgnoredOnce('a')
  log.configIgnoredOnce('a')
  log.configIgnoredOnce('b')
  const ring: Record<string, unknown> = {}
  // An object that holds itself can't become JSON. `add` swallows the failure and leaves the event
  // out, so only the two settings are in the dump.
  ring.ring = ring
  log.add('ring', ring)
  expect(eventsOf(log.dumpText())).toEqual(['config_ignored', 'config_ignored'])
})
