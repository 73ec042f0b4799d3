/*
 * Draws one day of a shop's queries as a tappable card with the shop's name, a tag for the state
 * of the day and, if anything was asked, its progress. The tag's cases are tried in order and the
 * first that fits wins, so a closed day shows as closed even if questions are still open. Resolved
 * takes plain counts instead of a day.
 */
import { openCount, type SawaalDin } from '#data/desk/day-queries/SawaalDin.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { V2Progress } from '#kit/layout/ProgressBar.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './queries.module.css'

export function DinCard({ day, onTap }: { day: SawaalDin; onTap: () => Promise<void> }) {
  const { configText } = useApp().get(Bhasha)
  const { shopName, asked, answered, closed } = day
  // Matters only for a day that isn't closed and has questions; the earlier tag cases win
  // otherwise.
  const open = openCount(day)
  return (
    <Card look="v2" pad={14} testId={`sawaal-din-${day.shopId}-${day.date}`} onTap={onTap}>
      <span className={styles.head}>
        <span className={styles.shop}>{shopName}</span>
        {closed ? (
          <Tag tone="good" label={configText('dq.day.closed')} />
        ) : asked === 0 ? (
          <Tag label={configText('dq.day.noq')} />
        ) : open > 0 ? (
          <Tag tone="warn" label={configText('dq.day.open', { n: open })} />
        ) : (
          <Tag tone="good" label={configText('dq.day.ready')} />
        )}
      </span>
      {asked > 0 && <Resolved done={answered} total={asked} />}
    </Card>
  )
}

/**
 * With done 3 and total 5 the label gets a = 3 and n = 5. DinCard leaves it out for a total of 0.
 */
export function Resolved({ done, total }: { done: number; total: number }) {
  const label = useApp().get(Bhasha).configText('dq.day.progress', { a: done, n: total })
  return (
    <span className={styles.progress}>
      <V2Progress done={done} total={total} label={label} />
      {label}
    </span>
  )
}
