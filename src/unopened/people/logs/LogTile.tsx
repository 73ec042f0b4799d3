/*
 * Draws one log entry with its time, level, tag, message and any stack trace, and copies it to the
 * clipboard as text. The button and a long press anywhere on the tile run the same copy, and a
 * short message then tells how it went.
 */
import { type CSSProperties, memo } from 'react'
import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import { displayLine, type LogEntry } from '#core/logging/DebugLogService.ts'
import { formatDate } from '#core/time/dateText.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CopyIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import { LEVELS } from './levelLook.ts'
import styles from './logs.module.css'

interface Props {
  entry: LogEntry
  /** With thousandths of a second. */
  isExact?: boolean
  /** What is said once it is copied. */
  copied: string
}

/**
 * With memo, a tile is drawn again only when its props change, so a list that grows leaves tiles
 * with the same entry object alone.
 */
export const LogTile = memo(function LogTile({ entry, isExact, copied }: Props) {
  const { haptics } = useApp().platform
  const { timestamp, level, tag, message, stackTrace } = entry
  const { badge, tone } = LEVELS[level]
  const copy = () => {
    haptics.light()
    // Both outcomes are handled here, so a refused clipboard write ends in a message and not in a
    // rejected promise.
    return navigator.clipboard.writeText(displayLine(entry)).then(
      () => snack(copied, { ms: 1000 }),
      () => snack('Could not be copied', { tone: 'error' }),
    )
  }
  // The level's colour is handed to the stylesheet as --tone.
  return (
    <div className={styles.line} style={{ '--tone': tone } as CSSProperties} data-testid="log" {...useLongPress(copy)}>
      <div className={styles.top}>
        <time>{formatDate(timestamp, isExact ? 'HH:mm:ss.SSS' : 'HH:mm:ss')}</time>
        <Tag label={badge} ink={smallInkOf(tone)} fill={fillOf(tone)} />
        <Tag label={tag} ink="var(--ink-soft)" fill="var(--container)" />
        <IconButton label="Copy" icon={<CopyIcon width={18} />} testId="log-copy" onTap={copy} />
      </div>
      <p>{message}</p>
      {stackTrace && <pre>{stackTrace}</pre>}
    </div>
  )
})
