/*
 * Tests the check of days, the making of a pack and the sorting of answers into sealed, open and
 * unknown. The first two run `ExportState` against the test backend, with faults ordered
 * beforehand and a clock moved by hand. The last calls the pure functions directly.
 */
import { expect, test, vi } from 'vitest'
import { Shops } from '#backend/shops/Shops.ts'
import { settle, signIn, testApp } from '#core/testApp.ts'
import { addDays, businessToday } from '#core/time/businessDay.ts'
import type { EvidenceResult } from '#data/papers/evidence/EvidenceResult.ts'
import type { DayBundle } from '#data/papers/evidence/evidenceRecords.ts'
import { dayResult, jaanchSaar } from './dayCheck.ts'
import { ExportState } from './ExportState.ts'

const EXPORTS = '/api/v1/exports'

async function packs() {
  const phone = testApp()
  await signIn(phone, '9000000003')
  const shopId = phone.world.get(Shops).all[0]!.id
  const today = businessToday(phone.clock.now())
  // Both ends count, so `of(31)` starts 30 days before today.
  const of = (days: number) => new ExportState(phone.app, { shopId, from: addDays(today, 1 - days), to: today })
  const made = () => phone.world.holds().exports as readonly { days: number }[]
  return { ...phone, of, made }
}

test('the days are looked at one by one, and one bad answer ends nothing', async () => {
  const { order, sent, of } = await packs()
  const pack = of(31)
  // Two of the 31 requests are spoilt, one by an unreadable body and one by a 500. Both days end
  // as unknown, and the rest add up: 10 sealed, 19 open, 2 unknown.
  await order('fail', { path: '/api/v1/day-bundle', status: 200, body: { data: 'rubbish' } })
  await order('fail', { path: '/api/v1/day-bundle', status: 500 })
  await pack.load()
  expect(pack.saar).toMatchObject({ sealed: 10, unknown: 2, pages: 0 })
  expect(pack.saar.open).toHaveLength(19)
  // Copied first, since `sort` works in place and would otherwise compare the array with itself.
  expect([...pack.saar.open].sort()).toEqual(pack.saar.open)

  const left = of(62)
  const before = sent.length
  const looking = left.load()
  // The first batch of four is already out when `stop` is called, so the count is 4 and no second
  // batch follows. 62 days are just within `MOST_DAYS`; the 63 below are over it and send nothing.
  left.stop()
  await looking
  expect(sent.length - before).toBe(4)
  await of(63).load()
  expect(sent.length - before).toBe(4)
})

test('a lost answer makes one pack, and an old one never comes back', async () => {
  const { order, clock, of, made } = await packs()
  // Too long to be checked day by day, yet a pack of it can be made.
  const pack = of(63)
  await order('fail', { path: EXPORTS, method: 'POST', cut: true })
  await pack.start()
  expect([pack.job, pack.error]).toEqual([undefined, expect.stringContaining('internet')])
  await order('jobs', { path: EXPORTS, seconds: 10 })
  // The key from the cut request is still kept and goes out again, which is why two starts leave
  // one pack.
  await pack.start()
  expect(made()).toEqual([expect.objectContaining({ days: 63 })])
  expect(pack.job).toMatchObject({ status: 'running', progress: { daysTotal: 63 } })
  // A status unknown to the app is read as `anjaan`. It isn't an end, so polling would go on but
  // for `stop`.
  await order('fail', { path: EXPORTS, method: 'GET', status: 200, body: { data: { export_id: 'x', status: 'new' } } })
  await clock.move(3000)
  await vi.waitUntil(() => pack.job?.status === 'anjaan')
  await settle()
  pack.stop()
  const before = pack.job
  await clock.move(20_000)
  // `toBe` compares the object itself: even an equal job from a later poll would fail here.
  expect(pack.job).toBe(before)
})

test('a day is sealed with its hash, open without, and unknown when nobody has said', () => {
  const envelope = { serverTime: new Date(), clockSkewSec: 0 }
  const ok = (bundleHash: string | undefined) =>
    ({
      ok: true,
      value: { bundleHash, sealedAt: new Date(), pages: [{ pageNo: 1, sha256: '' }] },
      envelope,
    }) as EvidenceResult<DayBundle>
  const fault = (httpStatus: number) =>
    ({
      ok: false,
      error: { code: 'anjaan', severity: 'warn', httpStatus, details: {} },
      envelope,
    }) as EvidenceResult<DayBundle>
  // The days run backwards from the 9th, so the open ones arrive as the 8th and 7th and must come
  // out sorted. The second answer has a page too, but it isn't sealed, so `pages` stays 1.
  const answers = [ok('b'), ok(undefined), fault(404), fault(500), undefined]
  const results = answers.map((answer, at) => dayResult(`2026-03-0${9 - at}` as '2026-03-09', answer))
  expect(jaanchSaar(results)).toEqual({ sealed: 1, open: ['2026-03-07', '2026-03-08'], pages: 1, unknown: 2 })
})
