/*
 * Builds the declarations that exist when the demo world starts, all in the first shop's sales
 * group. Those of three days ago take their sums from that day's sales, some of them deliberately
 * short, while the newer pair uses the report told in the chat. Ids are derived from names, so the
 * chat and the stored records can point to the same declaration without passing anything between
 * them.
 */
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { DailySales, paidOf } from '../sales/DailySales.ts'
import { REPORTED_AGO } from '../sales/demoSales.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { Chats } from './Chats.ts'
import type { Declaration } from './Declarations.ts'
import { DEMO_COUNT, DEMO_QUESTION, demoReport } from './declarations.notices.ts'

/**
 * Amounts are in paise, and `ago` counts days back from the business day of the world's clock.
 */
interface Told {
  readonly phone: string
  readonly ago: number
  readonly version?: number
  readonly cash: number
  readonly upi: number
  readonly expense?: number
  readonly handedOver?: number
  readonly counted?: number
  readonly id?: string
}

/** What the first shop's people have reported of the last days. The newer ones are told in the group, too. */
export function demoDeclarations(world: World): Declaration[] {
  const people = world.get(People)
  const shop = world.get(Shops).all[0]!
  const group = world.get(Chats).groups.find(({ form }) => form.shopId === shop.id && form.profile === 'sales')
  if (!group) refuse(500, 'The first shop has no sales group')
  const manager = people.known('9000000003')
  const now = world.clock.now()
  const dayAgo = (ago: number) => addDays(businessToday(now), -ago)

  // The ids come from phone, day and version: two reports alike in all three would collide unless
  // one is given its own id. The version also sets the minute, 17:31 for the first and 17:32 for
  // the second, so later versions are recorded later. A second version expects version 1 before
  // it, a first expects null. A count of zero still gets a receipt id, since only undefined means
  // not counted.
  const report = ({
    phone,
    ago,
    version = 1,
    cash,
    upi,
    expense = 0,
    handedOver = 0,
    counted,
    id,
  }: Told): Declaration => {
    const name = `report of ${phone} ${ago} days ago, version ${version}`
    const business_date = dayAgo(ago)
    return {
      id: id ?? demoId(name),
      groupId: group.id,
      person: people.known(phone),
      version,
      recordedAt: `${business_date}T17:${30 + version}:00.000Z`,
      body: {
        client_declaration_id: demoId(`client ${name}`),
        shop_id: shop.id,
        business_date,
        cash_received_paise: cash,
        digital: upi ? [{ provider: 'upi', amount_paise: upi }] : [],
        digital_total_paise: upi,
        expenses: expense ? [{ purpose: 'Chai', amount_paise: expense, payment_method: 'cash' }] : [],
        handed_over_paise: handedOver,
        cash_count_receipt_id: counted === undefined ? null : demoId(`count for ${name}`),
        note: null,
        expected_version: version > 1 ? version - 1 : null,
      },
      counted: counted ?? null,
    }
  }
  const reviewed = (declaration: Declaration, state: 'acknowledged' | 'questioned', note?: string): Declaration => {
    const client_review_id = demoId(`review of ${declaration.id}`)
    // Returns a copy, and leaves the note out altogether when there is none.
    return { ...declaration, review: { client_review_id, state, reviewer_id: manager.id, ...(note && { note }) } }
  }

  const paid = world
    .get(DailySales)
    .all.filter(({ shopId, day }) => shopId === shop.id && day === dayAgo(3))
    .map(paidOf)
  // Sales are kept in rupees and declarations in paise: 250 becomes 25,000.
  const cash = paid.reduce((all, one) => all + one.cash * 100, 0)
  const upi = paid.reduce((all, one) => all + one.upi * 100, 0)
  const [suresh, imran] = ['9000000006', '9000000007']
  const { cash_received_paise, digital_total_paise, cash_expense_paise, handed_over_paise } = demoReport
  const told = {
    phone: suresh,
    ago: REPORTED_AGO,
    cash: cash_received_paise,
    upi: digital_total_paise,
    expense: cash_expense_paise,
    handedOver: handed_over_paise,
  }
  // Must spell names as the desk's story does. 'second declaration' is what demoDesk asks for when
  // it puts 'second ' before 'declaration'.
  const idInStory = (name: string) => demoId(`${group.id} desk ${name}`)
  // Suresh's first report of the old day is 500 rupees short in cash, and his second has the full
  // sum. Imran's stays 1,300 rupees short.
  return [
    report({ phone: suresh, ago: 3, cash: cash - 50_000, upi }),
    reviewed(report({ phone: suresh, ago: 3, version: 2, cash, upi, expense: 12_000 }), 'acknowledged'),
    report({ phone: imran, ago: 3, cash: cash - 130_000, upi }),
    report({ phone: manager.phone, ago: 3, cash, upi }),
    reviewed(report({ ...told, id: idInStory('declaration') }), 'acknowledged', 'Theek hai'),
    reviewed(
      report({ ...told, version: 2, counted: DEMO_COUNT, id: idInStory('second declaration') }),
      'questioned',
      DEMO_QUESTION,
    ),
  ]
}
