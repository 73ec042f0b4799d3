import type { SmartSaleExtractedItem } from './readExtractedRow.ts'

export type MatchConfidenceTier = 'green' | 'amber' | 'red'

/** A row of any paper that the server has read. */
interface Matched {
  readonly brandName: string
  readonly matchStatus: string
  readonly matchConfidence: number
  readonly alternativeMatches: readonly { readonly confidence: number }[]
}

const SURE = 0.85
const LIKELY = 0.7
/** Of thousandths: 0.9 and 0.85 are 0.05 apart, though not for a computer. */
const CLOSE = 50

/** How far the product may be trusted that the server has found for a row. */
export function matchTier(row: Matched): MatchConfidenceTier {
  const status = row.matchStatus.toLowerCase()
  if (status === 'not_found' || !row.brandName.trim()) return 'red'
  if (row.matchConfidence >= SURE || status === 'matched') return hasCloseRunnerUp(row) ? 'amber' : 'green'
  const isDoubtful = ['low_confidence', 'ambiguous', 'needs_review'].includes(status)
  return row.matchConfidence >= LIKELY || isDoubtful || hasCloseRunnerUp(row) ? 'amber' : 'red'
}

const hasCloseRunnerUp = ({ matchConfidence, alternativeMatches }: Matched) =>
  matchConfidence > 0 &&
  alternativeMatches.some(
    ({ confidence }) => confidence > 0 && Math.round(Math.abs(matchConfidence - confidence) * 1000) <= CLOSE,
  )

/** The server has taken it from the shop's stock: it may have been sold, and nobody has read it. */
export const isGuessed = ({ source }: Pick<SmartSaleExtractedItem, 'source'>): boolean => source === 'setup_rescue'

export interface Stocked
  extends Pick<SmartSaleExtractedItem, 'effectiveOpening' | 'receipt' | 'dbStock' | 'noStockBlock'> {
  /** What stands there now, where that is known. It counts: a delivery may have been entered since the page was read. */
  readonly shelf?: number | undefined
  /** So many bottles have come on the shelf since. */
  readonly come?: number
}

/** The most bottles that a row may sell; undefined when nobody knows. */
export function stockCap({ effectiveOpening, receipt, dbStock, shelf, come = 0 }: Stocked): number | undefined {
  if (shelf === undefined) return effectiveOpening ?? (dbStock === undefined ? undefined : receipt + dbStock)
  // What the page has beyond the books of that time. Once it is entered it stands on the shelf, and mustn't count twice.
  const missing = effectiveOpening === undefined ? receipt : effectiveOpening - (shelf - come)
  return missing > 0 && come >= missing ? shelf : shelf + missing
}

export const exceedsStockCap = (row: Stocked, quantity: number): boolean =>
  row.noStockBlock || (stockCap(row) ?? Number.POSITIVE_INFINITY) < quantity

type RowDoubt =
  | 'oversold'
  | 'unmatched'
  | 'unmatchedFixed'
  | 'unreadable'
  | 'disagreement'
  | 'purchaseMissing'
  | 'doubtfulMatch'
  | 'needsReview'

/** Why a row is framed on the photo of its page. */
export interface RowFlag {
  readonly severity: 'none' | 'warning' | 'error'
  /** May be empty. */
  readonly label: string
  readonly rowNumber: number
  /** The names of texts. */
  readonly reasons: readonly RowDoubt[]
}

const READABLE = 0.5

/** `index` is the row's place in the result: it stands in for a number that the server didn't read. */
export function rowFlag(row: SmartSaleExtractedItem, index: number): RowFlag {
  const hasNoProduct = !row.productId
  const errors = [
    exceedsStockCap(row, row.quantity) && ('oversold' as const),
    hasNoProduct && (row.wasCorrected ? ('unmatchedFixed' as const) : ('unmatched' as const)),
    row.confidence > 0 && row.confidence < READABLE && ('unreadable' as const),
  ].filter((reason) => reason !== false)
  const warnings = [
    row.votingDisagreement && ('disagreement' as const),
    row.purchaseMissing && ('purchaseMissing' as const),
    !hasNoProduct && matchTier(row) === 'amber' && ('doubtfulMatch' as const),
  ].filter((reason) => reason !== false)
  const reasons: RowDoubt[] = [...errors, ...warnings]
  if (reasons.length === 0 && row.needsReview) reasons.push('needsReview')
  return {
    severity: errors.length ? 'error' : reasons.length ? 'warning' : 'none',
    label: row.brandName,
    rowNumber: row.rowNumber ?? row.serialNumber ?? index + 1,
    reasons,
  }
}
