/*
 * Slows a signed-in phone, lets a piece send the slips, and reports the number that the piece
 * itself returns, rounded.
 */
import type { Bench } from '../Bench.ts'

export default async function smartPurchase(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000005')
  await phone.slowDown(4)
  bench.figure({
    what: 'Ten photos of a bill, of 12 megapixels each, prepared and sent: the page blocked, at most',
    value: Math.round(await bench.piece<number>(phone, 'sendSlips')),
    unit: 'ms',
    atMost: 50,
    slowed: 4,
  })
}
