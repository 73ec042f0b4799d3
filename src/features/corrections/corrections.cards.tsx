/*
 * Puts up to three review buttons below the user's own text replies: for a sale date, an amount
 * and a day. deskAnswers finds out what the message answers, and each button opens its review
 * screen with that binding. The screen also gets a check, made from the binding's key, by which it
 * can ask whether the answer still stands.
 */
import { compareStructural, computed } from 'mobx'
import { saleDateBindingKey } from '#data/chat/saleDateBinding.ts'
import { correctionBindingKey, dayBindingKey } from '#data/corrections/bindings.ts'
import { daySourceTexts } from '#data/corrections/daySource/texts/index.ts'
import type { DrawInMessage } from '#features/chat/screens.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { deskAnswers, stillAnswers } from './deskAnswers.ts'
import { amountReview, daySourceReview, saleDateReview } from './doors.ts'
import { answerTexts } from './texts/index.ts'

/** Below what somebody has answered to the desk: the way to its review. */
export const inAnyMessage: DrawInMessage = (message, group, app) => {
  const me = app.session.getUserId()
  const { id } = message
  // Messages of others, those that answer nothing and those that aren't text end here, before
  // deskAnswers has to be asked.
  if (!me || message.senderId !== me || !message.replyToId || message.kind !== 'text') return undefined
  // Through a value of its own: else each new message would draw all answers anew.
  const { date, amount, day } = computed(() => deskAnswers(message, group, me), { equals: compareStructural }).get()
  const { shopId } = group.group
  const bhasha = app.get(Bhasha)
  // Gives a function, not a result: the key is fixed at the tap, while the group is asked anew at
  // each call. So an open review can notice that the answer has changed.
  const still = (key: string) => () => stillAnswers(group, id, me, key)
  const buttons = [
    date && (
      <ReviewButton
        key="date"
        label={bhasha.of(answerTexts).reviewSaleDate}
        testId={`sale-date-review-${id}`}
        onTap={() => open(saleDateReview, { binding: date, stillCurrent: still(saleDateBindingKey(date)) })}
      />
    ),
    amount && (
      <ReviewButton
        key={`correction-action-${correctionBindingKey(amount)}`}
        label={bhasha.configText('correction.review')}
        testId={`correction-review-${id}`}
        onTap={() => open(amountReview, { binding: amount, stillCurrent: still(correctionBindingKey(amount)) })}
      />
    ),
    day && shopId && (
      <ReviewButton
        key="day"
        label={bhasha.of(daySourceTexts).title}
        testId={`day-source-reply-action-${id}`}
        onTap={() => {
          const stillCurrent = still(dayBindingKey(day))
          return open(daySourceReview, { groupId: day.target.groupId, shopId, source: { binding: day }, stillCurrent })
        }}
      />
    ),
  ].filter(Boolean)
  // Without a button this is false, not an empty list to be drawn.
  return buttons.length > 0 && { under: buttons }
}

const ReviewButton = (props: { label: string; testId: string; onTap: () => unknown }) => (
  <Button {...props} kind="text" look="v2" />
)
