/*
 * Draws one cash deposit as a card and lets the user decide on it. A tap opens a sheet with the
 * details, which can close with a decision; that one goes through `decideSubmission` just as one
 * from the card's own buttons does. `state` is what they share: `begun` tells by id which decision
 * has been started, and both the card and the sheet then hold back the opposite one. The parts
 * that read it here are observers, so the buttons follow when it changes.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  CalendarIcon,
  CheckIcon,
  CloseIcon,
  ImageIcon,
  InfoIcon,
  PersonIcon,
  ReceiptIcon,
  ShopIcon,
  VisibleIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { decideSubmission } from './decideSubmission.tsx'
import { StatusPill } from './StatusPill.tsx'
import { SubmissionDetails } from './SubmissionDetails.tsx'
import type { Decision, SubmissionsState } from './SubmissionsState.ts'
import styles from './submissions.module.css'

interface Props {
  submission: CashSubmission
  /** It stands among those that ask this user. */
  canApprove: boolean
  /**
   * Has to be the same object for the card, its sheet and the sending, or a decision begun in one
   * place would not hold back its opposite in another.
   */
  state: SubmissionsState
}

/**
 * With `canApprove` the card also names who handed the deposit in; without it that line is left
 * out even when the name is known.
 */
export const SubmissionCard = observer(function SubmissionCard({ submission, canApprove, state }: Props) {
  const { id, amount, status, createdByName, shopName, depositDay, slipNumber } = submission
  const { receiptPhotoUrl, rejectionReason } = submission
  // Both are needed: a deposit that has been approved keeps its card but loses its buttons, even
  // where `canApprove` is true. The case of the status doesn't matter, so "PENDING" counts as
  // well.
  const mayDecide = canApprove && status.toLowerCase() === 'pending'
  const decide = (decision: Decision) => decideSubmission(state, submission, decision)
  // The sheet only brings back a choice. Its `close` is handed over as `onDecide`, so a tap on
  // Approve closes the sheet with 'approve', and the sending begins after that. When the user may
  // not decide, `onDecide` is undefined and the sheet is there for reading only.
  const showDetails = async () => {
    const decision = await showSheet<Decision>(
      (close) => (
        <SubmissionDetails
          submission={submission}
          begun={state.begun(id)?.decision}
          onDecide={mayDecide ? close : undefined}
        />
      ),
      { heights: [0.3, 0.7, 0.95], start: 1 },
    )
    // A sheet closed without a choice gives nothing, and nothing is sent.
    if (decision) await decide(decision)
  }
  return (
    <Card testId={`submission-${id}`}>
      <Tap className={styles.body} testId={`submission-${id}-open`} onTap={showDetails}>
        <span className={styles.head}>
          <b className={styles.amount}>{formatRupees(amount)}</b>
          <StatusPill status={status} />
        </span>
        {canApprove && createdByName && <Info icon={<PersonIcon />} text={`Submitted by: ${createdByName}`} />}
        {shopName && <Info icon={<ShopIcon />} text={`Shop: ${shopName}`} />}
        {depositDay && (
          <Info icon={<CalendarIcon />} text={`Deposit Date: ${formatDate(depositDay, 'MMM dd, yyyy')}`} />
        )}
        {slipNumber && <Info icon={<ReceiptIcon />} text={`Slip #: ${slipNumber}`} />}
        {receiptPhotoUrl && (
          <span>
            <Tag tone="good" ink="var(--green-deep)" icon={<ImageIcon />} label="Receipt Attached" />
          </span>
        )}
        {status === 'rejected' && rejectionReason && (
          <span className={styles.refused}>
            <InfoIcon width={20} />
            <span>
              <b>Rejection Reason</b>
              {rejectionReason}
            </span>
          </span>
        )}
      </Tap>
      {mayDecide && (
        <div className={styles.actions}>
          <CustomButton kind="outlined" fontSize={14} icon={<VisibleIcon />} label="Details" onTap={showDetails} />
          <DecisionButtons of={submission} state={state} onDecide={decide} />
        </div>
      )}
    </Card>
  )
})

interface DecisionProps {
  of: CashSubmission
  state: SubmissionsState
  onDecide: (decision: Decision) => unknown
}

/** While nobody knows whether one of them has arrived, the other isn't offered. */
const DecisionButtons = observer(function DecisionButtons({ of: { id }, state, onDecide }: DecisionProps) {
  // Only the opposite button loses its `onTap`. After 'approve' has begun, Approve can still be
  // tapped, so the same decision can be tried again, while Reject can't contradict it.
  const begun = state.begun(id)?.decision
  return (
    <>
      <CustomButton
        kind="outlined"
        danger
        fontSize={14}
        icon={<CloseIcon />}
        label="Reject"
        testId={`submission-${id}-reject`}
        onTap={begun === 'approve' ? undefined : () => onDecide('reject')}
      />
      <CustomButton
        accent="var(--green-deep)"
        fontSize={14}
        icon={<CheckIcon />}
        label="Approve"
        testId={`submission-${id}-approve`}
        onTap={begun === 'reject' ? undefined : () => onDecide('approve')}
      />
    </>
  )
})

/**
 * The card draws this only for values that are there, so a missing shop or slip number leaves no
 * empty line.
 */
const Info = ({ icon, text }: { icon: ReactNode; text: string }) => (
  <span className={styles.info}>
    {icon}
    {text}
  </span>
)
