import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon, WarningIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { showSheet } from '#kit/stack/showSheet.ts'
import { categoryLabel } from '../choices.ts'
import { HygieneCard } from '../hygiene/HygieneCard.tsx'
import type { ReviewState } from './ReviewState.ts'
import styles from './review.module.css'

/** What the server has read as a whole, and how the rows are shown. */
export const showExtractionDetails = (review: ReviewState): Promise<void> =>
  showSheet((close) => <ExtractionDetails review={review} close={close} />, {
    look: 'older',
    maxHeight: 0.9,
    testId: 'ai-stock-details',
  })

const ExtractionDetails = observer(function ExtractionDetails(props: { review: ReviewState; close: () => void }) {
  const { review, close } = props
  const { result, choices } = review.of
  const { matched, created, review: toReview, toVerify, missed } = review.counts
  const about = [categoryLabel(choices), choices.size].filter(Boolean).join(' · ')
  const { processingDetails: details, suggestedStockColumn: better } = result
  return (
    <div className={styles.sheet}>
      <SheetHead title="Extraction Details" />
      <p className={styles.chips}>
        <Tag tone="good" label={`${matched} matched`} />
        {created > 0 && <Tag label={`${created} new`} />}
        {toReview > 0 && <Tag tone="warn" label={`${toReview} review`} />}
        {missed > 0 && <Tag tone="bad" label={`${missed} missed`} />}
        {about && <Tag label={about} />}
        {details && <Tag label={`${(details.totalTimeMs / 1000).toFixed(1)}s · ${details.aiModel ?? 'AI'}`} />}
      </p>
      {toVerify > 0 && (
        <Strip tone="warn" icon={<WarningIcon aria-hidden="true" />} testId="ai-stock-to-verify">
          {toVerify} {toVerify === 1 ? 'row needs' : 'rows need'} verification — open "View register columns" to find
          amber cells
        </Strip>
      )}
      {better && better !== review.column && (
        <Strip
          tone="guess"
          action="Apply"
          testId="ai-stock-better-column"
          onTap={() => {
            if (!review.isLocked) review.readColumn(better)
            close()
          }}
        >
          Suggestion: Use "{better}" column instead
        </Strip>
      )}
      <PhotoNotes review={review} />
      <HygieneCard review={review} />
      <Unmatched review={review} />
      <h3>View Options</h3>
      <SwitchRow
        label={
          review.isCompact ? 'Compact: empty rows shown as 1-line dimmed entries' : 'All rows: every row at full height'
        }
        isOn={review.isCompact}
        testId="ai-stock-compact"
        onChange={review.compact}
      />
      <CustomButton label="OK" onTap={() => close()} />
    </div>
  )
})

/** What the photos themselves have told. */
function PhotoNotes({ review: { of } }: { review: ReviewState }) {
  const { sizeMismatchSkippedPages: pages, validation } = of.result
  // Those are the headers that were read, and stand above already.
  const warnings = validation?.warnings.filter((text) => !text.toLowerCase().includes('looked like a')) ?? []
  return (
    <>
      {pages.length > 0 && (
        <Strip tone="warn" testId="ai-stock-other-size">
          <b>Size mismatch detected</b>
          {pages.map(({ pageNumber, size, detectedSizeMl, skippedCount }) => (
            <small key={pageNumber}>
              Photo {pageNumber}: header read {size || `${detectedSizeMl}ml`} — {skippedCount} row
              {skippedCount === 1 ? '' : 's'} tagged with your selected size. Verify before saving.
            </small>
          ))}
        </Strip>
      )}
      {warnings.length > 0 && (
        <Strip tone="warn" testId="ai-stock-warnings">
          {warnings.map((text) => (
            <small key={text}>{text}</small>
          ))}
        </Strip>
      )}
    </>
  )
}

function Unmatched({ review: { unmatched } }: { review: ReviewState }) {
  const [isOpen, setOpen] = useState(true)
  if (unmatched.length === 0) return null
  return (
    <section className={styles.missing} data-testid="ai-stock-unmatched">
      <Tap aria-expanded={isOpen} onTap={() => setOpen(!isOpen)}>
        <b>
          {unmatched.length} item{unmatched.length === 1 ? '' : 's'} not matched
        </b>
        <OpenIcon width={22} height={22} aria-hidden="true" />
      </Tap>
      {isOpen &&
        unmatched.map(({ brandName, size, quantity, rowNumber, pageNumber }) => (
          <p key={`${pageNumber} ${rowNumber} ${brandName}`} className={styles.unmatched}>
            <span>
              {brandName} {size}
            </span>
            <span>Qty: {quantity}</span>
          </p>
        ))}
    </section>
  )
}
