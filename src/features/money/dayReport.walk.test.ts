import fc from 'fast-check'
import { expect } from 'vitest'
import { Declarations } from '#backend/chat/Declarations.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { Handset, type Trouble, troubles } from '#core/randomDays/Handset.ts'
import { walk } from '#core/randomDays/walk.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { cashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import { findSalesGroup } from '#data/money/day-reports/salesGroupOf.ts'
import { CashCountState } from './cash-count/CashCountState.ts'
import { DayReportState } from './day-accounts/DayReportState.ts'
import { JaanchState } from './day-accounts/JaanchState.ts'
import type { ReportFields } from './day-accounts/ReportFields.ts'
import { SalesmanKhateState } from './day-accounts/SalesmanKhateState.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const
const DAY_MS = 86_400_000
/** Until then a request may still arrive. */
const LATE_MS = 500_000
const POST = 'POST /api/chat/groups'

/** What he has written on one of his phones of a day's cash, and when. */
interface Written {
  readonly cash: string
  readonly at: number
}

type Body = Declarations['all'][number]['body']

interface Report extends Written {
  readonly day: IsoDay
  end: 'recorded' | 'doubt'
}

/** A salesman with two phones, who reports two days, and corrects himself; and a manager who looks at it. */
class Salesman {
  readonly phones: readonly Handset[]
  readonly manager: Handset
  readonly shop: { readonly id: string; readonly name: string }
  readonly days: readonly [IsoDay, IsoDay]
  readonly reports: Report[] = []
  /** By phone and day: what he has typed, and not sent. */
  readonly typed = new Map<string, Written>()
  /** Sent in the moment in which the phone died: what he hadn't changed may lie there as typed, or not. */
  readonly cutOff = new Map<string, Written>()
  /** By phone and day: what he has counted there last. */
  readonly counts = new Map<string, { readonly rupees: number; readonly at: number }>()
  /** By phone and day: the newest report that this phone has seen. */
  readonly seen = new Map<string, Written | undefined>()
  readonly #known: ReadonlySet<string>

  constructor(phones: readonly Handset[], manager: Handset) {
    this.phones = phones
    this.manager = manager
    this.shop = manager.world.get(Shops).all[0]!
    const day = (ago: number) =>
      new Date(manager.clock.now().getTime() - ago * DAY_MS).toISOString().slice(0, 10) as IsoDay
    this.days = [day(0), day(1)]
    this.#known = new Set(manager.world.get(Declarations).all.map(({ id }) => id))
  }

  /** `moves`: he notices that he has written it for the wrong day. `meanwhile`: what he sends from his other phone. */
  async write(
    which: number,
    at: 0 | 1,
    [meanwhile, cash]: readonly [string, string],
    isOffline: boolean,
    moves: boolean,
    tries: readonly Trouble[],
  ) {
    const phone = this.phones[which]!
    const { app } = phone
    let day = this.days[at]
    const own = new SalesmanKhateState(app, this.shop.id)
    phone.connect(!isOffline)
    const before = this.#newest(day)
    await phone.until(own.show(day))
    // What was late may arrive while he looks at the form: only what his phone has read counts as seen.
    const read = this.#written(own.receipt?.id)
    if (!isOffline) expect(read?.at ?? 0, `report read of ${day}`).toBeGreaterThanOrEqual(before?.at ?? 0)
    const form = new DayReportState(app, {
      shopId: this.shop.id,
      shopName: this.shop.name,
      role: 'salesman',
      ...own.toWrite,
    })
    const leave = form.start()
    await phone.pass(2000)
    phone.connect(true)
    if (!isOffline) this.seen.set(`${which} ${day}`, read)
    const cutOff = this.cutOff.get(`${which} ${day}`)
    this.cutOff.delete(`${which} ${day}`)
    if (cutOff?.cash === shownIn(form.fields)) {
      // Where the report says the same, nobody sees whether it lies there typed as well.
      const isReport = cutOff.cash === this.seen.get(`${which} ${day}`)?.cash
      if (!isReport) this.#type(`${which} ${day}`, cutOff)
      else if (cash === '' && tries.length === 0) this.cutOff.set(`${which} ${day}`, cutOff)
    }
    const shown = this.#shown(which, day)
    if (!isOffline) this.#dropOlder(`${which} ${day}`)
    // Without a line this phone may have forgotten what it has seen.
    if (!isOffline || this.typed.has(`${which} ${day}`)) expect(shownIn(form.fields), `on opening ${day}`).toBe(shown)
    const counted = this.counts.get(`${which} ${day}`)
    // The report may name a later count of his other phone.
    const isLast = counted && (this.seen.get(`${which} ${day}`)?.at ?? 0) < counted.at
    if (isLast && !isOffline) expect(form.fields.countLink?.rupees, `what was counted on ${day}`).toBe(counted.rupees)
    if (meanwhile) await this.write(1 - which, at, ['', meanwhile], false, false, ['none', 'none'])
    if (cash !== '') {
      fill(form.fields, cash)
      this.#type(`${which} ${day}`, { cash, at: this.#now })
      await phone.pass(1000)
    }
    if (moves && cash !== '') {
      const other = this.days[1 - at]!
      const there = this.typed.get(`${which} ${other}`)
      await phone.until(form.show(other))
      await phone.pass(1000)
      const cutOff = this.cutOff.get(`${which} ${other}`)
      this.cutOff.delete(`${which} ${other}`)
      if (!there && cutOff?.cash === shownIn(form.fields) && cutOff.cash !== cash) {
        this.#type(`${which} ${other}`, cutOff)
      } else if (!there) {
        const moved = this.typed.get(`${which} ${day}`)!
        this.#type(`${which} ${other}`, moved)
        this.typed.delete(`${which} ${day}`)
        // With the same figures there already, these may have stayed behind.
        if (cutOff?.cash === cash) this.cutOff.set(`${which} ${day}`, moved)
      }
      day = other
      expect(shownIn(form.fields), `after moving to ${day}`).toBe(this.typed.get(`${which} ${day}`)!.cash)
    }
    let report: Report | undefined
    let version: number | undefined
    for (const trouble of tries) {
      const draft = form.check()
      if (!draft) break
      // Sent again as it was, it is the same report. Only once it would replace another one it is his next.
      if (!report || version !== form.replaced?.version) {
        version = form.replaced?.version
        report = { day, cash: shownIn(form.fields), at: this.#now, end: 'doubt' }
        this.reports.push(report)
      }
      const receipt = await phone.during(trouble, POST, () => form.submit(draft))
      if (phone.app !== app) {
        this.cutOff.set(`${which} ${day}`, report)
        break
      }
      // What wasn't taken lies there as if he had just typed it.
      this.#type(`${which} ${day}`, report)
      const others = this.reports.some((one) => one !== report && this.#now - one.at < LATE_MS)
      if (!receipt && trouble === 'none' && !isOffline && !meanwhile && !(moves && cash) && !others) {
        expect.fail(`${day}: ${report.cash} isn't taken: ${form.sending.error}`)
      }
      if (receipt) {
        report.end = 'recorded'
        this.typed.delete(`${which} ${day}`)
        expect(this.#newest(day)?.cash).toBe(report.cash)
        break
      }
      // He reads why before he taps again.
      await phone.pass(1000)
    }
    if (phone.app === app) leave()
    own.stop()
    await this.#later()
  }

  /** Counts the notes of that day: whoever reports it afterwards means them. */
  async count(which: number, at: 0 | 1, notes: number) {
    const phone = this.phones[which]!
    const { app } = phone
    const group = await phone.until(findSalesGroup(app.get(ChatApi), this.shop.id))
    const scope = cashCountScope(app.session, group as ChatGroup)!
    const state = new CashCountState(app, scope, this.days[at])
    const end = state.start()
    await phone.pass(1000)
    await phone.until(state.change({ notes: new Map([[500, notes]]) }))
    const receipt = await phone.until(state.submit())
    expect(receipt?.totalRupees).toBe(notes * 500)
    end()
    this.counts.set(`${which} ${this.days[at]}`, { rupees: notes * 500, at: this.#now })
    await this.#later()
  }

  async check(at: 0 | 1, isSeen: boolean, tries: readonly Trouble[]) {
    const { manager } = this
    const state = new JaanchState(manager.app, this.shop.id)
    await manager.until(state.show(this.days[at]))
    const { value } = state.reports
    const mine = typeof value === 'object' && value.receipts.find(({ id }) => !this.#known.has(id))
    if (!mine) return
    for (const trouble of tries) {
      const { app } = manager
      const end = await manager.during(trouble, POST, () => state.review(mine, isSeen, isSeen ? '' : 'Why?'))
      if (manager.app !== app) return
      if (end !== 'recorded') continue
      const { review } = this.#all.find(({ id }) => id === mine.id)!
      expect(review?.state).toBe(isSeen ? 'acknowledged' : 'questioned')
      return
    }
  }

  restart = (which: number, isWarned: boolean) => this.phones[which]!.restart(isWarned)
  pass = () => this.manager.pass()
  sleep = (time: string) => this.manager.sleepUntil(time)

  /** Each report is there once, and the last one that he was told of is the one that counts. */
  async close() {
    await this.manager.pass()
    for (const day of this.days) {
      const left = this.#all.filter(({ body }) => body.business_date === day).map(({ body }) => this.#cashIn(body))
      const mine = this.reports.filter((one) => one.day === day)
      for (const { cash } of mine.filter(({ end }) => end === 'recorded')) {
        if (!left.includes(cash)) expect.fail(`${day}: ${cash} was told as recorded, and isn't there`)
        left.splice(left.indexOf(cash), 1)
      }
      const doubts = mine.filter(({ end }) => end === 'doubt').map(({ cash }) => cash)
      for (const cash of left) {
        if (!doubts.includes(cash)) expect.fail(`${day}: ${cash} is there, and was sent only once or never`)
        doubts.splice(doubts.indexOf(cash), 1)
      }
      const last = mine.findLastIndex(({ end }) => end === 'recorded')
      if (last < 0) continue
      const since = mine[last]!.at - LATE_MS
      const mayCount = mine.filter((one, at) => at >= last || (one.end === 'doubt' && one.at > since))
      const counts = this.#newest(day)?.cash
      if (!mayCount.some(({ cash }) => cash === counts))
        expect.fail(`${day}: ${counts} counts, and he was told another`)
    }
  }

  /** Minutes later, without each second of them: most of a walk's time would go there. */
  async #later() {
    const { clock } = this.manager
    clock.set(new Date(this.#now + 90_000))
    await clock.move(0)
  }

  #type(place: string, written: Written) {
    this.typed.set(place, written)
    this.cutOff.delete(place)
  }

  /** What he has reported since is never covered by it again. Within a minute nobody can tell which came first. */
  #dropOlder(place: string) {
    const [typed, { at = 0 } = {}] = [this.typed.get(place), this.seen.get(place)]
    if (!typed || typed.at >= at) return
    this.typed.delete(place)
    if (at - typed.at < 60_000) this.cutOff.set(place, typed)
  }

  /** What he typed here last, unless he has reported something since. */
  #shown(which: number, day: IsoDay): string {
    const [typed, seen] = [this.typed.get(`${which} ${day}`), this.seen.get(`${which} ${day}`)]
    return (typed && (!seen || typed.at > seen.at) ? typed : seen)?.cash ?? ''
  }

  #newest = (day: IsoDay) => this.#written(this.#all.findLast(({ body }) => body.business_date === day)?.id)

  #written(id: string | undefined): Written | undefined {
    const found = this.#all.find((one) => one.id === id)
    return found && { cash: this.#cashIn(found.body), at: Date.parse(found.recordedAt) }
  }

  #cashIn = ({ cash_received_paise: cash, digital_total_paise: upi, handed_over_paise: handedOver, expenses }: Body) =>
    told(
      `${cash / 100}`,
      [upi, handedOver, ...expenses.map(({ amount_paise }) => amount_paise)].map((paise) => paise / 100),
    )

  get #all() {
    return this.manager.world.get(Declarations).all.filter(({ id }) => !this.#known.has(id))
  }
  get #now() {
    return this.manager.clock.now().getTime()
  }
}

/** By UPI, handed over, and spent twice: it goes with the cash, so that one figure tells the whole report. */
const restOf = (cash: string) => (cash ? [10, 2, 100, 50].map((part) => Number(cash) / part) : [])

const told = (cash: string, rest: readonly number[]): string =>
  `${rest}` === `${restOf(cash)}` ? cash : `${cash} with ${rest}`

function fill(fields: ReportFields, cash: string) {
  const [upi, handedOver, ...spent] = restOf(cash).map(String)
  fields.cash.type(cash)
  fields.digital.get('upi')!.type(upi!)
  fields.handedOver.type(handedOver!)
  for (const [at, amount] of spent.entries()) {
    if (!fields.rows[at]) fields.addRow()
    fields.rows[at]!.purpose.type('Ice')
    fields.rows[at]!.amount.type(amount)
  }
}

function shownIn({ cash, digital, handedOver, rows }: ReportFields): string {
  const rest = [digital.get('upi')!, handedOver, ...rows.map(({ amount }) => amount)]
  return told(
    cash.text,
    rest.flatMap(({ text }) => (text ? Number(text) : [])),
  )
}

/** He leaves without sending it, or tries until it is clear. Most often he only has to tap again. */
const tries = fc.oneof(
  fc.constant([]),
  fc.constant<Trouble[]>(['answer lost', 'none']),
  fc.array(troubles, { minLength: 2, maxLength: 3 }),
)
/** Once in a while. */
const seldom = fc.nat(3).map((one) => one === 3)
const phone = fc.nat(1)
const day = fc.constantFrom(0 as const, 1 as const)

walk("a day's report", {
  shop: fc.constant(0),
  begin: async () => {
    const first = await Handset.of(SALESMAN)
    return new Salesman([first, await Handset.of(SALESMAN, first)], await Handset.of(MANAGER, first))
  },
  steps: {
    write: [
      phone,
      day,
      fc.tuple(fc.constantFrom('', '', '', '700'), fc.constantFrom('', '1500', '2000', '3000')),
      seldom,
      seldom,
      tries,
    ],
    count: [phone, day, fc.integer({ min: 1, max: 4 })],
    check: [day, fc.boolean(), tries],
    restart: [phone, fc.boolean()],
    pass: [],
    sleep: [fc.constantFrom('00:30', '11:00')],
  },
  often: { write: 6 },
  mostSteps: 12,
})
