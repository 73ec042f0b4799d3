import type { Bench } from '../Bench.ts'
import { longestTask, quietlySeen } from '../longestTask.ts'

/** The older list of notifications, with a page of 100. */
export default async function notifications(bench: Bench): Promise<void> {
  const slowed = 4
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')
  await bench.piece(phone, 'notifications')
  await quietlySeen(phone, 'notifications-list')
  await phone.slowDown(slowed)
  const tap = (testId: string) => longestTask(phone, () => phone.get(testId).tap())
  // A page that wasn't there yet: the longest work is what follows its answer.
  const first = await tap('notifications-unread')
  bench.figure({
    what: '100 notifications come and are shown, the longest work',
    value: first,
    unit: 'ms',
    atMost: 300,
    slowed,
  })
  const again = await tap('notifications-unread')
  bench.figure({
    what: 'Another filter of notifications, the longest work',
    value: again,
    unit: 'ms',
    atMost: 100,
    slowed,
  })
}
