/*
 * Shows the rows read from a sale on the photos they were read from, so that doubtful ones can be
 * compared with the handwriting. The pages are loaded first, then `placeRows` sorts the rows to
 * pages and gives them a box where it can. One page is drawn at a time, with frames around its
 * doubtful rows and a list of all its rows below. A tap on a frame or on a doubtful line leads to
 * the same explanation. Nothing is edited here.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Load } from '#core/async/Load.ts'
import type { Point } from '#core/photos/photoPlace.ts'
import { type PlacedRow, placeRows } from '#data/sales/smart-sale/placeRows.ts'
import { rowFlag } from '#data/sales/smart-sale/rowRules.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { PhotoSight } from '#kit/photos/PhotoSight.ts'
import { ReviewPicture } from '#kit/photos/ReviewPicture.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { explainFlag } from './explainFlag.tsx'
import { loadReviewedPages, type ReviewedPage } from './loadPages.ts'
import { PagesBar } from './PagesBar.tsx'
import styles from './pageScreens.module.css'
import type { ImageReviewInput } from './pageScreens.ts'
import { smartSaleTexts } from './texts/index.ts'

export default observer(function SmartSaleImageReviewScreen(props: ScreenProps<ImageReviewInput>) {
  const { pageBytes, imageUrls, rows, shopName, dateText, close } = props
  const t = useTexts(smartSaleTexts)
  // Depends on both sources of pages. Either array being replaced by a new one starts the loading
  // again, so callers should pass stable arrays.
  const pages = useLoad(
    (app) => new Load(app, () => loadReviewedPages(app, { pageBytes, imageUrls })),
    [pageBytes, imageUrls],
  )
  // Counted over all rows, not just those placed on a page, so it is known before the photos are
  // loaded. The index is the row's place in the whole list, which `rowFlag` needs.
  const flagged = rows.filter((row, index) => rowFlag(row, index).severity !== 'none').length
  const subtitle = `${t.flaggedOf(flagged, rows.length)} • ${shopName} • ${dateText}`
  return (
    <Page look="dark" pad="12px" top={<PagesBar title={t.reviewOnImage} subtitle={subtitle} onBack={close} />}>
      <LoadView of={pages} failed={t.photosDidNotLoad} saysWhy empty={t.noPhotos}>
        {(pages) => <Pages pages={pages} placed={placeRows(rows, pages)} />}
      </LoadView>
    </Page>
  )
})

/**
 * The two lists run in parallel: `placed[1]` holds the rows of `pages[1]`.
 */
interface PagesProps {
  pages: readonly ReviewedPage[]
  placed: readonly (readonly PlacedRow[])[]
}

/** One at a time: five large photos would fill a cheap phone's memory. */
function Pages({ pages, placed }: PagesProps) {
  const t = useTexts(smartSaleTexts)
  // An index into both lists, not the printed page number. It is also the key of `PageReview`, so
  // changing the page builds a fresh one instead of carrying state over from the last photo.
  const [at, setAt] = useState(0)
  // Doubtful rows per page, with or without a box.
  const doubtful = placed.map((rows) => rows.filter(({ flag }) => flag.severity !== 'none').length)
  // The label uses the page's own number and the value its index. A page numbered 2 with 3
  // doubtful rows gets "(3)" after its name; with none the brackets are left out.
  const items = pages.map(({ number }, at) => ({
    value: at,
    label: `${t.page(number)}${doubtful[at] ? ` (${doubtful[at]})` : ''}`,
    testId: `sale-page-tab-${number}`,
  }))
  return (
    <>
      <div className={styles.legend}>
        <span data-severity="error">{t.mustFix}</span>
        <span data-severity="warning">{t.verify}</span>
      </div>
      {pages.length > 1 && <ChoiceChips items={items} value={at} onPick={setAt} scroll label={t.pagesLabel} />}
      <PageReview key={at} page={pages[at]!} rows={placed[at]!} />
    </>
  )
}

/**
 * One photo with its frames and its rows. If the grid is missing or not ok, a note says so, but
 * the photo and the list are still shown.
 */
function PageReview({ page, rows }: { page: ReviewedPage; rows: readonly PlacedRow[] }) {
  const t = useTexts(smartSaleTexts)
  const { photoBroken } = useTexts(photoTexts)
  const { number, photo, size, grid } = page
  // Only rows with a box get through, which is what allows `box!` in `nearestRow` and `Frames`. A
  // doubtful row without a box can still be tapped in the list.
  const framed = rows.filter(({ flag, box }) => flag.severity !== 'none' && box)
  // A tap far from every frame does nothing.
  const tapped = (at: Point) => {
    const row = nearestRow(framed, at)
    if (row) void explainFlag(row)
  }
  return (
    <section className={styles.page}>
      <h2>{t.page(number)}</h2>
      {!grid?.isOk && <p>{t.notAligned(number, grid?.reason ?? '')}</p>}
      <ReviewPicture
        picture={photo}
        label={t.page(number)}
        broken={photoBroken}
        testId={`sale-page-${number}`}
        ratio={size && size.width / size.height}
        mostZoom={5}
        over={(sight) => <Frames sight={sight} rows={framed} />}
        onTap={tapped}
      />
      <ul className={styles.rows}>
        {rows.map((row) => (
          <li key={row.index}>
            <RowLine row={row} />
          </li>
        ))}
      </ul>
    </section>
  )
}

/** A row is thinner than a thumb: a tap beside it still means it. */
const REACH = 0.02

/**
 * Finds the framed row a tap is meant for, or undefined if there are no rows or none is near
 * enough. Every row passed in must have a box.
 */
function nearestRow(rows: readonly PlacedRow[], { x, y }: Point): PlacedRow | undefined {
  // How far the tap lies outside the box, as a share of the photo's size, and 0 inside it. For a
  // box from 0.40 to 0.42 in height, a tap at 0.43 within its width is 0.01 away and counts; one
  // at 0.45 is 0.03 away and does not.
  const away = ({ box }: PlacedRow) => Math.max(0, box!.top - y, y - box!.bottom, box!.left - x, x - box!.right)
  // `toSorted` leaves the given list as it is. Its order is stable, so where frames overlap the
  // earlier row wins.
  const [nearest] = rows.toSorted((one, other) => away(one) - away(other))
  return nearest && away(nearest) <= REACH ? nearest : undefined
}

/** The frames follow the photo. Whoever can't tap them finds the same rows in the list below. */
const Frames = observer(function Frames({ sight, rows }: { sight: PhotoSight; rows: readonly PlacedRow[] }) {
  // Read inside an observer, so moving or zooming the photo redraws the frames without redrawing
  // the whole page.
  const { photo, place } = sight
  // Without the photo its size is unknown, and the boxes could not be turned into pixels.
  if (!photo) return null
  // The photo's size as drawn. At 1000 pixels wide and scale 0.5 it is 500, so a box starting at
  // 0.1 begins 50 pixels right of `place.x`.
  const [width, height] = [photo.width * place.scale, photo.height * place.scale]
  return rows.map(({ index, box, flag, isApproximate }) => (
    <span
      key={index}
      className={styles.frame}
      data-severity={flag.severity}
      data-approximate={isApproximate || undefined}
      data-testid={`row-frame-${flag.rowNumber}`}
      style={{
        left: place.x + box!.left * width,
        top: place.y + box!.top * height,
        width: (box!.right - box!.left) * width,
        height: (box!.bottom - box!.top) * height,
      }}
    />
  ))
})

/**
 * One row of the list, with the reasons for doubt under its name. The reasons are themselves keys
 * of the texts.
 */
function RowLine({ row }: { row: PlacedRow }) {
  const doubts = useTexts(readSaleTexts)
  const { item, flag } = row
  const words = (
    <>
      <span className={styles.number}>{flag.rowNumber}</span>
      <span className={styles.words}>
        {shownName(doubts, item.brandName)}
        {flag.reasons.length > 0 && <small>{flag.reasons.map((reason) => doubts[reason]).join(' • ')}</small>}
      </span>
      <b>{item.quantity}</b>
    </>
  )
  // Only a doubtful row can be tapped, as a row without a flag has nothing to explain.
  return flag.severity === 'none' ? (
    <span className={styles.row}>{words}</span>
  ) : (
    <Tap className={styles.row} data-severity={flag.severity} onTap={() => explainFlag(row)}>
      {words}
    </Tap>
  )
}
