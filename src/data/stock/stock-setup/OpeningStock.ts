import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { runsTheShop } from '#core/access/permissions.ts'
import { InApp } from '#core/InApp.ts'
import { asText, asWhole } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { Booking, SentTry } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { type LyingEntry, readKeptEntry } from '#core/pending/KeptEntry.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { firstFew } from '#data/stock/products/firstFew.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { GoodsByBottle, isUnread } from '#data/stock/stock/bottleKey.ts'
import { withSize } from '#data/stock/stock/bottleSize.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { applyStock, getPendingRecords, type StockApplied, type StockToApply } from './setupCalls.ts'

/** With large letters more would push the ways out below the screen. */
const MOST_NAMED = 3

/** What the books said right before a try. */
export interface BooksBefore {
  /** By row. */
  readonly shelves: readonly Shelf[]
  /** What waited for approval; null when nobody knew. */
  readonly waiting: readonly string[] | null
}

interface Shelf {
  /** null where the shop had no such product. */
  readonly bottles: number | null
  readonly hasPrice?: boolean
}

/**
 * How a shop's opening stock gets into the books. It replaces what they say, so only the shelves, or a new request for
 * approval, tell whether it has arrived. Where a shelf has moved since, only its user can: sent again, it would bring back
 * what was sold.
 */
export class OpeningStock extends InApp {
  /** As the server has told it, or as the shelves show it. */
  taken: StockApplied | undefined = undefined
  readonly booking: Booking<StockToApply, BooksBefore>
  /** The server has just said yes. For what was corrected that may be its answer to the first try. */
  #mustStand = false

  /** `isCorrected`: of several tries, which differ in a few rows, each may be the one that is there. */
  constructor(app: App, isCorrected: () => boolean = () => false) {
    super(app)
    this.booking = {
      before: this.#readBooks,
      look: (stock, sent) => this.#look(stock, sent, isCorrected()),
      send: this.#send,
      onSaved: () => app.get(StockTaazgi).raise(),
    }
    makeState(this, { booking: false, taken: observableRef })
  }

  #readBooks = async ({ shopId, items }: StockToApply): Promise<BooksBefore | undefined> => {
    const [products, { data }] = await Promise.all([this.#products(shopId), getPendingRecords(this.app, shopId)])
    if (!products || (!data && !this.#setsItself)) return undefined
    return { shelves: shelvesOf(items, products), waiting: data?.map(({ id }) => id) ?? null }
  }

  #send = async (stock: StockToApply, id: EntryId, { before }: SentTry<BooksBefore>): Promise<ApiResponse> => {
    this.tell(undefined)
    // Somebody may have given a price to goods that had none when these rows were opened: a first one would take its place.
    const items = stock.items.map((item, at) =>
      before?.shelves[at]?.hasPrice ? { ...item, mrp: undefined, rate: undefined } : item,
    )
    const answer = await applyStock(this.app, { ...stock, items }, id)
    this.tell(answer.data)
    this.#mustStand = answer.success && answer.data?.failed === 0
    return answer
  }

  async #look(stock: StockToApply, { before }: SentTry<BooksBefore>, isCorrected: boolean) {
    const { length } = stock.items
    const isWaiting = before && (await this.#waitsForApproval(stock, before))
    if (isWaiting === undefined) return undefined
    if (isWaiting) return this.#isThere(length, 'pending_approval')
    // Of an assistant nothing else is a proof: what stands there now others have done.
    if (!this.#setsItself) return false
    const products = await this.#products(stock.shopId)
    if (!products) return undefined
    const seen = compare(stock.items, before!, shelvesOf(stock.items, products), isCorrected)
    const mustStand = this.#mustStand && isCorrected
    this.#mustStand = false
    if (seen === true) return this.#isThere(length)
    if (mustStand) return undefined
    if (!seen) return false
    const { inBooksAndCounted } = this.app.get(Bhasha).of(stockTexts)
    const told = seen.map(({ item, count, is }) => {
      return inBooksAndCounted(withSize(textOf(item, 'brand_name'), textOf(item, 'size')), is ?? 0, count)
    })
    return firstFew(told, MOST_NAMED, '; ')
  }

  /** Whatever an assistant counts waits for his manager. */
  get #setsItself(): boolean {
    return runsTheShop(this.app.session.getUserRole())
  }

  #isThere(rows: number, status = ''): true {
    this.tell(allTaken(rows, status))
    return true
  }

  private tell(taken: StockApplied | undefined) {
    this.taken = taken
  }

  /** undefined when it can't be said now. */
  async #waitsForApproval({ shopId, items }: StockToApply, { waiting }: BooksBefore): Promise<boolean | undefined> {
    if (!waiting) return false
    const { data } = await getPendingRecords(this.app, shopId)
    const bottles = items.reduce((sum, item) => sum + quantityOf(item), 0)
    return data?.some(
      ({ id, totalItems, totalQuantity }) =>
        !waiting.includes(id) && totalItems === items.length && totalQuantity === bottles,
    )
  }

  #products = (shopId: string): Promise<readonly Product[] | undefined> => this.app.get(ProductService).getAll(shopId)
}

interface Compared {
  readonly item: JsonObject
  readonly count: number
  /** null: the shop has no such product. */
  readonly is: number | null
}

export const allTaken = (rows: number, status = ''): StockApplied => {
  const counts = { received: rows, applied: rows, failed: 0, products: rows, removed: 0 }
  return { status, message: '', ...counts, errors: [] }
}

/**
 * false: no shelf has moved. A list: some have, and perhaps only by what colleagues have sold and brought. Now and then one
 * stands at its count by that alone, so one shelf proves nothing for the others.
 */
function compare(
  items: readonly JsonObject[],
  { shelves }: BooksBefore,
  now: readonly Shelf[],
  isCorrected: boolean,
): boolean | readonly Compared[] {
  const rows = items.flatMap((item, at) => {
    const [count, was, is] = [quantityOf(item), shelves[at]?.bottles ?? null, now[at]!.bottles]
    return isUnread(textOf(item, 'brand_name')) ? [] : [{ item, count, was, is }]
  })
  if (rows.every(({ was, is }) => is === was)) return false
  const others = rows.filter(({ count, is }) => is !== count)
  const changed = rows.filter(({ count, was }) => count !== was)
  const exact = changed.filter(({ count, is }) => is === count)
  const isMost = changed.every(({ was, is }) => is !== was) && exact.length > changed.length / 2
  if (isCorrected ? others.length === 0 : isMost) return true
  return others
}

const textOf = (item: JsonObject, key: string) => asText(item[key]) ?? ''
const quantityOf = ({ quantity }: JsonObject) => asWhole(quantity) ?? 0

/** Each row's product: by its id, or a new one by its name and size. */
function shelvesOf(items: readonly JsonObject[], products: readonly Product[]): Shelf[] {
  const byId = new Map(products.map((product) => [product.id, product]))
  const byBottle = new GoodsByBottle(products)
  return items.map((item) => {
    const id = textOf(item, 'product_id')
    const product = id ? byId.get(id) : byBottle.find({ name: textOf(item, 'brand_name'), size: textOf(item, 'size') })
    return { bottles: product?.currentStock ?? null, hasPrice: Boolean(product?.mrp) }
  })
}

/**
 * As a draft keeps it. What its user corrects, or the server has refused, he may throw away like any other draft: only what
 * is in doubt is called `sent`.
 */
export const sentInDraft = (sent: JsonObject | undefined): JsonObject =>
  sent ? { [sent.isInDoubt ? 'sent' : 'sent_before']: sent } : {}

/** What a draft has kept of a stock that may have arrived. */
export function sentStockIn(draft: JsonObject, id: EntryId): LyingEntry<StockToApply, BooksBefore> | undefined {
  return new JsonFields(draft).object(
    draft.sent ? 'sent' : 'sent_before',
    (sent) => (sent.value('tries') === undefined ? readOlder(sent, draft, id) : readKeptEntry(sent)),
    'skip',
  )
}

/** Versions before kept the last try alone. Can be deleted in 2028. */
function readOlder(sent: JsonFields, { sent: _, ...typed }: JsonObject, id: EntryId) {
  const stock = sent.object('stock', (fields) => fields)
  const [bottles, waiting] = [sent.value('before'), sent.value('waiting')]
  const request: StockToApply = {
    shopId: stock!.required('text', 'shopId'),
    items: stock!.requiredList((item) => item.json, 'items'),
    notes: stock!.text('notes') ?? '',
    categoryId: stock!.text('categoryId'),
    size: stock!.text('size'),
    stockColumn: stock!.required('text', 'stockColumn'),
    sessionIds: stock!.texts('sessionIds'),
    imageUrls: stock!.texts('imageUrls'),
  }
  const before: BooksBefore = {
    shelves: Array.isArray(bottles) ? bottles.map((one) => ({ bottles: typeof one === 'number' ? one : null })) : [],
    waiting: Array.isArray(waiting) ? waiting.map(String) : null,
  }
  return { id, isInDoubt: true, tries: [{ typed, day: {}, request, before, since: new Date(0) }] }
}
