/*
 * Puts a text button under a chat message when saleDateBinding finds that the message belongs to a
 * sale sheet. The binding is worked out from the message, the group's messages and the user, and a
 * tap hands that same binding to onReview.
 */
import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { type SaleDateReplyBinding, saleDateBinding } from '#data/chat/saleDateBinding.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { groupTexts } from './texts/index.ts'
import { useGroup } from './useGroup.ts'

interface Props {
  message: ChatMessage
  onReview: (binding: SaleDateReplyBinding) => unknown
}

/** Below the word with which somebody has confirmed a sale sheet's date; below every other message nothing. */
export const SaleDateReviewAction = observer(function SaleDateReviewAction({ message, onReview }: Props) {
  const { messages, me } = useGroup()
  const { reviewSaleDate } = useTexts(groupTexts)
  const binding = saleDateBinding(message, messages, me)
  // Without a binding there is nothing to review, so no element is left below the message.
  if (!binding) return null
  return (
    <Button
      kind="text"
      look="v2"
      label={reviewSaleDate}
      testId={`sale-date-review-${message.id}`}
      onTap={() => onReview(binding)}
    />
  )
})
