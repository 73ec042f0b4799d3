/*
 * Draws a group's messages as a scrolling list, together with day labels, cards of other subjects,
 * the unread line and a row that says when messages are missing. GroupTimeline reads the
 * observable group at every drawing and gives plain values to a row maker, while the list calls
 * back into the group to refresh, to load older messages and to tell that the bottom was reached.
 * The row maker and the kept cards are made once per mount. UnreadLine reports through
 * `group.reading` that it has come into view, and UnreadAbove asks the same object to bring that
 * line into view.
 */
import { computed, type IComputedValue } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import type { App } from '#core/App.ts'
import { V2AlbumCard } from '#kit/chat/cards/V2AlbumCard.tsx'
import { ChatDayLabel } from '#kit/chat/timeline/ChatDayLabel.tsx'
import type { V2SuchiTukda } from '#kit/chat/timeline/TimelineRow.ts'
import { V2ChatSuchi } from '#kit/chat/timeline/V2ChatSuchi.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { UpIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GroupState } from './GroupState.ts'
import styles from './GroupTimeline.module.css'
import { MessageActions } from './MessageActions.ts'
import { MessageRow } from './MessageRow.tsx'
import type { GroupPart } from './OpenGroup.ts'
import { openGroupPhotos } from './openGroupPhotos.ts'
import { groupTexts } from './texts/index.ts'
import { type RowViews, rowMaker } from './timelineRows.ts'
import { useGroup } from './useGroup.ts'

export const dayLabel = (time: Date) => (
  <p className={styles.day}>
    <ChatDayLabel time={time} />
  </p>
)

/**
 * This function is also a marker: GroupTimeline compares `views` with it by identity to decide
 * whether the row for missing messages may appear. Wrapping or copying it would make that row
 * vanish, even if the drawing stayed the same.
 */
const newerViews = (group: GroupState, app: App): RowViews => ({
  message: (message) => <MessageRow message={message} />,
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
  day: dayLabel,
  unread: (count) => <UnreadLine count={count} />,
})

/** Kept between drawings, for each subject by itself: a row whose cards are the same objects isn't drawn anew. */
function keptPieces(makers: readonly GroupPart['cards'][]): IComputedValue<readonly V2SuchiTukda[]> {
  // Subjects without such a function drop out first, since `computed` needs one to call. With
  // three subjects, one of them without cards, two values remain, in the order of the parts. A
  // change in what one subject has read runs its function again and joins the lists anew; the
  // other's pieces come from its own kept value.
  const all = makers.filter((make) => make !== undefined).map((make) => computed(make))
  return computed(() => all.flatMap((pieces) => pieces.get()))
}

interface Props {
  /** How another look draws them. */
  views?: (group: GroupState, app: App) => RowViews
  /** What it puts between them, each at its time, and below them all. */
  cards?: readonly V2SuchiTukda[]
  foot?: readonly V2SuchiTukda[]
}

/** The group's messages, with the days between them and the line at which one has stopped reading. */
export const GroupTimeline = observer(function GroupTimeline({ views = newerViews, cards: own, foot }: Props) {
  const app = useApp()
  const group = useGroup()
  // The initialiser runs once per mount, so a later change of `views` or of the group isn't picked
  // up here or in the kept cards below. Showing another group needs a fresh mount.
  const [makeRows] = useState(() => rowMaker(views(group, app)))
  const [{ head, cards }] = useState(() => ({
    head: keptPieces(group.parts.map((part) => part.head)),
    cards: keptPieces(group.parts.map((part) => part.cards)),
  }))
  const { messages, unread, timeline, chat, reading } = group
  // Older looks have words of their own. Above what he writes meanwhile, or it would seem to be about that.
  const isMissing = chat.missing !== undefined && views === newerViews
  // The row for missing messages has one place at a time: last in the head when there are
  // messages, else the foot, where it replaces a `foot` that was passed, because it is spread
  // later. Passed `cards` count even when the list is empty, and then the subjects' card functions
  // aren't asked at all.
  return (
    <>
      <V2ChatSuchi
        rows={makeRows({
          me: group.me,
          messages,
          firstUnread: unread.first,
          head: isMissing && messages.length ? [...head.get(), missing] : head.get(),
          cards: own ?? cards.get(),
          ...(foot && { foot }),
          ...(isMissing && !messages.length && { foot: [missing] }),
        })}
        state={timeline}
        label={group.title}
        loadingOlder={chat.loadingOlder}
        cover={cover}
        isReady={reading.isShown}
        onRefresh={group.refresh}
        onLoadOlder={group.loadOlder}
        onReachedBottom={group.reachedBottom}
      />
      {reading.isUnreadAbove && unread.first && <UnreadAbove count={unread.first.count} />}
    </>
  )
})

/** Nobody shall take a group whose messages couldn't be had for one in which nobody has written. */
const Missing = observer(function Missing() {
  // `refresh` is taken off the group and handed to the button bare, so it has to work without
  // being called on the group.
  const { chat, refresh } = useGroup()
  const t = useTexts(groupTexts)
  const { tryAgain } = useTexts(commonTexts)
  return (
    <div className={styles.missing} role="status" data-testid="v2-chat-missing">
      <p>{chat.missing === 'refused' ? t.notAMember : t.messagesDidNotLoad}</p>
      <Button kind="text" label={tryAgain} onTap={refresh} />
    </div>
  )
})
/**
 * One object serves all drawings, so its identity stays the same. It can be shared between groups
 * because Missing takes its group from the context.
 */
const missing: V2SuchiTukda = { key: 'missing', child: <Missing /> }

/** The shape of messages. */
const cover = (
  <div className={styles.cover} aria-busy="true">
    {[1, 2, 3, 4, 5, 6].map((place) => (
      <div key={place} />
    ))}
  </div>
)

/**
 * One message has a text of its own: 1 gives 'group.unread_1', while 5 gives 'group.unread_n' with
 * n = 5. A count of 0 would also take the second.
 */
function useUnreadText(count: number): string {
  const { configText } = useApp().get(Bhasha)
  return count === 1 ? configText('group.unread_1') : configText('group.unread_n', { n: count })
}

/** `text`: in place of how many there are. */
export const UnreadLine = observer(function UnreadLine({ count, text }: { count: number; text?: string }) {
  const { sawUnread } = useGroup().reading
  const line = useRef<HTMLParagraphElement>(null)
  const counted = useUnreadText(count)
  // The observer also reports soon after `observe`, even when the line is out of view, hence the
  // test of `isIntersecting`. The paragraph is drawn unconditionally, so the ref is set by the
  // time the effect runs. A `sawUnread` that changed at each drawing would set up a new observer
  // each time.
  useEffect(() => {
    const watcher = new IntersectionObserver(([entry]) => entry?.isIntersecting && sawUnread())
    watcher.observe(line.current!)
    return () => watcher.disconnect()
  }, [sawUnread])
  return (
    <p ref={line} className={styles.unread} data-testid="v2-unread-divider">
      {text ?? counted}
    </p>
  )
})

const UnreadAbove = observer(function UnreadAbove({ count }: { count: number }) {
  const { showUnread } = useGroup().reading
  return (
    <Tap className={styles.above} data-reach testId="v2-unread-above" onTap={showUnread}>
      <UpIcon width={16} />
      {useUnreadText(count)}
    </Tap>
  )
})
