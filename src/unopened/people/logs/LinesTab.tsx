/*
 * Shows the lines of a LogLines with their counts and filters, as one tab. The LogLines holds all
 * the state but the following of the end, and both components observe it, so they draw again when
 * its count, pages or filter change. The list gets only a number of places; each place that is
 * drawn asks for its own line, and shows a placeholder until the page with it has been read.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { PaperSearchedIcon } from '#kit/icons.ts'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { AutoScroll } from './AutoScroll.tsx'
import { LogCounts } from './LogCounts.tsx'
import { LogFilters } from './LogFilters.tsx'
import type { LogLines } from './LogLines.ts'
import { LogList } from './LogList.tsx'
import { LogTile } from './LogTile.tsx'
import styles from './logs.module.css'

const LEVELS = [
  ['E', 'error'],
  ['W', 'warning'],
  ['I', 'info'],
] as const
/**
 * The chip's text and the tag may differ: "Nav" filters by the whole tag "Navigation".
 */
const QUICK = [
  ['API', 'API'],
  ['Nav', 'Navigation'],
  ['Auth', 'Auth'],
] as const

export const LinesTab = observer(function LinesTab({ lines }: { lines: LogLines }) {
  const [isFollowing, follow] = useState(true)
  // follow() hands back its own stop, which React runs when the tab goes or is given another
  // LogLines.
  useEffect(() => lines.follow(), [lines])
  const { count, hasFailed } = lines
  // The rows themselves come page by page.
  const places = useMemo(() => ({ length: count ?? 0 }), [count])
  // With its figures, or they would say for a moment that there is nothing; and all is laid out once.
  if (count === undefined && !hasFailed) return <Waiting />
  // From here on an undefined count means that the first reading failed. If a later one fails, the
  // old count is still there and the list stays.
  return (
    <>
      <div className={styles.head}>
        <div className={styles.counted}>
          <LogCounts counts={lines.counts} levels={LEVELS} />
          <AutoScroll isOn={isFollowing} onChange={follow} />
        </div>
        <LogFilters filter={lines.filter} quick={QUICK} tags={lines.tags} onChange={lines.change} />
      </div>
      {count === undefined ? (
        <LoadFailed failed="The logs could not be read" onRetry={lines.load} />
      ) : count === 0 ? (
        <StateView
          icon={<PaperSearchedIcon width={48} />}
          title="No logs found"
          text="Logs will appear here as you use the app"
        />
      ) : (
        <LogList rows={places} newest={isFollowing ? count : undefined}>
          {(_, at) => <Line key={at} lines={lines} at={at} />}
        </LogList>
      )}
    </>
  )
})

/**
 * Observes by itself, so that a page that arrives redraws the rows that read it and not the whole
 * tab.
 */
const Line = observer(function Line({ lines, at }: { lines: LogLines; at: number }) {
  const entry = lines.lineAt(at)
  // Among the effect's dependencies: when a line that was there is dropped, this turns true and
  // the row asks for its page again.
  const isMissing = entry === undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was there may have gone, and is read again
  useEffect(() => lines.want(at), [lines, at, isMissing])
  return entry ? <LogTile entry={entry} copied="Copied to clipboard" /> : <div className={styles.coming} />
})
