import { crores, formatCompact, lakhs, thousands } from '#core/money/compactRupees.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { type DayRange, type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import type { DailySalesItem, DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { creatorOf } from '#data/sales/sales/sheetRules.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { packedSize, sizeInName, sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { isBeerInCalendar } from '#data/stock/stock/isBeer.ts'

type Records = readonly DailySalesRecord[]

export interface SaleFilter {
  /** '' for all. */
  readonly status: '' | 'pending' | 'approved' | 'rejected'
  /** '' for all. */
  readonly shopId: string
  readonly days?: DayRange | undefined
}

/** What a filter leaves, newest first. What waits goes by when it was sent: an old day may have come just now. */
export function filteredRecords(records: Records, { status, shopId, days }: SaleFilter): Records {
  const dayOf = ({ recordDate }: DailySalesRecord) => startOfDay(recordDate)
  const timeOf = (record: DailySalesRecord) => (status === 'pending' && record.createdAt) || dayOf(record)
  return records
    .filter((record) => !status || record.status === status)
    .filter((record) => !shopId || record.shopId === shopId)
    .filter(({ recordDate }) => !days || (recordDate >= days.from && recordDate <= days.to))
    .sort((a, b) => timeOf(b).getTime() - timeOf(a).getTime())
}

interface SaleDay {
  readonly day: IsoDay
  /** By shop. */
  readonly groups: readonly Records[]
}

/** `shop`: the reader's word for one. */
export const shopNameOf = ({ shopName, shopId }: DailySalesRecord, shop: string): string =>
  shopName || `${shop} ${shopId}`

/** The newest day first, and in it the shop in which something has happened last. */
export function groupRecords(records: Records, now: Date): readonly SaleDay[] {
  const latest = (records: Records) => latestActivityAt(records, now).getTime()
  return [...Map.groupBy(records, ({ recordDate }) => recordDate)]
    .sort(([a], [b]) => (a < b ? 1 : -1))
    .map(([day, ofDay]) => ({
      day,
      groups: [...Map.groupBy(ofDay, ({ shopId }) => shopId).values()].sort((a, b) => latest(b) - latest(a)),
    }))
}

/** A sheet that doesn't tell its time counts as of now. */
export const latestActivityAt = (records: Records, now: Date): Date =>
  new Date(Math.max(...records.map(({ createdAt = now }) => createdAt.getTime())))

export const groupStatus = (records: Records): string =>
  ['pending', 'approved', 'rejected'].find((one) => records.some(({ status }) => status === one)) ??
  records[0]?.status ??
  ''

/** What was sent back mostly stands there once more. Where nothing else stands, it is what the list is about. */
export function countedOf(records: Records): Records {
  const counted = records.filter(isInBooks)
  return counted.length > 0 ? counted : records
}

export const salesTotal = (records: Records): number =>
  sumRupees(countedOf(records).map(({ totalSales }) => totalSales))

export const spentOf = (records: Records): number =>
  sumRupees(countedOf(records).map(({ totalExpense }) => totalExpense))

/** Lists name only a sheet's first rows. */
export const rowCount = ({ totalItems, items }: DailySalesRecord): number => Math.max(totalItems, items.length)

export const creatorNames = (records: Records): readonly string[] => [
  ...new Set(records.map(creatorOf).filter(Boolean)),
]

const CLASSES: readonly (readonly [label: string, words: readonly string[]])[] = [
  ['Whisky', ['whisky', 'whiskey', 'scotch', 'bourbon']],
  ['Rum', ['rum', 'bacardi', 'old monk']],
  ['Vodka', ['vodka', 'smirnoff', 'absolut']],
  ['Wine', ['wine', 'champagne']],
  ['Brandy', ['brandy', 'cognac']],
  ['Gin', ['gin']],
]

/** In the reader's language, for goods of which a sheet doesn't say it. */
interface TallyWords {
  readonly other: string
  readonly noSize: string
  /** A category as the reader knows it. */
  readonly nameOf: (category: string) => string
}

/** Of a row without a category its words tell; "Original" holds a "gin". */
function classifyItemCategory(item: DailySalesItem, other: string): string {
  if (item.categoryName) return item.categoryName
  if (isBeerInCalendar(item)) return 'Beer'
  const text = `${item.brandName} ${item.productName}`.toLowerCase()
  return CLASSES.find(([, words]) => words.some((word) => text.includes(word)))?.[0] ?? other
}

type Tally = readonly (readonly [label: string, bottles: number])[]

/** One label for all that have the same key. */
const tally = (
  items: readonly DailySalesItem[],
  labelOf: (item: DailySalesItem) => string,
  keyOf = (label: string) => label,
): Tally =>
  [...Map.groupBy(items, (item) => keyOf(labelOf(item))).values()].map((same) => [labelOf(same[0]!), bottlesOf(same)])

/** Of some rows only, bottles would be missing. */
const wholeItems = (records: Records) =>
  records.every((record) => record.items.length === rowCount(record)) ? records.flatMap(({ items }) => items) : []

const chips = (nameOf: TallyWords['nameOf'], categories: Tally, sizes: Tally) => [
  ...categories.slice(0, 3).map(([label, bottles]) => `${nameOf(label)} ${bottles}`),
  ...sizes.slice(0, 2).map(([label, bottles]) => `${label} ×${bottles}`),
]

/** What one sheet has sold most of: "Rum 12", "750 ML ×12". */
export function recordTallies(record: DailySalesRecord, { other, nameOf }: TallyWords): readonly string[] {
  const items = wholeItems([record])
  const sizeOf = ({ size, productName }: DailySalesItem) =>
    sizeLabel(size === 'N/A' ? sizeInName(productName) : size || sizeInName(productName))
  const most = (of: Tally) => of.toSorted(([, a], [, b]) => b - a)
  const sizes = tally(items, sizeOf, packedSize).filter(([size]) => size)
  return chips(nameOf, most(tally(items, (item) => classifyItemCategory(item, other))), most(sizes))
}

/** What stands first on a day's sheets. */
export function groupTallies(records: Records, { other, noSize, nameOf }: TallyWords): readonly string[] {
  const items = wholeItems(countedOf(records))
  return chips(
    nameOf,
    categoriesOf(items, other),
    tally(items, ({ size }) => sizeLabel(size) || noSize, packedSize),
  )
}

export const categoryTallies = (
  record: DailySalesRecord,
  { other, nameOf }: Omit<TallyWords, 'noSize'>,
): readonly string[] => chips(nameOf, categoriesOf(wholeItems([record]), other), [])

const categoriesOf = (items: readonly DailySalesItem[], other: string) =>
  tally(items, ({ categoryName }) => categoryName || other)

/** "₹2.50L" */
export const formatShortRupees = (rupees: number): string =>
  `₹${formatCompact(rupees, [crores(2), lakhs(2), thousands(2)], 2)}`
