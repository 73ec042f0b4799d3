/*
 * Draws the way to a review below the user's own text replies to the desk. `deskAnswers` reads a
 * message as a date, an amount or a day's figure, and each one found gets its own action with a
 * check that can be asked again later.
 */
import { compareStructural, computed } from 'mobx'
import { correctionBindingKey, dayBindingKey } from '#data/desk/corrections/bindings.ts'
import { saleDateBindingKey } from '#data/desk/questions/saleDateBinding.ts'
import type { DrawInMessage } from '#features/chat/chat/screens.ts'
import { deskAnswers, stillAnswers } from './deskAnswers.ts'
import { CorrectionReplyReviewAction, DaySourceReviewAction, SaleDateReviewAction } from './reviewActions.tsx'

/** Below what somebody has answered to the desk: the way to its review. */
export const inAnyMessage: DrawInMessage = (message, group, app) => {
  const me = app.session.getUserId()
  const { id } = message
  if (!me || message.senderId !== me || !message.replyToId || message.kind !== 'text') return undefined
  // Through a value of its own: else each new message would draw all answers anew.
  const { date, amount, day } = computed(() => deskAnswers(message, group, me), { equals: compareStructural }).get()
  const { shopId } = group.group
  // A day's figure can't be reviewed without a shop, so in a group without one it brings up
  // nothing.
  const isReviewed = date || amount || (day && shopId)
  if (!isReviewed) return undefined
  // Keeps the key as drawn but looks the message up anew at each call, so a changed or vanished
  // answer no longer matches.
  const still = (key: string) => () => stillAnswers(group, id, me, key)
  return {
    under: (
      <>
        {date && <SaleDateReviewAction binding={date} stillCurrent={still(saleDateBindingKey(date))} />}
        {amount && <CorrectionReplyReviewAction binding={amount} stillCurrent={still(correctionBindingKey(amount))} />}
        {day && shopId && (
          <DaySourceReviewAction
            binding={day}
            shopId={shopId}
            stillCurrent={still(dayBindingKey(day))}
            onAnswerAgain={() => {
              // The group may no longer hold the question; then the tap does nothing.
              const question = group.messageWithId(day.questionId)
              if (question) group.answer(question)
            }}
          />
        )}
      </>
    ),
  }
}
