/*
 * Composes the result of a bill's reading from the goods that a shop has in stock. `readBill`
 * picks the number of rows by the pages, has `rowOf` work out each row from a product, and lays
 * odd cases over a copy of the rows where the bill calls for them. The foot of the bill comes from
 * the untouched rows and the validation counts from the final ones, so the two can differ on an
 * odd bill. Gate passes add a reconciliation and, on an odd bill, rows of their own.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { Product } from '../stock/demoGoods.ts'
import type { ShelfLine } from '../stock/Shelves.ts'
import { newBrands, ODD, type Row } from './oddBillRows.ts'

/**
 * Must run from large to small, since the first entry that the size reaches is taken: 750 ml gives
 * 12 bottles a case, 375 gives 24, 180 gives 48 and 90 gives 96. The entry for 0 catches the rest,
 * so the lookup finds one for any size.
 */
const PACKS: readonly (readonly [fromMl: number, bottles: number])[] = [
  [500, 12],
  [300, 24],
  [150, 48],
  [0, 96],
]
/**
 * The cost of a bottle whose product has no printed price, or a price of 0.
 */
const COST_OF_UNKNOWN = 100

interface Papers {
  readonly day: IsoDay
  readonly bills: number
  readonly gatePasses: number
  /** As printed on the first page. */
  readonly number: string
  readonly goods: readonly ShelfLine[]
  /** What only the firm's other shops have. */
  readonly elsewhere: readonly Product[]
  /**
   * Like `elsewhere`, not read by `readBill` itself, which hands the papers on to `newBrands`.
   */
  readonly catalogue: { readonly id: string; readonly name: string; readonly size: string; readonly mrp: number }
  readonly supplier: { readonly id: string; readonly name: string }
}

/**
 * What stands on a supplier's bill. One page is a plain bill of a known supplier; two to nine hold each case that a
 * review can meet; ten are a lorry's load.
 */
export function readBill(papers: Papers): Row {
  const { bills, gatePasses, goods, day, number, supplier } = papers
  // Gate passes without a bill count as one page, so they give a plain bill.
  const pages = Math.max(1, bills)
  const isOdd = pages > 1 && pages < 10
  const count = pages === 1 ? 12 : isOdd ? 40 : 300
  const stocked = goods.filter(({ bottles }) => bottles > 0)
  // An empty shelf gives no rows, because there would be no product to take. Otherwise the goods
  // repeat: with 15 of them, row 16 shows the first again. Rows count from 1 and pages from 0; of
  // 40 rows on 2 pages, rows 1 to 20 have page index 0 and the rest 1.
  const plain: readonly (Row & { readonly row_number: number })[] = Array.from(
    { length: stocked.length && count },
    (_, at) => ({
      ...rowOf(stocked[at % stocked.length]!, at),
      row_number: at + 1,
      page_index: Math.floor((at * pages) / count),
    }),
  )
  // An odd case replaces some fields of the row at its own index and may look at the plain rows to
  // do so. The spread makes new rows, which keeps `plain` as it was.
  const items: readonly Row[] = isOdd ? plain.map((row, at) => ({ ...row, ...(ODD[at]?.(row, plain) ?? {}) })) : plain
  // Writes into the rows in place, at the number that each new brand carries. These are the copies
  // made above, so the sums over `plain` do not move.
  if (isOdd) for (const row of newBrands(papers)) Object.assign(items[row.row_number - 1]!, row)
  const subTotal = sum(plain, 'amount')
  // Two per cent: a subtotal of 10,000 has 200 of tax and a total of 10,200.
  const tax = Math.round(subTotal * 0.02)
  const statuses = (status: string) => items.filter((row) => row.status === status).length
  // An odd bill leaves the matched supplier out altogether. Without a gate pass `reconciliation`
  // is absent too, and the export in smartJobs.area.ts tells by that whether there is a sheet to
  // give.
  return {
    status: 'success',
    message: `${items.length} rows read`,
    detected_vendor: isOdd
      ? { name: 'Nandi Wholesale Liquors', gst_number: '29AAKCN4821M1ZP', address: '14 Depot Road, Gadag' }
      : { name: supplier.name.toUpperCase() },
    invoice_number: number,
    invoice_date: day,
    ...(!isOdd && { matched_vendor_id: supplier.id, matched_vendor_name: supplier.name }),
    vendor_confidence: isOdd ? 0.31 : 0.97,
    items,
    sub_total: subTotal,
    tax_amount: tax,
    total_amount: subTotal + tax,
    processing_details: isOdd
      ? { missing_bill_snos: [17, 18], missing_gp_snos: [23], images_processed: pages + gatePasses }
      : { missing_bill_snos: [], missing_gp_snos: [], images_processed: pages + gatePasses },
    validation: {
      total_items: items.length,
      matched_items: statuses('matched'),
      low_confidence_items: statuses('low_confidence') + statuses('ambiguous'),
      not_found_items: statuses('not_found'),
      warnings: isOdd ? ['The lower edge of page 2 is cut off', 'Two stamps cover the tax line'] : [],
      reconciliation_flags: isOdd ? wrongSums(subTotal, items) : [],
      orphan_gate_pass_rows: isOdd && gatePasses > 0 ? stocked.slice(40, 43).map(orphanOf) : [],
    },
    ...(gatePasses > 0 && {
      reconciliation: {
        bill_vendor: isOdd ? 'Nandi Wholesale Liquors' : supplier.name,
        vendor_matches: !isOdd,
        invoice_number: number,
        invoice_date: day,
        total_mismatch: isOdd,
        rows_both: items.length - (isOdd ? 1 : 0),
        rows_bill_only: isOdd ? 1 : 0,
        rows_gp_only: isOdd ? 3 : 0,
        warnings: isOdd ? ['The gate pass names another supplier'] : [],
      },
    }),
  }
}

/**
 * A row that lacks the key turns the whole sum into NaN.
 */
const sum = (rows: readonly Row[], key: string) => rows.reduce((total, row) => total + Number(row[key]), 0)

/**
 * The deviations are fixed, so the three flags appear whatever the rows hold: 100 cases on the
 * rows are reported as 98 found.
 */
const wrongSums = (subTotal: number, items: readonly Row[]) => {
  const cases = sum(items, 'quantity_raw')
  const duty = sum(items, 'duty_fee')
  return [
    {
      kind: 'subtotal_mismatch',
      severity: 'warn',
      expected: subTotal,
      got: subTotal + 1200,
      detail: 'Rows and subtotal',
    },
    {
      kind: 'case_count_mismatch',
      severity: 'block',
      expected: cases,
      got: cases - 2,
      detail: 'Cases on the gate pass',
    },
    { kind: 'duty_total_mismatch', severity: 'warn', expected: duty, got: duty - 350 },
  ]
}

/**
 * For a 750 ml bottle priced 500 at index 1: cost 400, duty 40, 2 cases of 12, so 24 bottles for
 * 9,600 with 960 of duty.
 */
function rowOf({ product, bottles }: ShelfLine, at: number): Row {
  const ml = sizeMl(product.size)
  const cost = product.mrp ? Math.round(product.mrp * 0.8) : COST_OF_UNKNOWN
  const duty = Math.round(cost * 0.1)
  const perCase = PACKS.find(([from]) => ml >= from)![1]
  // Runs 1, 2, 3, 4 and starts over.
  const cases = (at % 4) + 1
  // The fallbacks make sure that there is a name to show. The display name gets the size unless it
  // already ends with it: 'Gold' becomes 'Gold 750', and 'Gold 750' stays. The bold part is the
  // first word.
  const name = product.name || product.brand || 'Desi'
  return {
    brand_name: name.toUpperCase(),
    size: product.size,
    size_ml: ml,
    category: product.category,
    quantity_raw: cases,
    quantity_unit: 'cases',
    bottles_per_case: perCase,
    quantity_bottles: cases * perCase,
    rate_per_bottle: cost,
    rate_per_case: cost * perCase,
    amount: cases * perCase * cost,
    product_id: product.id,
    matched_brand_name: name,
    matched_display_name: name.endsWith(` ${ml}`) ? name : `${name} ${ml}`,
    matched_display_name_bold_start: 0,
    matched_display_name_bold_length: name.split(' ')[0]!.length,
    match_confidence: 0.96,
    status: 'matched',
    alternative_matches: [],
    warnings: [],
    db_cost_price: cost,
    current_stock: bottles,
    duty_fee: duty * cases * perCase,
    duty_per_bottle: duty,
    cross_val_flags: [],
    resolution_source: 'alias',
    mrp: product.mrp ?? null,
    ocr_text: `${at + 1} ${name.toUpperCase()} ${ml}ML ${cases}`,
  }
}

/**
 * Describes one case of a product that is on the gate pass only, with the figures that `rowOf`
 * would give it on a bill. Numbering starts at 41 because an odd bill has 40 rows, and the caller
 * takes goods from index 40 on, which those rows have not used.
 */
function orphanOf(line: ShelfLine, at: number): Row {
  const { brand_name, size_ml, bottles_per_case, duty_per_bottle } = rowOf(line, 0)
  return {
    gate_pass_row_number: 41 + at,
    brand_name,
    size_ml,
    cases: 1,
    bottles: bottles_per_case,
    duty_fee: Number(duty_per_bottle) * Number(bottles_per_case),
    ...(at === 0 && { detail: 'Stands below the bill’s last row' }),
  }
}
