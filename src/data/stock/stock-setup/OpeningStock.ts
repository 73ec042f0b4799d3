import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { InApp } from '#core/InApp.ts'
import { asText, asWhole } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import type { SentOnce } from '#core/pending/SentOnce.ts'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { normalizeBrandName } from '#data/stock/products/normalizeBrandName.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { GoodsByBottle } from '#data/stock/stock/bottleKey.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { applyStock, getPendingRecords, type StockApplied, type StockToApply } from './setupCalls.ts'

/** What went out, and what the books said right before: a draft keeps it, for the app may end before the answer comes. */
interface SentStock {
  readonly stock: StockToApply
  /** The bottles of each row's product; null where there was no such product. */
  readonly before: readonly (number | null)[]
  /** What waited for approval then; null when nobody knew. */
  readonly waiting: readonly string[] | null
}

/**
 * A shop's opening stock on its way into the books. It replaces what they say, so it goes out once: afterwards only the
 * shelves, or a new request for approval, tell whether it has arrived.
 */
export class OpeningStock extends InApp {
  readonly saving: SureSave
  /** Until nobody doubts its end. */
  sent: SentStock | undefined = undefined
  /** As the server has told it, or as the shelves show it. */
  taken: StockApplied | undefined = undefined
  readonly #keep: () => Promise<void>
  readonly #once: SentOnce | undefined

  /** `keep` writes `sent` to the disk. `once`: of its draft. */
  constructor(app: App, keep: () => Promise<void> = async () => {}, once?: SentOnce) {
    super(app)
    this.#once = once
    this.#keep = keep
    this.saving = new SureSave(app, once)
    makeState(this, { saving: false, sent: observableRef, taken: observableRef })
  }

  async save(stock: StockToApply) {
    if (!this.saving.locked) this.begin()
    const end = await this.saving.save(
      (id) => this.#send(id, stock),
      () => this.#look(),
    )
    if (end === 'refused') this.note(undefined)
    if (end === 'saved') this.app.get(StockTaazgi).raise()
    return end
  }

  /** Of an earlier start of the app: the next tap looks first. */
  resume(sent: SentStock) {
    this.sent = sent
    this.saving.resume(
      this.saving.id,
      (id) => this.#send(id, sent.stock),
      () => this.#look(),
    )
  }

  private begin() {
    this.sent = undefined
    this.taken = undefined
  }

  private note(sent: SentStock | undefined) {
    this.sent = sent
  }

  async #send(id: EntryId, stock: StockToApply): Promise<ApiResponse> {
    // Sent later from here as well, it would bring back what was sold since.
    if (this.#once?.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    if (!this.sent) {
      const [products, records] = await Promise.all([
        this.#products(stock.shopId),
        getPendingRecords(this.app, stock.shopId),
      ])
      // Without them nobody could tell afterwards whether a lost answer was a yes.
      if (!products) return new ApiResponse({ success: false, reason: 'notSent', mayHaveArrived: false })
      const waiting = records.data?.map(({ id }) => id) ?? null
      this.note({ stock: keepPrices(stock, products), before: bottlesOf(stock.items, products), waiting })
      await this.#keep().catch(() => {})
    }
    // Whoever has signed in meanwhile would be the one who has set it.
    if (!this.saving.isCurrent) return ApiResponse.notSent()
    // Also what was brought back: the window that sent it first may live on. Refused there, it would go once more.
    this.#once?.sending()
    const answer = await applyStock(this.app, this.sent?.stock ?? stock, id)
    runInAction(() => {
      this.taken = answer.data
    })
    return answer
  }

  async #look(): Promise<{ isDone: boolean } | undefined> {
    const { sent } = this
    if (!sent) return undefined
    const isWaiting = await this.#waitsForApproval(sent)
    if (isWaiting === undefined) return undefined
    if (isWaiting) return this.#isTaken(sent, sent.stock.items.length, 'pending_approval')
    // Of an assistant nothing else is a proof: what stands there now others have done.
    if (!runsTheShop(this.app.session.getUserRole())) return { isDone: false }
    const applied = await this.#stands(sent)
    if (applied === undefined) return undefined
    // It goes out under its id again: had it arrived after all, the server would book nothing.
    return applied === 0 ? { isDone: false } : this.#isTaken(sent, applied, '')
  }

  #isTaken({ stock }: SentStock, applied: number, status: string) {
    const received = stock.items.length
    const counts = { received, applied, failed: 0, products: applied, removed: 0 }
    runInAction(() => {
      this.taken = { status, message: '', ...counts, errors: [] }
    })
    return { isDone: true }
  }

  /** undefined when it can't be said now. */
  async #waitsForApproval({ stock: { shopId, items }, waiting }: SentStock): Promise<boolean | undefined> {
    if (!waiting) return false
    const { data } = await getPendingRecords(this.app, shopId)
    const bottles = items.reduce((sum, item) => sum + quantityOf(item), 0)
    return data?.some(
      ({ id, totalItems, totalQuantity }) =>
        !waiting.includes(id) && totalItems === items.length && totalQuantity === bottles,
    )
  }

  /**
   * How many rows have come: all, or 0. Colleagues sell and bring bottles meanwhile, and now and then a shelf stands at its
   * count by that alone. Rows whose product had that many bottles before prove nothing.
   */
  async #stands({ stock: { shopId, items }, before }: SentStock): Promise<number | undefined> {
    const products = await this.#products(shopId)
    if (!products) return undefined
    const now = bottlesOf(items, products)
    const named = items.flatMap((item, at) =>
      nameOf(item) ? { count: quantityOf(item), was: before[at], is: now[at] } : [],
    )
    const changed = named.filter(({ count, was }) => count !== was)
    const exact = changed.filter(({ count, is }) => count === is)
    const hasCome = changed.every(({ was, is }) => is !== was) && exact.length > changed.length / 2
    return hasCome ? named.length : 0
  }

  async #products(shopId: string): Promise<readonly Product[] | undefined> {
    return this.app.get(ProductService).getAll(shopId)
  }
}

const nameOf = (item: JsonObject) => normalizeBrandName(asText(item.brand_name) ?? '')
const quantityOf = ({ quantity }: JsonObject) => asWhole(quantity) ?? 0

const bottlesOf = (items: readonly JsonObject[], products: readonly Product[]): (number | null)[] =>
  productsOf(items, products).map((product) => product?.currentStock ?? null)

/** Somebody may have given a price to goods that had none when these rows were opened: a first one would take its place. */
function keepPrices(stock: StockToApply, products: readonly Product[]): StockToApply {
  const known = productsOf(stock.items, products)
  const items = stock.items.map((item, at) => (known[at]?.mrp ? { ...item, mrp: undefined, rate: undefined } : item))
  return { ...stock, items }
}

/** Each row's product: by its id, or a new one by its name and size. */
function productsOf(items: readonly JsonObject[], products: readonly Product[]): (Product | undefined)[] {
  const byId = new Map(products.map((product) => [product.id, product]))
  const byBottle = new GoodsByBottle(products)
  return items.map(({ product_id, brand_name, size }) => {
    const id = asText(product_id)
    return id ? byId.get(id) : byBottle.find({ name: asText(brand_name) ?? '', size: asText(size) ?? '' })
  })
}

/** As a draft has kept it. */
export function readSentStock(json: JsonFields): SentStock {
  const stock = json.object('stock', (fields) => fields) ?? new JsonFields({})
  const before = json.value('before')
  const waiting = json.value('waiting')
  return {
    stock: {
      shopId: stock.required('text', 'shopId'),
      items: stock.requiredList((item) => item.json, 'items'),
      notes: stock.text('notes') ?? '',
      categoryId: stock.text('categoryId'),
      size: stock.text('size'),
      stockColumn: stock.required('text', 'stockColumn'),
      sessionIds: stock.texts('sessionIds'),
      imageUrls: stock.texts('imageUrls'),
    },
    before: Array.isArray(before) ? before.map((bottles) => (typeof bottles === 'number' ? bottles : null)) : [],
    waiting: Array.isArray(waiting) ? waiting.map(String) : null,
  }
}
