/*
 * Shows one message as a bubble and, below it, the people it went to, sorted by whether they have
 * read it, received it or neither. MessageInfoState loads the lists and is started and stopped
 * with the screen. The bubble doesn't wait for that load: it draws from the message and from the
 * status the group already holds, while LoadView stands around the lists. When the group is no
 * longer current, the screen draws nothing and closes itself.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ServerClock } from '#core/server/ServerClock.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { ChatReceiptPerson } from '#data/chat/chat/messageInfo.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { BubbleQuote } from '#kit/chat/bubble/BubbleQuote.tsx'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { SaleChatBackdrop } from '#kit/chat/cards/SaleChatBackdrop.tsx'
import { ChatDayLabel } from '#kit/chat/timeline/ChatDayLabel.tsx'
import { ClockIcon, DoubleTickIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { nearDay } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { GroupState } from './GroupState.ts'
import styles from './MessageInfoScreen.module.css'
import { MessageInfoState, type ReceiptSection } from './MessageInfoState.ts'
import { openFile } from './openFile.ts'
import { openGroupPhotos } from './openGroupPhotos.ts'
import { piecesOf } from './piecesOf.ts'

type Props = ScreenProps<{ message: ChatMessage; group: GroupState }>

/** Who has read one's own message, who has got it, and who hasn't. */
export default observer(function MessageInfoScreen({ message, group, close }: Props) {
  const app = useApp()
  const t = useTexts(chatTexts)
  // Made once for the life of the screen. The status is passed as a function, not a value, so that
  // the state can follow later changes in the group's counts.
  const [state] = useState(() => new MessageInfoState(app, message, () => group.chat.statusOf(message.id)))
  // What `start` answers becomes the effect's cleanup, which ends the reloads when the screen
  // goes.
  useEffect(() => state.start(), [state])
  const { isCurrent } = group
  // Closing changes things outside this component, so it waits for an effect instead of happening
  // during the drawing.
  useEffect(() => {
    if (!isCurrent) close()
  }, [isCurrent, close])
  const { status, sections } = state
  const top = <V2Header title={t.messageInfo} backTestId="message-info-back" onBack={close} />
  // This must stay below the hooks, since React needs the same hooks at every drawing. It keeps
  // the message off the screen in the moment before `close` takes effect.
  if (!isCurrent) return null
  // Undefined when the group doesn't hold the answered message; the bubble then stands without a
  // quote.
  const quoted = message.replyToId ? group.chat.messageWithId(message.replyToId) : undefined
  // The day shown is that of `sentAt` when a status is known, else of `createdAt`. Below, the read
  // list appears even with nobody in it, so its heading can show 0, while the other two are left
  // out when empty. Untracked messages get their own note whatever the count; a tracked one with 0
  // recipients gets the other note.
  return (
    <V2Page top={top} onRefresh={state.load}>
      <div className={styles.preview}>
        <SaleChatBackdrop>
          <div className={styles.message}>
            <p className={styles.day} data-testid="message-info-date">
              <ChatDayLabel time={status?.sentAt ?? message.createdAt} />
            </p>
            <V2Bubble
              message={message}
              myUserId={message.senderId ?? ''}
              receipt={status}
              pieces={piecesOf(message, group, app)}
              quote={
                quoted &&
                !quoted.hidden && (
                  <div data-testid="message-info-quoted-message">
                    <BubbleQuote quoted={quoted} message={message} myUserId={group.me} />
                  </div>
                )
              }
              onPhotoTap={(tapped, at) => openGroupPhotos(group, tapped, at)}
              onOpenFile={(attachment) => void openFile(app, attachment)}
            />
          </div>
        </SaleChatBackdrop>
      </div>
      <div className={styles.lists}>
        <LoadView of={state} failed={t.messageInfoDidNotLoad} retryTestId="message-info-retry">
          {({ status: { tracked, recipientCount } }) =>
            tracked && recipientCount > 0 ? (
              <>
                <Section of="read" title={t.readBy} people={sections.read} />
                {sections.delivered.length > 0 && (
                  <Section of="delivered" title={t.deliveredTo} people={sections.delivered} />
                )}
                {sections.pending.length > 0 && (
                  <Section of="pending" title={t.notDeliveredYet} people={sections.pending} />
                )}
              </>
            ) : (
              <p className={styles.note}>{tracked ? t.noOtherRecipients : t.sentBeforeReceipts}</p>
            )
          }
        </LoadView>
      </div>
    </V2Page>
  )
})

/**
 * `of` is also part of the test ids and goes onto the heading as `data-of`. That attribute is what
 * tells read from delivered there, as both have the double tick.
 */
function Section({ of, title, people }: { of: ReceiptSection; title: string; people: readonly ChatReceiptPerson[] }) {
  const Icon = of === 'pending' ? ClockIcon : DoubleTickIcon
  return (
    <section className={styles.section}>
      <h2 className={styles.heading} data-of={of} data-testid={`message-info-${of}-heading`}>
        <Icon width={18} />
        <span>{title}</span>
        <span>{people.length}</span>
      </h2>
      <ul>
        {people.map((person) => (
          <Person key={person.userId} of={of} person={person} />
        ))}
      </ul>
    </section>
  )
}

function Person({ of, person }: { of: ReceiptSection; person: ChatReceiptPerson }) {
  const t = useTexts(chatTexts)
  const { date } = useDates()
  const { userId, name, readAt, deliveredAt } = person
  // People land in the read list by having `readAt` and in the delivered list by having
  // `deliveredAt`, so the time fits the heading. Those in the pending list have no `deliveredAt`,
  // and so their row shows no time.
  const time = of === 'read' ? readAt : deliveredAt
  return (
    <li className={styles.person} data-testid={`message-info-${of}-person-${userId}`}>
      <V2ChatAvatar seed={`user:${userId}`} name={name} kind="person" size={40} />
      <span className={styles.name}>{name.trim() || t.groupMember}</span>
      {time && (
        <time
          dateTime={time.toISOString()}
          title={`${of === 'read' ? t.read : t.delivered}: ${date(time, 'dd MMM yyyy, h:mm:ss a')}`}
          data-testid={`message-info-${of}-time-${userId}`}
        >
          <ShortDay time={time} /> {formatClock12h(time)}
        </time>
      )}
    </li>
  )
}

/**
 * Uses the wording of `nearDay` where it has one, else the date in figures: 5 March 2024 becomes
 * 05/03/24.
 */
function ShortDay({ time }: { time: Date }) {
  const t = useTexts(dateTexts)
  const { date } = useDates()
  // Today comes from the server's clock, so a phone set to the wrong date doesn't shift it. Both
  // times pass through `phoneToday`, which makes them comparable as days.
  const today = phoneToday(useApp().get(ServerClock).now())
  return nearDay(t, phoneToday(time), today) ?? date(time, 'dd/MM/yy')
}
