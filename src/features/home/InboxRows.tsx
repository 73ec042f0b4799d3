/*
 * Draws the heading of a section and the line of a single chat from values that are already worked
 * out. InboxState supplies the words of a row, while the unread count and the mute come straight
 * from its group. Nothing here holds state or opens a chat: the tap and the selection are handed
 * in by the list.
 */
import { reachesLow } from '#core/text/reachesLow.ts'
import { avatarOfGroup } from '#kit/avatar/avatarOfGroup.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SoundOffIcon } from '#kit/icons.ts'
import { CountBadge } from '#kit/layout/CountBadge.tsx'
import shared from '#kit/theme/shared.module.css'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './InboxRows.module.css'
import type { InboxRow } from './InboxState.ts'
import { homeTexts } from './texts/index.ts'

/** Names the rows below it and counts them. */
export const InboxSection = ({ title, count }: { title: string; count: number }) => (
  <h2 className={styles.section}>
    {title}
    <span className={styles.count}>{count}</span>
  </h2>
)

interface Props {
  row: InboxRow
  selected: boolean
  /**
   * Undefined for a shop without a group, as there is no chat to open yet.
   */
  onTap: (() => void) | undefined
}

/** One chat: who, what was said last and when, and how much is new. */
export function InboxConversationRow({ row, selected, onTap }: Props) {
  const t = useTexts(homeTexts)
  const { group, title, preview, time, testId, shopId, isComing } = row
  // A shop without a group still needs a picture, so its id makes the seed: shop 7 gives `shop:7`.
  // Rows that have a group never get here, and their shopId may be empty.
  const avatar = group ? avatarOfGroup(group) : ({ seed: `shop:${shopId}`, kind: 'shop' } as const)
  // A row without a group counts as read and not muted.
  const unread = group?.unread ?? 0
  const muted = group?.muted ?? false
  // Mute outweighs news: with 3 unread in a muted group, data-new is missing and the badge is in
  // soft ink. The crossed-out sound shows only at 0 unread. `|| undefined` drops an attribute
  // altogether, since React would write a false data attribute as the text "false".
  return (
    <Tap
      className={styles.row}
      aria-pressed={selected}
      data-new={(unread > 0 && !muted) || undefined}
      data-muted={muted || undefined}
      testId={testId}
      onTap={onTap}
    >
      <V2ChatAvatar {...avatar} name={title} size={44} />
      <span className={shared.rest}>
        <span className={styles.line}>
          <span className={styles.title} data-low={reachesLow(title) || undefined}>
            {title}
          </span>
          {time && <span className={styles.time}>{time}</span>}
        </span>
        <span className={styles.line}>
          <span
            className={styles.preview}
            data-low={reachesLow(preview) || undefined}
            aria-busy={isComing || undefined}
          >
            {preview}
          </span>
          <CountBadge
            n={unread}
            cap={999}
            fill={muted ? 'var(--ink-soft)' : 'var(--accent)'}
            label={t.unreadCount(unread)}
          />
          {unread === 0 && muted && <SoundOffIcon width={16} role="img" aria-label={t.muted} />}
        </span>
      </span>
    </Tap>
  )
}
