/*
 * Condenses the review's orphans and missing brands into a strip that opens the hygiene sheet, and
 * draws nothing when there are neither. From two orphans on it also starts `autoLink` directly,
 * without the sheet in between.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CleaningIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { ReviewState } from '../review/ReviewState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { autoLink } from './autoLink.tsx'
import { openDataHygiene } from './DataHygiene.tsx'

/** Products and brands that need attention, in a line. */
export const HygieneCard = observer(function HygieneCard({ review }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  const app = useApp()
  const missing = review.of.result.audit?.missingMasterBrands.length ?? 0
  const unlinked = review.orphans.length
  // Has to stay below the hooks, which React needs in the same order on every render.
  if (unlinked + missing === 0) return null
  // Both counts being 0 is already ruled out. 0 unlinked and 2 missing name the 2 brands, 3 and 0
  // the 3 products, 3 and 2 both numbers.
  const line =
    unlinked === 0
      ? t.notInCatalog(missing)
      : missing === 0
        ? t.needLinking(unlinked)
        : t.unlinkedAndMissing(unlinked, missing)
  return (
    <div className={shared.stack8}>
      <Strip tone="guess" icon={<CleaningIcon />} testId="ai-stock-hygiene" onTap={() => openDataHygiene(review)}>
        <b>{t.dataHygiene}</b>
        <small>{line}</small>
      </Strip>
      {unlinked > 1 && (
        <CustomButton
          kind="outlined"
          minHeight={44}
          label={t.autoLink}
          testId="ai-stock-auto-link-card"
          onTap={() => autoLink(app, review, 'card')}
        />
      )}
    </div>
  )
})
