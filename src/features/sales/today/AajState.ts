import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { atEachMidnight } from '#core/async/atEachMidnight.ts'
import { endAll } from '#core/async/endAll.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Load, oldestOf } from '#core/async/Load.ts'
import { mapConcurrent } from '#core/async/mapConcurrent.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { KeptReading } from '#core/server/KeptReading.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { followShops } from '#data/chat/chat/followShops.ts'
import { type AajKiPankti, readAajPankti } from '#data/sales/periods/AajKiPankti.ts'
import { isSameRange, type V2BikriRange, windowKey, windowQuery } from '#data/sales/periods/V2BikriRange.ts'
import { V2BikriYaad } from '#data/sales/periods/V2BikriYaad.ts'
import type { SalesWindowQuery } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'

type Row = Load<AajKiPankti>

/** One load of all rows. */
interface Round {
  readonly window: SalesWindowQuery
  readonly isWanted: () => boolean
  /** Each shop's turn to ask: only a few do at once. */
  readonly turns: ReadonlyMap<string, PromiseWithResolvers<void>>
}

/** What some shops have sold in a period. Each has its row, which is filled when its own answer is there. */
export class AajState extends InApp {
  range: V2BikriRange
  /** Rises with every load. */
  loadNumber = 0
  private rows: ReadonlyMap<string, Row>
  private key: string
  #round: Round | undefined
  readonly #shopIds: readonly string[]
  readonly #latest: LatestLoad
  readonly #memory = this.app.get(V2BikriYaad)

  constructor(app: App, shopIds: readonly string[]) {
    super(app)
    this.#shopIds = shopIds
    this.#latest = new LatestLoad(app.session)
    this.range = this.#memory.range
    // Made by the first load, they would have the whole tab drawn twice.
    this.rows = this.#newRows()
    this.key = this.keyAt(this.#now)
    makeState<this, 'rows'>(this, { range: observableRef, rows: observableRef, isOfNow: false })
  }

  /** Whether the rows are those of this moment: at midnight "yesterday" becomes another day. */
  isOfNow = (): boolean => this.key === this.keyAt(this.#now)

  /** Another number than before: what else stands on the page asks anew as well. At first it does so by itself. */
  get round(): number {
    return Math.max(1, this.loadNumber)
  }

  rowOf(shopId: string): Row | undefined {
    return this.rows.get(shopId)
  }

  get shopCount(): number {
    return this.#shopIds.length
  }

  /** The rows that belong in a total. */
  get good(): readonly AajKiPankti[] {
    return [...this.rows.values()].flatMap(({ value, hasFailed }) =>
      value && !hasFailed && !value.incomplete ? value : [],
    )
  }

  /** How many shops' figures could not be had, or not all of them. */
  get missing(): number {
    return [...this.rows.values()].filter(({ value, hasFailed }) => hasFailed || value?.incomplete).length
  }

  /** No shop is waited for any more. */
  get isWhole(): boolean {
    return this.good.length + this.missing === this.shopCount
  }

  /** The age of the oldest figures that stand here though newer ones could not be had. */
  get oldSince(): Date | undefined {
    return oldestOf(this.rows.values())
  }

  /** While the tab is shown. */
  start(): () => void {
    const { lifecycle } = this.app.platform
    return endAll([
      atEachMidnight(() => void (this.isOfNow() || this.load()), this.app.get(ServerClock)),
      lifecycle.onChange((state) => void (state === 'front' && this.load())),
      reaction(() => this.app.get(SalesTaazgi).revision, this.load),
      // A colleague's approval changes one shop's row.
      followShops(this.app, this.#shopIds, {
        isBusy: (id) => !this.#round || this.rowOf(id)?.isLoading === true,
        renew: (id) => void this.rowOf(id)?.load(),
      }),
    ])
  }

  /** All shops anew. Old figures stay until theirs come, unless they are of other days. */
  async load(): Promise<void> {
    const isWanted = this.#latest.start()
    const now = this.#now
    const key = this.keyAt(now)
    this.loadNumber += 1
    const turns = new Map(this.#shopIds.map((id) => [id, Promise.withResolvers<void>()]))
    this.#round = { window: windowQuery(this.range, now), isWanted, turns }
    if (key !== this.key) {
      this.rows = this.#newRows()
      this.key = key
    }
    // Each row waits for this load from now on: what an earlier one still brings is nobody's.
    const rows = new Map([...this.rows].map(([id, row]) => [id, row.load()]))
    await mapConcurrent(this.#shopIds, async (id) => {
      turns.get(id)!.resolve()
      await rows.get(id)
    })
  }

  async #read(id: string, kept: KeptReading): Promise<AajKiPankti | undefined> {
    const server = kept.get(ApiClient)
    const { window, isWanted, turns } = this.#round!
    if (!kept.isCopy) await turns.get(id)!.promise
    return isWanted() ? readAajPankti(server, id, window, isWanted) : undefined
  }

  /** The tab is gone. */
  stop() {
    this.#latest.drop()
    for (const row of this.rows.values()) row.stop()
  }

  async show(range: V2BikriRange): Promise<void> {
    if (isSameRange(range, this.range)) return
    this.#memory.remember(range)
    this.range = range
    await this.load()
  }

  get #now(): Date {
    return this.app.get(ServerClock).now()
  }

  #newRows(): ReadonlyMap<string, Row> {
    return new Map(this.#shopIds.map((id) => [id, new Load(this.app, (kept) => this.#read(id, kept))]))
  }

  private keyAt(now: Date): string {
    return `${windowKey(this.range, now)}|${this.#shopIds.join(',')}`
  }
}
