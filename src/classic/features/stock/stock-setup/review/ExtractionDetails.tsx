/*
 * Shows in a sheet how the reading of the register went: counts, doubts, notes on the photos and
 * goods without a match. It also offers another stock column and the choice between compact and
 * full rows. The parts are all fed from one ReviewState, and both switches act on that same
 * object, so the sheet keeps no copy of the result.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { figureIn } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon, WarningIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kindName } from '../choices.ts'
import { HygieneCard } from '../hygiene/HygieneCard.tsx'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

/** What the server has read as a whole, and how the rows are shown. */
export const showExtractionDetails = (review: ReviewState): Promise<void> =>
  showSheet((close) => <ExtractionDetails review={review} close={close} />, {
    maxHeight: 0.9,
    testId: 'ai-stock-details',
  })

/**
 * Observes the review, so that switching to compact rows changes the label and the switch while
 * the sheet is open.
 */
const ExtractionDetails = observer(function ExtractionDetails(props: { review: ReviewState; close: () => void }) {
  const t = useTexts(stockSetupTexts)
  const older = useTexts(olderTexts)
  const { review, close } = props
  const ranges = useTexts(sizeRangeTexts)
  // Keyed by plain string, as the suggested column comes from the result. A column that isn't
  // listed here is shown under the name it came with.
  const columns: Readonly<Record<string, string>> = {
    opening: t.columnOpening,
    total: t.columnTotal,
    closing: t.columnClosing,
  }
  const { result, choices } = review.of
  // The count called review is renamed because that name already holds the state. The matched tag
  // stands even at 0, while the other counts show only above 0.
  const { matched, created, review: toReview, toVerify, missed } = review.counts
  // A missing kind or range drops out of the text. With both gone the text is empty, and the tag
  // is left out too.
  const about = [kindName(older, choices), rangeName(ranges, choices.size)].filter(Boolean).join(' · ')
  // Both may be absent. The time is in milliseconds, so 12340 is shown as 12.3s. The suggested
  // column is offered only while it differs from the one in use, so it isn't proposed again once
  // applied.
  const { processingDetails: details, suggestedStockColumn: better } = result
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.extractionDetails} />
      <p className={styles.chips}>
        <Tag tone="good" label={t.matchedCount(matched)} />
        {created > 0 && <Tag label={t.newCount(created)} />}
        {toReview > 0 && <Tag tone="warn" label={t.reviewCount(toReview)} />}
        {missed > 0 && <Tag tone="bad" label={t.missedCount(missed)} />}
        {about && <Tag label={about} />}
        {details && <Tag label={`${(details.totalTimeMs / 1000).toFixed(1)}s · ${details.aiModel ?? 'AI'}`} />}
      </p>
      {toVerify > 0 && (
        <Strip tone="warn" icon={<WarningIcon />} testId="ai-stock-to-verify">
          {t.toVerify(toVerify)}
        </Strip>
      )}
      {better && better !== review.column && (
        <Strip
          tone="guess"
          action={t.apply}
          testId="ai-stock-better-column"
          onTap={() => {
            // A locked review keeps its column, but the sheet closes in either case.
            if (!review.isLocked) review.readColumn(better)
            close()
          }}
        >
          {t.betterColumn(columns[better] ?? better)}
        </Strip>
      )}
      <PhotoNotes review={review} />
      <HygieneCard review={review} />
      <Unmatched review={review} />
      <h3>{t.viewOptions}</h3>
      <SwitchRow
        label={review.isCompact ? t.compactRows : t.fullRows}
        isOn={review.isCompact}
        testId="ai-stock-compact"
        onChange={review.compact}
      />
      <CustomButton label={older.ok} onTap={close} />
    </div>
  )
})

/** What the photos themselves have told. */
function PhotoNotes({ review: { of } }: { review: ReviewState }) {
  // This component is no observer itself, so it follows a changed result through the render of
  // ExtractionDetails, which reads review.of as well.
  const t = useTexts(stockSetupTexts)
  // Without a validation there are no warnings. The search for the phrase below ignores capitals,
  // so "Looked like a" is dropped too. A page with an empty size text falls back to its
  // millilitres: 750 is shown as 750ml.
  const { sizeMismatchSkippedPages: pages, validation } = of.result
  // What was read in a page's header stands above already.
  const warnings = validation?.warnings.filter((text) => !text.toLowerCase().includes('looked like a')) ?? []
  return (
    <>
      {pages.length > 0 && (
        <Strip tone="warn" testId="ai-stock-other-size">
          <b>{t.sizeMismatch}</b>
          {pages.map(({ pageNumber, size, detectedSizeMl, skippedCount }) => (
            <small key={pageNumber}>{t.otherHeader(pageNumber, size || `${detectedSizeMl}ml`, skippedCount)}</small>
          ))}
        </Strip>
      )}
      {warnings.length > 0 && (
        <Strip tone="warn" testId="ai-stock-warnings">
          {warnings.map((text, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the server may say a thing twice
            <small key={at}>{text}</small>
          ))}
        </Strip>
      )}
    </>
  )
}

/**
 * Lists what was read but found no match. An item's own quantity goes first, even when it is 0,
 * since ?? passes over only null and undefined; otherwise the figure comes from the column in use.
 * That column is read from the review during the observed render, so choosing another one draws
 * these figures anew.
 */
const Unmatched = observer(function Unmatched({ review: { unmatched, column } }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  // Has to stand above the early return: React needs the same hooks in the same order on each
  // render, also when the list has become empty.
  const [isOpen, setOpen] = useState(true)
  if (unmatched.length === 0) return null
  return (
    <section className={styles.missing} data-testid="ai-stock-unmatched">
      <Tap aria-expanded={isOpen} onTap={() => setOpen(!isOpen)}>
        <b>{t.notMatched(unmatched.length)}</b>
        <OpenIcon width={22} />
      </Tap>
      {isOpen &&
        unmatched.map((item) => (
          <p key={`${item.pageNumber} ${item.rowNumber} ${item.brandName}`} className={styles.unmatched}>
            <span>
              {item.brandName} {sizeLabel(item.size)}
            </span>
            <span>{t.qtyIs(item.quantity ?? figureIn(item, column))}</span>
          </p>
        ))}
    </section>
  )
})
