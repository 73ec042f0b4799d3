/*
 * Builds the call history the demo starts with. The table gives each call as days back and a time
 * in India, and the function turns these into real dates counted from the current moment.
 */
import { businessToday } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { People, type Person } from '../people/People.ts'
import type { World } from '../World.ts'
import type { CallRecord } from './Calls.ts'

type Row = [daysAgo: number, clock: string, from: number, to: number, status: CallRecord['status'], seconds?: number]

/** By the last digit of their numbers; 0 has no name any more. */
const ROWS: readonly Row[] = [
  [0, '09:12', 3, 1, 'missed'],
  [0, '08:40', 1, 2, 'answered', 312],
  [1, '21:05', 6, 3, 'answered', 95],
  [1, '13:30', 1, 3, 'declined'],
  [2, '11:15', 2, 1, 'canceled'],
  [2, '10:02', 5, 4, 'answered', 48],
  [3, '19:45', 1, 6, 'no_answer'],
  [4, '16:20', 4, 1, 'answered', 3907],
  [5, '12:10', 7, 6, 'missed'],
  [5, '09:55', 0, 1, 'answered', 61],
  [6, '18:00', 3, 5, 'busy'],
  [7, '14:25', 2, 8, 'answered', 744],
  [8, '20:30', 1, 9, 'canceled'],
  [9, '10:40', 6, 2, 'busy'],
  [9, '09:05', 2, 1, 'answered', 183],
]

const DAY_MS = 86_400_000

/** Fifteen calls of the last ten days, newest first. */
export function demoCalls(world: World): CallRecord[] {
  const people = world.get(People)
  const now = world.clock.now().getTime()
  const owner = people.known('9000000001')
  // Copies the owner, so he belongs to the same firm, but has his own id and empty names.
  const nameless: Person = { ...owner, id: demoId('somebody without a name'), firstName: '', lastName: '' }
  const person = (digit: number) => (digit === 0 ? nameless : people.known(`900000000${digit}`))
  // The index also spaces out calls that would lie ahead: the first is at least 10 minutes old,
  // the second 20, so the order of the table holds.
  return ROWS.map(([daysAgo, clock, from, to, status, seconds], index) => {
    const day = businessToday(new Date(now - daysAgo * DAY_MS))
    // One of today may not lie ahead, however early the demo starts.
    const startedAt = new Date(Math.min(new Date(`${day}T${clock}:00+05:30`).getTime(), now - (index + 1) * 600_000))
    const later = (seconds: number) => new Date(startedAt.getTime() + seconds * 1000)
    // An answered call rings for 8 seconds: with 312 it ends 320 seconds after its start. One
    // without a length ends after 28 and gets no answeredAt.
    return {
      id: demoId(`call ${index}`),
      caller: person(from),
      callee: person(to),
      type: 'internal',
      status,
      startedAt,
      endedAt: later(8 + (seconds ?? 20)),
      ...(seconds && { answeredAt: later(8) }),
      endReason: status === 'answered' ? 'ended' : status,
    }
  })
}
