import { observer } from 'mobx-react-lite'
import { countOf } from '#classic/core/text/countOf.ts'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Button } from '#kit/controls/Button.tsx'
import { CleaningIcon } from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import styles from '../review/review.module.css'
import { autoLink } from './autoLink.tsx'
import { openDataHygiene } from './DataHygiene.tsx'

/** Products and brands that need attention, in a line. */
export const HygieneCard = observer(function HygieneCard({ review }: { review: ReviewState }) {
  const app = useApp()
  const missing = review.of.result.audit?.missingMasterBrands.length ?? 0
  const unlinked = review.orphans.length
  if (unlinked + missing === 0) return null
  const line =
    unlinked === 0
      ? `${countOf(missing, 'OCR brand')} not in master catalog`
      : missing === 0
        ? `${countOf(unlinked, 'product')} in your DB need master linking`
        : `${countOf(unlinked, 'product')} unlinked · ${countOf(missing, 'brand')} missing from master`
  return (
    <div className={styles.hygiene}>
      <Strip
        tone="guess"
        icon={<CleaningIcon aria-hidden="true" />}
        testId="ai-stock-hygiene"
        onTap={() => openDataHygiene(review)}
      >
        <b>Data hygiene</b>
        <small>{line}</small>
      </Strip>
      {unlinked > 1 && (
        <Button
          look="older"
          kind="outlined"
          minHeight={44}
          label="Auto-link"
          testId="ai-stock-auto-link-card"
          onTap={() => autoLink(app, review, 'card')}
        />
      )}
    </div>
  )
})
