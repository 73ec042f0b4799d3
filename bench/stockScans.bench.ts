/*
 * Opens a register of many photographed pages, waits for the last picture, and scrolls through it
 * five times at reduced speed. The figure is the median of the longest frames.
 */
import { type Bench, median } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const TIMES = 5

export default async function stockScans(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'stockScan')
  // The last one of 25 large photos, made small one by one.
  await phone.get('stock-page-750-4').locator('img').waitFor({ state: 'attached', timeout: 120_000 })
  await phone.slowDown(4)
  const scroll = () =>
    phone.get('stock-sheet-beer').evaluate(async (card) => {
      // Climbs from the card to the nearest ancestor that scrolls by itself.
      let place = card.parentElement
      while (place && getComputedStyle(place).overflowY !== 'auto') place = place.parentElement
      if (!place) throw new Error('Nothing scrolls')
      // Each run leaves the list up to 6,000 pixels down, so the next must return to the top.
      place.scrollTo(0, 0)
      for (let step = 0; step < 150; step++) {
        place.scrollBy(0, 40)
        // One step of 40 pixels a frame, so that the browser has to draw the places between.
        await new Promise(requestAnimationFrame)
      }
    })
  // One picture that the machine was late with is no finding.
  const frames: number[] = []
  for (let time = 0; time < TIMES; time++) frames.push(await longestFrame(phone, scroll))
  const what = 'A stock register of 25 photographed pages scrolled through, the longest frame'
  bench.figure({ what, value: median(frames), unit: 'ms', atMost: 50, slowed: 4 })
}
