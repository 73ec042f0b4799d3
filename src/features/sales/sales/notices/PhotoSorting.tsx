/*
 * Offers the buttons for a photo that isn't a sale sheet. The server's list of actions is cut down
 * to those that fit the message and the group; a tap on ignore hides the buttons, and the other
 * actions go to sortPhoto. Which notices were ignored is remembered per open group, in memory
 * only.
 */
import { type ObservableSet, observable, runInAction } from 'mobx'
import { observer } from 'mobx-react-lite'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { messageKey } from '#data/chat/chat/notices/Notices.ts'
import { objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { sheetMistakeTexts } from '#data/sales/sale-sheets/mistakes/texts/index.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { CardButton, CardButtons } from '#kit/chat/bubble/CardButtons.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { sortPhoto } from './sortPhoto.ts'

/** The notices of each open group whose photo needs no sorting. */
const left = new WeakMap<OpenGroup, ObservableSet<string>>()

/**
 * Gets the group's set or makes it. The map holds its groups weakly, so a set can go with its
 * group; the set is observable, so adding an id redraws the buttons that have read it.
 */
function leftIn(group: OpenGroup): ObservableSet<string> {
  const ids = left.get(group) ?? observable.set<string>()
  left.set(group, ids)
  return ids
}

/** Which of the offered ways of sorting a photo make sense. */
function sorterActions({ metadata }: ChatMessage): readonly string[] {
  const { media_id: mediaId, setup } = objectOrEmpty(metadata.params)
  const hasPhoto = typeof mediaId === 'string' && mediaId !== ''
  const offered = Array.isArray(metadata.actions) ? metadata.actions.map(String) : []
  // While the stock is submitted or its state unknown, register pages aren't taken for this
  // notice.
  const isSetUp = messageKey(metadata) === 'shop_stock_not_ready' && (setup === 'submitted' || setup === 'unknown')
  const fits = (action: string) =>
    action === 'ignore' || (hasPhoto && (action === 'bill' || (action === 'register' && !isSetUp)))
  // Take bill, register and ignore with a photo and the stock submitted: bill and ignore are left.
  // Without a photo only ignore is. Unlisted actions drop out, so the label lookup below finds a
  // label for each one that remains.
  return offered.filter(fits)
}

/** For a photo that isn't a sale sheet: it is a bill, a page of the register, or nothing to care about. */
export const PhotoSorting = observer(function PhotoSorting({
  message,
  group,
}: {
  message: ChatMessage
  group: OpenGroup
}) {
  const app = useApp()
  const t = useTexts(sheetMistakeTexts)
  // The message alone can't tell whether this group takes register pages, so that is asked here.
  const actions = sorterActions(message).filter((action) => action !== 'register' || group.registerUpload)
  const labels: Readonly<Record<string, string>> = {
    bill: t.isPurchaseBill,
    register: t.isRegisterPage,
    ignore: t.leaveIt,
  }
  if (!group.closeTarget || leftIn(group).has(message.id) || !actions.length) return null
  return (
    <CardButtons>
      {actions.map((action) => (
        <CardButton
          key={action}
          kind={action === 'ignore' ? 'quiet' : 'button'}
          label={labels[action]!}
          testId={`v2-sorter-${action}-${message.id}`}
          onTap={() => {
            // Only this set changes; the message stays as it is and nothing is sent.
            if (action === 'ignore') runInAction(() => leftIn(group).add(message.id))
            else void sortPhoto(app, group, message, action)
          }}
        />
      ))}
    </CardButtons>
  )
})
