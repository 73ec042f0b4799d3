/*
 * Draws one chat of the inbox: avatar, title, time, one line of text and the marks for muted and
 * unread. What it says is decided by inboxRules: a line about the shop's day takes the place of
 * the message preview, and an unclosed day turns on the warning attributes as well. The row keeps
 * no state of its own, and a tap goes straight to onTap.
 */
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BellOffIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import shared from '#kit/theme/shared.module.css'
import { useNow } from '#l10n/dates/useNow.ts'
import { olderPreview, olderTime } from '#unopened/chat/chat/preview.ts'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import type { ShopHaal } from '#unopened/papers/evidence/ShopHaal.ts'
import styles from './ChatInbox.module.css'
import { dayLine, isNew, words } from './inboxRules.ts'

interface Props {
  group: ChatGroup
  /** "" until the name of its shop is known. */
  title: string
  avatarName: string
  /**
   * Its kind 'dinBandNahi' marks the row as open, whatever the chat's unread count is.
   */
  haal: ShopHaal
  onTap: () => unknown
}

/**
 * The data attributes fall back to undefined, not false: an undefined one is left out, while false
 * would be written as text and still match a selector that asks only for presence.
 */
export function InboxRow({ group, title, avatarName, haal, onTap }: Props) {
  const now = useNow()
  const line = dayLine(haal)
  const isOpen = haal.kind === 'dinBandNahi'
  return (
    <Tap
      className={styles.row}
      data-new={isNew(group) || undefined}
      data-open={isOpen || undefined}
      testId={`chat-${group.id}`}
      onTap={onTap}
    >
      <BvAvatar name={avatarName} diameter={42} colourful={group.kind !== 'dm'} />
      <span className={shared.rest}>
        <span className={styles.line}>
          {title ? (
            <span className={styles.title}>{title}</span>
          ) : (
            <span className={styles.waiting} data-testid="inbox-naam-intezaar" />
          )}
          <span className={styles.time}>{olderTime(group.lastAt, now, words)}</span>
        </span>
        <span className={styles.line}>
          <span className={styles.preview} data-warn={isOpen || undefined}>
            {line ?? olderPreview(group, words)}
          </span>
          {group.muted && <BellOffIcon width={14} role="img" aria-label="म्यूट" />}
          {isNew(group) && <CountBadge n={group.unread} fill="var(--accent)" />}
        </span>
      </span>
    </Tap>
  )
}
