import { computed } from 'mobx'
import { may } from '#core/access/permissions.ts'
import { canEnterPurchase } from '#data/chat/chat/groupRules.ts'
import { nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import type { DrawInMessage, MessageCards, OpenGroup } from '#features/chat/chat/screens.ts'
import { CardButton } from '#kit/chat/bubble/CardButtons.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { EnterBill } from './notices/EnterBill.tsx'
import { PhotoSorting } from './notices/PhotoSorting.tsx'
import { groupSheetTexts } from './texts/index.ts'

const photoSorting: DrawInMessage = (message, group) => ({ buttons: <PhotoSorting message={message} group={group} /> })

export default {
  photo_not_sale_sheet: photoSorting,
  shop_stock_not_ready: photoSorting,
  sale_needs_correction: (message, group) =>
    canEnterPurchase(group.group) && {
      buttons: <EnterBill message={message} onEnter={() => void group.answerWithPhotos(message)} />,
    },
} satisfies MessageCards

/**
 * A sheet that waits for approval. The server says so in the text, whatever key the notice has, and the text stays as it
 * was when the sheet is approved.
 */
export const inAnyMessage: DrawInMessage = ({ metadata, body, id }, group, app) => {
  const recordId = nonEmptyText(metadata.record_id)
  if (!recordId || !body.includes('मंज़ूरी') || !group.dayTarget || !may(group.role, 'approveSales')) return undefined
  // Through a value of its own: else each change of a day would draw all these notices anew.
  if (computed(() => isDecided(group, recordId)).get()) return undefined
  const { openApproval } = app.get(Bhasha).of(groupSheetTexts)
  const open = () => void group.showSheet(recordId)
  return { buttons: <CardButton kind="text" label={openApproval} testId={`v2-manzoori-${id}`} onTap={open} /> }
}

/** As far as the group has its day. */
const isDecided = ({ days }: OpenGroup, id: string): boolean =>
  days.some(({ records }) => records.some((one) => one.id === id && one.status !== 'pending'))
