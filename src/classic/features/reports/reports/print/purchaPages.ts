import { sumRupees } from '#core/money/rupees.ts'
import { compareText } from '#core/text/compareText.ts'
import type { PurchaReport, PurchaReportItem, PurchaReportPage } from '#data/stock/printed-registers/PurchaReport.ts'
import { inOrder, itemLabel, itemsOf } from '#data/stock/printed-registers/purchaItems.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeerInPrint } from '#data/stock/stock/isBeer.ts'

/** What stands in the nine columns: No, Brand, Open, Receipt, Total, Sale, Rate, Amount, Close. */
export interface PrintedRow {
  readonly kind: 'plain' | 'band' | 'total'
  readonly cells: readonly string[]
}

export interface PrintedPage {
  readonly title: string
  /** The trade's name for these goods, at the upper left; '' for none. */
  readonly group: string
  /** In points, of every row below the heads of the columns. */
  readonly rowHeight: number
  readonly rows: readonly PrintedRow[]
}

export interface PurchaPrintSection {
  readonly groupLabel: string
  readonly categoryLabel: string
  readonly size: string
  readonly items: readonly PurchaReportItem[]
}

const ROW = 27
const ROWS = 26
/** Blank rows for the pen. */
const SPARE = 5
/** What a page has for the rows of the beer layout and its total, in points. */
const ROOM = 729
const LOWEST_ROW = 22
const KEG_ML = 1_000_000

const LIQUORS =
  'foreign liquor,imfl,whisky,whiskey,rum,vodka,flavoured vodka,flavored vodka,vodka flavoured,vodka flavored,tequila,gin,brandy,liqueur,spirit,spirits'.split(
    ',',
  )

export function categoryLabel(category: string): string {
  const text = category.trim()
  const name = text.toLowerCase()
  if (name === 'beer') return 'Beer'
  return name === 'foreign liquor' || name === 'imfl' ? 'Foreign Liquor' : text || 'Unclassified'
}

/** '' when the category belongs to neither of the trade's two groups. */
export function mainGroupOf(category: string): string {
  const name = category
    .trim()
    .toLowerCase()
    .replace(/[\s_-]+/g, ' ')
  return isBeerInPrint(name) ? 'Beer' : LIQUORS.includes(name) ? 'Foreign Liquor' : ''
}

/** A run of pages for each size and category. */
export function sectionsOf({ pages }: PurchaReport): PurchaPrintSection[] {
  return pages.flatMap(({ size, categories }) => {
    const items = categories.flatMap(({ categoryName, items }) => items.map((item) => ({ item, categoryName })))
    const groups = Map.groupBy(items, ({ item, categoryName }) =>
      categoryLabel(item.categoryName.trim() ? item.categoryName : categoryName),
    )
    return [...groups].map(([label, some]) => ({
      groupLabel: mainGroupOf(label),
      categoryLabel: label,
      size,
      items: inOrder(some.map(({ item }) => item)),
    }))
  })
}

/** To sort by. */
export const volumeOf = (size: string): number => (/keg|bulk/i.test(size) ? KEG_ML : sizeMl(size))

const pageVolume = (page: PurchaReportPage) =>
  volumeOf(page.size) || Math.max(0, ...itemsOf(page).map(({ size }) => volumeOf(size)))

const count = (bottles: number) => (bottles === 0 ? '' : String(bottles))

export const formatMoney = (rupees: number): string =>
  rupees === 0 ? '' : Number.isInteger(rupees) ? String(rupees) : rupees.toFixed(2)

const NUMBERS = 7
const blanks = Array.from({ length: NUMBERS }, () => '')

const blankRow = (number: number): PrintedRow => ({ kind: 'plain', cells: [String(number), '', ...blanks] })
const bandRow = (text: string): PrintedRow => ({ kind: 'band', cells: ['', text.toUpperCase(), ...blanks] })

/** Without the stock only names, rates and numbers are printed: the sheet is filled in by hand. */
function itemRow(item: PurchaReportItem, number: number, stockManage: boolean): PrintedRow {
  const { openingStock, receipt, total, sale, rate, amount, closingStock } = item
  const figures = stockManage
    ? [...[openingStock, receipt, total, sale].map(count), formatMoney(rate), formatMoney(amount), count(closingStock)]
    : ['', '', '', '', formatMoney(rate), '', '']
  return { kind: 'plain', cells: [String(number), itemLabel(item), ...figures] }
}

/** Of the whole report, summed from its lines. */
function totalRow({ pages }: PurchaReport, stockManage: boolean): PrintedRow {
  const items = pages.flatMap(itemsOf)
  const sumOf = (value: (item: PurchaReportItem) => number) => items.reduce((sum, item) => sum + value(item), 0)
  const sums = [
    count(sumOf((item) => item.openingStock)),
    count(sumOf((item) => item.receipt)),
    count(sumOf((item) => item.total)),
    count(sumOf((item) => item.sale)),
    '',
    formatMoney(sumRupees(items.map(({ amount }) => amount))),
    count(sumOf((item) => item.closingStock)),
  ]
  return { kind: 'total', cells: ['', 'GRAND TOTAL', ...(stockManage ? sums : blanks)] }
}

/** The whole print, page by page: how many there are is known before the first is drawn. */
export function purchaPages(report: PurchaReport, stockManage: boolean): PrintedPage[] {
  const sections = sectionsOf(report)
  const isBeer = report.categoryFilter.trim().toLowerCase() === 'beer'
  const pages =
    isBeer && sections.some(({ categoryLabel }) => categoryLabel === 'Beer')
      ? beerPages(report, stockManage)
      : sections.flatMap((section) => sectionPages(section, stockManage))
  // A PDF without pages opens nowhere.
  if (pages.length === 0) {
    const nothing = { groupLabel: '', categoryLabel: '', size: report.pages[0]?.size ?? '', items: [] }
    pages.push(...sectionPages(nothing, stockManage))
  }
  const last = pages.pop()!
  return [...pages, { ...last, rows: [...last.rows, totalRow(report, stockManage)] }]
}

function sectionPages({ size, groupLabel, items }: PurchaPrintSection, stockManage: boolean): PrintedPage[] {
  const length = Math.ceil((items.length + SPARE) / ROWS) * ROWS
  const rows = Array.from({ length }, (_, at) => {
    const item = items[at]
    return item ? itemRow(item, at + 1, stockManage) : blankRow(at + 1)
  })
  return Array.from({ length: length / ROWS }, (_, page) => ({
    title: `SALE RECEIPT - ${size}`.replace(/ - $/, ''),
    group: groupLabel,
    rowHeight: ROW,
    rows: rows.slice(page * ROWS, (page + 1) * ROWS),
  }))
}

/** All sizes of beer in one table, each under its band. */
function beerPages(report: PurchaReport, stockManage: boolean): PrintedPage[] {
  const sizes = report.pages
    .filter((page) => itemsOf(page).length > 0)
    .toSorted((a, b) => pageVolume(b) - pageVolume(a) || compareText(a.size, b.size))
  let number = 0
  const blank = () => {
    number += 1
    return blankRow(number)
  }
  const rows = sizes.flatMap((page) => [
    bandRow(page.size),
    ...inOrder(itemsOf(page)).map((item) => {
      number += 1
      return itemRow(item, number, stockManage)
    }),
    blank(),
    blank(),
  ])
  for (let spare = 2 * sizes.length; spare < SPARE; spare++) rows.push(blank())
  const rowHeight = Math.min(ROW, Math.max(LOWEST_ROW, ROOM / (rows.length + 1)))
  // 729 / (729 / 33) may be a trifle less than 33.
  const onePage = Math.floor(ROOM / rowHeight + 0.001)
  const title = 'SALE RECEIPT - BEER (ALL SIZES)'
  return cutIntoPages(rows, onePage).map((rows) => ({ title, group: 'Beer', rowHeight, rows }))
}

function cutIntoPages(rows: readonly PrintedRow[], onePage: number): PrintedRow[][] {
  const pages: PrintedRow[][] = [[]]
  let band: PrintedRow | undefined
  for (const row of rows) {
    if (pages.at(-1)!.length === onePage) {
      pages.push(band && row.kind !== 'band' ? [bandRow(`${band.cells[1]} (CONTD)`)] : [])
    }
    pages.at(-1)!.push(row)
    if (row.kind === 'band') band = row
  }
  // The total needs a row of its own.
  if (pages.at(-1)!.length === onePage) pages.push([])
  return pages
}
