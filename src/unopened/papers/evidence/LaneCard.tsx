/*
 * Draws an approval card whose content depends on its lane. The summary comes first, then the
 * comparison with the slip, the last error if there is one, and at the bottom what can be done.
 * Yellow cards list their differing lines, the others put the two sums side by side. Wording and
 * permissions come from laneRules, while the parent runs the decision and tells through recording
 * when it is on its way.
 */
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import type { ApprovalCard, DiffLine, EvidenceCapabilities } from '#data/papers/evidence/approvalRecords.ts'
import type { EvidenceError, EvidenceSeverity } from '#data/papers/evidence/EvidenceResult.ts'
import { errorWithTrace } from '#data/papers/evidence/evidenceErrorText.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import frame from '#unopened/kit/chat/cards/entryFrame.module.css'
import styles from './LaneCard.module.css'
import {
  isOwn,
  laneCanRecord,
  laneMeta,
  laneRecordLabel,
  laneSummary,
  otherLinesFit,
  undoHint,
  whyNoButton,
} from './laneRules.ts'

interface Props {
  card: ApprovalCard
  capabilities: EvidenceCapabilities
  /** What went wrong with the last decision, on whichever card. */
  lastError?: EvidenceError | undefined
  onRecord: () => Promise<unknown>
  onOpen: () => unknown
  recording?: boolean
}

/**
 * The satisfies clause makes a new severity without a kind fail to compile, while as const keeps
 * the kinds as exact words. Errors and alarms look alike.
 */
const NOTES = { info: 'soft', warn: 'amber', error: 'red', alarm: 'red' } as const satisfies Record<
  EvidenceSeverity,
  string
>

/** A day's sale that waits for approval, and how it compares with the printed slip. */
export function LaneCard({ card, capabilities, lastError, onRecord, onOpen, recording = false }: Props) {
  const { lane, diffLines } = card
  // A yellow card can come without diff lines; it then shows the meta line in place of an empty
  // list.
  const hasDifferences = lane === 'yellow' && diffLines.length > 0
  return (
    <article className={frame.card} data-look="bv" data-testid="lane-card">
      <p className={`${frame.head} ${styles.summary}`} data-lane={isOwn(card) ? 'own' : lane} data-testid="lane-sar">
        {laneSummary(card)}
      </p>
      {hasDifferences ? <Differences card={card} /> : lane !== 'yellow' && <JodChhapa card={card} />}
      {lane === 'yellow' && !hasDifferences && <p className={styles.meta}>{laneMeta(card)}</p>}
      {lastError && <BvNote kind={NOTES[lastError.severity]} size={12} text={errorWithTrace(lastError)} />}
      <Answer card={card} capabilities={capabilities} onRecord={onRecord} onOpen={onOpen} recording={recording} />
    </article>
  )
}

/**
 * The order of the cases matters. Red is settled first, so a red card gets only the button that
 * opens it, whatever the capabilities say. After that comes the record button, and where recording
 * isn't possible the reason, or nothing if there is none to give.
 */
function Answer({ card, capabilities, onRecord, onOpen, recording }: Omit<Props, 'lastError'>) {
  if (card.lane === 'red') {
    return (
      <div>
        <BvButton outlined radius={9} label="Kholein — parche ke saath" testId="lane-kholen-btn" onTap={onOpen} />
        <BvHint size={10} text="Yahan friction jaan-boojh ke hai" />
      </div>
    )
  }
  if (laneCanRecord(card, capabilities)) {
    return (
      <div>
        <BvButton
          radius={9}
          label={laneRecordLabel(card)}
          sub={laneMeta(card)}
          busy={recording ?? false}
          testId="lane-darj-btn"
          onTap={onRecord}
        />
        <BvHint size={10} text={undoHint(capabilities)} />
      </div>
    )
  }
  const why = whyNoButton(card, capabilities)
  return why ? <p className={styles.meta}>{why}</p> : null
}

/**
 * The sentence about the other lines needs a total count, so it is left out when the card has
 * none.
 */
const Differences = ({ card }: { card: ApprovalCard }) => (
  <>
    {card.lineCount !== undefined && <p className={styles.small}>{otherLinesFit(card)}</p>}
    {card.diffLines.map((line, at) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a slip may name the same bottle twice, and no line moves
      <DiffLineCard key={at} line={line} />
    ))}
  </>
)

/** What was read and what is printed, as they came. */
const DiffLineCard = ({ line: { item, read, printed, amountDiff } }: { line: DiffLine }) => (
  <div className={styles.line}>
    <BvBrandName name={item} fontSize={12} />
    <p className={styles.figures}>
      <span>{`पढ़ा ${read} · छपा ${printed}`}</span>
      {amountDiff !== undefined && <b>{formatSignedRupees(amountDiff)}</b>}
    </p>
  </div>
)

/** The sum of the lines beside the total that is printed below them. */
function JodChhapa({ card: { lane, linesTotal, printedTotal } }: { card: ApprovalCard }) {
  // With this case gone, equal sums below are two real amounts and not two missing ones.
  if (linesTotal === undefined && printedTotal === undefined) return null
  // Only colours the printed total. On a red card it stays plain, even if the sums agree.
  const isSame = lane !== 'red' && linesTotal === printedTotal
  // Both sums are needed for the subtraction. It is printed minus lines: 9,850 printed against
  // 10,000 read gives −150, so a minus means that the slip says less.
  const isWrong = lane === 'red' && linesTotal !== undefined && printedTotal !== undefined
  return (
    <div>
      {linesTotal !== undefined && <BvKV label="Lines ka jod" value={formatPaiseRupees(linesTotal)} />}
      {printedTotal !== undefined && (
        <BvKV
          label="Parche pe chhapa"
          value={formatPaiseRupees(printedTotal)}
          tone={isSame ? 'var(--good)' : undefined}
        />
      )}
      {isWrong && (
        <BvKV strong line label="Farak" value={formatPaiseRupees(printedTotal - linesTotal)} tone="var(--bad)" />
      )}
    </div>
  )
}
