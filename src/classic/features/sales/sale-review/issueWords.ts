/*
 * Turns what the server says about a product into words and a tone for the screen. Statuses and
 * issue types are each looked up in a fixed table, with a fallback for unknown ones.
 */
import type { AIIssue } from '#data/sales/sale-entry/AIValidationResult.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { productIssueTexts } from './product-issue/texts/index.ts'
import type { ReviewTone } from './tones.tsx'

export type IssueTexts = TextsOf<typeof productIssueTexts>

type Verdict = readonly [name: 'critical' | 'warning' | 'matched' | 'unknown', tone: ReviewTone]

const VERDICTS = new Map<string, Verdict>([
  ['critical', ['critical', 'bad']],
  ['warning', ['warning', 'warn']],
  ['matched', ['matched', 'good']],
])

/**
 * Matches the exact lower-case status; "Critical" would give 'unknown'.
 */
export const issueVerdict = (status: string): Verdict => VERDICTS.get(status) ?? ['unknown', 'plain']

/**
 * The order decides: a type like "missing_quantity" fits two entries and becomes a wrong quantity.
 */
const LABELS = [
  ['quantity', 'wrongQuantity'],
  ['price', 'wrongPrice'],
  ['missing', 'notFound'],
  ['extra', 'extraItem'],
] as const

/** Counts and prices have sentences of their own; for all else the server's stand. */
export function issueWords(t: IssueTexts, issue: AIIssue) {
  // Without a match both names are undefined, and the type in capitals becomes the label.
  const [kind, name] = LABELS.find(([part]) => issue.type.toLowerCase().includes(part)) ?? []
  const label = name ? t[name] : issue.type.toUpperCase()
  if (kind === 'quantity') {
    return { label, message: t.quantityDiffers(issue.enteredValue, issue.ocrValue), hint: t.quantityHint }
  }
  if (kind === 'price') return { label, message: t.priceDiffers, hint: t.priceHint }
  return { label, message: issue.message || t.someIssue, hint: issue.suggestion }
}
