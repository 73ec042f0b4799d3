/*
 * Measures how long the page is blocked while a photographed slip is cleaned up and shown. A first
 * round loads the code, and only the second one is measured.
 */
import type { Bench } from '../Bench.ts'
import { longestTask, quietlySeen } from '../longestTask.ts'

export default async function documentPreview(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await bench.piece(phone, 'documentPreview')
  // Once for the code that comes with it.
  await phone.get('review').tap()
  await phone.get('preview-copy').waitFor()
  await phone.get('preview-retake').tap()
  await phone.page.waitForTimeout(500)
  await phone.slowDown(4)
  await phone.get('review').tap()
  // The measurement starts once the dial is seen, which leaves out the tap and the opening of the
  // preview.
  await quietlySeen(phone, 'preview-dial')
  bench.figure({
    what: 'A slip of 12 megapixels cleaned up and shown, the page blocked at most',
    value: await longestTask(phone, () => quietlySeen(phone, 'preview-copy')),
    unit: 'ms',
    atMost: 50,
    slowed: 4,
  })
}
