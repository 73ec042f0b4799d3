import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import type { LogLevel } from '#core/logging/DebugLogService.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { LEVELS } from './levelLook.ts'
import styles from './logs.module.css'

interface Props {
  counts: Partial<Record<LogLevel, number>>
  /** With a short name each. */
  levels: readonly (readonly [name: string, level: LogLevel])[]
  /** How many the filters leave. */
  shown?: number
}

/** How many lines there are in all, whatever is shown of them. */
export function LogCounts({ counts, levels, shown }: Props) {
  const all = Object.values(counts).reduce((sum, count) => sum + count, 0)
  return (
    <div className={styles.counts} data-testid="logs-counts">
      <Tag label={`All: ${all}`} ink="var(--ink-soft)" fill="var(--container)" />
      {levels.map(([name, level]) => {
        const { tone } = LEVELS[level]
        return <Tag key={level} label={`${name}: ${counts[level] ?? 0}`} ink={smallInkOf(tone)} fill={fillOf(tone)} />
      })}
      {shown !== undefined && <span className={styles.shown}>{`Showing ${shown}`}</span>}
    </div>
  )
}
