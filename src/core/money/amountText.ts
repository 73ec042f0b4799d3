import { asNumber } from '../json/convert.ts'
import { formatRupees } from './rupees.ts'

/** "₹1,234.50" and "₹999": paise only when there are some. The sign is dropped. */
export const formatPaiseRupees = (rupees: number): string =>
  formatRupees(rupees, { paise: 'whenNeeded', minus: 'none' })

/** The same with its sign: "−₹1,234.50" */
export const formatSignedRupees = (rupees: number): string => formatRupees(rupees, { paise: 'whenNeeded', minus: '−₹' })

/** "-₹150": the same in whole rupees, where amounts are looked at. */
export const formatWholeSignedRupees = (rupees: number): string =>
  formatRupees(rupees, { paise: 'rounded', minus: '-₹' })

/** "-1,234.50", without "₹"; nothing for what is no amount. */
export function formatPlainRupees(value: unknown): string | undefined {
  const rupees = asNumber(value)
  return rupees === undefined ? undefined : formatRupees(rupees, { paise: 'whenNeeded', minus: '-₹', sign: '' })
}

/** "₹1,234"; a text that is no number as it was written. */
export function formatAmountOrText(value: unknown): string | undefined {
  const rupees = asNumber(value)
  if (rupees !== undefined) return formatPaiseRupees(rupees)
  return (typeof value === 'string' && value.trim()) || undefined
}

/** Whole paise: "−₹2.50" */
export const formatPaise = (paise: number): string => formatSignedRupees(paise / 100)
