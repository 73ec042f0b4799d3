/*
 * Takes four figures from one bill on one slowed phone, in an order that matters, since each part
 * starts from the page that the last one left. Filter and scrolling go through a shared helper
 * that repeats the work and hands the median on. Typing is measured once, and the way to the gate
 * is timed by a clock in the page.
 */
import type { Phone } from '../../e2e/Phone.ts'
import { type Bench, median } from '../Bench.ts'
import { longestFrame, longestWhileTyping } from '../longestFrame.ts'

const REST_MS = 1500
const TIMES = 5

/** A bill of 300 rows: what is counted over all of them follows each tap. */
export default async function purchaseReview(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'purchaseReview')
  const list = phone.get('purchase-rows')
  await list.waitFor()
  await phone.slowDown(4)
  // Rests before each round, outside the measured span, so that a round doesn't pay for the one
  // before.
  const measure = async (what: string, work: (time: number) => Promise<unknown>) => {
    const frames: number[] = []
    for (let time = 0; time < TIMES; time++) {
      await phone.page.waitForTimeout(REST_MS)
      frames.push(
        await longestFrame(phone, async () => {
          await work(time)
          // Still measured: what is drawn up to half a second after the work counts, too.
          await phone.page.waitForTimeout(500)
        }),
      )
    }
    bench.figure({ what, value: median(frames), unit: 'ms', atMost: 50, slowed: 4 })
  }
  await measure('A filter of a bill of 300 rows, the longest frame', () => phone.get('filter-not_found').tap())
  // The helper has tapped the filter five times. Where a tap switches it over, that leaves it on,
  // and this sixth tap takes it off; an even TIMES would turn this round.
  await phone.get('filter-not_found').tap()
  await measure('Scrolling a bill of 300 rows, the longest frame', (time) =>
    list.evaluate(async (rows, from) => {
      for (let step = 0; step < 60; step++) {
        // Each round goes on where the last ended: round 1 runs from 2,400 to 4,760 px, round 2
        // starts at 4,800.
        rows.scrollTo(0, from + step * 40)
        await new Promise(requestAnimationFrame)
      }
    }, time * 2400),
  )
  await list.evaluate((rows) => rows.scrollTo(0, 600))
  await phone.page.waitForTimeout(REST_MS)
  await phone.page
    .getByTestId(/^purchase-row-\d+-edit$/)
    .first()
    .tap({ position: { x: 8, y: 8 } })
  bench.figure({
    what: 'Typing a cost into a row of a bill of 300, the longest frame',
    value: await longestWhileTyping(phone, phone.get('edit-cost'), '512.50'),
    unit: 'ms',
    atMost: 50,
    slowed: 4,
  })
  await phone.page.goBack()
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    await phone.page.waitForTimeout(REST_MS)
    times.push(await timeToGate(phone))
    // The gate has to go before the next round, or the first look would find the old one and end
    // the clock at once.
    await phone.get('gate-back').tap()
  }
  bench.figure({
    what: 'From "Submit Purchase" to what is odd about a bill of 300 rows',
    value: Math.round(median(times)),
    unit: 'ms',
    atMost: 200,
    slowed: 4,
  })
}

/** Measured in the page: the way to it and back would count else. */
const timeToGate = ({ page }: Phone) =>
  page.evaluate(
    () =>
      new Promise<number>((done) => {
        const start = performance.now()
        const look = () => {
          if (document.querySelector('[data-testid="gate-count"]')) done(performance.now() - start)
          else requestAnimationFrame(look)
        }
        // The clock starts before the click, so the work of its handlers counts.
        document.querySelector<HTMLElement>('[data-testid="ai-purchase-submit"]')!.click()
        requestAnimationFrame(look)
      }),
  )
