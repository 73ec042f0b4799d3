/*
 * Makes the audits and schedules that a new `Audits` starts with, out of nothing but the world's
 * clock, people, shops and cash book. Type, status, shop, length and variance all follow from an
 * audit's place in the list, and ids come from fixed names, so the same clock and data give the
 * same list. `cashOf` and `stockOf` write figures in the shape that the audit routes store.
 */
import { CashBook } from '../cash/CashBook.ts'
import { NIGHT_NOTES } from '../cash/notes.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import type { Audit, AuditType, Schedule } from './Audits.ts'

const HOUR_MS = 3_600_000
const TYPES: readonly AuditType[] = ['cash', 'inventory', 'combined']
const STATUSES: readonly Audit['status'][] = [
  ...(['completed', 'completed', 'completed', 'cancelled', 'completed', 'completed', 'missed'] as const),
]
const COUNT = 24

/** A count every second day. The newest has found too little cash and too many bottles. */
export function demoAudits(world: World): Audit[] {
  const now = world.clock.now().getTime()
  const people = world.get(People)
  const auditors = ['9000000003', '9000000001', '9000000002'].map((phone) => people.known(phone))
  const [first, second] = world.get(Shops).all
  return Array.from({ length: COUNT }, (_, at): Audit => {
    // The newest is combined so that it can show both a cash and a stock variance.
    const type = at === 0 ? 'combined' : TYPES[at % 3]!
    // The second and third are set by hand, so that one audit waits and one is running; the rest
    // go round the seven statuses, which makes the seventh, at 6, a missed one.
    const status = at === 1 ? 'pending' : at === 2 ? 'in_progress' : STATUSES[at % STATUSES.length]!
    const isBegun = status !== 'pending' && status !== 'missed'
    // Steps of 47 hours, not 48, let the time of day wander: the newest began 20 hours ago, the
    // next 67, then 114.
    const start = new Date(now - (at * 47 + 20) * HOUR_MS)
    // Only completed audits get an end and figures. They last 15 to 90 minutes, in steps of 25,
    // but the one at 4 takes just 45 seconds.
    const isCounted = status === 'completed'
    // Most counts are right.
    const short = at === 0 ? -500 : at % 5 === 0 ? 120 : 0
    const shopId = (at % 5 === 4 ? second! : first!).id
    return {
      id: demoId(`audit ${at}`),
      shopId,
      type,
      status,
      auditor: isBegun ? auditors[at % 3 === 2 ? 1 : at % 3] : undefined,
      scheduleId: undefined,
      scheduledAt: start,
      startedAt: isBegun ? start : undefined,
      completedAt: isCounted
        ? new Date(start.getTime() + (at === 4 ? 45_000 : (at % 4) * 25 * 60_000 + 900_000))
        : undefined,
      cash:
        isCounted && type !== 'inventory'
          ? cashOf(world.get(CashBook).inShop(shopId, start.getTime()), short)
          : undefined,
      stock: isCounted && type !== 'cash' ? stockOf(at === 0 ? 1 : at % 4 === 0 ? -2 : 0) : undefined,
      notes: at === 0 ? 'गल्ले में ₹500 कम, मैनेजर को बताया' : undefined,
    }
  })
}

/**
 * Takes as many of each note as fit into what is left: 1300 at a 500 note gives 2 and leaves 300
 * for the notes after it. Notes with a count of 0 are dropped.
 */
const cashOf = (expected: number, variance: number) => {
  const actual = expected + variance
  let left = actual
  const counts = NIGHT_NOTES.slice(1).map((note) => {
    const count = Math.floor(left / note)
    left -= count * note
    return [note, count] as const
  })
  const denominations = Object.fromEntries(counts.filter(([, count]) => count))
  return { expected_amount: expected, actual_amount: actual, variance, denominations, is_reconciled: variance === 0 }
}

/**
 * The whole variance falls on the first item: 1 makes its 10 bottles 11, and -2 makes them 8.
 */
const stockOf = (variance: number) => ({
  items_checked: 3,
  items_with_variance: variance ? 1 : 0,
  total_expected_value: 9300,
  total_actual_value: 9300 + variance * 200,
  items: [10, 24, 12].map((expected, at) => ({
    product_id: demoId(`audited product ${at}`),
    product_name: ['Hill Orchard 180ml', 'Kingbird 650 ML', 'Coral Bay 180ml'][at],
    expected_quantity: expected,
    actual_quantity: at === 0 ? expected + variance : expected,
    variance: at === 0 ? variance : 0,
    unit_price: 200,
  })),
})

/** One is overdue, one comes in 90 minutes, one is of the second shop. */
export function demoSchedules(world: World): Schedule[] {
  const now = world.clock.now().getTime()
  const [first, second] = world.get(Shops).all
  // The id hangs on the type alone, so a second schedule of the same type would get the same id.
  // `time` is only shown; when the count is due comes from `hours`.
  const schedule = (
    shopId: string,
    type: AuditType,
    frequency: Schedule['frequency'],
    hours: number,
    time: string,
  ): Schedule => ({
    id: demoId(`audit schedule ${type}`),
    shopId,
    type,
    frequency,
    time,
    isActive: true,
    next: new Date(now + hours * HOUR_MS),
    createdAt: new Date(now - 60 * 24 * HOUR_MS),
    updatedAt: undefined,
  })
  return [
    schedule(first!.id, 'cash', 'daily', -3, '18:00'),
    schedule(first!.id, 'inventory', 'weekly', 1.5, '21:30'),
    schedule(second!.id, 'combined', 'monthly', 5, '22:00'),
  ]
}
