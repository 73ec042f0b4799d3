/*
 * Shows how many requests wait for the network and keeps that number fresh. The queue is counted
 * when the strip appears and then at an interval while the app is in front; the strip draws what
 * the queue holds after that. Both taps, for syncing and for the list, count again first.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { OfflineQueueService } from '#data/chat/offline-queue/OfflineQueueService.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloudDoneIcon, CloudUploadIcon, InfoIcon, SyncIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { countOf } from '#unopened/kit/countOf.ts'
import styles from './offlineQueue.module.css'
import { QueueSheet } from './QueueSheet.tsx'

const COUNT_EVERY_MS = 2000
/**
 * How long "Sync Now" waits before it counts. Without it a quick count would end the ring almost
 * as soon as it appears.
 */
const COUNTING_MS = 500

export default observer(function OfflineQueueIndicator({ showWhenEmpty }: { showWhenEmpty?: boolean }) {
  const app = useApp()
  const queue = app.get(OfflineQueueService)
  const { clock, lifecycle } = app.platform
  const [isSyncing, setSyncing] = useState(false)
  useEffect(() => {
    // The interval's first tick is two seconds away, so without this an old count would stand
    // until then.
    void queue.recount()
    // What `clock.every` returns is handed to React as the clean-up, which ends the ticking with
    // the strip. In the background the ticks go on but don't count; the first one back in front
    // does.
    return clock.every(COUNT_EVERY_MS, () => void (lifecycle.state === 'front' && queue.recount()))
  }, [queue, clock, lifecycle])
  const { requests } = queue
  // This has to stay below the hooks: React needs the same hooks at each drawing, whether anything
  // waits or not.
  if (!requests.length) {
    return showWhenEmpty ? (
      <Strip tone="good" icon={<CloudDoneIcon />} testId="queue-empty">
        All synced
      </Strip>
    ) : null
  }
  /** It only counts anew: what waits goes by itself. */
  const sync = async () => {
    // While this is true the button has no tap handler, so a second tap can't start another round.
    setSyncing(true)
    await clock.wait(COUNTING_MS)
    await queue.recount()
    setSyncing(false)
  }
  const showAll = async () => {
    await queue.recount()
    // Read again after the count: the outer `requests` belongs to the last drawing and may be
    // older.
    const { requests } = queue
    await showSheet(() => <QueueSheet requests={requests} />)
  }
  return (
    <div className={styles.bar} data-testid="queue-strip">
      <CloudUploadIcon />
      <span role="status">{countOf(requests.length, 'request')} pending sync</span>
      <Tap className={styles.sync} data-reach testId="queue-sync" onTap={isSyncing ? undefined : sync}>
        {isSyncing ? <Ring size={16} /> : <SyncIcon />}
        Sync Now
      </Tap>
      <IconButton label="Pending Sync Queue" icon={<InfoIcon />} tone="#fff" testId="queue-info" onTap={showAll} />
    </div>
  )
})
