import { JsonFields } from '#core/json/JsonFields.ts'
import { readExtractedRow } from './readExtractedRow.ts'

/** Something that the server found while it checked the pages. */
export type SmartSaleIssue = ReturnType<typeof readSaleIssue>
export const readSaleIssue = (json: JsonFields) => ({
  /** "high" or "warn" */
  severity: json.anyText('severity') ?? 'warn',
  /** The row's number in the register. */
  serial: json.anyWhole('serial') ?? 0,
  message: json.anyText('message') ?? '',
  autoFixed: json.isTrue('auto_fixed'),
  size: json.anyText('size') ?? '',
})

/** Whether somebody has to look at it. */
export const isOpenIssue = ({ severity, autoFixed }: SmartSaleIssue): boolean =>
  severity === 'high' || (severity === 'warn' && !autoFixed)

/** The server's check of the pages against what was chosen. */
export type SmartSaleValidation = ReturnType<typeof readValidation>
const readValidation = (json: JsonFields) => ({
  shopNameMatch: json.flag('shop_name_match') ?? false,
  expectedShopName: json.anyText('expected_shop_name'),
  detectedShopName: json.anyText('detected_shop_name'),
  dateMatch: json.flag('date_match') ?? false,
  expectedDate: json.anyText('expected_date'),
  detectedDate: json.anyText('detected_date'),
  sizeMatch: json.flag('size_match') ?? false,
  expectedSize: json.anyText('expected_size'),
  detectedSize: json.anyText('detected_size'),
  isValid: json.flag('is_valid') ?? false,
  totalItems: json.anyWhole('total_items') ?? 0,
  validItems: json.anyWhole('valid_items') ?? 0,
  stockDiscrepancies: json.anyWhole('stock_discrepancies') ?? 0,
  amountMismatches: json.anyWhole('amount_mismatches') ?? 0,
  stockIssues: json.anyWhole('stock_issues') ?? 0,
  rateMismatches: json.anyWhole('rate_mismatches') ?? 0,
  notFoundItems: json.anyWhole('not_found_items') ?? 0,
  warnings: json.anyTexts('warnings'),
  messages: json.anyTexts('messages'),
  issues: json.anyList('issues', readSaleIssue),
  totalSaleComputed: json.anyWhole('total_sale_computed') ?? 0,
  totalAmountComputed: json.anyNumber('total_amount_computed') ?? 0,
  totalSaleWritten: json.anyWhole('total_sale_written'),
  totalAmountWritten: json.anyNumber('total_amount_written'),
})

/** Something on the pages isn't as it was chosen, or looks odd. */
export const hasValidationIssues = ({ warnings, ...of }: SmartSaleValidation): boolean =>
  warnings.length > 0 || !(of.shopNameMatch && of.dateMatch && of.sizeMatch)

export type SmartSaleProcessingDetails = ReturnType<typeof readDetails>
const readDetails = (json: JsonFields) => ({
  ocrTimeMs: json.anyWhole('ocr_time_ms') ?? 0,
  validationTimeMs: json.anyWhole('validation_time_ms') ?? 0,
  creationTimeMs: json.anyWhole('creation_time_ms') ?? 0,
  totalTimeMs: json.anyWhole('total_time_ms') ?? 0,
  imagesProcessed: json.anyWhole('images_processed') ?? 0,
  aiModel: json.anyText('ai_model'),
  avgConfidence: json.anyNumber('avg_confidence') ?? 0,
})

/** How completely one page was read. */
export type SaleCoverageEntry = ReturnType<typeof readCoverage>
const readCoverage = (json: JsonFields) => ({
  pageNumber: json.anyWhole('page_number') ?? 0,
  mainPassRows: json.anyWhole('main_pass_rows') ?? 0,
  afterVote: json.anyWhole('after_vote') ?? 0,
  afterRecovery: json.anyWhole('after_recovery') ?? 0,
  /** Taken from the shop's stock setup, not from the page. */
  setupRescueRows: json.anyWhole('setup_rescue_rows') ?? 0,
  expected: json.anyWhole('expected') ?? 0,
  stillMissing: json.anyWhole('still_missing') ?? 0,
  notes: json.anyText('notes') ?? '',
})

/** What the server has read from the pages of a sale register. */
export type SmartSaleResult = ReturnType<typeof readSmartSaleResult>
export function readSmartSaleResult(json: JsonFields) {
  const status = json.text('status') ?? 'unknown'
  return {
    /** As it came. Drafts keep this: whatever else were written would lose what makes a row doubtful. */
    json: json.json,
    status,
    isSuccess: status === 'success',
    message: json.text('message') ?? '',
    extractedItems: json.list('extracted_items', readExtractedRow),
    totalAmount: json.anyNumber('total_amount') ?? 0,
    saleRecordId: json.anyText('sale_record_id'),
    validation: json.object('validation', readValidation),
    processingDetails: json.object('processing_details', readDetails),
    errorDetails: json.anyText('error_details'),
    imageUrls: json.anyTexts('image_urls'),
    detectedShopName: json.anyText('detected_shop_name'),
    detectedSize: json.anyText('detected_size'),
    detectedSizeMl: json.anyWhole('detected_size_ml'),
    coverage: json.list('coverage_summary', readCoverage),
  }
}

/** undefined when it can't be read. */
export function savedResult(json: unknown): SmartSaleResult | undefined {
  try {
    return readSmartSaleResult(new JsonFields(json))
  } catch {
    return undefined
  }
}
