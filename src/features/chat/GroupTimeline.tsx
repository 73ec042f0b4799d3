/*
 * Draws the messages of the group in context as one scrolling list, together with day labels,
 * albums, the unread line and the cards that the group's parts contribute. `rowsOf` says how each
 * kind of row looks, `keptPieces` caches the cards, and `GroupTimeline` reads both while drawing,
 * so a change in what it read draws it again. Scrolling, refreshing and loading older messages go
 * back to the group's own methods.
 */
import { computed, type IComputedValue } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { App } from '#core/App.ts'
import { V2AlbumCard } from '#kit/chat/cards/V2AlbumCard.tsx'
import { ChatDayLabel } from '#kit/chat/timeline/ChatDayLabel.tsx'
import type { V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'
import { V2ChatSuchi } from '#kit/chat/timeline/V2ChatSuchi.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import type { GroupState } from './GroupState.ts'
import styles from './GroupTimeline.module.css'
import { MessageActions } from './MessageActions.ts'
import { MessageRow } from './MessageRow.tsx'
import type { GroupPart } from './OpenGroup.ts'
import { openGroupPhotos } from './openGroupPhotos.ts'
import { rowMaker } from './timelineRows.ts'
import { useGroup } from './useGroup.ts'

const rowsOf = (group: GroupState, app: App) =>
  rowMaker({
    message: (message) => <MessageRow message={message} />,
    // Retry and remove go by `clientMsgId`, the receipt by the message's `id`. The details reuse
    // the ordinary row, told that it stands in an album.
    album: (album) => (
      <V2AlbumCard
        album={album}
        myUserId={group.me}
        receiptOf={({ id }) => group.chat.statusOf(id)}
        onOpen={(message) => openGroupPhotos(group, message, 0)}
        onRetry={({ clientMsgId }) => void group.chat.retry(clientMsgId)}
        onRemove={({ clientMsgId }) => void group.chat.discard(clientMsgId)}
        onTickTap={(message) => new MessageActions(app, group, message).showInfo()}
        details={(message) => <MessageRow message={message} inAlbum />}
      />
    ),
    day: (time) => (
      <p className={styles.day}>
        <ChatDayLabel time={time} />
      </p>
    ),
    unread: (count) => <UnreadLine count={count} />,
  })

/** Kept between drawings, for each subject by itself: a row whose cards are the same objects isn't drawn anew. */
function keptPieces(makers: readonly GroupPart['cards'][]): IComputedValue<readonly V2SuchiTukda[]> {
  // Parts that contribute nothing here are left out first. Each remaining maker gets its own
  // `computed`, so when one of three changes, the other two hand back the arrays they already had.
  // The joined list follows the order of the parts.
  const all = makers.filter((make) => make !== undefined).map((make) => computed(make))
  return computed(() => all.flatMap((pieces) => pieces.get()))
}

/** The group's messages, with the days between them and the line at which one has stopped reading. */
export const GroupTimeline = observer(function GroupTimeline() {
  const app = useApp()
  const group = useGroup()
  // The initialiser runs on the first drawing only, so the row maker and the kept pieces stay the
  // same objects from then on, and stay tied to the group of that drawing. Building them at each
  // drawing would throw the cached cards away.
  const [makeRows] = useState(() => rowsOf(group, app))
  const [{ head, cards }] = useState(() => ({
    head: keptPieces(group.parts.map((part) => part.head)),
    cards: keptPieces(group.parts.map((part) => part.cards)),
  }))
  const { messages, unread, timeline, chat } = group
  return (
    <V2ChatSuchi
      rows={makeRows({ me: group.me, messages, firstUnread: unread.first, head: head.get(), cards: cards.get() })}
      state={timeline}
      label={group.title}
      loadingOlder={chat.loadingOlder}
      onRefresh={group.refresh}
      onLoadOlder={group.loadOlder}
      onReachedBottom={group.reachedBottom}
    />
  )
})

/**
 * An observer of its own, so that it follows the texts without the whole list being drawn. One
 * message has its own wording; other counts are put into the text.
 */
const UnreadLine = observer(function UnreadLine({ count }: { count: number }) {
  const { configText } = useApp().get(Bhasha)
  return (
    <p className={styles.unread} data-testid="v2-unread-divider">
      {count === 1 ? configText('group.unread_1') : configText('group.unread_n', { n: count })}
    </p>
  )
})
