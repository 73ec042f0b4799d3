/*
 * Turns the server's JSON for a purchase into a record with fixed fields. Each field is looked for
 * under several spellings, then often in the nested shop, vendor, user or product, and last gets a
 * default or a computed value. The items are read first, because their sum can become the
 * subtotal, from which tax and total can follow in turn. The exported types are taken from what
 * the two readers return, so a field added to a reader is in its type at once.
 */
import type { JsonFields } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'

/**
 * Both the list that `readStatus` searches and the source of the status type, so a status added
 * here is known to both.
 */
export const purchaseStatuses = ['pending', 'received', 'approved', 'rejected', 'cancelled'] as const
export type StockPurchaseStatus = (typeof purchaseStatuses)[number]

/** Whether its bottles have come into the shop, or wait to. */
export const isStanding = ({ status }: { readonly status: StockPurchaseStatus }): boolean =>
  status !== 'rejected' && status !== 'cancelled'

/** What a shop has bought, and what became of it. Amounts in rupees. */
export type StockPurchase = Readonly<ReturnType<typeof readStockPurchase>>
export type StockPurchaseItem = Readonly<ReturnType<typeof readItem>>

/** The server has had several names for nearly everything. */
export function readStockPurchase(json: JsonFields) {
  const [shop, vendor, creator] = [part(json, 'shop'), part(json, 'vendor'), part(json, 'created_by_user')]
  const items = json.list('items', readItem, 'skip')
  const sum = sumRupees(items.map(({ totalAmount }) => totalAmount))
  // With `||` a subtotal of 0 gives way to the sum of the items too, not only a missing one.
  const subtotal = json.anyNumber('subtotal', 'sub_total', 'subTotal') || sum
  const tax = ['tax_amount', 'taxAmount', 'tcs_amount', 'tcsAmount', 'tds_amount', 'tdsAmount']
  // With `??` a tax of 0 stands, and only a missing one is computed. Items of 1000 and 500 without
  // any other amounts give a subtotal of 1500, a tax of 30 and a total of 1530.
  const taxAmount = json.anyNumber(...tax) ?? subtotal * 0.02
  const roundOff = json.anyNumber('round_off', 'roundOff') ?? 0
  // A missing total becomes 0 here, so that one check below replaces missing, zero and negative
  // totals alike by the sum of the parts.
  const total = json.anyNumber('total_amount', 'totalAmount') ?? 0
  // An unknown shop ends as '', an unknown vendor id stays undefined. Without `created_at` the
  // moment of reading is taken, so two reads of the same answer may differ in it.
  return {
    id: json.anyText('id') ?? '',
    purchaseNumber: json.anyText('purchase_number', 'purchaseNumber'),
    shopId: json.anyText('shop_id', 'shopId') ?? shop?.anyText('id') ?? '',
    shopName: json.anyText('shop_name', 'shopName') ?? shop?.anyText('name') ?? '',
    vendorId: json.anyText('vendor_id', 'vendorId') ?? vendor?.anyText('id'),
    vendorName: json.anyText('vendor_name', 'vendorName') ?? vendor?.anyText('name') ?? '',
    items,
    subtotal,
    taxAmount,
    roundOff,
    totalAmount: total > 0 ? total : sumRupees([subtotal, taxAmount, roundOff]),
    status: readStatus(json.anyText('status')),
    notes: json.anyText('notes'),
    createdById: json.nonEmptyText('created_by_id', 'createdById', 'created_by') ?? creator?.anyText('id'),
    createdByName: nameOf(creator) || (json.anyText('created_by_name', 'createdByName', 'creator_name') ?? ''),
    createdByRole: json.anyText('created_by_role', 'createdByRole') ?? creator?.anyText('role') ?? '',
    createdAt: json.anyDateTime('created_at') ?? new Date(),
    approvedById: json.anyText('approved_by_id', 'approvedById'),
    approvedByRole: json.anyText('approved_by_role', 'approvedByRole'),
    approvedByName: json.anyText('approved_by_name', 'approvedByName'),
    approvedAt: json.anyDateTime('approved_at') ?? json.anyDateTime('received_at'),
    rejectionReason: json.anyText('rejection_reason', 'rejectionReason'),
    rejectedAt: json.anyDateTime('rejected_at'),
    receiptNumber: json.anyText('receipt_number', 'receiptNumber'),
    receiptDate: json.anyDateTime('receipt_date', 'receiptDate'),
    receiptImageUrl: json.anyText('receipt_image_url', 'receiptImageUrl'),
    receiptImages: json.anyTexts('receipt_images') as readonly string[],
    receiptNotes: json.anyText('receipt_notes', 'receiptNotes'),
  }
}

const part = (json: JsonFields, key: string): JsonFields | undefined => json.object(key, (fields) => fields, 'skip')

/**
 * A missing first or last name leaves a space at one end, which `trim` takes away. Without a
 * person the result is '', which lets the caller's `||` go on to the plain name keys.
 */
function nameOf(person: JsonFields | undefined): string {
  const whole = person?.anyText('full_name', 'name')
  return whole || `${person?.anyText('first_name') ?? ''} ${person?.anyText('last_name') ?? ''}`.trim()
}

/**
 * Case doesn't matter: 'APPROVED' is read as 'approved'. A missing or unknown status counts as
 * 'pending', so such a purchase still passes `isStanding`.
 */
const readStatus = (text = ''): StockPurchaseStatus =>
  purchaseStatuses.find((status) => status === text.toLowerCase()) ?? 'pending'

const COST = ['cost_price', 'costPrice']
const TOTAL = ['total_amount', 'totalAmount', 'total_cost', 'totalCost', 'total_price', 'totalPrice']

function readItem(json: JsonFields) {
  const product = part(json, 'product')
  const quantity = Math.trunc(json.anyNumber('quantity') ?? 0)
  const unitCost = json.anyNumber(...COST, 'unit_cost', 'unitCost', 'unit_price', 'unitPrice')
  const total = json.anyNumber(...TOTAL)
  // Bottles that came free cost nothing, whatever their product does.
  const isFree = unitCost === 0 && total === 0
  // A unit cost of 0 counts as free only if the total is 0 as well. With a total of 1200, or none,
  // the price comes from the product instead, and is 0 if that has none.
  const usual = isFree ? 0 : product?.anyNumber(...COST, 'selling_price', 'sellingPrice', 'mrp')
  const costPrice = unitCost || (usual ?? 0)
  // The item's own value goes before its product's. Only null or undefined moves on, so a bold
  // start of 0 is kept, while the name's reader has to turn '' into undefined itself.
  const ofEither = <T>(read: (fields: JsonFields) => T | undefined) => read(json) ?? (product && read(product))
  return {
    productId: json.anyText('product_id', 'productId') ?? product?.anyText('id') ?? '',
    productName: product?.anyText('name') || (json.anyText('product_name', 'productName') ?? ''),
    brandName:
      (product && part(product, 'brand')?.anyText('name')) ??
      product?.anyText('brand_name') ??
      json.anyText('brand_name', 'brandName'),
    size: product?.anyText('size') || (json.anyText('size', 'pack_size', 'product_size') ?? ''),
    quantity,
    /** Of one bottle, as the duty is. */
    costPrice,
    dutyFee: json.anyNumber('duty_fee', 'dutyFee') ?? 0,
    totalAmount: total ?? quantity * costPrice,
    displayName: ofEither((fields) => fields.anyText('display_name', 'displayName') || undefined),
    /** Which letters of it stand out. */
    boldStart: ofEither((fields) => fields.anyWhole('display_name_bold_start', 'displayNameBoldStart')),
    boldLength: ofEither((fields) => fields.anyWhole('display_name_bold_length', 'displayNameBoldLength')),
  }
}
