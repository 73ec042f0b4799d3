import { asNumber, asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { type AddedItem, readAddedItem, recounted } from './AddedItem.ts'
import type { SmartSaleExtractedItem } from './readExtractedRow.ts'
import { warningKey } from './warnings.ts'

/** The product that somebody has chosen for a row. */
interface PickedProduct {
  readonly productId: string
  readonly brandName: string
  /** In rupees; 0 when it has none. */
  readonly price: number
  readonly size?: string | undefined
  /** Bottles in the shop; undefined when nobody knows. */
  readonly stock?: number | undefined
}

/**
 * All that the user has changed about the rows. A row goes by its place in the result, hidden ones included; what is said
 * about warnings by the id that it is sent with, since added rows have them too.
 */
export class ReviewEdits {
  /** Of every row, from the beginning. */
  readonly quantities = new Map<number, number>()
  /** Typed prices in rupees. */
  readonly prices = new Map<number, number>()
  /** Bottles that were lost, not sold. */
  readonly leakage = new Map<number, number>()
  readonly products = new Map<number, PickedProduct>()
  /** Guessed rows that were really sold. */
  readonly rescued = new Set<number>()
  /** Rows whose quantity holds, whatever the register's other figures say. */
  readonly verified = new Set<number>()
  added: readonly AddedItem[] = []
  /** The same after a restart: the server knows a row by it. */
  readonly rowIds = new Map<number, string>()
  private readonly confirmed = new Map<string, readonly string[]>()
  /** Warnings that only the booking has brought up. */
  private readonly late = new Map<string, readonly string[]>()

  /** `quantities` as a draft has them, by the row's place as text. */
  constructor(rows: readonly SmartSaleExtractedItem[], quantities: JsonObject = {}, snapshot: JsonObject = {}) {
    for (const [at, { quantity }] of rows.entries()) {
      this.quantities.set(at, Math.max(0, asWhole(quantities[at]) ?? quantity))
      this.rowIds.set(at, crypto.randomUUID())
    }
    this.restore(snapshot, rows.length)
    makeState(this)
  }

  setQuantity(at: number, quantity: number) {
    this.quantities.set(at, Math.max(0, quantity))
  }
  /** undefined: the row's own price again. */
  setPrice(at: number, price: number | undefined) {
    setOrDelete(this.prices, at, price)
  }
  setLeakage(at: number, bottles: number) {
    setOrDelete(this.leakage, at, bottles)
  }
  pick(at: number, product: PickedProduct) {
    this.products.set(at, product)
    // It was typed for another bottle: the dear one would go for the cheap one's price.
    if (product.price > 0) this.prices.delete(at)
  }
  rescue(at: number) {
    this.rescued.add(at)
  }
  toggleRescued(at: number) {
    if (!this.rescued.delete(at)) this.rescued.add(at)
  }
  verify(at: number) {
    this.verified.add(at)
  }

  add(item: AddedItem) {
    this.added = [...this.added, item]
  }
  recountAdded(rowId: string, quantity: number) {
    this.added = this.added
      .map((item) => (item.client_row_id === rowId ? recounted(item, quantity) : item))
      .filter((item) => item.quantity > 0)
  }
  removeAdded(rowId: string) {
    this.added = this.added.filter(({ client_row_id }) => client_row_id !== rowId)
  }

  confirmedWarnings = (rowId: string): readonly string[] => this.confirmed.get(rowId) ?? []
  lateWarnings = (rowId: string): readonly string[] => this.late.get(rowId) ?? []

  toggleWarning(rowId: string, warning: string) {
    const key = warningKey(warning)
    const others = this.confirmedWarnings(rowId).filter((one) => one !== key)
    const wasConfirmed = others.length < this.confirmedWarnings(rowId).length
    this.confirmed.set(rowId, wasConfirmed ? others : [...others, key])
  }

  /** The server wants these confirmed, whatever the row showed until now. */
  warnLate(rowId: string, warnings: readonly string[]) {
    const keys = warnings.map(warningKey)
    this.late.set(rowId, [...new Set([...this.lateWarnings(rowId), ...keys])])
    this.confirmed.set(
      rowId,
      this.confirmedWarnings(rowId).filter((one) => !keys.includes(one)),
    )
  }

  /** Confirmed quantities and warnings aren't kept: they are asked again. */
  toSnapshot(): JsonObject {
    return {
      edited_quantities: byText(this.quantities),
      edited_mrp: byText(this.prices),
      added_items: this.added,
      confirmed_setup_rescue: [...this.rescued],
      client_row_ids: byText(this.rowIds),
      leakage: byText(this.leakage),
      picked_products: Object.fromEntries(
        [...this.products].map(([at, { productId, brandName, ...more }]) => [
          at,
          { product_id: productId, brand_name: brandName, ...more },
        ]),
      ),
    }
  }

  /** What is of the wrong kind is lost, and nothing else. */
  private restore(snapshot: JsonObject, rows: number) {
    const each = (key: string, take: (at: number, value: unknown) => void) => {
      const entries = isJsonObject(snapshot[key]) ? Object.entries(snapshot[key]) : []
      for (const [text, value] of entries) {
        const at = asWhole(text)
        if (at !== undefined && at >= 0 && at < rows) take(at, value)
      }
    }
    each('edited_mrp', (at, price) => setOrDelete(this.prices, at, asNumber(price)))
    each('leakage', (at, bottles) => setOrDelete(this.leakage, at, asWhole(bottles)))
    each('client_row_ids', (at, id) => this.rowIds.set(at, asText(id) || this.rowIds.get(at)!))
    each('picked_products', (at, product) => {
      const productId = isJsonObject(product) && asText(product.product_id)
      if (!productId) return
      this.products.set(at, {
        productId,
        brandName: asText(product.brand_name) ?? '',
        price: asNumber(product.price) ?? 0,
        size: asText(product.size),
        stock: asWhole(product.stock),
      })
    })
    for (const value of listIn(snapshot.confirmed_setup_rescue)) {
      const at = asWhole(value)
      if (at !== undefined) this.rescued.add(at)
    }
    this.added = listIn(snapshot.added_items).flatMap(
      (item) => (isJsonObject(item) && readAddedItem(new JsonFields(item))) || [],
    )
  }
}

/** Only what is above 0 says something. */
function setOrDelete(map: Map<number, number>, at: number, value: number | undefined) {
  if (value !== undefined && value > 0) map.set(at, value)
  else map.delete(at)
}

const byText = (map: ReadonlyMap<number, unknown>): JsonObject => Object.fromEntries(map)
const listIn = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])
