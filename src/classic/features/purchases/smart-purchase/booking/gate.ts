import { eligibleRows, invoiceNumberOf, isEligible } from '#classic/data/purchases/smart-purchase/applyRequest.ts'
import { rowValues } from '#classic/data/purchases/smart-purchase/rowValues.ts'
import type { PurchaseReviewData } from '#classic/data/purchases/smart-purchase/SmartPurchaseDraft.ts'
import type { CrossValFlag, SmartPurchaseItem } from '#classic/data/purchases/smart-purchase/SmartPurchaseItem.ts'
import type {
  ReconciliationFlag,
  SmartPurchaseResult,
} from '#classic/data/purchases/smart-purchase/SmartPurchaseResult.ts'
import { flagTitle } from '../review/flags/flagWords.ts'
import { needsMathReview } from '../review/rowChecks.ts'

export interface GateSection {
  readonly key: string
  readonly tone: 'bad' | 'warn' | 'hint'
  readonly title: string
  readonly lines: readonly string[]
}

/** What is to be said of a bill before it is booked. */
export interface Gate {
  /** So many rows are sent. */
  readonly count: number
  readonly sections: readonly GateSection[]
  /** Sections that he has to tick first. */
  readonly required: readonly string[]
  /** Ticked once, these are never asked again. */
  readonly reconciliations: readonly string[]
}

interface GatedPurchase {
  readonly result: SmartPurchaseResult | undefined
  readonly added: readonly SmartPurchaseItem[]
  readonly review: PurchaseReviewData
}

const s = (count: number) => (count === 1 ? '' : 's')
const BLOCKING = ['math', 'variant', 'qty_disputed', 'pack', 'flags', 'recon', 'unmatched']
const MOST_UNMATCHED = 4

export function gateOf(purchase: GatedPurchase): Gate {
  const { result, review } = purchase
  const rows = eligibleRows(purchase)
  const recon = (result?.validation?.reconciliationFlags ?? []).filter(
    ({ severity, kind }) => severity === 'block' && !review.confirmedReconciliations.includes(kind),
  )
  const sections = [
    ...sectionsOfRows(rows),
    recon.length > 0 && section('recon', 'bad', 'Footer reconciliation off', recon.map(reconciliationLine)),
    !invoiceNumberOf(purchase)?.trim() &&
      section('inv', 'warn', 'No invoice number captured', [
        'Apply will create the purchase without an invoice number reference.',
      ]),
    ...sectionsOfProducts(rows, result?.items ?? []),
  ].filter((one) => one !== false)
  const keys = sections.map(({ key }) => key)
  return {
    count: rows.length,
    sections,
    required: keys.some((key) => BLOCKING.includes(key)) ? keys.filter((key) => key !== 'zero') : [],
    reconciliations: recon.map(({ kind }) => kind),
  }
}

const section = (key: string, tone: GateSection['tone'], title: string, lines: readonly string[]): GateSection => ({
  key,
  tone,
  title,
  lines,
})

const open = (row: SmartPurchaseItem): readonly CrossValFlag[] =>
  row.crossValFlags.filter(({ kind }) => !row.confirmedWarnings.has(kind))

const ROW_KINDS = ['variant_mismatch', 'quantity_disputed', 'pack_size_violation']

function sectionsOfRows(rows: readonly SmartPurchaseItem[]) {
  const flagged = (kind: string, severity?: string) =>
    rows.filter((row) => open(row).some((flag) => flag.kind === kind && (!severity || flag.severity === severity)))
  const math = rows.filter(needsMathReview).length
  const variant = flagged('variant_mismatch')
  const disputed = flagged('quantity_disputed', 'block').length
  const pack = flagged('pack_size_violation', 'block').length
  const flags = rows.flatMap(open).filter(({ severity, kind }) => severity === 'block' && !ROW_KINDS.includes(kind))
  return [
    math > 0 &&
      section('math', 'bad', `${math} row${s(math)} have math mismatches`, [
        'qty × rate ≠ amount, OR cases × bpc ≠ bottles, OR cost > MRP.',
      ]),
    variant.length > 0 &&
      section(
        'variant',
        'warn',
        `Confirm cross-variant mappings (${variant.length})`,
        variant
          .slice(0, 3)
          .map((row) => `• ${row.brandName} → ${row.matchedBrandName ?? rowValues(row).resolvedDisplayName}`),
      ),
    disputed > 0 &&
      section('qty_disputed', 'bad', `Quantity disputes (${disputed})`, [
        'Bill and gate-pass disagree on quantity. Operator must reconcile each.',
      ]),
    pack > 0 &&
      section('pack', 'bad', `Pack-size violations (${pack})`, [
        "cases × bottles-per-case doesn't match the bottle count.",
      ]),
    flags.length > 0 &&
      section(
        'flags',
        'bad',
        `${flags.length} blocking cross-val flag${s(flags.length)}`,
        flags
          .slice(0, 3)
          .map(
            ({ kind, detail, billValue, gatePassValue }) =>
              `${flagTitle(kind)}: ${detail || `${billValue} vs ${gatePassValue}`}`,
          ),
      ),
  ]
}

const RECONCILIATIONS: Readonly<Record<string, string>> = {
  subtotal_mismatch: 'Subtotal mismatch',
  case_count_mismatch: 'Case count mismatch',
  duty_total_mismatch: 'Duty total mismatch',
}

const reconciliationLine = ({ kind, expected, got }: ReconciliationFlag): string =>
  `${RECONCILIATIONS[kind] ?? kind.replaceAll('_', ' ')}: expected ${expected.toFixed(0)}, got ${got.toFixed(0)}`

function sectionsOfProducts(rows: readonly SmartPurchaseItem[], all: readonly SmartPurchaseItem[]) {
  const products = Map.groupBy(rows, (row) => rowValues(row).resolvedProductId || undefined)
  products.delete(undefined)
  const twice = [...products.values()].filter((group) => group.length > 1).length
  const free = rows.filter((row) => rowValues(row).costPerBottle <= 0).length
  // Those that the server makes a product for are sent.
  const left = all.filter((row) => !row.userSkipped && !rowValues(row).resolvedProductId && !isEligible(row))
  return [
    twice > 0 &&
      section('dupe', 'warn', `${twice} duplicate product${s(twice)}`, [
        'Same product picked on multiple rows — backend will merge quantities.',
      ]),
    free > 0 &&
      section('zero', 'hint', `${free} row${s(free)} have zero cost`, [
        'Advisory only — you can submit. Cost is taken from the total amount ÷ qty; set a total on the row if it is blank.',
      ]),
    left.length > 0 &&
      section('unmatched', 'warn', `${left.length} row${s(left.length)} not linked to any product — will be skipped`, [
        ...left
          .slice(0, MOST_UNMATCHED)
          .map(({ brandName, size }) => `• ${brandName || '—'}${size ? ` (${size})` : ''}`),
        ...(left.length > MOST_UNMATCHED ? [`…and ${left.length - MOST_UNMATCHED} more.`] : []),
        'Tap "Go back" + use the per-row chip to add to your shop.',
      ]),
  ]
}
