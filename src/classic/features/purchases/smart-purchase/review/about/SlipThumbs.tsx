/*
 * Shows the pages of the bill and of the gate pass as one row of thumbnails, each opening its page
 * through `showPage`. The position in the joined list is what identifies a page there.
 */
import { Tap } from '#kit/controls/Tap.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { showPage } from '../showSource.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './about.module.css'

/** All pages of both papers, small. */
export function SlipThumbs({ review }: { review: PurchaseReview }) {
  const t = useTexts(reviewTexts)
  const { bills, gatePasses } = review.of
  // Bills come first, and the naming below relies on it. `showPage` gets the index in this joined
  // list, so another order here would also change which index each page is opened with.
  const pages = [...bills, ...gatePasses]
  if (pages.length === 0) return null
  return (
    <div className={styles.thumbs}>
      {pages.map((page, at) => {
        // With 2 bill pages and 1 gate pass page, index 2 is no bill, and its number is 2 - 2 + 1
        // = 1: each paper counts its own pages from 1.
        const isBill = at < bills.length
        const name = isBill ? t.billPage(at + 1) : t.gatePassPage(at - bills.length + 1)
        return (
          <Tap
            key={page.path}
            className={styles.thumb}
            data-reach
            aria-label={name}
            testId={`slip-${at}`}
            onTap={() => showPage(review, at)}
          >
            <PhotoThumb photo={page.file} longSide={120} />
            {!isBill && <b>{t.gp}</b>}
          </Tap>
        )
      })}
    </div>
  )
}
