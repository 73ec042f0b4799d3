/*
 * Shows one export job: a running line while it is being made, then either the download or the
 * reason that it failed. `ExportState` replaces the job with each poll that succeeds, and the card
 * is drawn anew from it. The link for another try calls `start` on the same pack.
 */
import { observer } from 'mobx-react-lite'
import { formatClock12h } from '#core/time/clockText.ts'
import type { ExportJob } from '#data/papers/evidence/evidenceRecords.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { copyText } from '#platform/copyText.ts'
import type { ExportState } from './ExportState.ts'
import styles from './evidence.module.css'
import { readsHindi } from './exportTrouble.ts'
import { evidenceTexts } from './texts/index.ts'

/** How far the pack is, and the way to it. */
export const JobCard = observer(function JobCard({ pack, job }: { pack: ExportState; job: ExportJob }) {
  const app = useApp()
  const { platform } = app
  const t = useTexts(evidenceTexts)
  const { date } = useDates()
  const { status, progress, downloadUrl, expiresAt, canRestart } = job
  // A status that isn't known here counts as running, which matches `follow`: it goes on polling
  // for the same ones.
  if (status !== 'ready' && status !== 'failed') {
    return (
      <p className={styles.running} role="status" data-testid="export-chal-raha">
        <Ring size={16} /> {[t.making, progressText(t, job)].filter(Boolean).join(' · ')}
      </p>
    )
  }
  // Within the tap itself: a window that opens later is refused.
  const download = async () => {
    // A relative `downloadUrl` is resolved against the default server, and an absolute one keeps
    // its own host. Text that can't be parsed is used as it came, because `new URL` would throw on
    // it.
    const address = URL.canParse(downloadUrl ?? '', platform.defaultServerUrl)
      ? new URL(downloadUrl ?? '', platform.defaultServerUrl).href
      : (downloadUrl ?? '')
    // Comes before the first `await`, or the browser may no longer count it as part of the tap.
    // When nothing opens, the address is copied instead; if that fails too, it is shown in an
    // error snack. Both stay for eight seconds, to leave time to read it.
    if (platform.links.open(address)) return
    if (await copyText(address)) snack(t.linkCopied(address), { ms: 8000 })
    else snack(t.linkNotOpened(address), { tone: 'error', ms: 8000 })
  }
  return (
    <div className={shared.stack10}>
      {status === 'failed' ? (
        <BvNote kind="red" text={(readsHindi(app) && job.messageHi) || t.notMade} testId="export-gira" />
      ) : (
        <>
          <BvNote
            kind="green"
            mark="✓"
            text={t.ready(progressText(t, job) || t.pageCount(progress.pages))}
            testId="export-taiyar"
          />
          {downloadUrl ? (
            <BvButton label={t.download} testId="export-download" onTap={download} />
          ) : (
            <BvNote kind="red" text={t.noAddress} />
          )}
          {expiresAt && (
            <BvHint text={t.linkUntil(`${date(expiresAt, 'dd MMM yyyy')}, ${formatClock12h(expiresAt)}`)} />
          )}
        </>
      )}
      {(canRestart || status === 'failed') && <BvLink text={t.again} testId="export-phir-se" onTap={pack.start} />}
    </div>
  )
})

/**
 * Empty while the total of days is below 1. The running line then drops it through
 * `filter(Boolean)`, and the ready note falls back to the page count.
 */
const progressText = (t: TextsOf<typeof evidenceTexts>, { progress }: ExportJob): string =>
  progress.daysTotal >= 1 ? t.progress(progress.daysDone, progress.daysTotal, t.pageCount(progress.pages)) : ''
