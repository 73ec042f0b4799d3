import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { People } from '../people/People.ts'
import { REPORTED_AGO } from '../sales/demoSales.ts'
import { Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

/** A shop's count of one night. Each change is a new version of the same record. */
export interface NightForm {
  /** Of the day's record. */
  readonly id: string
  readonly shopId: string
  readonly day: IsoDay
  readonly version: number
  /** Who has written it. */
  readonly actorId: string
  readonly itemId: string
  /** The form, letter for letter as it came. */
  readonly text: string
  /** In rupees. */
  readonly figures: Readonly<Record<string, number>>
  readonly expenses: readonly NightExpense[]
}

interface NightExpense {
  readonly itemId: string
  readonly entryId: string
  readonly label: string
  readonly amount: number
}

export interface NightSections {
  readonly denominations: Readonly<Record<string, number>>
  readonly upi: Readonly<Record<string, number>>
  readonly expenses: Readonly<Record<string, number>>
}

/** The record of the night that the manager of the demo world has written down, in the first shop. */
export const LAST_NIGHT = demoId('last night')

/** What the shops have written down about their nights. */
export class NightForms {
  /** All versions, the newest last. */
  readonly all: NightForm[] = []

  constructor(world: World) {
    const shop = world.get(Shops).all[0]!
    const manager = world.get(People).known('9000000003')
    // What the salesman reports of that day, less what he has spent.
    const notes = '{"500":54,"100":1,"50":1}'
    const text = `{"denominations":${notes},"upi":{"PhonePe":12200.5,"Paytm":6000},"expenses":{"Chai":300}}`
    const day = addDays(businessToday(world.clock.now()), -REPORTED_AGO)
    this.add({ shopId: shop.id, day, actorId: manager.id, text }, LAST_NIGHT)
    world.shows('nights', () =>
      this.all.map(({ shopId, day, version, text }) => ({
        shop_id: shopId,
        date: day,
        version,
        form: JSON.parse(text),
      })),
    )
  }

  add(
    { shopId, day, actorId, text }: Pick<NightForm, 'shopId' | 'day' | 'actorId' | 'text'>,
    newId = demoId(`night ${shopId} ${day}`),
  ): NightForm {
    const { denominations, upi, expenses }: NightSections = JSON.parse(text)
    const before = this.latest(shopId, day)
    const id = before?.id ?? newId
    const version = (before?.version ?? 0) + 1
    const itemId = demoId(`${id} ${version}`)
    const sum = (section: NightSections['upi']) =>
      Object.values(section).reduce((all, one) => all + Math.round(one * 100), 0) / 100
    const form: NightForm = {
      id,
      shopId,
      day,
      version,
      actorId,
      itemId,
      text,
      figures: {
        cash_total: Object.entries(denominations).reduce((all, [note, count]) => all + Number(note) * count, 0),
        upi_total: sum(upi),
        expense_total: sum(expenses),
      },
      expenses: Object.entries(expenses).map(([label, amount]) => {
        const half = (name: string) => demoId(`${name} ${id} ${label}`).replaceAll('-', '')
        return { itemId, entryId: half('entry') + half('of'), label, amount }
      }),
    }
    this.all.push(form)
    return form
  }

  /** The newest of that shop's day. */
  latest = (shopId: string, day: string): NightForm | undefined =>
    this.all.findLast((form) => form.shopId === shopId && form.day === day)

  /** The newest under that record. */
  known = (id: string | undefined): NightForm | undefined => this.all.findLast((form) => form.id === id)
}
