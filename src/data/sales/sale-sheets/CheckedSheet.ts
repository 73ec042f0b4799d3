import { observable, observableRef, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject, objectOf } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type DailySalesRecord, readDailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { CHANGED_MEANWHILE, refusalIfChanged } from '#data/sales/sales/dailySalesCalls.ts'
import { moneyKey } from '#data/sales/sales/paymentOf.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { JhagdaNatija, jhagdaIds, jhagdaStock } from './JhagdaNatija.ts'
import { isReviewed, panktiGinti, panktiId, panktiPeeli, parchePanktiyan } from './sheetRows.ts'

interface WholeSheet {
  readonly record: DailySalesRecord
  readonly rows: readonly JsonObject[]
}

interface Count {
  readonly quantity: number
  /** What the row was before whoever counts it. */
  readonly seen: number | undefined
  readonly saving: SureSave
  /** The last one. */
  answer?: ApiResponse
}

/** approved: the whole sheet is already, and the count came too late. */
type CountEnd = 'saved' | 'refused' | 'notSent' | 'unknown' | 'approved'
export type ApprovalEnd = 'saved' | 'refused' | 'notSent' | 'unknown'

/** So old a row isn't answered before it has been read anew. */
const OLD_MS = 30_000
const ANSWERED_IN = ['record', 'data', 'daily_record', 'sales_record']

/** A sale sheet whose rows are looked at, and then approved. */
export class CheckedSheet extends InApp {
  readonly id: string
  /** All of it: lists name only its first rows. */
  readonly load: Load<WholeSheet>
  /** The rows that were answered since it was opened. */
  readonly satrMeDekhi = observable.set<string>()
  /** What was typed into a row's field and isn't sent yet. */
  readonly typed = observable.map<string, string>()
  /** The row whose count is on its way: one at a time. */
  bhejRahi: string | undefined = undefined
  /** Rows that were answered meanwhile: whoever knows his sheet taps faster than a slow line answers. */
  readonly waiting = observable.set<string>()
  /** Why the last approval was refused. */
  jhagda: JhagdaNatija | undefined = undefined
  /** The rows that it is about, until somebody has answered them. */
  readonly disputed = observable.set<string>()
  readonly approval: SureSave
  readonly work: Work
  /** Counts that may have arrived, by their rows. */
  readonly unsure = observable.map<string, Count>([], { deep: false })
  readonly #server = this.app.get(ApiClient)
  readonly #changes = this.app.get(SalesTaazgi)
  readonly #path: string
  /** The last count changed it, and what it comes to has to be read anew. */
  #isBehind = false
  /** How the last count ended. */
  #lastEnd: CountEnd | undefined = undefined

  /** `path`: where that screen's sheets are counted and approved. */
  constructor(app: App, id: string, path = '/api/sales/daily-records') {
    super(app)
    this.#path = path
    this.id = id
    this.load = new Load(app, () => this.ask())
    this.approval = new SureSave(app)
    this.work = new Work(() => Object.fromEntries(this.typed))
    makeState(this, { id: false, load: false, approval: false, jhagda: observableRef })
  }

  get record(): DailySalesRecord | undefined {
    return this.load.value?.record
  }

  get panktiyan(): readonly JsonObject[] {
    return this.load.value?.rows ?? []
  }

  /** Whether it waits for approval no more. */
  get isOver(): boolean {
    return this.approval.state === 'saved' || (this.record !== undefined && this.record.status !== 'pending')
  }

  /** What is typed into a row's field. It stays while the row is off the screen. */
  type(row: string, text: string) {
    this.typed.set(row, text)
  }

  /** What was typed into refused rows and not sent: whoever approves the sheet means it, too. false: some isn't taken. */
  async sendTyped(send: (row: string, quantity: number) => Promise<unknown>): Promise<boolean> {
    for (const [row, quantity] of this.typedAnswers) await send(row, quantity)
    await when(() => !this.load.isLoading)
    return this.typedAnswers.length === 0
  }

  private get typedAnswers(): readonly (readonly [row: string, quantity: number])[] {
    return [...this.disputed].flatMap((row) => {
      const quantity = asWhole(this.typed.get(row))
      return quantity === undefined || quantity === countOf(this.panktiyan, row) ? [] : [[row, quantity] as const]
    })
  }

  /** The sheet as a list has just named it: a colleague may have answered rows. */
  compare(listed: DailySalesRecord) {
    const { record } = this
    if (!record || this.isCounting || this.approval.state === 'saving') return
    const rows = listed.items.map(({ json }) => json)
    const isSame =
      listed.status === record.status &&
      moneyKey(listed) === moneyKey(record) &&
      JSON.stringify(rows) === JSON.stringify(this.panktiyan.slice(0, rows.length))
    if (!isSame) void this.load.load()
  }

  private get isCounting(): boolean {
    return this.bhejRahi !== undefined || this.waiting.size > 0
  }

  /** Says how many bottles a row is. undefined: it wasn't sent, because it is on its way, or the approval is. */
  async gintiBhejo(row: string, quantity: number): Promise<CountEnd | undefined> {
    if (!row || this.bhejRahi === row || this.waiting.has(row) || this.approval.locked) return undefined
    const seen = countOf(this.panktiyan, row)
    if (!this.isCounting) return this.count(row, quantity, seen)
    this.waiting.add(row)
    await when(() => this.bhejRahi === undefined && [...this.waiting][0] === row)
    return this.countNext(row, quantity, seen)
  }

  /** Takes its turn in the very step in which it leaves the others: else the next one would go with it. */
  private async countNext(row: string, quantity: number, seen: number | undefined): Promise<CountEnd | undefined> {
    this.waiting.delete(row)
    // The row would go out minutes later, when nobody thinks of it any more.
    if (this.#lastEnd === 'notSent' || this.#lastEnd === 'unknown') return 'notSent'
    return this.isApproved ? 'approved' : this.count(row, quantity, seen)
  }

  private async count(row: string, quantity: number, seen: number | undefined): Promise<CountEnd | undefined> {
    // What may have arrived goes out again as it was.
    const count: Count = this.unsure.get(row) ?? {
      quantity,
      seen,
      saving: new SureSave(this.app),
    }
    this.bhejRahi = row
    const path = this.#path + apiPath`/${this.id}/items/${row}`
    const isSeen = (one: JsonObject) => isReviewed(one) || !panktiPeeli(one)
    const isCounted = ({ rows }: WholeSheet) =>
      rows.some((one) => panktiId(one) === row && panktiGinti(one) === count.quantity && isSeen(one))
    const send = async (id: EntryId) => {
      const body = withRequestId({ quantity: count.quantity }, id)
      count.answer = (await this.countedMeanwhile(row, count, isCounted)) ?? (await this.#server.patch(path, { body }))
      return count.answer
    }
    const end = await this.save(count.saving, send, isCounted)
    if (!end) return undefined
    return runInAction(() => {
      this.bhejRahi = undefined
      this.#lastEnd = end
      if (end === 'unknown') this.unsure.set(row, count)
      else this.unsure.delete(row)
      if (end === 'saved') this.answered(row, count)
      if (this.isApproved) {
        this.#changes.raise()
        return 'approved'
      }
      return end
    })
  }

  /** Whoever says that a row is right as it stands would undo unseen what a colleague has made of it. */
  private async countedMeanwhile(
    row: string,
    { quantity, seen }: Count,
    isCounted: (sheet: WholeSheet) => boolean,
  ): Promise<ApiResponse | undefined> {
    const { value, readAt } = this.load
    if (!value || !readAt || seen === undefined) return undefined
    const isOld = this.app.platform.clock.now().getTime() - readAt.getTime() >= OLD_MS
    // Whoever tries again has just looked whether the first try has arrived.
    const { data: sheet, statusCode } = isOld ? await this.ask({ once: true }) : { data: value }
    if (!sheet) return statusCode === 404 ? undefined : ApiResponse.notSent()
    // A count that changes nothing isn't sent: coming late, it would undo what was counted after it. But a server that
    // has refused the sheet for this very row has to hear that it is right.
    const isAsked = this.jhagda?.code === 'rows_not_reviewed' && this.disputed.has(row)
    if (isCounted(sheet) && !isAsked) return ApiResponse.done()
    const count = countOf(sheet.rows, row)
    if (count === undefined || count === quantity || count === seen) return undefined
    if (isOld) this.load.take(sheet)
    this.#changes.raise()
    return CHANGED_MEANWHILE
  }

  /**
   * Takes the bottles off the shelf and puts the money into the books. `listed`: its total, for whoever has seen nothing
   * else of it.
   */
  async manzoorKaro(listed?: number): Promise<ApprovalEnd | undefined> {
    if (this.isCounting) return undefined
    const path = this.#path + apiPath`/${this.id}/approve`
    let seen = this.load.value ?? listed
    const send = async (id: EntryId) => {
      // On a slow line his own count would look like somebody else's.
      if (this.#isBehind) {
        await when(() => !this.load.isLoading)
        this.#isBehind = false
        seen = this.load.value ?? listed
      }
      return (await this.refusalIfChanged(seen)) ?? this.#server.post(path, { body: withRequestId({}, id) })
    }
    const end = await this.save(this.approval, send, ({ record }) => record.status === 'approved')
    if (end === 'saved') this.#changes.raise()
    const { refusal } = this.approval
    if (end === 'refused' && refusal) this.refused(JhagdaNatija.of(refusal))
    return end
  }

  private async refusalIfChanged(seen: WholeSheet | number | undefined): Promise<ApiResponse | undefined> {
    if (seen === undefined) return undefined
    const isAsSeen = (record: DailySalesRecord, json: JsonObject) =>
      record.status !== 'pending' ||
      (typeof seen === 'number'
        ? toPaise(record.totalSales) === toPaise(seen)
        : contentOf({ record, rows: parchePanktiyan(json) }) === contentOf(seen))
    return refusalIfChanged(this.#server, this.id, isAsSeen)
  }

  private get isApproved(): boolean {
    return this.record?.status === 'approved'
  }

  private async save(saving: SureSave, send: Parameters<SureSave['save']>[0], isDone: (sheet: WholeSheet) => boolean) {
    const look = async () => {
      const { data, statusCode } = await this.ask()
      if (data) this.load.take(data)
      else if (statusCode !== 404) return undefined
      return { isDone: data !== undefined && isDone(data) }
    }
    const end = await saving.save(send, look)
    return end === 'refused' && !saving.refusal?.mayHaveArrived ? 'notSent' : end
  }

  private ask(how: { once?: true } = {}) {
    return this.#server.get(apiPath`/api/sales/daily-sales/${this.id}`, { ...how, read: objectOf(this.read) })
  }

  /** A row that is as it was stays the same object: hundreds of them needn't be drawn anew for one. */
  private read(fields: JsonFields): WholeSheet {
    const known = new Map(this.panktiyan.map((row) => [JSON.stringify(row), row]))
    const rows = parchePanktiyan(fields.json).map((row) => known.get(JSON.stringify(row)) ?? row)
    return { record: readDailySalesRecord(fields), rows }
  }

  private answered(row: string, { quantity, answer }: Count) {
    this.satrMeDekhi.add(row)
    this.typed.delete(row)
    this.settle(row, quantity)
    // The others must still be answered, or the approval is refused again.
    if (this.disputed.size === 0) this.jhagda = undefined
    // Who had to look whether it has arrived has all of it already.
    if (answer?.success) {
      const json = recordIn(answer.data)
      // One that doesn't tell its money would look as if somebody had changed that since, and nobody could approve it.
      const isWhole = json?.total_sales_amount !== undefined && json.total_cash_amount !== undefined
      const sheet = isWhole ? this.read(new JsonFields(json)) : undefined
      this.#isBehind = !sheet?.rows.length
      if (sheet?.rows.length) this.load.take(sheet)
      else void this.load.load()
    }
    this.#changes.raise()
  }

  /** The rows of one product share its shelf. Once they fit together all are right, and none must be lowered any more. */
  private settle(row: string, quantity: number) {
    const { jhagda } = this
    const product = asText(this.panktiyan.find((one) => panktiId(one) === row)?.product_id)
    const stock = asWhole(jhagda && jhagdaStock(jhagda, row)?.stock)
    if (!product || stock === undefined) {
      this.disputed.delete(row)
      return
    }
    const same = this.panktiyan.filter((one) => asText(one.product_id) === product)
    const sold = same.reduce((sum, one) => sum + (panktiId(one) === row ? quantity : panktiGinti(one)), 0)
    if (sold <= stock) for (const one of same) this.disputed.delete(panktiId(one))
    else this.jhagda = jhagda!.withSale(new Set(same.map(panktiId)), sold)
  }

  /** Says why an approval was refused, and lets the rows that it names be answered. */
  dispute(jhagda: JhagdaNatija) {
    this.jhagda = jhagda
    this.disputed.replace([...jhagdaIds(jhagda)])
  }

  private refused(jhagda: JhagdaNatija) {
    this.dispute(jhagda)
    // Rows that count as looked at couldn't be answered again.
    if (jhagda.code === 'rows_not_reviewed') for (const id of jhagdaIds(jhagda)) this.satrMeDekhi.delete(id)
    void this.load.load()
    this.#changes.raise()
  }
}

const countOf = (rows: readonly JsonObject[], row: string): number | undefined => {
  const found = rows.find((one) => panktiId(one) === row)
  return found && panktiGinti(found)
}

/** Its bottles, and its money: a price may have changed, or how it was paid. */
const contentOf = ({ record, rows }: WholeSheet): string =>
  [moneyKey(record), ...rows.map((row) => `${panktiId(row)}: ${panktiGinti(row)}`)].join()

/** The sheet as it is after a change, when the answer holds it. */
function recordIn(data: unknown): JsonObject | undefined {
  if (!isJsonObject(data)) return undefined
  const record = ANSWERED_IN.map((key) => data[key]).find(isJsonObject) ?? data
  return record.id === undefined ? undefined : record
}
