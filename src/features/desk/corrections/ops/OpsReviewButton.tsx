/*
 * Opens the sheet with the desk's questions and turns the message id it hands back into a reply in
 * the open chat. The sheet never touches the chat itself.
 */
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { TickedLinesIcon } from '#kit/icons.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { opsTexts } from './texts/index.ts'

/** Answers the message of the question that is to be answered. */
const opsReviewSheet = defineScreen<{ groupId: string }, string>(() => import(`./OpsReviewSheet.tsx`), { as: 'sheet' })

export interface OpsButtonProps {
  group: OpenGroup
}

export default function OpsReviewButton({ group }: OpsButtonProps) {
  const t = useTexts(opsTexts)
  const review = async () => {
    const promptId = await open(opsReviewSheet, { groupId: group.group.id })
    // Without an id the sheet was closed with nothing chosen. The user may also have left the
    // group while it stood open.
    if (promptId === undefined || !group.isCurrent) return
    const asked = group.messageWithId(promptId)
    // The group may not have the message at hand; then the user is told how to find it.
    if (asked) group.answer(asked)
    else snack(t.replyMissing, { ms: 6000 })
  }
  return (
    <Tap aria-label={t.title} title={t.title} testId="v2-ops-review" onTap={review}>
      <TickedLinesIcon width={24} />
    </Tap>
  )
}
