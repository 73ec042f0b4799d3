import type { Bench } from '../Bench.ts'
import { longestFrame } from '../longestFrame.ts'
import { longestTask, quietlySeen } from '../longestTask.ts'

const SLOWED = 4

/** 77,000 cells of a month, and a print of 39 pages. */
export default async function reports(bench: Bench): Promise<void> {
  const { shops } = await bench.standIn.call('GET /standin/world')
  const sheet = { shop_id: shops[2].id, days: 40, rows: 60, amount: 90_000, status: 'approved' }
  await bench.standIn.call('POST /standin/sheet', sheet)
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await bench.piece(phone, 'reports')
  await quietlySeen(phone, 'register-sheet')
  await phone.slowDown(SLOWED)
  await phone.page.waitForTimeout(1000)
  const scrolled = await longestFrame(phone, () =>
    phone.get('register-sheet').evaluate(async (list) => {
      for (let step = 0; step < 60; step++) {
        // Every second step also goes sideways: 60 steps make 7,200 px down and 600 px to the
        // right.
        list.scrollBy(step % 2 ? 20 : 0, 120)
        await new Promise(requestAnimationFrame)
      }
    }),
  )
  const what = 'A month of 2,400 goods scrolled, the longest frame'
  bench.figure({ what, value: scrolled, unit: 'ms', atMost: 50, slowed: SLOWED })

  await phone.get('monthly-register').getByRole('button').first().tap()
  await phone.get('purcha-pdf').waitFor()
  // The month that was closed is still being cleared away.
  await phone.page.waitForTimeout(3000)
  // A print may take long as a whole; what counts is the longest single task until the download
  // begins.
  const printed = await longestTask(phone, async () => {
    // Waits for the download before the tap, or a quick one could be missed.
    const file = phone.page.waitForEvent('download')
    await phone.get('purcha-pdf').tap()
    await file
  })
  const print = 'A day’s sheet of 39 pages becomes a PDF, the longest time that the page stood still'
  bench.figure({ what: print, value: printed, unit: 'ms', atMost: 50, slowed: SLOWED })
}
