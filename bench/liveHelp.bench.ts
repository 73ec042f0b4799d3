/*
 * Measures a chat under live help on one slowed phone: first the median time of drawing the
 * screen, then the longest task while a finger scrolls.
 */
import { type Bench, median } from './Bench.ts'
import { longestTask } from './longestTask.ts'

const SLOWED = 4

export default async function liveHelp(bench: Bench): Promise<void> {
  const phone = await bench.newPhone({ slowed: SLOWED })
  // The first drawing is left out of the median.
  const [, ...times] = await bench.piece<number[]>(phone, 'liveHelp')
  bench.figure({
    what: 'Draw the screen for support, with a chat of 200 messages',
    value: Math.round(median(times)),
    unit: 'ms',
    atMost: 300,
    slowed: SLOWED,
  })

  const browser = await phone.page.context().newCDPSession(phone.page)
  bench.figure({
    what: 'A finger scrolls that chat while support sees it, the page blocked at most',
    value: await longestTask(phone, async () => {
      // A positive distance scrolls up; 1,500 px at 1,200 px a second take 1.25 s.
      const finger = { x: 200, y: 500, yDistance: 1500, speed: 1200, gestureSourceType: 'touch' } as const
      await browser.send('Input.synthesizeScrollGesture', finger)
    }),
    unit: 'ms',
    atMost: 50,
    slowed: SLOWED,
  })
}
