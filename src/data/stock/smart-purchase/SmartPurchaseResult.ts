import { asWhole } from '#core/json/convert.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { WrongJson } from '#core/json/WrongJson.ts'
import { freeRows } from './billFoot.ts'
import { purchaseItem, readPurchaseRow, type SmartPurchaseItem, writtenItem } from './SmartPurchaseItem.ts'
import { writtenForm } from './writtenForm.ts'

/** As printed on the bill. */
export type DetectedVendor = ReturnType<typeof readVendor>
const readVendor = (json: JsonFields) => ({
  name: json.anyText('name') ?? '',
  gstNumber: json.anyText('gst_number'),
  address: json.anyText('address'),
})

/** The whole bill doesn't add up. */
export type ReconciliationFlag = ReturnType<typeof readFlag>
const readFlag = (json: JsonFields) => ({
  kind: json.anyText('kind') ?? 'unknown',
  /** "warn", or "block": nothing is booked until somebody has confirmed it. */
  severity: json.anyText('severity') ?? 'warn',
  expected: json.anyNumber('expected') ?? 0,
  got: json.anyNumber('got') ?? 0,
  detail: json.anyText('detail') ?? '',
})

/** A row of the gate pass that the bill lacks. */
export type OrphanGatePassRow = ReturnType<typeof readOrphan>
const readOrphan = (json: JsonFields) => ({
  gatePassRowNumber: json.anyWhole('gate_pass_row_number') ?? 0,
  brandName: json.anyText('brand_name') ?? '',
  sizeMl: json.anyWhole('size_ml') ?? 0,
  cases: json.anyWhole('cases') ?? 0,
  bottles: json.anyWhole('bottles') ?? 0,
  /** Of the whole row. */
  dutyFee: json.anyNumber('duty_fee') ?? 0,
  detail: json.anyText('detail') ?? '',
})

export type SmartPurchaseValidation = ReturnType<typeof readValidation>
const readValidation = (json: JsonFields) => ({
  totalItems: json.anyWhole('total_items') ?? 0,
  matchedItems: json.anyWhole('matched_items') ?? 0,
  lowConfidenceItems: json.anyWhole('low_confidence_items') ?? 0,
  notFoundItems: json.anyWhole('not_found_items') ?? 0,
  warnings: json.texts('warnings') as readonly string[],
  reconciliationFlags: json.list('reconciliation_flags', readFlag) as readonly ReconciliationFlag[],
  orphanGatePassRows: json.list('orphan_gate_pass_rows', readOrphan) as readonly OrphanGatePassRow[],
})

/** Serial numbers that the papers skip. */
export type SmartPurchaseProcessingDetails = ReturnType<typeof readDetails>
const readDetails = (json: JsonFields) => ({
  missingBillSnos: wholeNumbers(json, 'missing_bill_snos'),
  missingGpSnos: wholeNumbers(json, 'missing_gp_snos'),
})

function wholeNumbers(json: JsonFields, key: string): readonly number[] {
  const list = json.value(key) ?? []
  if (!Array.isArray(list)) throw new WrongJson(key, 'a list', list)
  return list.flatMap((member) => asWhole(member) ?? [])
}

/** The bill beside its gate pass. */
export type BillGPReconciliation = ReturnType<typeof readReconciliation>
const readReconciliation = (json: JsonFields) => ({
  billVendor: json.anyText('bill_vendor') ?? '',
  vendorMatches: json.isTrue('vendor_matches'),
  invoiceNumber: json.anyText('invoice_number') ?? '',
  invoiceDate: json.anyText('invoice_date'),
  totalMismatch: json.isTrue('total_mismatch'),
  rowsBoth: json.anyWhole('rows_both') ?? 0,
  rowsBillOnly: json.anyWhole('rows_bill_only') ?? 0,
  rowsGpOnly: json.anyWhole('rows_gp_only') ?? 0,
  warnings: json.texts('warnings') as readonly string[],
})

/** What the server has read from a supplier's bill and its gate pass. Amounts in rupees. */
export type SmartPurchaseResult = Readonly<ReturnType<typeof readSmartPurchaseResult>>
export function readSmartPurchaseResult(json: JsonFields) {
  const status = json.text('status') ?? 'unknown'
  const sums = {
    subTotal: json.anyNumber('sub_total') ?? 0,
    taxAmount: json.anyNumber('tax_amount') ?? 0,
    totalAmount: json.anyNumber('total_amount') ?? 0,
  }
  const rows = json.list('items', readPurchaseRow)
  const free = new Set(freeRows(rows, sums))
  return {
    status,
    isSuccess: status === 'success',
    message: json.text('message') ?? '',
    detectedVendor: json.object('detected_vendor', readVendor),
    invoiceNumber: json.anyText('invoice_number'),
    invoiceDate: json.anyText('invoice_date'),
    /** The firm's own supplier that the server takes it for. */
    matchedVendorId: json.anyText('matched_vendor_id'),
    matchedVendorName: json.anyText('matched_vendor_name'),
    vendorConfidence: json.anyNumber('vendor_confidence') ?? 0,
    items: rows.map(
      (row): SmartPurchaseItem => purchaseItem({ ...row, isFree: free.has(row) }),
    ) as readonly SmartPurchaseItem[],
    ...sums,
    /** Missing, as `reconciliation` is, in a result that comes from a draft. */
    processingDetails: json.object('processing_details', readDetails),
    validation: json.object('validation', readValidation),
    imageUrls: json.texts('image_urls') as readonly string[],
    reconciliation: json.object('reconciliation', readReconciliation, 'skip'),
  }
}

/** As a draft keeps it. */
export const writtenResult = ({ items, ...result }: SmartPurchaseResult): JsonObject => ({
  ...writtenForm(result),
  items: items.map(writtenItem),
})

/** undefined when it can't be read. */
export function savedPurchaseResult(json: unknown): SmartPurchaseResult | undefined {
  try {
    return readSmartPurchaseResult(new JsonFields(json))
  } catch {
    return undefined
  }
}
