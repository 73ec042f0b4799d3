/*
 * Puts the logged lines, network calls, sessions and sync state under four tabs, with a menu to
 * export, send or clear the logs. The screen owns one LogLines for the first tab and a version
 * number for the other three. Clearing and syncing both end in refresh, which raises the version
 * and reloads the lines, so that whichever tab is open shows the new state.
 */
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { LogSyncService } from '#core/logging/LogSyncService.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tabs } from '#kit/controls/Tabs.tsx'
import { DeleteIcon, MoreIcon, RefreshIcon, ShareIcon, SyncIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { CallsTab } from './CallsTab.tsx'
import { LinesTab } from './LinesTab.tsx'
import { LogLines } from './LogLines.ts'
import { SessionsTab } from './SessionsTab.tsx'
import { SyncTab } from './SyncTab.tsx'
import { shareLogs } from './shareLogs.ts'

const TABS = [
  { value: 'logs', label: 'Logs', testId: 'tab-logs' },
  { value: 'network', label: 'Network', testId: 'tab-network' },
  { value: 'sessions', label: 'Sessions', testId: 'tab-sessions' },
  { value: 'sync', label: 'Sync', testId: 'tab-sync' },
] as const
/**
 * Taken from TABS, so a new tab there widens this type by itself.
 */
type Tab = (typeof TABS)[number]['value']

export default function LoggingDashboardScreen({ close }: ScreenProps<object>) {
  const app = useApp()
  // Made once, on the first drawing, and kept by the screen rather than the tab: only the chosen
  // tab is mounted, and the filter and the pages already read would otherwise be lost on each
  // change of tab.
  const [lines] = useState(() => new LogLines(app))
  const [tab, show] = useState<Tab>('logs')
  const [version, setVersion] = useState(0)
  // The lines are reloaded directly, while the other tabs take the version as a prop. The promise
  // is handed back so that callers can wait for the lines.
  const refresh = () => {
    setVersion((before) => before + 1)
    return lines.load()
  }
  const clear = async () => {
    const isSure = await confirm({
      title: 'Clear Logs',
      text: 'Are you sure you want to clear all logs? This cannot be undone.',
      yes: 'Clear',
      no: 'Cancel',
      danger: true,
      yesTestId: 'logs-clear-yes',
    })
    if (!isSure) return
    // Awaited before the refresh, or the lines could be read again while they are still being
    // cleared.
    await app.get(LoggingService).clearAllLogs()
    await refresh()
  }
  const share = () => shareLogs(app, 'Brevanto Logs', lines.text)
  const sync = async () => {
    // A failed sync is only reported; the refresh follows either way.
    if (!(await app.get(LogSyncService).syncNow())) snack('The logs could not be sent', { tone: 'error' })
    await refresh()
  }
  const showMenu = async () => {
    // The value of each option is the function to run, so the choice is simply called once the
    // sheet has answered. If nothing was chosen there is nothing to call.
    const chosen = await choose({
      as: 'sheet',
      title: 'Logging Dashboard',
      options: [
        { value: share, label: 'Export Logs', icon: <ShareIcon />, testId: 'logs-export' },
        { value: sync, label: 'Sync Now', icon: <SyncIcon />, testId: 'logs-sync' },
        {
          value: clear,
          label: 'Clear Logs',
          icon: <DeleteIcon style={{ color: 'var(--red-deep)' }} />,
          testId: 'logs-clear',
        },
      ],
    })
    await chosen?.()
  }
  return (
    <Page
      ownScroll
      testId="logging-dashboard"
      title="Logging Dashboard"
      onBack={close}
      actions={
        <>
          <IconButton label="Refresh" icon={<RefreshIcon width={24} />} testId="logs-refresh" onTap={refresh} />
          <IconButton label="More" icon={<MoreIcon width={24} />} testId="logs-menu" onTap={showMenu} />
        </>
      }
      below={<Tabs items={TABS} value={tab} onPick={show} label="Logging Dashboard" />}
    >
      {tab === 'logs' && <LinesTab lines={lines} />}
      {tab === 'network' && <CallsTab version={version} />}
      {tab === 'sessions' && <SessionsTab version={version} />}
      {tab === 'sync' && <SyncTab version={version} />}
    </Page>
  )
}
