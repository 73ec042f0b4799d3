import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Load } from '#core/async/Load.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { KeptReading } from '#core/server/KeptReading.ts'
import { followShops } from '#data/chat/chat/followShops.ts'
import type { DaudHaalat } from '#data/stock/register/DaudHaalat.ts'
import { RegisterDaud } from '#data/stock/register/RegisterDaud.ts'
import { type StockJaanch, stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { type ProductMrps, productMrps } from '#data/stock/stock/productMrps.ts'
import { getStock, isLow, type Stock } from '#data/stock/stock/Stock.ts'
import {
  chipsFor,
  findRows,
  inNameOrder,
  rowsOfChip,
  type ShelfRow,
  type StockChip,
  sizesOf,
  totalsOf,
} from '#data/stock/stock/stockView.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { SmartStockService } from '#data/stock/stock-setup/SmartStockService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** How far a shop without stock is; "anjaan" when nobody can say. */
export interface Setup {
  readonly jaanch: StockJaanch | 'anjaan'
  /** The pages that this phone has sent. */
  readonly run?: DaudHaalat | undefined
}

interface Shelf {
  readonly rows: readonly Stock[]
  /** Only of a shop without any. */
  readonly setup?: Setup
}

/** What stands on one shop's shelves, and what of it is shown. */
export class StockTabState extends InApp {
  search = ''
  private wantedChip: StockChip | undefined = undefined
  private wantedSize: string | undefined = undefined
  readonly #shelf: Load<Shelf>
  readonly #mrps: Load<ProductMrps>
  readonly #latest: LatestLoad
  /** Whoever follows the register's pages reports several times in a row. */
  readonly #reload: RunOnceMore
  readonly #shopId: string
  readonly #runs = this.app.get(RegisterDaud)
  readonly #words = this.app.get(Bhasha)
  #isWanted = () => true

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.#latest = new LatestLoad(app.session)
    this.#shelf = new Load(app, (kept) => readShelf(kept, shopId, this.#runs))
    this.#mrps = new Load(app, (kept) => productMrps(kept.get(ApiClient), shopId, this.#isWanted))
    this.#reload = new RunOnceMore(() => this.#readAll(), 0, app.platform.clock)
    makeState(this)
  }

  get value(): Shelf | undefined {
    return this.#shelf.value
  }

  get readAt(): Date | undefined {
    return this.#shelf.readAt
  }

  get isLoading(): boolean {
    return this.#shelf.isLoading
  }

  get hasFailed(): boolean {
    return this.#shelf.hasFailed
  }

  // One step after the other: a letter more in the search sorts nothing anew.
  get rows(): readonly ShelfRow[] {
    return inNameOrder(this.value?.rows ?? [], this.#words.of(stockTexts).unnamedItem)
  }

  get chips(): readonly StockChip[] {
    return chipsFor(this.rows)
  }

  /** Once nothing of it is left, all shows. */
  get chip(): StockChip | undefined {
    return this.chips.find((chip) => chip === this.wantedChip)
  }

  get lowCount(): number {
    return this.rows.filter(isLow).length
  }

  private get ofChip(): readonly ShelfRow[] {
    return rowsOfChip(this.rows, this.chip)
  }

  get sizes(): readonly string[] {
    return sizesOf(this.ofChip)
  }

  /** A size that this kind of goods hasn't got stays chosen, for the kinds that have it. */
  get size(): string | undefined {
    return this.sizes.find((size) => size === this.wantedSize)
  }

  get found(): readonly ShelfRow[] {
    return findRows(this.ofChip, this.size, this.search)
  }

  get totals(): ReturnType<typeof totalsOf> {
    return totalsOf(this.found)
  }

  get mrps(): ProductMrps | undefined {
    return this.#mrps.value
  }

  get mrpsMissing(): boolean {
    return this.#mrps.hasFailed
  }

  type(search: string) {
    this.search = search
  }

  show(chip: StockChip | undefined) {
    this.wantedChip = chip
  }

  /** The size that is chosen already is given up. */
  toggleSize(size: string) {
    this.wantedSize = size === this.size ? undefined : size
  }

  load(): Promise<void> {
    return this.#reload.ask()
  }

  /** What colleagues sell and receive meanwhile. The answer ends it. */
  follow(): () => void {
    return followShops(this.app, [this.#shopId], { isBusy: () => this.isLoading, renew: () => void this.#renew() })
  }

  stop() {
    this.#latest.drop()
    this.#shelf.stop()
    this.#mrps.stop()
  }

  /** The prices take the list of all products: they come anew only with a product that wasn't here before. */
  async #renew(): Promise<void> {
    const idsNow = () => (this.value?.rows ?? []).map(({ productId }) => productId)
    const before = new Set(idsNow())
    await this.#shelf.load()
    if (idsNow().some((id) => !before.has(id))) void this.#mrps.load()
  }

  async #readAll(): Promise<void> {
    const isWanted = this.#latest.start()
    this.#isWanted = isWanted
    // Prices that nobody waits for any more aren't missing.
    this.#mrps.stop()
    await this.#shelf.load()
    if (!isWanted()) return
    void this.#runs.resumeAll()
    // Prices come with the list of all products: the rows don't wait for it.
    if (this.rows.length > 0) void this.#mrps.load()
  }
}

async function readShelf(kept: KeptReading, shopId: string, runs: RegisterDaud): Promise<Shelf | undefined> {
  const { success, data: rows = [] } = await getStock(kept.get(ApiClient), shopId)
  if (!success) return undefined
  return rows.length > 0 ? { rows } : { rows, setup: await readSetup(kept, shopId, runs) }
}

async function readSetup(kept: KeptReading, shopId: string, runs: RegisterDaud): Promise<Setup> {
  const status = (await kept.get(SmartStockService).getSetupState(shopId)).status.trim()
  if (status === 'applied') return { jaanch: 'lagGaya' }
  const run = await runs.statusFor(shopId).catch(() => undefined)
  const wasSent = kept.platform.preferences.getString(stockSentBy(shopId)) === 'true'
  if (status === 'submitted' || run || wasSent) return { jaanch: 'parkhiKePaas', run }
  return { jaanch: status ? 'nahiBheja' : 'anjaan' }
}
