/*
 * Runs two benches one after the other, each on a phone of its own. The first types three digits
 * into a sale and takes the longest frame. The second opens two kinds of long list again and again
 * and takes the median of their longest frames.
 */
import { type Bench, median } from '../Bench.ts'
import { longestFrame } from '../longestFrame.ts'

const REST_MS = 1500
const TIMES = 5

export default async function saleReview(bench: Bench): Promise<void> {
  await typeQuantity(bench)
  await openLongLists(bench)
}

/** A register of 120 rows: each digit changes its row, the sum and the draft. */
async function typeQuantity(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000006')
  await bench.piece(phone, 'saleReview')
  const sale = phone.get('row-1-sale')
  await sale.waitFor()
  await phone.slowDown(4)
  await sale.tap()
  // Lets the work that follows the tap end before the digits are measured.
  await phone.page.waitForTimeout(REST_MS)
  const value = await longestFrame(phone, () => sale.pressSequentially('123', { delay: 60 }))
  bench.figure({
    what: 'Typing a quantity into a sale of 120 rows, the longest frame',
    value,
    unit: 'ms',
    atMost: 50,
    slowed: 4,
  })
}

/** Sales and registers of hundreds of rows, beside their photographed pages. */
async function openLongLists(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await bench.piece(phone, 'longSaleLists')
  await phone.slowDown(4)
  for (const list of ['sale', 'register']) {
    const frames: number[] = []
    // The first time its files come, too.
    for (let time = 0; time <= TIMES; time++) {
      // Puts the list away, so that each round has to build it anew.
      await phone.get('show-nothing').tap()
      await phone.page.waitForTimeout(REST_MS)
      const frame = await longestFrame(phone, async () => {
        await phone.get(`show-${list}`).tap()
        // This rest belongs to the measured span: rows drawn well after the tap count, too.
        await phone.page.waitForTimeout(REST_MS)
      })
      // Six rounds run and round 0 is dropped, which leaves five frames and a true middle one.
      if (time > 0) frames.push(frame)
    }
    bench.figure({
      what: `Opening a ${list} of 300 rows, the longest frame`,
      value: median(frames),
      unit: 'ms',
      atMost: 50,
      slowed: 4,
    })
  }
}
