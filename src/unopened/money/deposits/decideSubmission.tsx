/*
 * Lets the user approve or reject one deposit, through a question that stays open while the
 * decision is sent. `SubmissionsState` hands out the saving, so that an attempt with an unknown
 * outcome is taken up again instead of a second one being started. A decision that was saved marks
 * the cash lists stale and is confirmed by a notice; the page's lists are loaded again in any
 * case.
 */
import { askSure, type SureQuestion } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf } from '#classic/kit/theme/tones.ts'
import { formatRupees } from '#core/money/rupees.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { CancelledIcon, CheckCircleIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { CashLists } from '#unopened/money/cash/CashLists.ts'
import type { Decision, SubmissionsState } from './SubmissionsState.ts'

const SHOWN_MS = 4000

const amountOf = ({ amount }: CashSubmission, tone: string) => (
  <Card pad="8px 12px" line={null} fill={fillOf(tone)}>
    <KeyValue label="Amount: " value={formatRupees(amount)} strong tone={tone} />
  </Card>
)

/** Asks, and stays until the server has the decision. */
export async function decideSubmission(
  state: SubmissionsState,
  submission: CashSubmission,
  wanted: Decision,
): Promise<void> {
  const { id } = submission
  // From here on `decision` counts, not `wanted`. If an approval is still unknown and the user
  // taps reject, he gets the question about the approval again.
  const { decision, saving } = state.begin(id, wanted)
  // What may be there already goes out again word for word, and asks for no other reason.
  const mayBeThere = saving.state === 'unknown'
  const isApproval = decision === 'approve'
  // A rejection asks for a reason only on its first try; an approval never does.
  const question: Pick<SureQuestion, 'title' | 'icon' | 'text' | 'about' | 'yes' | 'reason' | 'accent' | 'danger'> =
    isApproval
      ? {
          title: 'Approve Submission',
          icon: <CheckCircleIcon width={26} color="var(--green-live)" />,
          text: 'Are you sure you want to approve this deposit?',
          about: amountOf(submission, 'var(--green-deep)'),
          yes: 'Approve',
          accent: 'var(--green-deep)',
        }
      : {
          title: 'Reject Submission',
          icon: <CancelledIcon width={26} color="var(--red-live)" />,
          about: amountOf(submission, 'var(--red-deep)'),
          yes: 'Reject',
          danger: true,
          ...(!mayBeThere && {
            reason: {
              label: 'Rejection Reason *',
              hint: 'Please provide a reason...',
              missing: 'Please provide a rejection reason',
            },
          }),
        }
  const isDone = await askSure({
    ...question,
    no: 'Cancel',
    saving,
    save: async (saving, reason, app) => {
      const about = { id, shopId: state.shopId }
      const end = await app.get(DepositClient).decide(saving, about, isApproval ? undefined : reason)
      // An approval makes the balance, team and history lists stale besides the two lists of
      // submissions; a rejection touches only those two. Nothing is marked unless the outcome is
      // 'saved'.
      const moved = isApproval ? (['balance', 'team', 'history'] as const) : []
      if (end === 'saved') void app.get(CashLists).stale('submissions', 'pendingSubmissions', ...moved)
      return end
    },
    lead: 'Failed: ',
    testId: `submission-${decision}-yes`,
  })
  // Leaving the question without a saved decision shows no notice.
  if (isDone) {
    if (isApproval) SnackbarHelper.showSuccess('Submission approved successfully', SHOWN_MS)
    else SnackbarHelper.showError('Submission rejected', SHOWN_MS)
  }
  // Also after a refusal: a colleague may have decided.
  void state.refresh()
}
