/*
 * Shows how the log sync stands, counts what is stored and what still waits, and offers a manual
 * sync and two switches. The status and the switches follow the observed sync service, which also
 * receives the taps. The counts come from LogReader through a Load of their own, so they have to
 * be asked for again whenever a sync may have changed them.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { fillOf, smallInkOf } from '#classic/kit/theme/tones.ts'
import { Load } from '#core/async/Load.ts'
import { LogSyncService } from '#core/logging/LogSyncService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  CloudDoneIcon,
  CloudIcon,
  CloudUploadIcon,
  InfoIcon,
  NoNetworkIcon,
  OfflineIcon,
  SyncIcon,
} from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useApp } from '#l10n/useApp.ts'
import { LogReader } from './LogReader.ts'
import styles from './logs.module.css'
import { logTime } from './logTime.ts'

/**
 * Looked up by the service's status, so a new status needs an entry here. The tone colours the
 * icon and is also what the tag's ink and fill are derived from.
 */
const STATES = {
  idle: [CloudIcon, 'var(--ink-soft)'],
  syncing: [CloudUploadIcon, 'var(--blue)'],
  success: [CloudDoneIcon, 'var(--green)'],
  failed: [OfflineIcon, 'var(--red)'],
  offline: [NoNetworkIcon, 'var(--orange)'],
} as const

/** How much of the log has reached the server. */
export const SyncTab = observer(function SyncTab({ version }: { version: number }) {
  const sync = useApp().get(LogSyncService)
  const { status, lastSync, enabled, wifiOnly } = sync
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same question has another answer by then
  const counts = useLoad((app) => new Load(app, () => app.get(LogReader).syncCounts()), [version])
  // Asks on the first showing and again whenever the status changes to something other than
  // syncing. In a run from idle over syncing to success the counts are read at idle and at
  // success, not while entries are still on their way. Another Load starts it too.
  useEffect(() => {
    if (status !== 'syncing') void counts.load()
  }, [counts, status])
  const [Icon, tone] = STATES[status]
  // While there is no value, all three rows show 0. With a total of 120 and 20 waiting, Synced
  // shows 100 and Pending turns orange.
  const { total = 0, waiting = 0 } = counts.value ?? {}
  return (
    <div className={styles.list} data-testid="sync">
      <div className={styles.cards}>
        <Card pad={14}>
          <h2 className={styles.title}>
            <Icon width={24} color={tone} />
            Sync Status
            <Tag label={status.toUpperCase()} ink={smallInkOf(tone)} fill={fillOf(tone)} testId="sync-state" />
          </h2>
          <KeyValue label="Total Logs" value={total} />
          <KeyValue label="Synced" value={total - waiting} />
          <KeyValue label="Pending" value={waiting} tone={waiting > 0 ? 'var(--orange-deep)' : undefined} />
          {lastSync && <KeyValue label="Last Sync" value={logTime(lastSync)} />}
        </Card>
        <CustomButton
          icon={<SyncIcon />}
          label="Sync Now"
          busy={status === 'syncing'}
          testId="sync-now"
          onTap={sync.syncNow}
        />
        <Card pad={0}>
          <SwitchRow
            label="Enable Sync"
            sub="Automatically sync logs to server"
            isOn={enabled}
            testId="sync-enabled"
            onChange={(isOn) => sync.setEnabled(isOn)}
          />
          <SwitchRow
            label="WiFi Only"
            sub="Only sync when connected to WiFi"
            isOn={wifiOnly}
            testId="sync-wifi"
            onChange={(isOn) => sync.setWifiOnly(isOn)}
          />
        </Card>
        <Strip tone="warn" icon={<InfoIcon />}>
          Logs are retained locally for 7 days. Synced logs are backed up to the server.
        </Strip>
      </div>
    </div>
  )
})
