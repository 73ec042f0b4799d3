import { Tap } from '#kit/controls/Tap.tsx'
import { BrokenPictureIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './BillPageHeader.module.css'
import { openSourceViewer } from './openSourceViewer.ts'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import { reviewTexts } from './review/texts/index.ts'

interface Props {
  state: Pick<PurchaseEntryState, 'bills' | 'gatePasses'>
  /** The page as its rows name it, from 0. */
  at: number
  /** The page as people count, from 1. */
  number: number
  /** How many rows were read from it. */
  rows: number
}

/** Stands above the rows of one page of the bill. The server may name a page that isn't there. */
export function BillPageHeader({ state, at, number, rows }: Props) {
  const t = useTexts(reviewTexts)
  const page = state.bills[at]
  return (
    <Card look="older" pad={8}>
      <Row
        inCard
        lead={
          page ? (
            <Tap
              className={styles.page}
              aria-label={t.billPage(number)}
              testId={`bill-page-${at}`}
              onTap={() => openSourceViewer(state, at)}
            >
              <PhotoThumb photo={page.file} longSide={160} />
            </Tap>
          ) : (
            <span className={styles.page}>
              <BrokenPictureIcon width={24} />
            </span>
          )
        }
        title={<b className={styles.title}>{t.billPage(number)}</b>}
        sub={t.rowsOfPage(rows)}
      />
    </Card>
  )
}
