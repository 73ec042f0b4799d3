import type { BrandAlias } from '#classic/data/stock/brands/BrandAlias.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './shortcuts.module.css'
import { lastUsedLabel, sourceLabel } from './shortcutWords.ts'

interface Props {
  alias: BrandAlias
  onTap: () => unknown
  onHold: () => void
}

export function ShortcutRow({ alias, onTap, onHold }: Props) {
  const clock = useApp().get(ServerClock)
  const hold = useLongPress(onHold)
  const { aliasName, canonicalBrandName, shopId, source, occurrenceCount, lastUsedAt } = alias
  return (
    <Tap {...hold} className={styles.row} testId={`shortcut-${aliasName}`} onTap={onTap}>
      <span className={styles.line}>
        <span className={styles.names}>
          {aliasName}
          {'  →  '}
          <b>{canonicalBrandName}</b>
        </span>
        <Tag label={shopId ? 'shop' : 'tenant'} tone={shopId ? 'good' : 'info'} />
      </span>
      <span className={styles.line}>
        <span>{sourceLabel(source)}</span>
        <span>used {occurrenceCount}×</span>
        <span className={styles.last}>{lastUsedLabel(lastUsedAt, clock.now())}</span>
      </span>
    </Tap>
  )
}
