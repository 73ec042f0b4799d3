import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'

const PAGE = 20

/** A purchase that came with fewer bottles than its bill names. */
export type ShortInvoice = Readonly<ReturnType<typeof readShortInvoice>>

export interface ShortInvoicePage {
  readonly invoices: readonly ShortInvoice[]
  /** How many the server has in all. */
  readonly total: number
  /** How many it sent, with those that lack nothing. */
  readonly fetched: number
}

/** One line of such a purchase, in whole bottles. */
export type ShortRecoveryLine = Readonly<ReturnType<typeof readLine>>

export interface ShortRecoverySnapshot {
  readonly lines: readonly ShortRecoveryLine[]
}

/** A late delivery, as it is sent besides its key. */
export interface ShortRecovery {
  readonly shop_id: string
  /** As the purchase has it. */
  readonly vendor_id: string | null
  readonly product_id: string
  readonly quantity: number
  readonly receipt_reference: string
}

/**
 * Bottles that a supplier brings later. Everything is read strictly: one wrong figure, and somebody would count goods by
 * it. What can't be had is undefined.
 */
export class ApiShortRecoveryClient extends InApp {
  readonly #server = this.app.get(ApiClient)

  async listShortInvoices(shopId: string, offset: number): Promise<ShortInvoicePage | undefined> {
    const { data, success } = await this.#server.get('/api/inventory/purchases', {
      query: { shop_id: shopId, status: 'received', has_shortage: '1', limit: String(PAGE), offset: String(offset) },
      read: objectOf((json) => readPage(json, shopId)),
    })
    return success ? data : undefined
  }

  async getRecoveries(invoice: ShortInvoice): Promise<ShortRecoverySnapshot | undefined> {
    const { data, success } = await this.#server.get(apiPath`/api/inventory/purchases/${invoice.id}/short-recoveries`, {
      read: objectOf((json) => readSnapshot(json, invoice)),
    })
    return success ? data : undefined
  }

  /** true only when the server confirms this very delivery. By its key it knows a repeat. */
  async recordRecovery(purchaseId: string, itemId: string, delivery: ShortRecovery, key: EntryId): Promise<boolean> {
    const path = apiPath`/api/inventory/purchases/${purchaseId}/items/${itemId}/short-recoveries`
    const { data, success } = await this.#server.post(path, {
      body: { ...delivery, idempotency_key: key },
      read: objectOf((json) => [
        json.value('purchase_id'),
        json.value('purchase_item_id'),
        json.value('idempotency_key'),
      ]),
    })
    const sent = [purchaseId, itemId, key]
    return success && data?.every((value, at) => value === sent[at]) === true
  }
}

function readPage(json: JsonFields, shopId: string): ShortInvoicePage {
  const all = json.list('purchases', readShortInvoice)
  if (all.some((one) => one.shopId !== shopId)) throw new Error('Wrong shop')
  const total = json.value('total') === undefined ? 0 : readBottles(json, 'total')
  return { invoices: all.filter(({ totalShort }) => totalShort > 0), total, fetched: all.length }
}

const readShortInvoice = (json: JsonFields) => {
  const items = json.list('items', (item) => ({
    productId: item.required('text', 'product_id'),
    name: `${item.anyText('display_name', 'product_name') ?? ''} ${item.anyText('size') ?? ''}`.trim(),
    short: item.value('short_received') === undefined ? 0 : readBottles(item, 'short_received'),
  }))
  return {
    id: json.required('text', 'id'),
    shopId: json.required('text', 'shop_id'),
    // Of one purchase nobody may know who sold it, and it must not hide all others.
    vendorId: json.text('vendor_id') ?? null,
    /** "" when nobody has written one. */
    number: json.anyText('invoice_number', 'receipt_no', 'purchase_number') ?? '',
    vendorName: json.anyText('vendor_name') ?? '',
    totalShort: items.reduce((sum, { short }) => sum + short, 0),
    /** By product id. */
    productNames: new Map(items.map(({ productId, name }) => [productId, name])) as ReadonlyMap<string, string>,
  }
}

function readSnapshot(json: JsonFields, invoice: ShortInvoice): ShortRecoverySnapshot {
  if (json.value('lines') === undefined) throw new Error('No lines')
  const lines = json.list('lines', readLine)
  const isOfInvoice =
    json.required('text', 'purchase_id') === invoice.id &&
    json.required('text', 'shop_id') === invoice.shopId &&
    (json.text('vendor_id') ?? null) === invoice.vendorId &&
    lines.every(({ productId }) => invoice.productNames.has(productId))
  if (!isOfInvoice) throw new Error('Receiving belongs to another invoice')
  return { lines }
}

const readLine = (json: JsonFields) => {
  const line = {
    itemId: json.required('text', 'purchase_item_id'),
    productId: json.required('text', 'product_id'),
    billed: readBottles(json, 'billed'),
    initiallyReceived: readBottles(json, 'initially_received'),
    short: readBottles(json, 'short_received'),
    recovered: readBottles(json, 'recovered'),
    outstanding: readBottles(json, 'outstanding'),
  }
  const { billed, initiallyReceived, short, recovered, outstanding } = line
  if (short !== recovered + outstanding || billed < initiallyReceived + short) {
    throw new Error('Receiving totals disagree')
  }
  return line
}

function readBottles(json: JsonFields, key: string): number {
  const count = json.required('integer', key)
  if (count < 0) throw new Error('Invalid receiving quantity')
  return count
}
