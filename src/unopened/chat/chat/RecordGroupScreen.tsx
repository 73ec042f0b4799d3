/*
 * Opens a record group in the "bv" look and supplies OlderFrame with its rows, status line,
 * composer and extra pieces. The pieces are the approval cards that ShopHaalStore has for the
 * group and, for some shops, a guide to the first bill. The store is refreshed when the screen
 * opens, and cards that arrive later pass through the memo into the timeline.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { addDays, daysBetween, startOfDay } from '#core/time/businessDay.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { slipKindsOf } from '#data/chat/chat/groupRules.ts'
import { endPehlaBillGuide, isPehlaBillPending } from '#data/people/shops/pehlaBillMark.ts'
import type { GroupState } from '#features/chat/chat/GroupState.ts'
import { dayLabel, UnreadLine } from '#features/chat/chat/GroupTimeline.tsx'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import type { RowViews } from '#features/chat/chat/timelineRows.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { ShopHaalStore } from '#unopened/papers/evidence/ShopHaalStore.ts'
import { ApprovalEntry } from '#unopened/papers/evidence/screens.ts'
import { PehlaBillGuide } from '#unopened/people/onboarding/screens.ts'
import styles from './messages.module.css'
import { OlderComposer } from './OlderComposer.tsx'
import { OlderFrame } from './OlderFrame.tsx'
import { OlderMessages } from './OlderMessages.ts'
import { RecordMessage } from './RecordMessage.tsx'
import { recordSources } from './sourceSheets.tsx'
import { recordStatus } from './words.ts'

function views(group: GroupState): RowViews {
  // Made once for each call and shared by all rows it draws, so starts and slip answers are
  // derived once for the list.
  const all = new OlderMessages(group)
  return {
    message: (message) => <RecordMessage message={message} all={all} />,
    day: dayLabel,
    unread: (count) => <UnreadLine count={count} text="yahan se naye message" />,
    showsHidden: true,
  }
}

const status = ({ chat }: GroupState) =>
  recordStatus({
    typing: chat.typingNames,
    isConnected: chat.connected,
    members: chat.roster.map(({ name }) => name),
  })

export default observer(function RecordGroupScreen({ group, close }: ScreenProps<{ readonly group: ChatGroup }>) {
  const app = useApp()
  const haals = app.get(ShopHaalStore)
  const { id, kind, name, operationalProfile, shopId } = group
  // State keeps this one object for as long as the screen lives; a new literal in each render
  // would look like another opened group.
  const [opened] = useState<OpenedGroup>(() => ({ group, hisaabWala: false, askSource: recordSources }))
  // Decided once, when the screen opens: there must be a shop, its group must take 'bikri' slips,
  // and the first bill must still be pending. After that only `endGuide` changes it.
  const [isGuided, guide] = useState(
    () =>
      shopId !== undefined &&
      slipKindsOf(kind, name, operationalProfile).includes('bikri') &&
      isPehlaBillPending(app, shopId),
  )
  // A failed refresh is passed over silently, and the screen goes on with the cards the store has.
  useEffect(() => void haals.refresh().catch(() => {}), [haals])
  const { cards } = haals.haalOf(group)
  const pieces = useMemo(() => {
    const endGuide = () => {
      endPehlaBillGuide(app, shopId)
      guide(false)
    }
    // A card stands at the start of the day after its trading date: one for 4 March gets 0:00 on 5
    // March and so follows the messages of the 4th. The guide has no time and therefore stays at
    // the foot. `toSorted` makes a copy, so the store's own list keeps its order.
    return [
      ...cards
        .toSorted((a, b) => daysBetween(b.tradingDate, a.tradingDate))
        .map((card) => ({
          key: `approval-${card.recordId}`,
          samay: startOfDay(addDays(card.tradingDate, 1)),
          child: <div className={styles.approval}>{shopId && <ApprovalEntry shopId={shopId} card={card} />}</div>,
        })),
      ...(isGuided ? [{ key: `guide-${id}`, child: <PehlaBillGuide onOk={endGuide} /> }] : []),
    ]
  }, [app, cards, isGuided, shopId, id])
  return (
    <OlderFrame
      opened={opened}
      look="bv"
      views={views}
      status={status}
      pieces={pieces}
      empty={'अभी कोई संदेश नहीं।\nपहला पर्चा आप डालिए।'}
      composer={<OlderComposer hint="Likhiye…" photoWord="parcha" photoLabel="फोटो डालो" />}
      onBack={close}
      onLeft={() => close()}
    />
  )
})
