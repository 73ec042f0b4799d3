/*
 * Builds one PurchaseReview from a made-up bill and draws its summary, filter, strips, cards and
 * orphan rows below each other in a plain grid. The bill is a literal in the server's snake_case
 * form, so it goes through readSmartPurchaseResult. Its callbacks for saving do nothing, so the
 * page needs no stock or shop behind it. Every part gets the same review object and reads its own
 * share from it.
 */
import { useEffect, useState } from 'react'
import { JsonFields } from '#core/json/JsonFields.ts'
import { NOTHING_REVIEWED } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { readSmartPurchaseResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExtractionNotes, Progress, Reconciliation } from './about/BillStrips.tsx'
import { ReviewSummary, SizeFilter } from './about/ReviewSummary.tsx'
import { RowCard } from './cards/RowCard.tsx'
import { AddedItems } from './orphans/AddedItems.tsx'
import { OrphanRows } from './orphans/Orphans.tsx'
import { PurchaseReview } from './PurchaseReview.ts'

/**
 * The sound row that the others are spread from. Its numbers agree: 2 cases of 12 make 24 bottles,
 * and 24 at 500 make the amount of 12,000. The bold part starts at index 9 and is 7 long, which is
 * "Reserve" in "Old Fort Reserve".
 */
const OLD_FORT = {
  brand_name: 'OLD FORT',
  matched_brand_name: 'Old Fort',
  matched_display_name: 'Old Fort Reserve',
  matched_display_name_bold_start: 9,
  matched_display_name_bold_length: 7,
  size: '750 ml',
  quantity_unit: 'cases',
  quantity_raw: 2,
  bottles_per_case: 12,
  quantity_bottles: 24,
  amount: 12_000,
  duty_per_bottle: 45,
  db_cost_price: 480,
  rate_per_bottle: 500,
  match_confidence: 0.94,
  current_stock: 18,
  status: 'matched',
}
/**
 * Both flags of row 2 carry the same pair of values, 24 against 18; only kind and severity differ.
 */
const flag = (kind: string, severity: string) => ({ kind, severity, bill_value: '24', gate_pass_value: '18' })

/**
 * Each row departs from OLD_FORT in its own way, and the spread has to come first or it would
 * overwrite the departures. Row 1 has 22 bottles where 2 cases of 12 make 24, and an mrp of 450
 * below its rate of 500. Rows 1 and 3 share the product p1. Row 4 spreads nothing, so it has no
 * product, status or quantity.
 */
const BILL = {
  status: 'success',
  invoice_number: 'INV/118',
  items: [
    { ...OLD_FORT, row_number: 1, product_id: 'p1', quantity_bottles: 22, mrp: 450, needs_image: true },
    {
      ...OLD_FORT,
      row_number: 2,
      product_id: 'p2',
      brand_name: 'ROYAL',
      cross_val_flags: [flag('quantity_disputed', 'block'), flag('variant_mismatch', 'warn')],
    },
    {
      ...OLD_FORT,
      row_number: 3,
      product_id: 'p1',
      status: 'ambiguous',
      match_confidence: 0.62,
      warnings: ['past_purchase'],
      alternative_matches: [{ product_id: 'p3', brand_name: 'Coral Bay', size: '750 ml', confidence: 0.6 }],
    },
    { row_number: 4, brand_name: 'KALINGA SUNSET', size: '750ml', onboarding_tier: 'fully_new' },
    // Its bottles couldn't be read.
    { ...OLD_FORT, row_number: 5, product_id: 'p4', quantity_bottles: 0 },
  ],
  validation: {
    warnings: ['The lower edge of page 2 is cut off'],
    orphan_gate_pass_rows: [{ gate_pass_row_number: 41, brand_name: 'KINGBIRD', size_ml: 650, cases: 1 }],
  },
  reconciliation: { bill_vendor: 'Nandi Wholesale', vendor_matches: true, rows_both: 4, warnings: ['No stamp'] },
}

/** What the rows of a read bill can look like. The whole review opens from the gallery's "Smart purchase". */
export default function PurchaseRowsGallery() {
  const app = useApp()
  // The initialiser runs once, so renders keep the same review and whatever state it has gathered.
  const [review] = useState(
    () =>
      new PurchaseReview(app, {
        shop: { id: 'shop' },
        category: 'English',
        products: [],
        stock: new Map(),
        bills: [],
        gatePasses: [],
        result: readSmartPurchaseResult(new JsonFields(BILL)),
        setItems: () => {},
        review: NOTHING_REVIEWED,
        changeReview: () => {},
        saveSoon: () => {},
      }),
  )
  // Whatever start returns becomes the effect's cleanup, run when the gallery closes.
  useEffect(() => review.start(), [review])
  return (
    <div data-look="older" style={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 10 }}>
      <ReviewSummary review={review} />
      <SizeFilter review={review} />
      <Reconciliation review={review} />
      <Progress review={review} />
      <ExtractionNotes review={review} />
      {review.rows.map((row) => (
        <RowCard key={row.rowNumber} review={review} row={row} />
      ))}
      <OrphanRows review={review} />
      <AddedItems review={review} />
    </div>
  )
}
