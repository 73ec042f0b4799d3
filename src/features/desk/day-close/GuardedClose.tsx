/*
 * Shows a button in a shop's group that opens the close of its day, and carries the user through
 * the detours the close may ask for. When the close ends with questions or with a slip to
 * photograph, the chat takes over, and success there opens the close again with the settled
 * payment and what was gained. openClose, answer and photograph thus form a loop, which stops when
 * the user leaves, the day is closed or the group is no longer the same.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { may } from '#core/access/permissions.ts'
import { isUuid } from '#core/ids/uuid.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { answerQuestions } from '#features/desk/corrections/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ChecklistIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useIsOnTop } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { type CloseInput, closeReview, type ToAnswer, type ToPhotograph } from './doors.ts'
import { findDaySourceQuestion } from './findDaySourceQuestion.ts'
import { sendOwnPhoto } from './sendOwnPhoto.ts'

/** Leads from a shop's group to the close of its day. */
export default observer(function GuardedClose({ group }: { group: OpenGroup }) {
  const app = useApp()
  const isOnTop = useIsOnTop()
  const answering = useRef(new AbortController())
  // Reads the ref only at unmount, and so aborts the controller of the latest detour, not the one
  // made at first.
  useEffect(() => () => answering.current.abort(), [])
  const target = group.closeTarget
  const userId = app.session.getUserId()
  if (!target || !isUuid(userId)) return null
  const { groupId, shopId } = target
  // group is read anew at each call, while groupId and shopId stay those of this render. isShown
  // asks whether the close still aims at the same group and shop; isOfGroup asks also that this is
  // the group whose chat is open. Messages, older pages and sheets need the second, days only the
  // first.
  const isShown = () => group.isCurrent && group.closeTarget?.groupId === groupId && group.closeTarget.shopId === shopId
  const isOfGroup = () => isShown() && groupId === group.group.id
  const label = app.get(Bhasha).configText('correction.close_title')
  const { couldNotLoad } = app.get(Bhasha).of(commonTexts)
  const openClose = async (more: Pick<CloseInput, 'settled' | 'answered' | 'hasSentSlip'> = {}) => {
    // Ends a wait still running in the chat, which could otherwise open a second close over this
    // one.
    answering.current.abort()
    const end = await open(closeReview, {
      ...more,
      groupId,
      shopId,
      userId,
      stillCurrent: isShown,
      messages: () => (isOfGroup() ? group.messages.filter(({ hidden }) => !hidden) : []),
      older: () => (isOfGroup() ? group.older : undefined),
      days: () => (isShown() ? group.days : []),
      mayClose: may(group.role, 'approveSales'),
      findQuestion: async (question) => {
        const message = await findDaySourceQuestion(group, question, isOfGroup)
        // Silent when the group has changed meanwhile, since the user is no longer looking for
        // that question.
        if (!message && isOfGroup()) snack(couldNotLoad)
        return message
      },
      openSheet: isOfGroup() ? (recordId) => isOfGroup() && group.showSheet(recordId) : undefined,
    })
    if (!end || end === 'closed' || !isOfGroup()) return
    // Only an end that asks for a photo has slipFor; the other one carries questions.
    void ('slipFor' in end ? photograph(end) : answer(end))
  }
  /** In the chat, and from there back to the money that waits for it. */
  const answer = async ({ questions, answered, settled }: ToAnswer) => {
    answering.current = new AbortController()
    const { signal } = answering.current
    const end = await answerQuestions(app, group, questions, { shopId, isOnTop, signal })
    // After 'newNight' the answers are left out, because they belong to the form that proved
    // wrong. The settled payment goes along either way.
    if (end && isOfGroup()) await openClose({ settled, ...(end === 'answered' && { answered }) })
  }
  const photograph = async ({ slipFor: settled }: ToPhotograph) => {
    answering.current = new AbortController()
    const { signal } = answering.current
    const isSent = await sendOwnPhoto(group, { userId, isOnTop, signal })
    // Without a sent photo the loop stops here, and the button is the way back in.
    if (isSent && isOfGroup()) await openClose({ settled, hasSentSlip: true })
  }
  return (
    <Tap title={label} aria-label={label} testId="group-guarded-close" onTap={() => openClose()}>
      <ChecklistIcon width={24} />
    </Tap>
  )
})
