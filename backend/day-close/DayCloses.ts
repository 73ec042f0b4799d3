import type { Context } from 'hono'
import { sha256 } from '#core/ids/sha256.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { mayOnly, refuse } from '../answers.ts'
import { Chats } from '../chat/Chats.ts'
import { Revisions } from '../corrections/Revisions.ts'
import { demoId } from '../demo.ts'
import { once } from '../media/Picture.ts'
import { type DailySale, DailySales } from '../sales/DailySales.ts'
import { DayClosings } from '../sales/DayClosings.ts'
import type { World } from '../World.ts'

/** In their order, each with what it is seen under: two steps may act on the same revision. */
const STEPS = {
  enroll: 'pages',
  seal: 'sheets',
  execute: 'sheets',
  close: 'sale',
  enroll_finance: 'payment',
  settle: 'payment',
  sources: 'sources',
  close_finance: 'day',
  report: 'report',
} as const
type Step = keyof typeof STEPS
const ORDER = Object.keys(STEPS) as Step[]

interface Report {
  readonly bytes: Uint8Array<ArrayBuffer>
  readonly sha256: string
}

/** One day of a shop on its way to being closed: first its sale, then its money. */
export class DayClose {
  readonly id: string
  readonly executionId: string
  readonly saleClosureId: string
  readonly financeClosureId: string
  readonly groupId: string
  readonly shopId: string
  readonly day: IsoDay
  readonly taken: Step[] = []
  /** Under which each step was taken: whoever repeats it gets the same answer, whatever was read anew since. */
  private readonly held = new Map<string, string>()
  private booked: ReadonlySet<string> | undefined
  private readonly world: World

  constructor(world: World, groupId: string, shopId: string, day: IsoDay) {
    const id = (name: string) => demoId(`${name} of ${groupId} ${day}`)
    this.world = world
    this.id = id('close')
    this.executionId = id('execution')
    this.saleClosureId = id('closed sale')
    this.financeClosureId = id('closed money')
    this.groupId = groupId
    this.shopId = shopId
    this.day = day
  }

  /**
   * Those that count, or still wait to. Once they are booked, a sheet that comes late is none of them, and a corrected one
   * says what it says now: else a day that told no payment could never be settled.
   */
  get sheets(): readonly DailySale[] {
    const { booked } = this
    if (booked) return this.world.get(DailySales).all.filter(({ id }) => booked.has(id))
    const isOurs = ({ shopId, day, status }: DailySale) =>
      shopId === this.shopId && day === this.day && (status === 'pending' || status === 'approved')
    return this.world.get(DailySales).all.filter(isOurs)
  }

  book(): void {
    this.booked = new Set(this.sheets.map(({ id }) => id))
  }

  revision(step: Step): string {
    const part = STEPS[step]
    return this.held.get(part) ?? this.world.get(Revisions).of(this.id, ` ${part}`)
  }

  has = (step: Step): boolean => this.taken.includes(step)

  /** 422 unless this step is the next one, or was taken already. */
  mustBeAt(step: Step): void {
    const before = ORDER[ORDER.indexOf(step) - 1]
    if (before && !this.has(before)) refuse(422, `"${before}" comes before this step`)
  }

  /** `work` is done once, however often a step is repeated that books something. */
  take(c: Context, step: Step, work?: () => void): { ETag: string } {
    mayOnly(this.world.who(c), ['manager', 'admin', 'owner'], 'close a day')
    this.mustBeAt(step)
    const revision = this.revision(step)
    const headers = this.world.get(Revisions).mustHold(c, revision)
    const isNew = !this.has(step)
    // The pages of a day may grow, and are looked at each time.
    if (isNew || step === 'enroll') work?.()
    if (isNew) this.taken.push(step)
    if (step !== 'enroll') this.held.set(STEPS[step], revision)
    return headers
  }

  /** What a step would act on. */
  seen(step: Step) {
    this.mustBeAt(step)
    const revision = this.revision(step)
    return { revision, headers: { ETag: `"${revision}"` } }
  }

  readonly reports = new Map<'sale' | 'finance', () => Promise<Report>>()

  /** Drawn when the first one asks for it, and then the same for ever. */
  report(kind: 'sale' | 'finance', write: () => Promise<Uint8Array<ArrayBuffer>>): Promise<Report> {
    const made = this.reports.get(kind) ?? once(async () => reportOf(await write()))
    this.reports.set(kind, made)
    return made()
  }
}

const reportOf = async (bytes: Uint8Array<ArrayBuffer>): Promise<Report> => ({ bytes, sha256: await sha256(bytes) })

export const pdfAnswer = ({ bytes, sha256 }: Report, headers: Record<string, string> = {}): Response =>
  new Response(bytes, { headers: { 'Content-Type': 'application/pdf', ETag: `"${sha256}"`, ...headers } })

export class DayCloses {
  readonly all: DayClose[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    world.shows('day_closes', () =>
      this.all.map(({ id, shopId, day, taken }) => ({ id, shop_id: shopId, business_day: day, steps: taken })),
    )
  }

  /** Whether its money is closed too, from here or by the older way. */
  isClosed = (shopId: string, day: string): boolean => this.world.get(DayClosings).find(shopId, day) !== undefined

  /** Whether the payment of its day, this sheet's among it, is in the books. */
  hasSettled = ({ id, shopId, day }: DailySale): boolean =>
    this.all.some(
      (close) =>
        close.shopId === shopId &&
        close.day === day &&
        close.has('settle') &&
        close.sheets.some((sheet) => sheet.id === id),
    )

  /** Of the group and day in the address, for every member. */
  at(c: Context): DayClose {
    const group = this.world.get(Chats).group(c.req.param('group'))
    group.of(this.world.who(c))
    const day = readIsoDay(c.req.param('day') ?? '')
    const { shopId } = group.form
    if (!day || !shopId) refuse(404, 'No such day')
    const known = this.all.find((close) => close.groupId === group.id && close.day === day)
    const close = known ?? new DayClose(this.world, group.id, shopId, day)
    if (!known) this.all.push(close)
    const id = c.req.param('manifest')
    if (id !== undefined && id !== close.id) refuse(404, 'No such manifest')
    return close
  }
}
