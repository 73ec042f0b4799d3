import type { DeclMilan, DeclReview } from '#data/money/day-reports/declChecks.ts'
import { milanText, reviewStateLabel } from '#data/money/day-reports/declTexts.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { DeclChip } from '#kit/controls/Tag.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './dayAccounts.module.css'

interface Props {
  milan: DeclMilan | undefined
  pendingReason: string | undefined
  review: DeclReview
  /** The version that has taken its place: nobody reviews this one any more. */
  replacedBy?: number | undefined
  /** The role of whoever reads. */
  role: string
  milanTestId: string
  reviewTestId?: string
}

/** How a report compares with the sale sheets, and what a manager has said to it. */
export function DeclChips({ milan, pendingReason, review, replacedBy, role, milanTestId, reviewTestId }: Props) {
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(dayReportTexts)
  const { replacedByVersion } = useTexts(dayReportNoticeTexts)
  return (
    <div className={styles.chips}>
      {milan && (
        <span data-testid={milanTestId}>
          <DeclChip
            label={milanText(t, milan, pendingReason)}
            tone={milan === 'match' ? 1 : milan === 'mismatch' ? 2 : 0}
          />
        </span>
      )}
      <span data-testid={reviewTestId}>
        <DeclChip
          label={replacedBy ? replacedByVersion(replacedBy) : reviewStateLabel(bhasha, review, role)}
          tone={review === 'acknowledged' ? 1 : review === 'questioned' ? 2 : 0}
        />
      </span>
    </div>
  )
}
