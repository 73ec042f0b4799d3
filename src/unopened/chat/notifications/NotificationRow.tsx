/*
 * Shows one notification as a card in the list, which can be swiped or tapped. A swipe marks it as
 * read or deletes it; a tap marks it as read and opens its details in a sheet. The changes go
 * through notificationActions, and the row keeps no state: it looks different once it is given
 * another notification.
 */
import { memo } from 'react'
import { MessageSwipe } from '#kit/chat/MessageSwipe.tsx'
import { DeleteIcon, DoubleTickIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import type { AppNotification } from './AppNotification.ts'
import { NotificationDetails } from './NotificationDetails.tsx'
import { TypeAndAge, TypeIcon } from './NotificationMarks.tsx'
import { deleteNotification, markRead } from './notificationActions.ts'
import styles from './notifications.module.css'

const MARKS = {
  right: (
    <span className={styles.mark}>
      <DoubleTickIcon />
      Read
    </span>
  ),
  left: (
    <span className={styles.mark} data-danger>
      <DeleteIcon />
      Delete
    </span>
  ),
}

const SHEET = { look: 'older', heights: [0.45, 0.63, 0.9], start: 1, testId: 'notification-details' } as const

/** Pulled to the right it is read, to the left deleted. Its sheet can do both, too. */
export const NotificationRow = memo(function NotificationRow({ of, age }: { of: AppNotification; age: string }) {
  const app = useApp()
  const { haptics } = app.platform
  const { id, type, title, message, isRead } = of
  // Makes a handler for either swipe: the phone buzzes at once, and the work runs on without being
  // waited for.
  const feltThen = (work: typeof markRead) => () => {
    haptics.medium()
    void work(app, id)
  }
  const show = () => {
    haptics.light()
    // Already read ones cost no request. The sheet opens without waiting for the answer and goes
    // on showing the `of` of this moment.
    if (!isRead) void markRead(app, id)
    void showSheet((close) => <NotificationDetails of={of} close={close} />, SHEET)
  }
  // The swipe's handlers are named for chat messages: here `onReply` marks as read and `onInfo`
  // deletes.
  return (
    <MessageSwipe marks={MARKS} onReply={feltThen(markRead)} onInfo={feltThen(deleteNotification)}>
      <Card
        look="older"
        pad={12}
        line={isRead ? 'var(--card-line)' : 'var(--accent)'}
        testId={`notification-${id}`}
        onTap={show}
      >
        <Row
          inCard
          chevron
          lead={<TypeIcon {...of} />}
          title={
            <span className={styles.title} data-unread={!isRead || undefined} data-lines="2">
              {!isRead && <span className={styles.dot} role="img" aria-label="Unread" />}
              {title}
            </span>
          }
          sub={[
            message && (
              <span key="message" className={styles.message} data-lines="4">
                {message}
              </span>
            ),
            <TypeAndAge key="about" type={type} age={age} />,
          ]}
        />
      </Card>
    </MessageSwipe>
  )
})
