/*
 * Measures what showing the screen to support costs the phone: first the time to draw it, then how
 * long the page is blocked while a finger scrolls the same chat.
 */
import { type Bench, median } from '../Bench.ts'
import { longestTask } from '../longestTask.ts'

const SLOWED = 4

export default async function liveHelp(bench: Bench): Promise<void> {
  const phone = await bench.newPhone({ slowed: SLOWED })
  // The first time is dropped, so what only the first drawing has to do doesn't weigh on the
  // median.
  const [, ...times] = await bench.piece<number[]>(phone, 'liveHelp')
  bench.figure({
    what: 'Draw the screen for support, with a chat of 200 messages',
    value: Math.round(median(times)),
    unit: 'ms',
    atMost: 300,
    slowed: SLOWED,
  })

  // The browser's own made-up gesture scrolls nothing here.
  const browser = await phone.page.context().newCDPSession(phone.page)
  // Without `y` the list of touches is empty, as the protocol wants when the finger lifts.
  const finger = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints: y === undefined ? [] : [{ x: 200, y }] })
  bench.figure({
    what: 'A finger scrolls that chat while support sees it, the page blocked at most',
    value: await longestTask(phone, async () => {
      for (let swipe = 0; swipe < 4; swipe++) {
        await finger('touchStart', 400)
        // 18 moves, about one per frame, take the finger from 400 down to 760.
        for (let y = 420; y <= 760; y += 20) {
          await finger('touchMove', y)
          await phone.page.waitForTimeout(16)
        }
        await finger('touchEnd')
        await phone.page.waitForTimeout(400)
      }
    }),
    unit: 'ms',
    atMost: 50,
    slowed: SLOWED,
  })
}
