/*
 * Draws the lines that DebugLogService holds, with counts and filters above them, and lets one
 * share or clear them. The service owns the lines; the screen keeps only the filter, whether it
 * follows the end, and the last allLogs it was given. A new entry comes through onEntry into
 * setAll, which draws the screen again, and each drawing asks the service anew for the filtered
 * lines and the counts. The list and the number shown come from that one filtered result, so they
 * agree.
 */
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { DebugLogService } from '#core/logging/DebugLogService.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { DeleteIcon, PaperSearchedIcon, ShareIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import { AutoScroll } from './AutoScroll.tsx'
import { LogCounts } from './LogCounts.tsx'
import { LogFilters } from './LogFilters.tsx'
import { LogList } from './LogList.tsx'
import type { LineFilter } from './LogReader.ts'
import { LogTile } from './LogTile.tsx'
import styles from './logs.module.css'
import { shareLogs } from './shareLogs.ts'

const LEVELS = [
  ['E', 'error'],
  ['W', 'warning'],
  ['I', 'info'],
  ['S', 'success'],
] as const
const QUICK = ['Scanner', 'API', 'Auth', 'Sales'].map((tag) => [tag, tag] as const)
const NOTHING: LineFilter = { search: '' }

export default function DebugLogsScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  const log = app.get(DebugLogService)
  // Not what the list draws: it brings on the next drawing, and its last entry tells LogList that
  // something new has come. As it is unfiltered, a new line that the filter hides also counts as
  // new there.
  const [all, setAll] = useState(log.allLogs)
  const [filter, setFilter] = useState(NOTHING)
  const [isFollowing, follow] = useState(true)
  useEffect(() => {
    // Listening starts before the line below is logged, so that the screen's own opening line
    // reaches the listener too.
    const stop = log.onEntry(() => setAll(log.allLogs))
    // Nothing else may be logged from here: each line draws the list anew, and would log the next one.
    log.info('DebugLogs', 'Debug logs screen opened')
    return stop
  }, [log])
  const clear = async () => {
    const isSure = await confirm({
      title: 'Clear Logs',
      text: 'Are you sure you want to clear all logs?',
      yes: 'Clear',
      no: 'Cancel',
      danger: true,
      yesTestId: 'logs-clear-yes',
    })
    if (!isSure) return
    log.clear()
    // Logged after the clearing, so it outlives it and stands as the first line of the emptied
    // log. Logged before, it would be cleared with the rest.
    log.info('System', 'Logs cleared')
  }
  // The filter goes along, so the text is asked for with the same filter as the list on the
  // screen.
  const share = () => shareLogs(app, 'Brevanto Debug Logs', () => log.exportText(filter))
  const shown = log.getLogs(filter)
  // An empty search counts as no filter. It decides whether an empty list offers to clear the
  // filters, which would be pointless if none were set.
  const isFiltered = Boolean(filter.level || filter.tag || filter.search)
  return (
    <Page
      ownScroll
      testId="debug-logs"
      title="Debug Logs"
      onBack={close}
      actions={
        <>
          <AutoScroll isOn={isFollowing} onChange={follow} />
          <IconButton label="Share Logs" icon={<ShareIcon width={24} />} testId="logs-share" onTap={share} />
          <IconButton label="Clear Logs" icon={<DeleteIcon width={24} />} testId="logs-clear" onTap={clear} />
        </>
      }
    >
      <div className={styles.head}>
        <LogCounts counts={log.countsByLevel} levels={LEVELS} shown={shown.length} />
        <LogFilters
          filter={filter}
          quick={QUICK}
          tags={() => log.tags}
          onChange={(part) => setFilter((before) => ({ ...before, ...part }))}
        />
      </div>
      {shown.length === 0 ? (
        <StateView
          icon={<PaperSearchedIcon width={48} />}
          title="No logs found"
          action2={
            isFiltered
              ? { label: 'Clear Filters', testId: 'logs-unfilter', onTap: () => setFilter(NOTHING) }
              : undefined
          }
        />
      ) : (
        <LogList rows={shown} newest={isFollowing ? all.at(-1) : undefined}>
          {(entry, at) => <LogTile key={at} entry={entry} isExact copied="Log copied to clipboard" />}
        </LogList>
      )}
    </Page>
  )
}
