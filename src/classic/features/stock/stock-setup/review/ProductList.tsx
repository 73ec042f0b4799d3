/*
 * Shows a read register as a searchable list of product cards, with a summary above it and a foot
 * that carries the totals and the save button. The review holds the rows, the search text and the
 * lock, and the observing components read it directly, so a change there redraws them. A typed
 * search goes to `review.find`, which narrows `review.listed`; from that one list both the cards
 * and the section of missing goods are filtered. `SaveBar` stands apart from the list and gets its
 * save action, busy state and doubt from its caller through `end`.
 */
import { observer } from 'mobx-react-lite'
import { type ReactElement, useRef, useState } from 'react'
import { Virtualizer } from 'virtua'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import {
  AddIcon,
  CancelledIcon,
  CheckCircleIcon,
  DocumentIcon,
  ImageIcon,
  OpenIcon,
  StockIcon,
  TuneIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { openPhotos, photoKinds } from '#kit/photos/openPhotos.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { showExtractionDetails } from './ExtractionDetails.tsx'
import { ManualRows } from './ManualRows.tsx'
import { ProductCard } from './ProductCard.tsx'
import type { ReviewState } from './ReviewState.ts'
import type { ReviewEnd } from './ReviewStep.tsx'
import styles from './review.module.css'
import { ShortcutCard } from './Shortcuts.tsx'

/** The rows product by product, with all that can be said about each. */
export const ProductList = observer(function ProductList({ review }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  const { searchItems } = useTexts(stockTexts)
  const scroller = useRef<HTMLDivElement>(null)
  // A disabled fieldset disables the native form controls inside it, so the lock needn't be handed
  // to each field. The virtualizer takes one flat array, in which headings, cards and the two
  // closing blocks are items of their own; 180 is only its first estimate of a height.
  return (
    <fieldset className={styles.list} disabled={review.isLocked}>
      <div className={styles.top}>
        <Summary review={review} />
        <V2SearchField hint={searchItems} value={review.search} testId="ai-stock-search" onChange={review.find} />
        <Tap className={styles.link} data-reach testId="ai-stock-register-view" onTap={() => review.showRegister(true)}>
          {t.viewColumns}
        </Tap>
      </div>
      <div ref={scroller} className={styles.scroll} data-testid="ai-stock-rows">
        <Virtualizer scrollRef={scroller} item={TappableRow} itemSize={180}>
          {[...entriesOf(review), <Missing key="missing" review={review} />, <End key="end" review={review} />]}
        </Virtualizer>
      </div>
    </fieldset>
  )
})

/** The rows, with a heading where another page begins. */
function entriesOf(review: ReviewState): ReactElement[] {
  // A plain function and no component: it runs while `ProductList` renders, so that MobX counts
  // this read of `listed` as one of that component's.
  const rows = review.listed.filter(({ isMissing }) => !isMissing)
  // Renamed rows count as page 0, because `listed` puts them at the end whatever page they came
  // from. With their old page they would bring up its heading, and its key, a second time.
  const pageOf = ({ item, isRenamed }: ReviewProduct) => (isRenamed ? 0 : item.pageNumber)
  // Pages 1, 1 and 0 leave one distinct page and so no headings. As `listed` follows the search,
  // headings also go when all the matches lie on one page.
  const hasPages = new Set(rows.map(pageOf).filter((page) => page > 0)).size > 1
  if (rows.length === 0) {
    return [
      <div key="none" className={styles.entry}>
        <NothingFound search={review.search.trim()} />
      </div>,
    ]
  }
  // The page of the latest heading. It works because `listed` is sorted by page: rows of pages 1,
  // 1, 2 and 0 give heading 1, two cards, heading 2 and two cards.
  let last = 0
  return rows.flatMap((row) => {
    const page = pageOf(row)
    const card = (
      <div key={row.key} className={styles.entry}>
        <ProductCard review={review} row={row} />
      </div>
    )
    if (!hasPages || page < 1 || page === last) return card
    last = page
    return [<PageHeader key={`page ${page}`} page={page} photos={review.of.result.imageUrls} />, card]
  })
}

function NothingFound({ search }: { search: string }) {
  const { noItemsMatch, noProductsFound } = useTexts(stockTexts)
  // The search comes in trimmed, so a field with nothing but blanks gets the text for an empty
  // list.
  return <ListNote text={search ? noItemsMatch(search) : noProductsFound} />
}

function PageHeader({ page, photos }: { page: number; photos: readonly string[] }) {
  const { viewPhoto } = useTexts(stockTexts)
  const { pageNumber } = useTexts(stockSetupTexts)
  // Pages count from 1 and photos from 0. With two photos, page 2 opens the one at index 1, while
  // page 3 gets a heading that has no tap handler.
  const hasPhoto = page <= photos.length
  const view = () => openPhotos({ photos, at: page - 1, ...photoKinds.record })
  return (
    <div className={styles.entry}>
      <Tap className={styles.page} testId={`page-header-${page}`} onTap={hasPhoto ? view : undefined}>
        <DocumentIcon width={18} />
        <b>{pageNumber(page)}</b>
        {hasPhoto && (
          <span>
            <ImageIcon width={18} />
            {viewPhoto}
          </span>
        )}
      </Tap>
    </div>
  )
}

/** Counts of all rows. A tap tells more. */
const Summary = observer(function Summary({ review }: { review: ReviewState }) {
  const t = useTexts(stockSetupTexts)
  const ranges = useTexts(sizeRangeTexts)
  // The first two prefer the server's own validation; without it, `matched` falls back to the
  // count from building the rows, and `created` to 0.
  const { matched, created, review: toReview, toVerify, missed } = review.counts
  const toLookAt = toReview + toVerify
  // `undefined` drops the attribute, whereas React would write `false` out as text, which a
  // selector for the bare attribute still matches. It hangs on `toVerify` alone: 3 to review and 0
  // to verify show a 3 without it.
  return (
    <Tap
      className={styles.summary}
      data-warning={toVerify > 0 || undefined}
      testId="ai-stock-summary"
      onTap={() => showExtractionDetails(review)}
    >
      <b data-tone="good">
        <CheckCircleIcon aria-label={t.matched} />
        {matched}
      </b>
      {created > 0 && (
        <b data-tone="new">
          <AddIcon aria-label={t.fresh} />
          {created}
        </b>
      )}
      {toLookAt > 0 && (
        <b data-tone="warn">
          <WarningIcon aria-label={t.toCheck} />
          {toLookAt}
        </b>
      )}
      {missed > 0 && (
        <b data-tone="bad">
          <CancelledIcon aria-label={t.missed} />
          {missed}
        </b>
      )}
      <span>
        {review.of.choices.size && `· ${rangeName(ranges, review.of.choices.size)}`}
        <TuneIcon />
      </span>
    </Tap>
  )
})

/** Goods that the shop has, and the register lacks. */
const Missing = observer(function Missing({ review }: { review: ReviewState }) {
  const t = useTexts(stockTexts)
  const [isOpen, setOpen] = useState(false)
  const rows = review.listed.filter(({ isMissing }) => isMissing)
  // Stands after the hooks, which have to run in the same order on each render, even when a search
  // leaves no missing goods.
  if (rows.length === 0) return null
  // The whole section is a single item of the virtualizer, so opening it draws all its cards at
  // once.
  return (
    <section className={styles.missing}>
      <Tap aria-expanded={isOpen} testId="ai-stock-missing" onTap={() => setOpen(!isOpen)}>
        <StockIcon width={22} />
        <span>
          <b>{t.notOnRegister(rows.length)}</b>
          <small>{t.confirmStock}</small>
        </span>
        <OpenIcon width={22} />
      </Tap>
      {isOpen && rows.map((row) => <ProductCard key={row.key} review={review} row={row} />)}
    </section>
  )
})

/**
 * Reads nothing observable itself and only hands the review on, so it does without `observer`. As
 * the last item it scrolls with the rows.
 */
const End = ({ review }: { review: ReviewState }) => (
  <div className={styles.end}>
    <ManualRows review={review} />
    <ShortcutCard review={review} />
  </div>
)

/** How much it is in all, and the button that books it. */
export const SaveBar = observer(function SaveBar({ review, end }: { review: ReviewState; end: ReviewEnd }) {
  const { setOpeningStock, sendItems } = useTexts(stockTexts)
  const { itemsAndBottles } = useTexts(workTexts)
  // `sentCount` also takes in goods of which only the price changes, and counts one with both
  // changes once. A single new price thus gives 1 item and 0 bottles, and can still be saved.
  const { sentCount, sentBottles } = review
  const label = end.isForTeam ? sendItems(sentCount) : setOpeningStock
  // A doubt takes the place of the button, so that nothing can be sent from here while it stands.
  // With nothing to send, the button stays but has no handler.
  return (
    <PageFoot>
      <p className={styles.sum} data-testid="ai-stock-sum">
        {itemsAndBottles(sentCount, sentBottles)}
      </p>
      {end.doubt || (
        <CustomButton
          label={label}
          icon={<StockIcon />}
          busy={end.busy}
          testId="ai-stock-save"
          onTap={sentCount > 0 ? end.onSave : undefined}
        />
      )}
    </PageFoot>
  )
})
