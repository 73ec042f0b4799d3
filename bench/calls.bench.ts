/*
 * Has one phone call another several times and reports the median wait from accepting to the first
 * sound. Both phones are watched before they sign in, and slowed only once the caller has the
 * calls open.
 */
import { heard, watchCalls } from '../e2e/callWatch.ts'
import { type Bench, median } from './Bench.ts'

const SLOWED = 4
/**
 * An odd number, so the median is a run that was really measured.
 */
const TIMES = 3

/** Two phones on one machine: how long who has been called waits for the first sound. */
export default async function calls(bench: Bench): Promise<void> {
  const [owner, sunita] = [await bench.newPhone(), await bench.newPhone()]
  await watchCalls(owner)
  await watchCalls(sunita)
  await owner.signIn('9000000001')
  await sunita.signIn('9000000002')
  await owner.get('v2-calls').tap()
  for (const phone of [owner, sunita]) await phone.slowDown(SLOWED)
  const times: number[] = []
  for (let run = 0; run < TIMES; run++) {
    await owner.get('v2-call-new').tap()
    await owner.get('v2-call-search').fill('sunita')
    await owner.page.locator('[data-testid^="v2-call-person-voice-"]').tap()
    await sunita.get('v2-call-accept').tap()
    const tapped = performance.now()
    // Asked about every 20 ms, so a time can come out longer than the true wait by roughly that
    // much.
    while ((await heard(sunita)) === 0) await sunita.page.waitForTimeout(20)
    times.push(performance.now() - tapped)
    await owner.get('v2-call-end').tap()
    // Both sides must have left the call before the next round, or its taps would meet the old
    // one.
    await owner.get('v2-call-status').waitFor({ state: 'hidden' })
    await sunita.get('v2-call-status').waitFor({ state: 'hidden' })
  }
  const what = 'From “Accept” to the first sound of a call'
  bench.figure({ what, value: Math.round(median(times)), unit: 'ms', atMost: 2000, slowed: SLOWED })
}
