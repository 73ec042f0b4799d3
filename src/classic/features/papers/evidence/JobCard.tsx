import { observer } from 'mobx-react-lite'
import type { ExportJob } from '#classic/data/papers/evidence/evidenceRecords.ts'
import { formatClock12h } from '#core/time/clockText.ts'
import { formatDate } from '#core/time/dateText.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import type { ExportState } from './ExportState.ts'
import styles from './evidence.module.css'

/** How far the pack is, and the way to it. */
export const JobCard = observer(function JobCard({ pack, job }: { pack: ExportState; job: ExportJob }) {
  const { platform } = useApp()
  const { status, progress, downloadUrl, expiresAt, canRestart } = job
  if (status !== 'ready' && status !== 'failed') {
    return (
      <p className={styles.running} role="status" data-testid="export-chal-raha">
        <Ring size={16} /> {['Pack ban raha hai', progressText(job)].filter(Boolean).join(' · ')}
      </p>
    )
  }
  // Within the tap itself: a window that opens later is refused.
  const download = () => {
    const address = URL.canParse(downloadUrl ?? '', platform.defaultServerUrl)
      ? new URL(downloadUrl ?? '', platform.defaultServerUrl).href
      : (downloadUrl ?? '')
    if (platform.links.open(address)) return
    void navigator.clipboard.writeText(address).then(
      () => snack(`Link khula nahi — copy kar liya: ${address}`, { ms: 8000 }),
      () => snack(`Link khula nahi: ${address}`, { tone: 'error', ms: 8000 }),
    )
  }
  return (
    <div className={styles.job}>
      {status === 'failed' ? (
        <BvNote kind="red" text={job.messageHi || 'Pack nahi bana (server: failed)'} testId="export-gira" />
      ) : (
        <>
          <BvNote
            kind="green"
            mark="✓"
            text={`Pack taiyar — ${progressText(job) || `${progress.pages} panne`}`}
            testId="export-taiyar"
          />
          {downloadUrl ? (
            <BvButton label="Download karein" testId="export-download" onTap={download} />
          ) : (
            <BvNote kind="red" text="Server ne download ka pata nahi bheja" />
          )}
          {expiresAt && (
            <BvHint text={`Link ${formatDate(expiresAt, 'dd MMM yyyy')}, ${formatClock12h(expiresAt)} tak`} />
          )}
        </>
      )}
      {canRestart && <BvLink text="Phir se banaen" testId="export-phir-se" onTap={pack.start} />}
    </div>
  )
})

const progressText = ({ progress: { daysDone, daysTotal, pages } }: ExportJob): string =>
  daysTotal >= 1 ? `din ${daysDone}/${daysTotal} · ${pages} panne` : ''
