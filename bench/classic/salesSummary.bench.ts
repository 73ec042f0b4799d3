/*
 * Drags one row five times and reports the median of the longest frames, then types into a row's
 * quantity and reports that frame alone. Both share one phone, slowed once the last row is
 * attached.
 */
import { type Bench, median } from '../Bench.ts'
import { longestFrame, longestWhileTyping } from '../longestFrame.ts'

const REST_MS = 1500
const TIMES = 5

/** A sale of 120 rows: one is corrected, another dragged to another place. */
export default async function salesSummary(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const { mouse } = phone.page
  await bench.piece(phone, 'salesSummary')
  await phone.get('summary-row-119').waitFor({ state: 'attached' })
  await phone.slowDown(4)
  const figure = { unit: 'ms', atMost: 50, slowed: 4 } as const

  const frames: number[] = []
  for (let time = 0; time < TIMES; time++) {
    // Asked anew each round, since the drag before may have left the row elsewhere.
    const { x, y } = (await phone.get('summary-move-1').boundingBox())!
    // The mouse gets there before the rest, so the way to the handle isn't measured.
    await mouse.move(x + 20, y + 20)
    await phone.page.waitForTimeout(REST_MS)
    const frame = await longestFrame(phone, async () => {
      await mouse.down()
      // 300 px down in 20 moves of 15 px.
      await mouse.move(x + 20, y + 320, { steps: 20 })
      await mouse.up()
    })
    frames.push(frame)
  }
  bench.figure({ ...figure, what: 'Dragging a row of a sale of 120, the longest frame', value: median(frames) })

  await phone.get('summary-edit-1').tap()
  const value = await longestWhileTyping(phone, phone.get('edit-quantity'), '123')
  bench.figure({ ...figure, what: 'Typing into a row of a sale of 120, the longest frame', value })
}
