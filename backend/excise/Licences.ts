import { addDays, businessToday, daysBetween, firstOfMonth } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

export interface Licence {
  readonly id: string
  readonly tenantId: string
  readonly shopId: string
  readonly number: string
  readonly type: string
  readonly issued: string
  /** Word for word as it was sent: a time without a zone is the phone's. */
  expiry: string
  readonly fee: number
  readonly authority: string | null
  updatedAt: Date
}

interface FeePayment {
  readonly id: string
  readonly licenceId: string
  readonly amount: number
  readonly method: string
  readonly reference: string
  readonly by: string
  readonly at: Date
}

const OFFICE = 'UP Excise Department'

export class Licences {
  readonly all: Licence[]
  readonly payments: FeePayment[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.all = demoLicences(world, world.get(Shops).all[0]!)
    world.shows('excise_licenses', () => this.all)
    world.shows('excise_payments', () => this.payments)
  }

  seenBy = (person: Person): Licence[] => this.all.filter(({ shopId }) => person.shopIds.includes(shopId))

  withId = (person: Person, id: unknown): Licence =>
    this.seenBy(person).find((one) => one.id === id) ?? refuse(404, 'This license is not there')

  pay(payment: Omit<FeePayment, 'id' | 'at'>): FeePayment {
    const whole = { ...payment, id: crypto.randomUUID(), at: this.world.clock.now() }
    this.payments.push(whole)
    return whole
  }
}

/** It is good until its last day has ended. */
export const daysLeft = ({ expiry }: Pick<Licence, 'expiry'>, now: Date): number =>
  daysBetween(businessToday(now), dayOf(expiry)!)

/** One for each way in which a licence can stand. */
function demoLicences(world: World, { id: shopId, tenantId }: Shop): Licence[] {
  const now = world.clock.now()
  const today = businessToday(now)
  const after = (days: number) => localMidnight(addDays(today, days))
  const some: readonly (readonly [type: string, expiry: string, fee: number, authority: string | null])[] = [
    ['FL-2A', after(31), 50_000, OFFICE],
    ['FL-17', after(20), 32_500, OFFICE],
    ['CL-2', after(0), 18_000.5, 'District Excise Officer'],
    ['COMPOSITE', localMidnight(addDays(firstOfMonth(today), -5)), 75_000, OFFICE],
    ['FL2A', after(240), 50_000, null],
  ]
  return some.map(([type, expiry, fee, authority], at) => ({
    id: demoId(`excise licence ${at}`),
    tenantId,
    shopId,
    number: `${type.replace('-', '')}/${today.slice(0, 4)}/${1041 + at}`,
    type,
    issued: localMidnight(addDays(today, -345 + 30 * at)),
    expiry,
    fee,
    authority,
    updatedAt: now,
  }))
}
