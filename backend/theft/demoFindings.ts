/*
 * Builds thirty findings and six cases for the demo shops, with times counted back from the
 * world's clock. Position decides everything about a finding: its age, severity, type, shop,
 * employee and product, so the same position gets the same mix at each start. Shops and the people
 * with the phone numbers used here have to exist before this runs, and the second shop is needed
 * too.
 */
import { demoId } from '../demo.ts'
import type { People } from '../people/People.ts'
import { Shops } from '../shops/Shops.ts'
import { USUAL } from '../stock/demoGoods.ts'
import type { World } from '../World.ts'
import type { Finding, TheftCase } from './TheftFindings.ts'

const HOUR_MS = 3_600_000

/**
 * The keys are also the list of known types: the demo findings cycle through them, and
 * `/standin/anomaly` refuses a type without a text here. A new key shifts the types of the demo
 * findings.
 */
export const FOUND: Readonly<Record<string, string>> = {
  cash_discrepancy: 'The drawer was short on three Fridays in a row.',
  inventory_mismatch: 'More bottles left the shelf than were sold.',
  sales_pattern: 'Sales fell by half between 8 PM and 10 PM.',
  return_anomaly: 'Five bottles came back without a bill.',
  price_manipulation: 'Sold below MRP eleven times.',
  void_pattern: 'Nine bills were voided right after the payment.',
  time_anomaly: 'Bills were written after the shop had closed.',
  employee_behavior: 'One counter gives twice as much credit as all others.',
}
const TYPES = Object.keys(FOUND)
const COUNT = 30
/** Whatever is harmless came last: who looks only at the newest misses the critical one. */
const HARMLESS = 12

export function demoFindings(world: World, people: People) {
  const now = world.clock.now().getTime()
  const [first, second] = world.get(Shops).all
  const employees = ['9000000006', '9000000007', '9000000008'].map((phone) => people.known(phone))
  const findings = Array.from({ length: COUNT }, (_, at): Finding => {
    // Ages grow with the position, which keeps the list newest first: 5 minutes for 0, then 4 to
    // 14 hours for 1 to 11, 50 hours for the critical one at 12, 55.5 for 13 and 143.5 for 29.
    const hours = at === 0 ? 1 / 12 : at < HARMLESS ? 3 + at : at === HARMLESS ? 50 : 50 + (at - HARMLESS) * 5.5
    const severity =
      at < HARMLESS ? 'low' : at === HARMLESS ? 'critical' : (['high', 'medium', 'low'] as const)[at % 3]!
    // One finding lacks employee, product and shop name, so that the empty values in the answers
    // occur as well.
    const isBare = at === 3
    const type = TYPES[at % TYPES.length]!
    const product = USUAL[at % USUAL.length]!
    return {
      id: demoId(`anomaly ${at}`),
      shopId: (at % 4 === 3 ? second! : first!).id,
      type,
      severity,
      value: at === HARMLESS ? 48_500 : 1500 + at * 125,
      expected: at === 5 ? 0 : at === HARMLESS ? 21_000 : 1000,
      zScore: severity === 'critical' ? 4.876 : 2.5 + (at % 7) / 10,
      text: FOUND[type]!,
      employee: isBare ? undefined : employees[at % employees.length],
      product: isBare || at % 2 ? undefined : { id: product.id, name: product.name },
      isNameless: isBare,
      at: new Date(now - hours * HOUR_MS),
      answer: at > 25 ? { kind: 'acknowledged', by: people.known('9000000001').id } : undefined,
    }
  })
  // Positions 1 to 12 get alerts: eleven harmless ones and, as the oldest, the critical one. The
  // very newest finding has none.
  return { findings, alerted: findings.slice(1, HARMLESS + 1), cases: demoCases(now, first!.id, people) }
}

function demoCases(now: number, shopId: string, people: People): TheftCase[] {
  const manager = people.known('9000000003')
  const day = 24 * HOUR_MS
  // Days count from now: 3 is due in three days, -1 was due yesterday, undefined has no due date.
  const all: [title: string, status: string, dueInDays: number | undefined, loss: number, recovered: number][] = [
    ['Friday drawer of counter 2', 'open', 3, 18_500, 0],
    ['Missing cartons of beer', 'in_progress', -1, 42_000, 0],
    ['Voided bills in the evening', 'pending_review', 5, 6200, 0],
    ['Sold below MRP', 'resolved', -6, 9400, 7000],
    ['Broken bottles without photos', 'closed', undefined, 1800, 0],
    ['Credit without names', 'escalated', undefined, 23_750, 0],
  ]
  // The first case is TC-101 and one day old, the second TC-102 and two days old, and so on. Every
  // second one has the manager as assignee.
  return all.map(([title, status, due, loss, recovered], at) => ({
    id: demoId(`case ${at}`),
    shopId,
    number: `TC-${String(101 + at)}`,
    title,
    text: `${title}: what the register says and what was found do not agree.`,
    status,
    assignee: at % 2 ? manager : undefined,
    loss,
    recovered,
    due: due === undefined ? undefined : new Date(now + due * day),
    createdAt: new Date(now - (at + 1) * day),
  }))
}
