import { Tap } from '#kit/controls/Tap.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import AppsAdd from '~icons/ic/baseline-dashboard-customize'
import styles from './BottomActionBar.module.css'
import { controlTexts } from './texts/index.ts'

interface BottomActionBarProps {
  /** "Next" unless given. */
  label?: string
  onTap?: (() => unknown) | undefined
  /** With it, the bar shows how far one has come in place of the button. */
  progressLabel?: string | undefined
  /** Until the button is there: what it waits for. */
  hint?: string | undefined
  done?: number
  total?: number
  testId?: string
}

/** The foot of the older data-entry screens. */
export function BottomActionBar({
  label,
  onTap,
  progressLabel,
  hint,
  done = 0,
  total = 1,
  testId,
}: BottomActionBarProps) {
  const t = useTexts(controlTexts)
  return (
    <div className={styles.bar} data-look="older">
      {progressLabel === undefined ? (
        <Tap className={styles.next} testId={testId} onTap={onTap}>
          <AppsAdd />
          {label ?? t.next}
        </Tap>
      ) : (
        <ProgressPill label={progressLabel} done={done} total={total} />
      )}
      {progressLabel !== undefined && hint && <p className={styles.hint}>{hint}</p>}
    </div>
  )
}

function ProgressPill({ label, done, total }: { label: string; done: number; total: number }) {
  const share = total >= 1 ? Math.min(Math.max(done / total, 0), 1) : 0
  // An empty pill would be taken for a button that doesn't work.
  if (done === 0) return <div className={styles.pill}>{label}</div>
  return (
    <div className={styles.pill}>
      <div className={styles.filled} style={{ width: `clamp(min(72px, 100%), ${share * 100}%, 100%)` }}>
        {label}
      </div>
    </div>
  )
}
