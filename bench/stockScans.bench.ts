import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

export default async function stockScans(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'stockScan')
  // The last one of 25 large photos, made small one by one.
  await phone.get('stock-page-750-4').locator('img').waitFor({ state: 'attached', timeout: 120_000 })
  await phone.slowDown(4)
  const value = await longestFrame(phone, () =>
    phone.get('stock-sheet-beer').evaluate(async (card) => {
      let place = card.parentElement
      while (place && getComputedStyle(place).overflowY !== 'auto') place = place.parentElement
      if (!place) throw new Error('Nothing scrolls')
      for (let step = 0; step < 150; step++) {
        place.scrollBy(0, 40)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  const what = 'A stock register of 25 photographed pages scrolled through, the longest frame'
  bench.figure({ what, value, unit: 'ms', atMost: 50, slowed: 4 })
}
