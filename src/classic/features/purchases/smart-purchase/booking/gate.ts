/*
 * Collects what is odd about a bill into the sections that the last dialog shows before booking.
 * gateOf takes the rows that will be sent, gathers findings about rows, the bill's totals, its
 * supplier and number, and its products, and drops those that don't apply. From the keys of the
 * remaining sections it then works out which need a tick. Nothing is changed here, so a new Gate
 * has to be made after the review has changed.
 */
import { formatRupees } from '#core/money/rupees.ts'
import {
  eligibleRows,
  invoiceNumberOf,
  isEligible,
  vendorIdOf,
  vendorNameOf,
} from '#data/stock/smart-purchase/applyRequest.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { PurchaseReviewData } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import type { CrossValFlag, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import type { ReconciliationFlag, SmartPurchaseResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { flagTitle } from '../review/flags/flagWords.ts'
import { hasBottles, needsMathReview } from '../review/rowChecks.ts'
import { reviewTexts } from '../review/texts/index.ts'
import { bookingTexts } from './texts/index.ts'

/**
 * The key ties the parts together: BLOCKING and required name sections by it, and the dialog keeps
 * its ticks under it, so it must be unique within a gate.
 */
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
  /** Who will be owed for them. */
  readonly vendorName: string | undefined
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

type Texts = TextsOf<typeof bookingTexts>

/**
 * One of these is enough to make ticks necessary. The tone doesn't decide it: 'unmatched' is only
 * a warning and still stands here, while 'dupe', 'inv' and 'zero' alone ask for no tick.
 */
const BLOCKING = ['math', 'variant', 'qty_disputed', 'pack', 'flags', 'recon', 'unmatched', 'no_bottles', 'no_vendor']
const MOST_LEFT = 4

export function gateOf(bhasha: Bhasha, purchase: GatedPurchase): Gate {
  const t = bhasha.of(bookingTexts)
  const { result, review } = purchase
  // Only the rows that are to be sent. Rows left behind are looked at separately in
  // sectionsOfProducts, which therefore also gets all the items of the result.
  const rows = eligibleRows(purchase)
  // Only blocking flags whose kind isn't confirmed yet. Confirmation goes by kind and not by
  // figures, so another flag of a confirmed kind is passed over too.
  const recon = (result?.validation?.reconciliationFlags ?? []).filter(
    ({ severity, kind }) => severity === 'block' && !review.confirmedReconciliations.includes(kind),
  )
  const sections = [
    ...sectionsOfRows(t, bhasha.of(reviewTexts), rows),
    recon.length > 0 &&
      section(
        'recon',
        'bad',
        t.footerIsOff,
        recon.map((flag) => reconciliationLine(t, flag)),
      ),
    !vendorIdOf(purchase) && section('no_vendor', 'bad', t.noVendor, [t.noVendorExplained]),
    !invoiceNumberOf(purchase)?.trim() && section('inv', 'warn', t.noInvoiceNumber, [t.noInvoiceNumberExplained]),
    ...sectionsOfProducts(t, rows, result?.items ?? []),
  ].filter((one) => one !== false)
  const keys = sections.map(({ key }) => key)
  // Once one blocking key is there, every section but 'zero' has to be ticked: 'math', 'inv' and
  // 'zero' require 'math' and 'inv', whereas 'inv' and 'zero' alone require nothing. The
  // supplier's name is given only together with an id, so a name merely read from the bill isn't
  // shown as the one who will be owed.
  return {
    count: rows.length,
    vendorName: vendorIdOf(purchase) && vendorNameOf(purchase),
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

/**
 * Flags of a row that he hasn't confirmed yet. A confirmation covers all flags of the same kind on
 * that row.
 */
const open = (row: SmartPurchaseItem): readonly CrossValFlag[] =>
  row.crossValFlags.filter(({ kind }) => !row.confirmedWarnings.has(kind))

/**
 * These have sections of their own below and are kept out of the general 'flags' section, so that
 * they aren't told twice.
 */
const ROW_KINDS = ['variant_mismatch', 'quantity_disputed', 'pack_size_violation']

function sectionsOfRows(t: Texts, review: TextsOf<typeof reviewTexts>, rows: readonly SmartPurchaseItem[]) {
  // Counts rows and not flags: a row with two open flags of one kind appears once. Without a
  // severity any will do, as for the variants; disputed quantities and pack sizes count only when
  // they block.
  const flagged = (kind: string, severity?: string) =>
    rows.filter((row) => open(row).some((flag) => flag.kind === kind && (!severity || flag.severity === severity)))
  const math = rows.filter(needsMathReview).length
  const variant = flagged('variant_mismatch')
  const disputed = flagged('quantity_disputed', 'block').length
  const pack = flagged('pack_size_violation', 'block').length
  // Here flags are counted and not rows, so one row with two other blocking flags adds two. The
  // text names the first three, but the title gives the full number.
  const flags = rows.flatMap(open).filter(({ severity, kind }) => severity === 'block' && !ROW_KINDS.includes(kind))
  return [
    math > 0 && section('math', 'bad', t.mathIsOff(math), [t.mathIsOffExplained]),
    variant.length > 0 &&
      section(
        'variant',
        'warn',
        t.confirmVariants(variant.length),
        variant
          .slice(0, 3)
          .map((row) => `• ${row.brandName} → ${row.matchedBrandName ?? rowValues(row).resolvedDisplayName}`),
      ),
    disputed > 0 && section('qty_disputed', 'bad', t.quantityDisputes(disputed), [t.quantityDisputesExplained]),
    pack > 0 && section('pack', 'bad', t.packsAreOff(pack), [t.packsAreOffExplained]),
    flags.length > 0 &&
      section(
        'flags',
        'bad',
        t.blockingFlags(flags.length),
        flags
          .slice(0, 3)
          .map(
            ({ kind, detail, billValue, gatePassValue }) =>
              `${flagTitle(review, kind)}: ${detail || t.against(billValue, gatePassValue)}`,
          ),
      ),
  ]
}

const RECONCILIATIONS = ['subtotal_mismatch', 'case_count_mismatch', 'duty_total_mismatch'] as const

function reconciliationLine(t: Texts, { kind, expected, got }: ReconciliationFlag): string {
  // Kinds with a text of their own are looked up. Another kind is still shown, with its
  // underscores turned into spaces, so 'round_off' would read 'round off'.
  const known = RECONCILIATIONS.find((one) => one === kind)
  // Rupees or cases.
  const written = (figure: number) => formatRupees(figure, { paise: 'whenNeeded', sign: '' })
  return t.expectedAndGot(known ? t[known] : kind.replaceAll('_', ' '), written(expected), written(got))
}

function sectionsOfProducts(t: Texts, rows: readonly SmartPurchaseItem[], all: readonly SmartPurchaseItem[]) {
  // An empty product id becomes undefined, so that all rows without a product fall into one group,
  // which the next line removes. Left in, they would count as duplicates of each other.
  const products = Map.groupBy(rows, (row) => rowValues(row).resolvedProductId || undefined)
  products.delete(undefined)
  // Counts products and not rows: ids a, a, a and b give 1.
  const twice = [...products.values()].filter((group) => group.length > 1).length
  const free = rows.filter((row) => rowValues(row).costPerBottle <= 0).length
  // Rows for which the server makes a product are sent, and not left.
  const left = all.filter((row) => !row.userSkipped && !isEligible(row))
  // This and the next list can't share a row: one without a product counts as not linked, even if
  // its bottles are missing as well.
  const unmatched = left.filter((row) => !rowValues(row).resolvedProductId)
  const uncounted = left.filter((row) => rowValues(row).resolvedProductId && !hasBottles(row))
  return [
    twice > 0 && section('dupe', 'warn', t.duplicateProducts(twice), [t.duplicateProductsExplained]),
    free > 0 && section('zero', 'hint', t.withoutCost(free), [t.withoutCostExplained]),
    unmatched.length > 0 &&
      section('unmatched', 'warn', t.notLinked(unmatched.length), [...named(t, unmatched), t.notLinkedExplained]),
    uncounted.length > 0 &&
      section('no_bottles', 'warn', t.notCounted(uncounted.length), [...named(t, uncounted), t.notCountedExplained]),
  ]
}

/**
 * Names at most four rows and sums up the rest: six rows give four lines and 'and more' with 2. A
 * row without a name gets a dash, so that it still has its line.
 */
const named = (t: Texts, rows: readonly SmartPurchaseItem[]): readonly string[] => [
  ...rows.slice(0, MOST_LEFT).map(({ brandName, size }) => `• ${brandName || '—'}${size ? ` (${size})` : ''}`),
  ...(rows.length > MOST_LEFT ? [t.andMore(rows.length - MOST_LEFT)] : []),
]
