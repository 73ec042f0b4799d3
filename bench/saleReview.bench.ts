/*
 * Measures the longest frame in two places where a sale is checked: typing into one row of a long
 * register, and opening long lists beside their pages. Each part has its own phone, slowed once
 * its page is there, so that loading doesn't count.
 */
import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const REST_MS = 1500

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
  // Lets the work that the tap sets off come to rest, so that the frames measured next belong to
  // the digits.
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
  await phone.signIn('9000000003')
  await phone.open('/gallery.html?phone#SalePageReview.older')
  await phone.get('long-receipt').waitFor()
  await phone.slowDown(4)
  for (const [button, what] of [
    ['long-receipt', 'a sale'],
    ['long-register', 'a register'],
  ] as const) {
    // Done beforehand, so that scrolling to the button isn't measured along with the opening.
    await phone.get(button).scrollIntoViewIfNeeded()
    await phone.page.waitForTimeout(REST_MS)
    const value = await longestFrame(phone, async () => {
      await phone.get(button).tap()
      // The rest is part of the measurement here: frames that come after the tap has returned
      // count too.
      await phone.page.waitForTimeout(REST_MS)
    })
    bench.figure({
      what: `Opening ${what} of 300 rows beside its page, the longest frame`,
      value,
      unit: 'ms',
      atMost: 50,
      slowed: 4,
    })
  }
}
