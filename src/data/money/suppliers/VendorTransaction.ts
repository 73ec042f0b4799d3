import type { JsonFields } from '#core/json/JsonFields.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'

/** One line of a supplier's ledger: a purchase, a payment, or what the server adds. In rupees. */
export interface VendorTransaction {
  readonly id: string
  readonly vendorId: string
  readonly vendorName: string
  /** "purchase", "payment" or another. */
  readonly type: string
  readonly amount: number
  readonly description: string
  readonly referenceNo: string | undefined
  readonly paymentMethod: string | undefined
  readonly createdBy: string
  readonly createdByName: string | undefined
  readonly createdByRole: string | undefined
  readonly createdAt: Date
  /** The day of the purchase or payment. */
  readonly day: IsoDay
  readonly receiptImageUrl: string | undefined
  readonly receiptNumber: string | undefined
  readonly receiptDate: Date | undefined
  readonly shopName: string | undefined
  readonly subtotal: number | undefined
  readonly taxAmount: number | undefined
  readonly status: string | undefined
  readonly items: readonly VendorTransactionItem[]
}

export interface VendorTransactionItem {
  readonly id: string
  readonly productName: string
  readonly brandName: string | undefined
  readonly size: string
  readonly quantity: number
  readonly totalAmount: number
}

/** Some servers send a day from long ago when they don't know it: earlier ones than this don't count. */
const FIRST_DAY = '1901'

export const readVendorTransaction = (json: JsonFields): VendorTransaction => ({
  id: json.required('text', 'id'),
  vendorId: json.required('text', 'vendor_id'),
  vendorName: json.text('vendor_name') ?? '',
  type: json.required('text', 'transaction_type'),
  amount: json.required('number', 'amount'),
  description: json.text('description') ?? '',
  referenceNo: json.text('reference_no'),
  paymentMethod: json.text('payment_method'),
  createdBy: json.text('created_by') ?? '',
  createdByName: json.text('created_by_name'),
  createdByRole: json.text('created_by_role'),
  createdAt: json.required('dateTime', 'created_at'),
  day: dayIn(json),
  receiptImageUrl: json.text('receipt_image_url'),
  receiptNumber: json.text('receipt_number'),
  receiptDate: json.dateTime('receipt_date'),
  shopName: json.text('shop_name'),
  subtotal: json.number('subtotal'),
  taxAmount: json.number('tax_amount', 'tcs_amount', 'tds_amount'),
  status: json.text('status'),
  items: Array.isArray(json.value('items')) ? json.list('items', readItem) : [],
})

function dayIn(json: JsonFields): IsoDay {
  const day = dayOf(json.anyText('transaction_date') ?? '', businessToday)
  return day && day >= FIRST_DAY ? day : businessToday(json.required('dateTime', 'created_at'))
}

const readItem = (json: JsonFields): VendorTransactionItem => ({
  id: json.text('id') ?? '',
  productName: json.text('product_name', 'name') ?? '',
  brandName: json.text('brand_name'),
  size: json.text('size') ?? '',
  quantity: json.wholeNumber('quantity') ?? 0,
  totalAmount: json.number('total_amount', 'total') ?? 0,
})

/**
 * Whether the line raises what is due to the supplier. What is taken back has an amount below zero: returned goods as a
 * purchase, a bounced cheque as a payment.
 */
export const raisesDue = ({ type, amount }: Pick<VendorTransaction, 'type' | 'amount'>): boolean =>
  type === 'purchase' ? amount >= 0 : type === 'payment' && amount < 0
