/*
 * Turns a monthly register into what a table shows. registerSheetOf filters the products, sums
 * each category and then sums those subtotals, so the totals agree with the visible rows.
 * dayColumns works out the heads of the days separately, from the month and today's date, and
 * sizesInRegister lists the sizes to filter by.
 */
import { sumRupees } from '#core/money/rupees.ts'
import { addDays, type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { MonthlyRegisterProduct, MonthlyRegisterReport } from '#data/stock/printed-registers/MonthlyRegister.ts'
import { eachSize, sizeKey } from '#data/stock/stock/bottleSize.ts'

/** undefined: all of them. */
export interface SheetFilter {
  /**
   * Compared exactly, unlike the size, which goes through sizeKey.
   */
  readonly category: string | undefined
  readonly size: string | undefined
}

/** Bottles and rupees by day, and of the whole month. */
type DaySums = Pick<MonthlyRegisterProduct, 'qty' | 'amount' | 'totalQty' | 'totalAmount'>

export interface SheetRow {
  readonly kind: 'band' | 'product' | 'striped' | 'subtotal' | 'total'
  /** Of a subtotal, its category. */
  readonly label: string
  readonly size?: string
  /**
   * Missing on a band, which has only a label.
   */
  readonly sums?: DaySums
}

export interface DayColumn {
  readonly day: number
  /** Sunday is 0. */
  readonly weekday: number | undefined
  readonly tint: 'today' | 'sunday' | 'even' | 'odd'
}

export interface Sheet {
  readonly rows: readonly SheetRow[]
  readonly items: number
  readonly sums: DaySums
}

/** "750 ML" and "750ml" are one: the sum of either alone would pass for that of all such bottles. */
export function sizesInRegister({ categories }: MonthlyRegisterReport): string[] {
  // The order is that of text, not of volume: "750" stands before "90".
  return eachSize(categories.flatMap(({ products }) => products.map(({ size }) => size))).sort()
}

/** Whatever is shown is summed from the rows that are shown. */
function sumsOf(rows: readonly DaySums[], days: number): DaySums {
  // A row with fewer days than the month counts as 0 for the rest. The month's totals add up the
  // rows' own totals, not the days.
  const month = Array.from({ length: days }, (_, day) => day)
  return {
    qty: month.map((day) => rows.reduce((sum, { qty }) => sum + (qty[day] ?? 0), 0)),
    amount: month.map((day) => sumRupees(rows.map(({ amount }) => amount[day] ?? 0))),
    totalQty: rows.reduce((sum, row) => sum + row.totalQty, 0),
    totalAmount: sumRupees(rows.map(({ totalAmount }) => totalAmount)),
  }
}

export function registerSheetOf({ categories, daysInMonth }: MonthlyRegisterReport, filter: SheetFilter): Sheet {
  // Categories left without products are dropped, so no band or subtotal stands alone.
  const shown = categories
    .filter(({ categoryName }) => filter.category === undefined || categoryName === filter.category)
    .map(({ categoryName, products }) => ({
      name: categoryName,
      products: products.filter(({ size }) => filter.size === undefined || sizeKey(size) === sizeKey(filter.size)),
    }))
    .filter(({ products }) => products.length > 0)
  const subtotals = shown.map(({ products }) => sumsOf(products, daysInMonth))
  const sums = sumsOf(subtotals, daysInMonth)
  // Stripes count from the start of each category, so the first product under a band is never
  // striped.
  const rows = shown.flatMap(({ name, products }, at): SheetRow[] => [
    { kind: 'band', label: name },
    ...products.map(
      (product, place): SheetRow => ({
        kind: place % 2 ? 'striped' : 'product',
        label: product.brandName.trim() ? product.brandName : product.productName,
        size: product.size,
        sums: product,
      }),
    ),
    { kind: 'subtotal', label: name, sums: subtotals[at]! },
  ])
  const items = shown.reduce((sum, { products }) => sum + products.length, 0)
  // With nothing to show even the total row is left out, while sums still holds zeros.
  return { rows: rows.length ? [...rows, { kind: 'total', label: '', sums }] : [], items, sums }
}

/** A report that doesn't name its month is taken for January. */
export function dayColumns({ month, daysInMonth }: MonthlyRegisterReport, today: IsoDay): DayColumn[] {
  // An empty month splits into one empty text, so both parts need a default; the year then comes
  // from today.
  const [year = '', number = ''] = month.split('-')
  const two = (/^\d+$/.test(number) ? number : '1').padStart(2, '0')
  const first = readIsoDay(`${/^\d{4}$/.test(year) ? year : today.slice(0, 4)}-${two}-01`)
  return Array.from({ length: daysInMonth }, (_, at) => {
    // If no first day could be read, the weekday stays undefined and the tint just alternates.
    const date = first && addDays(first, at)
    // Midnight is both set and read in UTC, so the device's time zone can't shift the weekday.
    const weekday = date ? new Date(`${date}T00:00:00Z`).getUTCDay() : undefined
    // at counts from 0, so an odd at is an even day: the 2nd is "even".
    const tint = date === today ? 'today' : weekday === 0 ? 'sunday' : at % 2 ? 'even' : 'odd'
    return { day: at + 1, weekday, tint }
  })
}
