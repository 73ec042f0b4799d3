import { observer } from 'mobx-react-lite'
import { isUuid } from '#core/ids/uuid.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { ChecklistIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { closeReview } from './doors.ts'
import { findDaySourceQuestion } from './findDaySourceQuestion.ts'

/** Leads from a shop's group to the close of its day. */
export default observer(function GuardedClose({ group }: { group: OpenGroup }) {
  const app = useApp()
  const target = group.closeTarget
  const userId = app.session.getUserId()
  if (!target || !isUuid(userId)) return null
  const { groupId, shopId } = target
  const isShown = () => group.isCurrent && group.closeTarget?.groupId === groupId && group.closeTarget.shopId === shopId
  const isOfGroup = () => isShown() && groupId === group.group.id
  const label = app.get(Bhasha).configText('correction.close_title')
  const { couldNotLoad } = app.get(Bhasha).of(commonTexts)
  const openClose = async () => {
    const question = await open(closeReview, {
      groupId,
      shopId,
      userId,
      stillCurrent: isShown,
      messages: () => (isOfGroup() ? group.messages.filter(({ hidden }) => !hidden) : []),
      openMessage: async (question) => {
        const message = await findDaySourceQuestion(group, question, isOfGroup)
        if (!message && isOfGroup()) snack(couldNotLoad)
        return message
      },
      openSheet: isOfGroup() ? (recordId) => isOfGroup() && group.showSheet(recordId) : undefined,
    })
    if (question && isOfGroup()) group.answer(question)
  }
  return (
    <Tap title={label} aria-label={label} testId="group-guarded-close" onTap={openClose}>
      <ChecklistIcon width={24} height={24} aria-hidden="true" />
    </Tap>
  )
})
