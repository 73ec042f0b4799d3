import { compareText } from '#core/text/compareText.ts'
import type { PurchaReportItem, PurchaReportPage } from './PurchaReport.ts'

const SEPARATORS = /([ \-/().,&+])/
const CAPITALS = 'JW PM AM BC KF XO VS VSOP IMFL IMFS MRP DSP XXX'.split(' ')

/** "SILVER RIVER-GIN" → "Silver River-Gin" */
export const prettyBrandName = (raw: string): string =>
  raw.replace(/\s+/g, ' ').trim().split(SEPARATORS).map(prettyWord).join('')

function prettyWord(word: string): string {
  const capitals = word.toUpperCase()
  return CAPITALS.includes(capitals) ? capitals : word.toLowerCase().replace(/[a-z]/, (letter) => letter.toUpperCase())
}

export const itemLabel = ({ displayName, brandName }: PurchaReportItem): string =>
  displayName.trim() ? displayName : prettyBrandName(brandName)

/** All lines of a size. */
export const itemsOf = ({ categories }: PurchaReportPage): PurchaReportItem[] =>
  categories.flatMap(({ items }) => items)

/** The lines in their order, on the screen and on paper. Each label is made once, not with every comparison. */
export const inOrder = (items: readonly PurchaReportItem[]): PurchaReportItem[] =>
  items
    .map((item) => ({ item, label: itemLabel(item).toLowerCase() }))
    .sort((a, b) => a.item.rate - b.item.rate || compareText(a.label, b.label))
    .map(({ item }) => item)
