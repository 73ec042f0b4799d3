import {
  type ApprovalCard,
  type ApprovalCardsPage,
  NOT_QUIET,
  type QuietWindow,
} from '#data/papers/evidence/approvalRecords.ts'
import type { ServerEnvelope } from '#data/papers/evidence/EvidenceResult.ts'

/** Unknown; something waits for approval; nothing does; or it is night, when nothing is asked. */
export type ShopHaalKism = 'pataNahi' | 'dinBandNahi' | 'dinBand' | 'raat'

/** How a shop's day stands. */
export interface ShopHaal {
  readonly kind: ShopHaalKism
  /** In whole rupees, over every line that waits. */
  readonly difference: number
  readonly pendingCount: number
  readonly cards: readonly ApprovalCard[]
  readonly quiet: QuietWindow
  readonly envelope: ServerEnvelope | undefined
}

export const PATA_NAHI: ShopHaal = {
  kind: 'pataNahi',
  difference: 0,
  pendingCount: 0,
  cards: [],
  quiet: NOT_QUIET,
  envelope: undefined,
}

export function shopHaalOf({ cards, quiet }: ApprovalCardsPage, envelope: ServerEnvelope | undefined): ShopHaal {
  if (cards.length === 0) return { ...PATA_NAHI, kind: quiet.active ? 'raat' : 'pataNahi', quiet, envelope }
  const pending = cards.filter(({ status }) => status !== 'approved')
  const differences = pending.flatMap(({ diffLines }) => diffLines.map(({ amountDiff = 0 }) => Math.abs(amountDiff)))
  return {
    kind: pending.length > 0 ? 'dinBandNahi' : 'dinBand',
    difference: Math.round(differences.reduce((sum, difference) => sum + difference, 0)),
    pendingCount: pending.length,
    cards,
    quiet,
    envelope,
  }
}
