/*
 * Puts the approve and reject buttons under a waiting entry and carries the answer to the server.
 * Both ways end in one call, which tells them apart by whether a reason comes with it. The
 * answer's saving state drives the buttons and the error text, while success is told in a
 * snackbar.
 */
import { observer } from 'mobx-react-lite'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { CashCollection } from '#data/money/cash/CashCollection.ts'
import type { CashRequest } from '#data/money/cash/CashRequest.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { useApp } from '#l10n/useApp.ts'
import { CashLists } from './CashLists.ts'

/**
 * The keys approved and rejected are looked up by what the answer returns, so they must keep its
 * spelling.
 */
const WORDS = {
  request: {
    approved: 'Cash request approved successfully',
    rejected: 'Cash request rejected',
    failed: { approved: 'Failed to approve cash request', rejected: 'Failed to reject cash request' },
  },
  collection: {
    approved: 'Collection approved!',
    rejected: 'Collection rejected',
    failed: { approved: 'Failed to approve collection', rejected: 'Failed to reject collection' },
  },
  deposit: {
    approved: 'Submission approved!',
    rejected: 'Submission rejected',
    failed: { approved: 'Failed to approve submission', rejected: 'Failed to reject submission' },
  },
} as const

interface Props {
  about: CashRequest | CashCollection | CashSubmission
  kind: keyof typeof WORDS
  /** Asks first. */
  isSure?: () => Promise<boolean | undefined>
  /** Asks for the reason; nothing: he doesn't reject it. */
  askWhy: () => Promise<string | undefined>
  isEven?: boolean
}

/** While an answer is on its way, no other one can be given; and none once it may have arrived. */
export const AnswerButtons = observer(function AnswerButtons({ about, kind, isSure, askWhy, isEven }: Props) {
  const answer = useApp().get(CashLists).answerTo(about)
  const { saving } = answer
  const words = WORDS[kind]
  // Without an end nothing is announced here; a failure shows at the buttons, after the lead.
  const give = async (reason?: string) => {
    const end = await answer.give(reason)
    if (end) SnackbarHelper.showSuccess(words[end])
  }
  const approve = async () => {
    // When an earlier try may have arrived, he has already said yes and isn't asked again.
    if (saving.state === 'unknown' || !isSure || (await isSure())) await give()
  }
  const reject = async () => {
    const reason = await askWhy()
    // An empty reason stops here as well: passed on as nothing, it would be an approval.
    if (reason) await give(reason)
  }
  return (
    <ApproveOrReject
      of={saving}
      lead={`${words.failed[answer.kind]}: `}
      isEven={isEven}
      testId={`cash-${about.id}`}
      onApprove={approve}
      onReject={reject}
    />
  )
})
