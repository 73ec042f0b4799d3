/*
 * Fills a night's form with rows until it is as long as it gets, then slows the phone and types
 * into three fields far down in it. For each field the longest frame during the typing becomes a
 * figure. The rows are added at full speed, since only the typing is to be measured.
 */
import type { Bench } from './Bench.ts'
import { longestFrame } from './longestFrame.ts'

const MANAGER = '9000000003'
const ROWS = 64
const REST_MS = 1500

/** A night with as many UPI receipts and expenses as the form takes. */
export default async function nightForm(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn(MANAGER)
  await bench.piece(phone, 'nightForm')
  await phone.get('night-1').tap()
  for (const section of ['upi', 'expenses']) {
    // Starts at 1 because a section has its first row already: 63 taps make 64 rows, numbered 0 to
    // 63.
    for (let row = 1; row < ROWS; row++) await phone.get(`night-${section}-add`).tap()
  }
  await phone.slowDown(4)
  const type = async (field: string, text: string) => {
    const place = phone.get(field)
    await place.tap()
    // The tap's own work, such as the focus, has to be over before the frames are watched.
    await phone.page.waitForTimeout(REST_MS)
    const value = await longestFrame(phone, () => place.pressSequentially(text, { delay: 60 }))
    bench.figure({
      what: `Typing "${text}" into a night of 2 × 64 rows, the longest frame`,
      value,
      unit: 'ms',
      atMost: 50,
      slowed: 4,
    })
  }
  await type('night-note-500', '1234')
  await type('night-upi-label-40', 'PhonePe QR')
  await type('night-expenses-amount-63', '1250.50')
}
