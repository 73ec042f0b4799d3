import type { Bench } from './Bench.ts'
import { onBarePage } from './barePage.ts'
import { typedDigits } from './typedDigits.ts'

/** How long a digit takes in the deposit form, with the photo of the slip in it. */
export default async function deposits(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.allow('camera')
  await phone.signIn('9000000004')
  await phone.get('v2-tab-3').tap()
  await phone.get('v2-khate-jama').tap()
  await phone.get('jama-photo').tap()
  await phone.get('camera-take').tap()
  await phone.get('jama-photo-shown').waitFor()
  await phone.get('jama-note-500').tap()
  await phone.slowDown(6)
  bench.figure({
    what: 'A digit of a deposit on screen, with the photo of its slip',
    value: await typedDigits(phone, 'jama-total'),
    unit: 'ms',
    atMost: 50,
    slowed: 6,
    bare: await onBarePage(bench, 'digits', 6),
  })
}
