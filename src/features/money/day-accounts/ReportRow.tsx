import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { may } from '#core/access/permissions.ts'
import { readRole } from '#core/access/roles.ts'
import { formatPaise } from '#core/money/amountText.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { LONGEST_NOTE } from '#data/money/day-reports/declProblems.ts'
import { declOutcomeText } from '#data/money/day-reports/declTexts.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AccountsCard } from './AccountsCard.tsx'
import { DeclChips } from './DeclChips.tsx'
import styles from './dayAccounts.module.css'
import type { JaanchState } from './JaanchState.ts'

interface Props {
  state: JaanchState
  receipt: DeclReceipt
  /** The role of whoever reads. */
  role: string
}

/** What one person has reported, beside the sale sheets, and what may be said to it. */
export const ReportRow = observer(function ReportRow({ state, receipt, role }: Props) {
  const bhasha = useApp().get(Bhasha)
  const { sentVersion } = useTexts(dayReportNoticeTexts)
  const { id, actorName, actorRole, actorId, version, reconciliation, review, note } = receipt
  const who = actorName || (readRole(actorRole) ? roleLabel(bhasha, actorRole) : '')
  const isOwn = actorId === state.me
  const mayReview = may(role, 'checkDeclarations') && review === 'submitted' && !isOwn
  return (
    <AccountsCard title={[who, sentVersion(version)].filter(Boolean).join(' · ')} testId={`v2-jaanch-row-${id}`}>
      <div className={styles.lines}>
        <Figures receipt={receipt} />
        {/* Mostly the reason for a difference. */}
        {note && (
          <p className={styles.note} data-testid={`v2-jaanch-note-${id}`}>
            {note}
          </p>
        )}
        <DeclChips
          milan={reconciliation.milan}
          pendingReason={reconciliation.pendingReason}
          review={review}
          // Nobody reviews his own report: even a manager reads that his own waits for one.
          role={isOwn ? '' : role}
          milanTestId={`v2-jaanch-milan-${id}`}
        />
      </div>
      {mayReview && <Answers state={state} receipt={receipt} />}
    </AccountsCard>
  )
})

function Figures({ receipt }: { receipt: DeclReceipt }) {
  // Not `cashCounted`, which calls it the reader's own count.
  const countLabel = useApp().get(Bhasha).configText('count.total')
  const t = useTexts(dayReportTexts)
  const cash = useTexts(cashTexts)
  const { id, countedCash, reconciliation } = receipt
  const { recordedExpense, totalDiff, split } = reconciliation
  const expenses = receipt.cashExpense + receipt.nonCashExpense
  const lines: readonly [label: string, paise: number | undefined, testId?: string][] = [
    [cash.cashReceived, receipt.cashReceived],
    [t.digitalTotal, receipt.digitalTotal],
    [t.expenses, expenses || undefined],
    // Only what was paid in cash lowers the net cash, so it gets a line of its own.
    [t.cashExpenses, receipt.nonCashExpense ? receipt.cashExpense : undefined],
    [t.postedInFinance, recordedExpense],
    // Without this line nobody could follow how the cash received became the net cash.
    [cash.cashHandedOver, receipt.handedOver || undefined],
    [t.netCash, receipt.netReportedCash],
    [countLabel, countedCash],
    [t.differenceTotal, totalDiff, `v2-jaanch-total-diff-${id}`],
    [t.differenceCash, split?.cashDiff],
    [t.differenceDigital, split?.digitalDiff],
  ]
  return lines.map(([label, paise, testId = '']) => {
    if (label === countLabel && paise === undefined) {
      return <KeyValue key={label} label={label} value={cash.notCounted} />
    }
    return paise !== undefined && <KeyValue key={label} label={label} value={formatPaise(paise)} testId={testId} />
  })
}

const Answers = observer(function Answers({ state, receipt }: Omit<Props, 'role'>) {
  const t = useTexts(dayReportTexts)
  const { askQuestion } = useTexts(chatTexts)
  const { cancel } = useTexts(commonTexts)
  const { id } = receipt
  const isBusy = state.busyIds.has(id)
  /**
   * The question stands in its field again after a failed try: only the same words are recognised as the same question.
   */
  const typed = useRef<string>(undefined)
  const answer = async (isSeen: boolean, note?: string) => {
    const outcome = await state.review(receipt, isSeen, note)
    if (!outcome) return
    const isDone = outcome === 'recorded'
    // The usual words for "forbidden" are about sending a report, not about answering one.
    const why = outcome === 'forbidden' ? t.viewOnly : declOutcomeText(t, outcome)
    snack(isDone ? t.reviewRecorded : why, { tone: isDone ? 'success' : 'error' })
    // `refresh`, not `load`: emptied, the list would jump to its top, and the next report to check lies further down.
    if (isDone) await state.refresh()
  }
  const ask = async () => {
    const note = await askReason({
      title: askQuestion,
      label: t.whatToCheck,
      yes: askQuestion,
      no: cancel,
      required: true,
      maxLength: LONGEST_NOTE,
      typed: typed.current,
      fieldTestId: 'v2-jaanch-question-note',
    })
    if (!note) return
    typed.current = note
    await answer(false, note)
  }
  return (
    <SideBySide keepsWords>
      <V2Button label={t.markSeen} testId={`v2-jaanch-ack-${id}`} onTap={isBusy ? undefined : () => answer(true)} />
      <V2Button outlined label={askQuestion} testId={`v2-jaanch-question-${id}`} onTap={isBusy ? undefined : ask} />
    </SideBySide>
  )
})
