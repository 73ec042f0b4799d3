import type { TextsOf } from '#l10n/texts.ts'
import type { kitTexts } from '../texts/index.ts'

const LABELS: Readonly<Record<string, string>> = {
  all: 'सब',
  pending: 'मंज़ूरी बाक़ी',
  approved: 'मंज़ूर',
  rejected: 'वापस भेजे',
  submitted: 'भेजे गए',
}

/** How the older sales screens call a status, in Hindi for everybody. */
export const hindiStatusLabel = (status: string): string => LABELS[status.toLowerCase()] ?? status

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

/** The same in the reader's language. */
export function saleStatusLabel(t: TextsOf<typeof kitTexts>, status: string): string {
  const name = NAMES[status.toLowerCase() as keyof typeof NAMES]
  return name ? t[name] : status
}
