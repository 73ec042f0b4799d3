import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { asNumber } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees, toPaise } from '#core/money/rupees.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DayClosing, DayClosingService } from '#unopened/sales/day-close/DayClosingService.ts'

/** Notes, UPI and expenses of a day, each with its total. Amounts are in rupees. */
export type ClosingFigures = Omit<DayClosing, 'shopId' | 'date'>

const GROUPS = [
  { parts: 'cashDenominations', total: 'cashTotal', wire: ['cash_denominations', 'cash_total'] },
  { parts: 'upiBreakdown', total: 'upiTotal', wire: ['upi_breakdown', 'upi_total'] },
  { parts: 'expenses', total: 'expenseTotal', wire: ['expenses', 'expense_total'] },
] as const

/**
 * What one shop has said at the end of one day, and what somebody types there now. Another shop or day is another
 * object: a late answer can't reach it, and nobody saves the cash of one shop for the other.
 */
export class DayFigures extends InApp {
  /** The newest entry, for the form that says how it has ended. */
  saving: SureSave | undefined = undefined
  /** As the server has it. */
  private known: ClosingFigures = {}
  /** The last that was known, however old. */
  #last: ClosingFigures | undefined
  /** Typed, and not yet saved for sure. */
  private typed: ClosingFigures = {}
  /** What the server had when the form was opened, and when he began to type what isn't saved yet. */
  #opened: ClosingFigures | undefined
  #before: ClosingFigures = {}
  readonly #closings = this.app.get(DayClosingService)
  readonly #latest: LatestLoad
  readonly #shopId: string
  readonly #day: IsoDay
  #running: Promise<SureSave['state'] | undefined> | undefined

  constructor(app: App, shopId: string, day: IsoDay) {
    super(app)
    this.#latest = new LatestLoad(app.session)
    this.#shopId = shopId
    this.#day = day
    makeState<this, 'known' | 'typed'>(this, { saving: observableRef, known: observableRef, typed: observableRef })
  }

  get shown(): ClosingFigures {
    return { ...this.known, ...this.typed }
  }

  /** What is known is old. What was typed stays. */
  forget() {
    this.known = {}
  }

  async load(): Promise<void> {
    const isWanted = this.#latest.start()
    try {
      const { success, data } = await this.#closings.load(this.#day, this.#shopId)
      const known = success && data && readClosing(data)
      if (!known || !isWanted()) return
      this.#last = known
      runInAction(() => Object.assign(this, { known }))
    } catch (error) {
      AppLogger.error('[DayClosing] Load failed: ', error)
    }
  }

  /** Without a network a form begins with the last that was known. false: nothing ever was. */
  async loadForForm(): Promise<boolean> {
    await this.load()
    runInAction(() => {
      this.known = this.#last ?? {}
    })
    this.#opened = this.known
    return this.#last !== undefined
  }

  /** Answers how it has ended. Without figures it tries again what was typed before. */
  save(changed: ClosingFigures): Promise<SureSave['state'] | undefined> {
    const now = this.shown
    for (const { parts, total } of GROUPS) {
      if (changed[parts] === undefined && changed[total] === undefined) continue
      // A total goes out only beside its parts: without any, it would be told as saved and be lost.
      const sum = changed[total] ?? now[total]
      // 250.1 and 0.2 make 250.29999999999998, which the books would keep.
      const rupees = sum === undefined ? sum : toPaise(sum) / 100
      const group = { [parts]: changed[parts] ?? now[parts] ?? {}, [total]: rupees }
      if (this.typed[parts] === undefined)
        this.#before = { ...this.#before, [parts]: (this.#opened ?? this.known)[parts] }
      this.typed = { ...this.typed, ...group }
    }
    this.#opened = undefined
    this.#running ??= this.#saveTyped().finally(() => {
      this.#running = undefined
    })
    return this.#running
  }

  /** One write after the other, or an older one could arrive last. */
  async #saveTyped() {
    let sent: ClosingFigures = {}
    while (Object.keys(this.typed).length > 0) {
      const isAgain = this.saving?.state === 'unknown'
      const saving = isAgain ? this.saving! : new SureSave(this.app)
      if (!isAgain) this.#sent = this.#written = this.typed
      sent = this.#sent
      runInAction(() => Object.assign(this, { saving }))
      const end = await saving.save(
        () => this.#send(sent),
        () => this.#look(this.#written),
      )
      if (end !== 'saved') return end
      this.#latest.drop()
      this.#keep(sent)
    }
    return 'saved'
  }
  /** What the newest attempt holds, and how it went out: beside what others have entered. */
  #sent: ClosingFigures = {}
  #written: ClosingFigures = {}

  /** What was typed meanwhile still has to go: parts and total together, though one of them may be the same again. */
  #keep(saved: ClosingFigures) {
    const { typed } = this
    const newer = GROUPS.filter(({ parts, total }) => typed[parts] !== saved[parts] || typed[total] !== saved[total])
    this.#before = { ...this.#before, ...this.#written }
    runInAction(() => {
      this.known = { ...this.known, ...this.#written }
      this.#last &&= { ...this.#last, ...this.#written }
      this.typed = Object.fromEntries(
        newer.flatMap(({ parts, total }) => [parts, total].map((key) => [key, typed[key]])),
      )
    })
  }

  /** The other groups as they are now: a colleague may have counted the drawer since this page was opened. */
  async #send(typed: ClosingFigures): Promise<ApiResponse> {
    const present = await this.#closings.load(this.#day, this.#shopId)
    // Nothing has been sent yet, whatever this failure looks like.
    if (!present.success || !present.data) return new ApiResponse({ ...present, success: false, mayHaveArrived: false })
    const others = Object.fromEntries(
      GROUPS.flatMap(({ parts, total, wire }) => [
        [parts, present.data?.[wire[0]] ?? undefined],
        [total, present.data?.[wire[1]] ?? undefined],
      ]),
    )
    this.#written = besideOthers(typed, this.#before, readClosing(present.data))
    return this.#closings.save({ ...others, ...this.#written, shopId: this.#shopId, date: this.#day })
  }

  async #look(typed: ClosingFigures) {
    const { success, data } = await this.#closings.load(this.#day, this.#shopId)
    if (!success || !data) return undefined
    const isThere = ({ parts, total, wire }: (typeof GROUPS)[number]) =>
      typed[parts] === undefined ||
      (sameJson(amountsIn(data[wire[0]]), { ...typed[parts] }) && asNumber(data[wire[1]]) === (typed[total] ?? 0))
    return { isDone: GROUPS.every(isThere) }
  }
}

/**
 * He may try again hours after he has typed it: only what he has changed takes the place of what is there by then. Notes
 * are counted as a whole.
 */
function besideOthers(typed: ClosingFigures, before: ClosingFigures, now: ClosingFigures): ClosingFigures {
  const merged = GROUPS.flatMap(({ parts, total }) => {
    if (parts === 'cashDenominations') return []
    const [mine, old = {}, theirs] = [typed[parts], before[parts], now[parts]]
    if (!mine || !theirs || sameJson(theirs, old)) return []
    // A total of its own has no parts that could stand beside others.
    if (toPaise(typed[total] ?? 0) !== toPaise(sumRupees(Object.values(mine)))) return []
    const amounts = Object.keys({ ...theirs, ...mine }).flatMap((name) => {
      const amount = (mine[name] ?? 0) === (old[name] ?? 0) ? theirs[name] : mine[name]
      return amount ? [[name, amount] as const] : []
    })
    return [
      [parts, Object.fromEntries(amounts)],
      [total, sumRupees(amounts.map(([, amount]) => amount))],
    ]
  })
  return { ...typed, ...Object.fromEntries(merged) }
}

/** Some arrive as texts. */
const amountsIn = (json: unknown): Readonly<Record<string, number>> =>
  Object.fromEntries(
    Object.entries(isJsonObject(json) ? json : {}).map(([name, value]) => [name, asNumber(value) ?? 0]),
  )

/** The parts go before a total that doesn't fit them. Whatever isn't above 0 says nothing. */
function readClosing(record: JsonObject): ClosingFigures {
  const read = (
    [partsKey, totalKey]: readonly [string, string],
    amountOf = (_name: string, value: number) => value,
  ) => {
    const found = amountsIn(record[partsKey])
    const parts = Object.keys(found).length > 0 ? found : undefined
    const total = parts
      ? sumRupees(Object.entries(parts).map(([name, value]) => amountOf(name, value)))
      : (asNumber(record[totalKey]) ?? 0)
    return { parts, total: total > 0 ? total : undefined }
  }
  const [cashKeys, upiKeys, expenseKeys] = GROUPS.map(({ wire }) => wire)
  const noteOf = (name: string) => (/^[+-]?\d+$/.test(name.trim()) ? Number(name) : 0)
  const cash = read(cashKeys!, (note, count) => noteOf(note) * Math.trunc(count))
  const notes = cash.parts && Object.entries(cash.parts).map(([note, count]) => [noteOf(note), Math.trunc(count)])
  const [upi, spent] = [read(upiKeys!), read(expenseKeys!)]
  return {
    ...(notes && { cashDenominations: Object.fromEntries(notes) }),
    ...(cash.total && { cashTotal: cash.total }),
    ...(upi.parts && { upiBreakdown: upi.parts }),
    ...(upi.total && { upiTotal: upi.total }),
    ...(spent.parts && { expenses: spent.parts }),
    ...(spent.total && { expenseTotal: spent.total }),
  }
}
