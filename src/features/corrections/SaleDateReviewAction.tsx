/*
 * Draws a text button when saleDateBinding finds a confirmed sale date for this message among the
 * group's messages, and hands that binding to onReview at a tap. As an observer it is drawn anew
 * when observable values it has read change.
 */
import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '#data/chat/ChatMessage.ts'
import { type SaleDateReplyBinding, saleDateBinding } from '#data/chat/saleDateBinding.ts'
import type { OpenGroup } from '#features/chat/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { answerTexts } from './texts/index.ts'

interface Props {
  message: ChatMessage
  group: OpenGroup
  onReview: (binding: SaleDateReplyBinding) => unknown
}

/** Below the word with which somebody has confirmed a sale sheet's date; below every other message nothing. */
export const SaleDateReviewAction = observer(function SaleDateReviewAction({ message, group, onReview }: Props) {
  const me = useApp().session.getUserId() ?? ''
  const { reviewSaleDate } = useTexts(answerTexts)
  const binding = saleDateBinding(message, group.messages, me)
  // Must stay below the hooks: React needs them in the same order at each render.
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
