/*
 * Takes two figures from one slowed phone: the time from a click until the first log element
 * stands, and the longest frame while the list scrolls.
 */
import type { Bench } from '../Bench.ts'
import { longestFrame } from '../longestFrame.ts'

/** The logging dashboard of a phone with 20,000 lines. */
export default async function logs(bench: Bench): Promise<void> {
  const slowed = 4
  const phone = await bench.newPhone()
  await bench.piece(phone, 'logs')
  await phone.get('open').waitFor()
  await phone.slowDown(slowed)
  // Clock, click and wait run inside the page, so the way between test and browser isn't counted.
  const opened = await phone.page.evaluate(async () => {
    const begin = performance.now()
    document.querySelector<HTMLElement>('[data-testid="open"]')!.click()
    while (!document.querySelector('[data-testid="log"]')) await new Promise(requestAnimationFrame)
    return Math.round(performance.now() - begin)
  })
  bench.figure({
    what: '20,000 lines of the log, until the first stand',
    value: opened,
    unit: 'ms',
    atMost: 300,
    slowed,
  })
  // Work that still follows the opening would otherwise fall into the scrolled frames.
  await phone.page.waitForTimeout(1500)
  const scrolled = await longestFrame(phone, () =>
    phone.get('logs').evaluate(async (list) => {
      for (let step = 0; step < 60; step++) {
        // Upwards, one step to a frame: 60 × 120 makes 7,200 px.
        list.scrollBy(0, -120)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  bench.figure({ what: '… scrolled, the longest frame', value: scrolled, unit: 'ms', atMost: 50, slowed })
}
