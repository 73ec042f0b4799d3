import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import { DayRegister, type RegisterLine } from '../reports/DayRegister.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'

const KINDS = ['country_liquor', 'imfl', 'beer', 'wine', 'low_alcohol'] as const
type Kind = (typeof KINDS)[number]

export interface ExciseReport {
  readonly id: string
  readonly shopId: string
  readonly day: IsoDay
  /** Of that day, as the register told it when the report was made. */
  lines: readonly RegisterLine[]
  attempts: number
  uploadedAt: Date | null
  sms: string | null
}

/** The days of each shop that were written down for the state. */
export class ExciseReports {
  readonly all: ExciseReport[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const shop = world.get(Shops).all[0]!
    const today = businessToday(world.clock.now())
    // Yesterday's is still to be made.
    for (let ago = 11; ago >= 2; ago--) {
      const { report } = this.make(shop, addDays(today, -ago))
      if (ago === 5) report.lines = report.lines.filter(({ product }) => kindOf(product.category) === 'low_alcohol')
      // In the evening, after the shop has closed.
      if (ago !== 2 && ago !== 3 && ago !== 8) this.upload(report, new Date(`${report.day}T17:35:00Z`))
      if (ago === 6) report.sms = null
    }
  }

  /** Newest first. */
  seenBy = (person: Person): ExciseReport[] =>
    this.all.filter(({ shopId }) => person.shopIds.includes(shopId)).toSorted((a, b) => (a.day < b.day ? 1 : -1))

  withId = (person: Person, id: string): ExciseReport =>
    this.seenBy(person).find((one) => one.id === id) ?? refuse(404, 'This report is not there')

  /** Made again as long as the state hasn't got it. */
  make({ id: shopId }: Shop, day: IsoDay): { report: ExciseReport; isNew: boolean } {
    const known = this.all.find((one) => one.shopId === shopId && one.day === day)
    const report = known ?? {
      id: crypto.randomUUID(),
      shopId,
      day,
      lines: [],
      attempts: 0,
      uploadedAt: null,
      sms: null,
    }
    if (!known) this.all.push(report)
    if (!report.uploadedAt) report.lines = this.world.get(DayRegister).of(shopId, day)
    return { report, isNew: !known }
  }

  /** What the state has, it gets no second time. */
  upload(report: ExciseReport, at = this.world.clock.now()): void {
    if (report.uploadedAt) return
    report.attempts += 1
    report.uploadedAt = at
    report.sms = `Excise: stock report of ${report.day} received, ref ${report.day.replaceAll('-', '')}`
  }
}

function kindOf(category: string): Kind {
  if (/rtd|breezer|low[- ]alcohol/i.test(category)) return 'low_alcohol'
  if (/country/i.test(category)) return 'country_liquor'
  if (/wine/i.test(category)) return 'wine'
  return isBeer(category) || /lager/i.test(category) ? 'beer' : 'imfl'
}

/** Goods of which there were none are in no list. */
export function breakdown(lines: readonly RegisterLine[], countOf: (line: RegisterLine) => number) {
  const entries = lines.flatMap((line) => {
    const { id, name, category, mrp = 0 } = line.product
    const quantity = countOf(line)
    const entry = { product_id: id, product_name: name, quantity, value: quantity * mrp }
    return quantity ? [{ kind: kindOf(category), entry }] : []
  })
  return Object.fromEntries(KINDS.map((kind) => [kind, entries.flatMap((one) => (one.kind === kind ? one.entry : []))]))
}
