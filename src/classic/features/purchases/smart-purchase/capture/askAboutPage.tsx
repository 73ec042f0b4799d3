import type { PreflightResult } from '#classic/data/papers/photo-quality/ImageQualityPreflight.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { Paper } from '../PurchaseEntryState.ts'
import styles from './capture.module.css'

interface DoubtfulPage extends Pick<PreflightResult, 'severe' | 'issues'> {
  readonly file: Blob
  /** Among those that were just added, from 0. */
  readonly at: number
  readonly of: number
  readonly paper: Paper
}

/** The server finds a page hard to read. Whoever holds the paper knows better: true keeps the page. */
export async function askAboutPage({ severe, issues, file, at, of, paper }: DoubtfulPage): Promise<boolean> {
  const Sign = severe ? ErrorMarkIcon : WarningIcon
  const color = severe ? 'var(--red-deep)' : 'var(--amber-deep)'
  const answer = await confirm({
    icon: <Sign width={24} height={24} style={{ color }} aria-hidden="true" />,
    title: severe ? 'Photo too unclear' : 'Photo could be clearer',
    text: (
      <div className={styles.doubt}>
        <PhotoThumb photo={file} />
        <p data-testid="purchase-doubtful">
          Image {at + 1} of {of} ({paper === 'gatePass' ? 'gate-pass' : 'bill'})
        </p>
        <p>
          {severe
            ? 'This photo may be too blurry / dark / bright to extract reliably. If it actually looks clear, tap "Use anyway" — otherwise retake from camera (closer + bright light).'
            : 'This photo is borderline — extraction may miss rows. Tap "Use anyway" to continue, or retake for best accuracy.'}
        </p>
        <p className={styles.chips}>
          {issues.map((issue) => (
            <Tag key={issue} label={issue} tone="warn" />
          ))}
        </p>
      </div>
    ),
    no: 'Retake',
    yes: 'Use anyway',
    mustAnswer: true,
    noTestId: 'purchase-retake',
    yesTestId: 'purchase-use-anyway',
  })
  return answer === true
}
