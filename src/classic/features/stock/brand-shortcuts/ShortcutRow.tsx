/*
 * Draws one shortcut as a row: the short text, an arrow and the brand's full name, and below them
 * where it came from, how often it was used and when last. It changes nothing itself; a tap and a
 * long press go to the caller.
 */
import { ServerClock } from '#core/server/ServerClock.ts'
import type { BrandAlias } from '#data/stock/brands/BrandAlias.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useLongPress } from '#kit/touch/useLongPress.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './shortcuts.module.css'
import { lastUsedLabel, sourceLabel } from './shortcutWords.ts'
import { shortcutTexts } from './texts/index.ts'

interface Props {
  alias: BrandAlias
  onTap: () => unknown
  onHold: () => void
}

export function ShortcutRow({ alias, onTap, onHold }: Props) {
  const t = useTexts(shortcutTexts)
  const app = useApp()
  // The age of the last use is counted up to this clock's now, not up to new Date().
  const clock = app.get(ServerClock)
  const hold = useLongPress(onHold)
  const { aliasName, canonicalBrandName, shopId, source, occurrenceCount, lastUsedAt } = alias
  // The long-press props are spread first, so className, testId and onTap win over any of the same
  // name. A shortcut without a shopId gets the tenant's tag.
  return (
    <Tap {...hold} className={styles.row} testId={`shortcut-${aliasName}`} onTap={onTap}>
      <span className={styles.line}>
        <span className={styles.names}>
          {aliasName}
          {'  →  '}
          <b>{canonicalBrandName}</b>
        </span>
        <Tag label={shopId ? t.shopTag : t.tenantTag} tone={shopId ? 'good' : 'info'} />
      </span>
      <span className={styles.line}>
        <span>{sourceLabel(t, source)}</span>
        <span>{t.usedTimes(occurrenceCount)}</span>
        <span className={styles.last}>{lastUsedLabel(app, lastUsedAt, clock.now())}</span>
      </span>
    </Tap>
  )
}
