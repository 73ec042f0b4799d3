/*
 * Gives report items their label and their order: the lower rate first, then the label regardless
 * of case.
 */
import { compareText } from '#core/text/compareText.ts'
import type { PurchaReportItem } from './PurchaReport.ts'

/**
 * The group keeps the separators in what split returns, so that join('') puts them back.
 */
const SEPARATORS = /([ \-/().,&+])/
const CAPITALS = 'JW PM AM BC KF XO VS VSOP IMFL IMFS MRP DSP XXX'.split(' ')

/** "SILVER RIVER-GIN" → "Silver River-Gin" */
export const prettyBrandName = (raw: string): string =>
  raw.replace(/\s+/g, ' ').trim().split(SEPARATORS).map(prettyWord).join('')

function prettyWord(word: string): string {
  const capitals = word.toUpperCase()
  // Raises the first letter, even behind a digit: '8pm' becomes '8Pm', while 'vsop' is listed and
  // becomes 'VSOP'.
  return CAPITALS.includes(capitals) ? capitals : word.toLowerCase().replace(/[a-z]/, (letter) => letter.toUpperCase())
}

export const itemLabel = ({ displayName, brandName }: PurchaReportItem): string =>
  displayName.trim() ? displayName : prettyBrandName(brandName)

/** The order of the lines, on the screen and on paper. */
export const compareItems = (a: PurchaReportItem, b: PurchaReportItem): number =>
  a.rate - b.rate || compareText(itemLabel(a).toLowerCase(), itemLabel(b).toLowerCase())
