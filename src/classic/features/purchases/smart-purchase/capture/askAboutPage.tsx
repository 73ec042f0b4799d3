/*
 * Asks whether a page of doubtful quality should be used all the same. The dialog shows the photo,
 * which page it is and what was found wrong, and a severe finding gets stronger words and colours.
 * The caller waits for the answer before it goes on to the next page, so one question is open at a
 * time.
 */
import type { PreflightResult } from '#data/papers/photo-quality/ImageQualityPreflight.ts'
import { qualityIssuesFromCodes } from '#data/papers/photo-quality/QualityIssue.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { ErrorMarkIcon, WarningIcon } from '#kit/icons.ts'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import shared from '#kit/theme/shared.module.css'
import type { TextsOf } from '#l10n/texts.ts'
import type { Paper } from '../PurchaseEntryState.ts'
import type { smartPurchaseTexts } from '../texts/index.ts'
import styles from './capture.module.css'

interface DoubtfulPage extends Pick<PreflightResult, 'severe' | 'issues'> {
  readonly file: Blob
  /** Among those that were just added, from 0. */
  readonly at: number
  /**
   * How many pages are in the batch being checked, duplicates already taken out; pages that were
   * in the form before don't count.
   */
  readonly of: number
  readonly paper: Paper
}

/**
 * A code that has no known issue is shown as it is. Two codes may lead to the same text, so the
 * dialog removes repeated texts, which also serve as keys.
 */
function issueText(t: TextsOf<typeof smartPurchaseTexts>, code: string): string {
  const [known] = qualityIssuesFromCodes([code])
  return known ? t[known] : code
}

/** The server finds a page hard to read. Whoever holds the paper knows better: true keeps the page. */
export async function askAboutPage(
  t: TextsOf<typeof smartPurchaseTexts>,
  { severe, issues, file, at, of, paper }: DoubtfulPage,
): Promise<boolean> {
  const Sign = severe ? ErrorMarkIcon : WarningIcon
  const color = severe ? 'var(--red-deep)' : 'var(--amber-deep)'
  const answer = await confirm({
    icon: <Sign width={24} style={{ color }} />,
    title: severe ? t.tooUnclear : t.couldBeClearer,
    text: (
      <div className={styles.doubt}>
        <PhotoThumb photo={file} />
        <p data-testid="purchase-doubtful">
          {paper === 'gatePass' ? t.gatePassImage(at + 1, of) : t.billImage(at + 1, of)}
        </p>
        <p>{severe ? t.tooUnclearExplained : t.couldBeClearerExplained}</p>
        <p className={shared.chips8}>
          {[...new Set(issues.map((code) => issueText(t, code)))].map((issue) => (
            <Tag key={issue} label={issue} tone="warn" />
          ))}
        </p>
      </div>
    ),
    no: t.retake,
    yes: t.useAnyway,
    mustAnswer: true,
    noTestId: 'purchase-retake',
    yesTestId: 'purchase-use-anyway',
  })
  // Only a clear yes keeps the page; any other outcome counts as a retake.
  return answer === true
}
