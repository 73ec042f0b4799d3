import type { TextsOf } from '#l10n/texts.ts'
import type { vendorTexts } from './texts/index.ts'

type Texts = TextsOf<typeof vendorTexts>

const DAYS = [7, 15, 30, 45, 60, 90]

/** When a supplier is paid. The values are what the server keeps. */
export const termsOptions = (t: Texts) => [
  ...DAYS.map((days) => ({ value: `Net ${days}`, label: t.netDays(days) })),
  { value: 'Cash on Delivery', label: t.cashOnDelivery },
  { value: 'Advance Payment', label: t.advancePayment },
]

/** Others than these stay as they were written. */
export const termsLabel = (t: Texts, terms: string): string =>
  termsOptions(t).find(({ value }) => value === terms)?.label ?? terms
