import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { ApprovalCard, EvidenceCapabilities } from '#data/papers/evidence/approvalRecords.ts'
import { hindiDayMonth } from '#unopened/kit/dates/shortDates.ts'

type Card = ApprovalCard
type Allowed = Pick<EvidenceCapabilities, 'greenLane' | 'undoWindowMin'>

/** Whoever sent it doesn't decide on it. */
export const isOwn = ({ blockedReason }: Card): boolean => blockedReason === 'SELF_SUBMITTED'

export function laneSummary(card: Card): string {
  if (isOwn(card)) return 'आपकी भेजी entry — मंज़ूरी manager/मालिक देंगे'
  if (card.lane === 'red') return card.diffSummaryHi || 'GRAND TOTAL nahi mil raha'
  if (card.lane === 'green') return 'Parche ka chhapa GRAND TOTAL mil gaya'
  return card.diffSummaryHi || `${card.diffLines.length} line par fark — dekh kar manzoor karein`
}

/** With one tap. A red one never goes without a look at its slip. */
export const laneCanRecord = (card: Card, { greenLane }: Allowed): boolean =>
  card.canApproveHere &&
  card.lane !== 'red' &&
  !isOwn(card) &&
  card.status !== 'approved' &&
  (card.lane !== 'green' || greenLane)

const dayOf = ({ tradingDate }: Card) => hindiDayMonth(tradingDate)

export function laneRecordLabel(card: Card): string {
  const amount = card.total ?? card.linesTotal
  return `Darj karein — ${amount === undefined ? dayOf(card) : formatPaiseRupees(amount)}`
}

export const laneMeta = (card: Card): string =>
  [card.lineCount !== undefined && `${card.lineCount} lines`, dayOf(card)].filter(Boolean).join(' · ')

/** What a yellow card says above the lines that differ; nothing when nobody knows how many lines there are. */
export function otherLinesFit({ lineCount, diffLines: { length } }: Card): string | undefined {
  if (lineCount === undefined) return undefined
  return `Baaki ${lineCount - length} lines parche se mil gayi. Sirf ye ${length === 1 ? 'ek' : length} dekhiye.`
}

export const undoHint = ({ undoWindowMin }: Allowed): string =>
  undoWindowMin < 1
    ? 'Dabane ke baad wapas lene ki khidki server batayega'
    : `Dabane ke baad ${undoWindowMin} minute tak wapas le sakte hain`

/** Why there is no button; nothing when the card says it already. */
export function whyNoButton(card: Card, { greenLane }: Allowed): string | undefined {
  if (isOwn(card)) return undefined
  if (card.lane === 'green' && !greenLane) return 'एक-tap मंज़ूरी अभी चालू नहीं — entry screen से मंज़ूर करें'
  const isForOthers = !card.canApproveHere && card.blockedReason === 'ROLE_FORBIDDEN'
  return isForOthers ? 'Manzoori manager/maalik dete hain' : undefined
}
