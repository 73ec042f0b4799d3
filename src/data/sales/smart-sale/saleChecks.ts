import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import type { SmartSaleExtractedItem } from './readExtractedRow.ts'
import { exceedsStockCap, stockCap } from './rowRules.ts'
import { fateOf, type ReviewedRows, rowOf, type SoldRow } from './soldRows.ts'
import { isConfirmable, warningKey } from './warnings.ts'

interface RowWarning {
  /** Without its sign. */
  readonly text: string
  readonly mustBeConfirmed: boolean
  readonly isConfirmed: boolean
}

/** A product may stand on several rows: then these are the bottles of all of them. */
interface ExceedingRow {
  readonly row: SoldRow
  /** undefined when nobody knows how many there are. */
  readonly cap: number | undefined
  readonly systemStock: number
}

interface MismatchedRow {
  readonly row: SoldRow
  readonly open: number
  readonly close: number
}

/** What stands in the way of a booking, and what the user should know before it. */
export interface SaleChecks {
  /** These stop it before anything else is said. */
  readonly warned: readonly { readonly row: SoldRow; readonly warnings: readonly string[] }[]
  /** More bottles than there are. Nobody can confirm that away. */
  readonly exceeding: readonly ExceedingRow[]
  /** The register's own figures don't agree with what was sold. */
  readonly mismatched: readonly MismatchedRow[]
  readonly negative: readonly SoldRow[]
  /** Sold for nothing. */
  readonly withoutPrice: readonly SoldRow[]
  /** Their bottles would stay on the shelf. */
  readonly withoutProduct: readonly SoldRow[]
  /** Products that stand on several rows. */
  readonly duplicates: number
  /** Rows that stay out because nothing was sold, or because nobody has confirmed the guess. */
  readonly unsold: number
  readonly unconfirmed: number
}

const MOST_OFF = 2

/** The register's opening and closing, when they don't agree with what was sold. */
export function quantityMismatch(row: SmartSaleExtractedItem, quantity: number) {
  const [open, close] = [row.openingStock ?? row.systemOpening, row.hasClosing ? row.closingStock : undefined]
  if (open === undefined || close === undefined) return undefined
  return Math.abs(open + row.receipt - close - quantity) > MOST_OFF ? { open, close } : undefined
}

/** All that is said about a row, what only the booking has brought up included. */
export function warningsOf({ rows, edits }: ReviewedRows, row: Pick<SoldRow, 'at' | 'rowId'>): readonly RowWarning[] {
  const [late, confirmed] = [edits.lateWarnings(row.rowId), edits.confirmedWarnings(row.rowId)]
  const read = row.at === undefined ? [] : rows[row.at]!.warnings.map(warningKey)
  return [...new Set([...read, ...late])].map((text) => ({
    text,
    mustBeConfirmed: isConfirmable(text) || late.includes(text),
    isConfirmed: confirmed.includes(text),
  }))
}

/** Only rows that are booked: the others are on no screen, and nobody could put them right. */
export function saleChecks(review: ReviewedRows, sold: readonly SoldRow[]): SaleChecks {
  const { rows, edits } = review
  const read = sold.flatMap((row) => (row.at === undefined ? [] : [{ row, source: rowOf(review, row.at), at: row.at }]))
  const fates = rows.map((_row, at) => fateOf(review, at))
  return {
    warned: sold.flatMap((row) => {
      const open = warningsOf(review, row).filter((one) => one.mustBeConfirmed && !one.isConfirmed)
      return open.length ? [{ row, warnings: open.map(({ text }) => text) }] : []
    }),
    exceeding: [...Map.groupBy(read, ({ row }) => row.productId ?? row.rowId).values()].flatMap((same) => {
      const { row } = same[0]!
      const quantity = bottlesOf(row.productId ? sold.filter(({ productId }) => productId === row.productId) : [row])
      const receipt = same.reduce((sum, { source }) => sum + source.receipt, 0)
      const come = Math.max(...same.map(({ source }) => source.come ?? 0))
      const noStockBlock = come <= 0 && same.some(({ source }) => source.noStockBlock)
      // A delivery, or the stock itself, may be told of one of the rows alone.
      const all = same.map(({ source }) => ({ ...source, receipt, come, noStockBlock }))
      // What the server allows knows of deliveries that are in the books already.
      const told = all.filter(({ effectiveOpening }) => effectiveOpening !== undefined)
      const goods = (told.length > 0 ? told : all).reduce((most, one) =>
        (stockCap(one) ?? -1) > (stockCap(most) ?? -1) ? one : most,
      )
      const systemStock = goods.shelf ?? goods.dbStock ?? 0
      return exceedsStockCap(goods, quantity)
        ? [{ row: { ...row, quantity, receipt }, cap: stockCap(goods), systemStock }]
        : []
    }),
    mismatched: read.flatMap(({ row, source, at }) => {
      const figures = edits.verified.has(at) ? undefined : quantityMismatch(source, row.quantity)
      return figures ? [{ row, ...figures }] : []
    }),
    negative: sold.filter(({ closing }) => closing < 0),
    withoutPrice: sold.filter(({ rate }) => rate <= 0),
    withoutProduct: sold.filter(({ productId }) => !productId),
    duplicates: duplicatesIn(sold),
    unsold: fates.filter((fate) => fate === 'none').length,
    unconfirmed: fates.filter((fate) => fate === 'unconfirmed').length,
  }
}

function duplicatesIn(sold: readonly SoldRow[]): number {
  const ids = sold.flatMap(({ productId }) => productId ?? [])
  return new Set(ids.filter((id, at) => ids.indexOf(id) !== at)).size
}
