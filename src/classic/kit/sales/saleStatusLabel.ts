/*
 * Turns a status, in whatever case it is written, into a text of the reader's language by way of a
 * table of text keys.
 */
import type { TextsOf } from '#l10n/texts.ts'
import type { kitTexts } from '../texts/index.ts'

const NAMES = {
  all: 'allSales',
  pending: 'pendingSale',
  approved: 'approvedSale',
  rejected: 'rejectedSale',
  submitted: 'submittedSale',
  returned: 'returnedSale',
  reverted: 'returnedSale',
  draft: 'draftSale',
} as const

/** How the older sales screens call a status. */
export function saleStatusLabel(t: TextsOf<typeof kitTexts>, status: string): string {
  const name = NAMES[status.toLowerCase() as keyof typeof NAMES]
  // An unknown status is shown just as it came, in its own case.
  return name ? t[name] : status
}
