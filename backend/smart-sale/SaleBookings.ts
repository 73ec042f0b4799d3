/*
 * Books a sale that was read from register pages as a sheet in DailySales, and remembers the
 * answer so that a repeat makes no second sheet. finalize and apply both go through `once`, which
 * checks the order, has their callback work out the amount and pages, and then adds the sheet.
 * finalize's callback also holds the sale against its payment, the shelves, and the warnings that
 * SaleReadings has kept; apply's takes the sum of the rows and the pages last read by the same
 * person.
 */
import { sha256 } from '#core/ids/sha256.ts'
import { businessToday, readIsoDay } from '#core/time/businessDay.ts'
import { refuse, textOf } from '../answers.ts'
import type { Person } from '../people/People.ts'
import { type DailySale, DailySales, type SaleLine } from '../sales/DailySales.ts'
import { tellOfSheet } from '../sales/newSheet.ts'
import { Shops } from '../shops/Shops.ts'
import { Shelves } from '../stock/Shelves.ts'
import type { World } from '../World.ts'
import { SaleReadings } from './SaleReadings.ts'

type Fields = Readonly<Record<string, unknown>>

/**
 * Warnings that match must be confirmed by the user; others are just shown. Case doesn't count, so
 * "ALIAS_CONFLICT_ROW_9 (same sku)" matches, while "This part of the page is dark" doesn't.
 */
const MUST_BE_CONFIRMED =
  /amount cell appears back-filled|math_disagree|close_misread_suspected|cannot apply|sale qty unclear|stock discrepancy|exceeds available stock|alias_conflict_row_/i

/**
 * A number sent as text counts as 0, like one that wasn't sent: "5" gives 0.
 */
const numberIn = (fields: Fields, key: string): number => {
  const value = fields[key]
  return typeof value === 'number' && Number.isFinite(value) ? value : 0
}
const listIn = (fields: Fields, key: string): readonly unknown[] => {
  const value = fields[key]
  return Array.isArray(value) ? value : []
}
const itemsIn = (fields: Fields) => listIn(fields, 'items') as readonly Fields[]
/**
 * Both sides of a comparison go through this, so a warning counts as confirmed whether or not the
 * client kept its sign.
 */
const plain = (warning: unknown) => String(warning).replaceAll('⚠️', '').trim()

/** Sales that were read from photographed registers, checked, and booked. */
export class SaleBookings {
  /**
   * By tenant and idempotency key, so two tenants may use the same key. The hash tells a true
   * repeat from other rows under an old key.
   */
  private readonly booked = new Map<string, { readonly hash: string; readonly answer: object }>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
  }

  /** With its payment. A repeat of what is booked gets the same answer, and makes nothing. */
  finalize(me: Person, sale: Fields): Promise<object> {
    return this.once(me, sale, async () => {
      const items = itemsIn(sale)
      // Taken over the items as JSON, so the sender must have hashed them with the same order of
      // keys. `once` compares repeats by this hash alone, which is why it has to fit the rows.
      if ((await sha256(JSON.stringify(items))) !== sale.client_payload_hash) refuse(400, 'The hash is of other items')
      const amount = numberIn(sale, 'total_amount')
      const [cash, card, upi, credit] = ['cash', 'card', 'upi', 'credit'].map((way) => numberIn(sale, `${way}_amount`))
      // Within 0.01, because sums of decimal fractions are not exact. For a total of 500, cash 300
      // and upi 200 pass; cash 300 alone is refused.
      const isPaid = Math.abs(cash! + card! + upi! + credit! - amount) < 0.01
      const isSum = Math.abs(items.reduce((sum, item) => sum + numberIn(item, 'amount'), 0) - amount) < 0.01
      if (!isPaid || !isSum) refuse(422, 'Payment does not match the total')
      this.checkStock(me, sale)
      this.checkWarnings(sale)
      const pages = listIn(sale, 'image_urls').map((url, at) => ({ url: String(url), at: at + 1 }))
      return {
        amount,
        credit: credit!,
        paid: { cash: cash!, card: card!, upi: upi! },
        expenses: listIn(sale, 'expenses'),
        notes: textOf(sale, 'notes'),
        pages,
      }
    })
  }

  /** From a summary, which tells no payment, nor its pages: they are those that he had read last. */
  apply(me: Person, sale: Fields): Promise<object> {
    // Without an earlier reading by this person there are no pages, and the sheet is made with its
    // lines alone.
    return this.once(me, sale, async () => ({
      amount: itemsIn(sale).reduce((sum, item) => sum + numberIn(item, 'amount'), 0),
      isSplit: false,
      notes: textOf(sale, 'notes'),
      pages: (this.world.get(SaleReadings).lastUrls.get(me.id) ?? []).map((url, at) => ({ url, at: at + 1 })),
    }))
  }

  /**
   * Known answers are looked up before `read` runs, so a repeat isn't held against stock or
   * warnings again. Whatever `read` refuses leaves neither a sheet nor a remembered answer.
   */
  private async once(
    me: Person,
    sale: Fields,
    read: () => Promise<
      Omit<Partial<DailySale>, 'pages'> & { amount: number; pages: readonly { url: string; at: number }[] }
    >,
  ): Promise<object> {
    const { id: shopId } = this.world.get(Shops).of(me, sale.shop_id)
    const [key, hash] = [textOf(sale, 'idempotency_key'), textOf(sale, 'client_payload_hash')]
    const day = readIsoDay(textOf(sale, 'date'))
    // ISO days compare rightly as text. Today may be booked, tomorrow may not.
    if (!key || !hash || !day || day > businessToday(this.world.clock.now())) refuse(400, 'Not whole')
    const known = () => {
      const before = this.booked.get(`${me.tenantId} ${key}`)
      if (before && before.hash !== hash) refuse(409, 'This sale is booked already, with other rows')
      return before?.answer
    }
    const answered = known()
    if (answered) return answered
    if (itemsIn(sale).length === 0) refuse(422, 'Nothing was sold')
    const { pages, ...rest } = await read()
    // Asked once more: the same may have come twice at once.
    const meanwhile = known()
    // From here until the answer is remembered nothing is awaited, so no other call can come
    // between. An await in that stretch would let two equal calls both make a sheet.
    if (meanwhile) return meanwhile

    // A row that names no page goes to page 1. One whose page isn't among `pages` still stands in
    // the sheet's lines, but under no page.
    const lines = itemsIn(sale).map((item) => ({ line: this.lineOf(shopId, item), page: item.page_number ?? 1 }))
    const sheet = this.world.get(DailySales).add({
      ...rest,
      shopId,
      day,
      createdAt: this.world.clock.now().toISOString(),
      createdById: me.id,
      lines: lines.map(({ line }) => line),
      pages: pages.map(({ url, at }) => ({
        url,
        lines: lines.filter(({ page }) => page === at).map(({ line }) => line),
      })),
    })
    tellOfSheet(this.world, sheet)
    const answer = { status: 'success', sale_record_id: sheet.id }
    this.booked.set(`${me.tenantId} ${key}`, { hash, answer })
    return answer
  }

  /**
   * What was sent comes first for the size, and the shelf fills the gap. Brand and category come
   * from the shelf alone; goods not found there get an empty brand and "IMFL".
   */
  private lineOf(shopId: string, item: Fields): SaleLine {
    const productId = textOf(item, 'product_id')
    const known = this.world
      .get(Shelves)
      .of(shopId)
      .find(({ product }) => product.id === productId)?.product
    return {
      productId,
      name: textOf(item, 'brand_name'),
      brand: known?.brand ?? '',
      size: textOf(item, 'size') || (known?.size ?? ''),
      category: known?.category ?? 'IMFL',
      qty: numberIn(item, 'quantity'),
      amount: numberIn(item, 'amount'),
      rate: numberIn(item, 'rate'),
      leaked: numberIn(item, 'leakage'),
    }
  }

  private checkStock(me: Person, sale: Fields): void {
    const { id } = this.world.get(Shops).of(me, sale.shop_id)
    const stocks = new Map(
      this.world
        .get(Shelves)
        .of(id)
        .map(({ product, bottles }) => [product.id, bottles]),
    )
    // Of what the salesman has added he was told that the stock goes below zero.
    const read = itemsIn(sale).filter(({ source }) => source !== 'manual_add')
    for (const [productId, items] of Map.groupBy(read, (item) => textOf(item, 'product_id'))) {
      // Added up by product, since one product may stand on several rows. With 10 in stock, rows
      // of 7 and 6 are refused together, though each alone would fit; with a receipt of 12 on
      // either, 13 is within 22.
      const sumOf = (field: string) => items.reduce((sum, item) => sum + numberIn(item, field), 0)
      // Goods that aren't on this shop's shelves have no limit here.
      const stock = stocks.get(productId) ?? Number.POSITIVE_INFINITY
      // A delivery may stand on one of its rows alone.
      if (sumOf('quantity') > stock + sumOf('receipt'))
        refuse(422, `${textOf(items[0]!, 'brand_name')}: more sold than the shop has`)
    }
  }

  private checkWarnings(sale: Fields): void {
    const read = this.world.get(SaleReadings).rows.get(textOf(sale, 'smart_sale_id')) ?? []
    const rejected = itemsIn(sale).flatMap((item, at) => {
      // Page and row number together find the row as the server read it. The warnings are taken
      // from there, not from what the client sends back; the client tells just which ones were
      // confirmed.
      const row = read.find((one) => one.page_number === item.page_number && one.row_number === item.row_number)
      const confirmed = listIn(item, 'user_confirmed_warnings').map(plain)
      const open = (row?.warnings ?? []).filter((one) => MUST_BE_CONFIRMED.test(one) && !confirmed.includes(plain(one)))
      return open.length ? [{ position: at + 1, product_name: item.brand_name, unconfirmed_warnings: open }] : []
    })
    // Refused after all rows were looked at, so that the answer names them all at once. `position`
    // counts the sent items from 1.
    if (rejected.length) refuse(422, { error: 'Some rows have warnings to confirm', rejected_rows: rejected })
  }
}
