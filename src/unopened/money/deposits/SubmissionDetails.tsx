/*
 * Shows one cash deposit in full: its fields as rows, the bank receipt if there is a photo, the
 * count of its notes, and two buttons when there is something to decide. It sends nothing itself.
 * A tap hands the choice to `onDecide`, and the caller does the rest, while `begun` takes the tap
 * away from the opposite button.
 */
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { BankReceipt } from '#unopened/kit/photos/BankReceipt.tsx'
import { StatusPill } from './StatusPill.tsx'
import type { Decision } from './SubmissionsState.ts'
import styles from './submissions.module.css'

interface Props {
  submission: CashSubmission
  /** Nobody knows whether it has arrived, so the other one isn't offered. */
  begun: Decision | undefined
  /**
   * Undefined when this deposit isn't for the user to decide; both buttons are then left out,
   * whatever `begun` says.
   */
  onDecide: ((decision: Decision) => void) | undefined
}

export function SubmissionDetails({ submission, begun, onDecide }: Props) {
  const { amount, createdByName, shopName, depositDay, slipNumber, status, remark, rejectionReason } = submission
  // A row whose value is undefined or "" isn't drawn, so optional fields can be listed here
  // without checks of their own. The label is also the React key, so no two rows may share one.
  const rows: readonly (readonly [label: string, value: string | undefined])[] = [
    ['Amount', formatRupees(amount)],
    ['Submitted By', createdByName],
    ['Shop', shopName],
    ['Deposit Date', depositDay && formatDate(depositDay, 'MMMM dd, yyyy')],
    ['Bank Slip #', slipNumber],
    ['Status', status.toUpperCase()],
    ['Notes', remark],
    ['Rejection Reason', rejectionReason],
  ]
  // The breakdown skips notes with a count below 1, and each row is worth note times count: 4
  // notes of ₹500 make 2,000. The section stays even when no row is left, with the deposited
  // amount at its foot.
  return (
    <div className={styles.details}>
      <SheetHead title="Submission Details" beside={<StatusPill status={status} />} />
      <div>{rows.map(([label, value]) => value && <KeyValue key={label} line label={label} value={value} />)}</div>
      {submission.receiptPhotoUrl && <Receipt url={submission.receiptPhotoUrl} />}
      <Notes submission={submission} />
      {onDecide && (
        <SideBySide>
          <CustomButton
            kind="outlined"
            danger
            label="Reject"
            testId="submission-details-reject"
            onTap={begun === 'approve' ? undefined : () => onDecide('reject')}
          />
          <CustomButton
            accent="var(--green-deep)"
            label="Approve"
            onTap={begun === 'reject' ? undefined : () => onDecide('approve')}
          />
        </SideBySide>
      )}
    </div>
  )
}

/**
 * Drawn only when the deposit has a photo, so `url` is never empty here.
 */
const Receipt = ({ url }: { url: string }) => (
  <section>
    <h3>Bank Receipt</h3>
    <BankReceipt url={url} testId="submission-receipt" />
  </section>
)

/** The last row is what was deposited, whatever the notes come to. */
const Notes = ({ submission: { notes, amount } }: { submission: CashSubmission }) => (
  <section>
    <h3>Denomination Breakdown</h3>
    <table className={styles.notes} data-testid="submission-notes">
      <thead>
        <tr>
          <th>Note</th>
          <th>Count</th>
          <th>Value</th>
        </tr>
      </thead>
      <tbody>
        {[...notes]
          .filter(([, count]) => count >= 1)
          .map(([note, count]) => (
            <tr key={note}>
              <td>₹{note}</td>
              <td>×{count}</td>
              <td>{formatRupees(note * count)}</td>
            </tr>
          ))}
      </tbody>
      <tfoot>
        <tr>
          <th colSpan={2}>Total</th>
          <td>{formatRupees(amount)}</td>
        </tr>
      </tfoot>
    </table>
  </section>
)
