/*
 * Tells that a day's entry is in the books and offers to take its approval back until the server's
 * deadline. The deadline and the envelope's server time go to UndoCountdown, which calls back with
 * the milliseconds left; above 0 the button is drawn, at 0 the closing line. The countdown
 * remembers its first showing by the serverTime object itself, so a caller must keep that object
 * across redraws: an equal copy that is mounted anew starts from the full time.
 */
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { formatClock24h } from '#core/time/clockText.ts'
import type { ApprovalCard } from '#data/papers/evidence/approvalRecords.ts'
import type { ServerEnvelope } from '#data/papers/evidence/EvidenceResult.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BvFocusRing } from '#unopened/kit/controls/BvFocusRing.tsx'
import { countdownMMSS, hindiDayMonth } from '#unopened/kit/dates/shortDates.ts'
import styles from './DarjCard.module.css'
import frame from './entryFrame.module.css'
import { UndoCountdown } from './UndoCountdown.tsx'

interface Props {
  card: ApprovalCard
  /** Came with the card. */
  envelope: ServerEnvelope
  /** Takes the approval back. */
  onUndo: () => Promise<unknown>
  /**
   * Only undefined leaves the count out; 0 is written as "0 lines".
   */
  lines?: number | undefined
  /** In rupees. */
  amount?: number | undefined
  /**
   * While true the button changes its words and gets no onTap, so a second press can't call onUndo
   * again.
   */
  undoing?: boolean
}

/** An approved day: it is in the books, and for a while the approval can be taken back. */
export function DarjCard({ card, envelope, onUndo, lines, amount, undoing = false }: Props) {
  // Serves both the figures at the top and the closing line.
  const day = hindiDayMonth(card.tradingDate)
  const approver = card.approvedBy?.name ?? ''
  // A missing name makes its part empty, and the filter below drops it: with an approver alone
  // there is no stray dot, and with neither name the paragraph isn't drawn.
  const people = [card.submittedBy.name && `Bheja ${card.submittedBy.name} ne`, approver && `manzoor ${approver} ne`]
  const peopleLine = people.filter(Boolean).join(' · ')
  // Only the closing line shows it. Without a time of approval the server's time of the answer is
  // used.
  const approvedAt = formatClock24h(card.approvedAt ?? envelope.serverTime)
  return (
    <article className={frame.card} data-look="bv" data-testid="darj-card">
      <p className={frame.head}>Darj ho gaya</p>
      <p className={styles.figures}>
        <span>{lines === undefined ? day : `${day} · ${lines} lines`}</span>
        {amount !== undefined && <b>{formatPaiseRupees(amount)}</b>}
      </p>
      {peopleLine && <p className={styles.people}>{peopleLine}</p>}
      {card.undoUntil && (
        <UndoCountdown deadline={card.undoUntil} serverNow={envelope.serverTime}>
          {(left) =>
            left > 0 ? (
              <div className={styles.undo}>
                <span data-testid="darj-baaki">{countdownMMSS(left)} baaki</span>
                <BvFocusRing radius={6}>
                  <Tap testId="darj-wapas-btn" onTap={undoing ? undefined : onUndo}>
                    {undoing ? 'Wapas le rahe…' : 'Wapas lein'}
                  </Tap>
                </BvFocusRing>
              </div>
            ) : (
              <p className={styles.done} data-testid="darj-done">
                {`✓ ${day} किताब में दर्ज · मंज़ूर: ${approver} · ${approvedAt} · ${card.lane} lane`}
              </p>
            )
          }
        </UndoCountdown>
      )}
    </article>
  )
}
