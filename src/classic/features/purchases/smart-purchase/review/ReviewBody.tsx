/*
 * Lays out a whole bill under review: a fixed top with summary and size filter, and below it one
 * scrolling, virtualized list. That list is a single flat array, with the notes on the bill first,
 * then the rows, then the added items and the total. entriesOf decides what the rows look like for
 * the chosen sort, and hands over to sectionsOf when they are grouped by status. All of it reads
 * from the one PurchaseReview, and the rows are keyed by object identity through keyOf.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, type ReactElement, type ReactNode, useDeferredValue, useEffect } from 'react'
import { Virtualizer } from 'virtua'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { isNotFound } from '#data/stock/smart-purchase/rowValues.ts'
import type { SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CancelledIcon, CheckCircleIcon, FilterIcon, HelpIcon, NotesIcon, RefreshIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { TappableRow } from '#kit/layout/TappableRow.tsx'
import { MovingRows } from '#kit/touch/MovingRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BillPageHeader } from '../BillPageHeader.tsx'
import styles from './about/about.module.css'
import { ExtractionNotes, MissingNumbers, Progress, Reconciliation } from './about/BillStrips.tsx'
import { ReviewSummary, SizeFilter } from './about/ReviewSummary.tsx'
import { SlipThumbs } from './about/SlipThumbs.tsx'
import { SortBar } from './about/SortBar.tsx'
import { RowCard } from './cards/RowCard.tsx'
import { AddedItems } from './orphans/AddedItems.tsx'
import { OrphanCard, OrphanRows } from './orphans/Orphans.tsx'
import type { PurchaseReview } from './PurchaseReview.ts'
import body from './ReviewBody.module.css'
import { pagesOf, type SortMode } from './reviewOrder.ts'
import { isSettled, isUncertain } from './rowChecks.ts'
import { reviewTexts } from './texts/index.ts'

interface Props {
  review: PurchaseReview
  /** Who has sold it, where somebody has to say so. */
  vendorCard?: ReactNode
  /** Says that it was another one. */
  chooseVendor?: () => Promise<void>
}

/**
 * A first guess at an item's height in pixels, used until the item has been drawn and measured. It
 * needn't be exact, but a value far off makes the scrollbar jump more.
 */
const CARD_PX = 220

/** All rows of a read bill, with what is to be known of it as a whole. It fills its place and scrolls by itself. */
export const ReviewBody = observer(function ReviewBody({ review, vendorCard, chooseVendor }: Props) {
  // start runs again only for another review object, and what it returns is used as the cleanup of
  // the one before.
  useEffect(() => review.start(), [review])
  const t = useTexts(reviewTexts)
  // Without a result the total falls back to 0, and a total of 0 leaves out the closing line.
  const { totalAmount = 0 } = review.of.result ?? {}
  // The chip that was tapped shows first.
  const shown = useDeferredValue(review.shown)
  // Deferred like the rows, so that the list changes its order and its rows in the same background
  // render, while the summary and filter above already show the new choice.
  const sort = useDeferredValue(review.sort)
  return (
    <div className={body.body} data-testid="purchase-review">
      <div className={body.top}>
        <ReviewSummary review={review} chooseVendor={chooseVendor} />
        <SizeFilter review={review} />
      </div>
      <MovingRows ids={shown.map(keyOf)} className={body.scroll} testId="purchase-rows">
        <Virtualizer item={TappableRow} itemSize={CARD_PX}>
          {[
            <div key="about" className={body.about}>
              {vendorCard}
              <Reconciliation review={review} />
              <MissingNumbers review={review} />
              <OrphanCard review={review} />
              <SlipThumbs review={review} />
              <Progress review={review} />
              <ExtractionNotes review={review} />
              <SortBar review={review} />
            </div>,
            ...entriesOf(t, review, shown, sort),
            <div key="added" className={body.about}>
              <AddedItems review={review} />
              {totalAmount > 0 && (
                <KeyValue strong line label={t.invoiceTotal} value={formatExactRupees(totalAmount)} />
              )}
            </div>,
          ]}
        </Virtualizer>
      </MovingRows>
    </div>
  )
})

/** The rows in their order, with what stands between them. */
type Texts = TextsOf<typeof reviewTexts>

/**
 * Returns a flat array because its entries are spread between the list's first and last children.
 * Each entry therefore needs a key that is unique in the whole list: rows have a UUID, and the
 * others have fixed words such as "none" or "orphans".
 */
function entriesOf(
  t: Texts,
  review: PurchaseReview,
  shown: readonly SmartPurchaseItem[],
  sort: SortMode,
): ReactElement[] {
  // Grouping by status brings its own headings, so it is handled apart from the plain orders.
  if (sort === 'status') return sectionsOf(t, review, shown)
  if (shown.length === 0) {
    return [
      <div key="none" className={body.entry}>
        <Empty review={review} />
      </div>,
    ]
  }
  // Every order but "image" is a plain run of cards, already sorted in shown.
  if (sort !== 'image') return shown.map((row) => entryOf(review, row))
  // Pages count from 0 in the data and from 1 for the reader, so page 0 gets the header number 1.
  // The count in the header covers only the rows that the filters let through.
  const pages = pagesOf(shown).flatMap(([page, rows]) => [
    <div key={`page ${page}`} className={body.entry}>
      <BillPageHeader state={review.of} at={page} number={page + 1} rows={rows.length} />
    </div>,
    ...rows.map((row) => entryOf(review, row)),
  ])
  // Only the image order has these rows in the list itself, after the last page; OrphanCard stands
  // at the top in every order.
  const orphans = (
    <div key="orphans" className={body.entry}>
      <OrphanRows review={review} />
    </div>
  )
  return [...pages, orphans]
}

/** Two pages may have the same row number, so each row has a key of its own. */
const keys = new WeakMap<SmartPurchaseItem, string>()
/**
 * The key belongs to the object, not to its content. The same item keeps its key through sorting
 * and filtering, so its card keeps its state; an item replaced by a copy gets a new key and a
 * fresh card. The WeakMap lets go of a key together with its item. MovingRows and entryOf both ask
 * here, so their ids agree.
 */
function keyOf(row: SmartPurchaseItem): string {
  const key = keys.get(row) ?? crypto.randomUUID()
  keys.set(row, key)
  return key
}

const entryOf = (review: PurchaseReview, row: SmartPurchaseItem) => (
  <div key={keyOf(row)} className={body.entry}>
    <RowCard review={review} row={row} />
  </div>
)

/**
 * Splits the shown rows into three groups: sure, uncertain and not found. Within a group the rows
 * keep the order they have in shown.
 */
function sectionsOf(t: Texts, review: PurchaseReview, shown: readonly SmartPurchaseItem[]): ReactElement[] {
  // Gives the heading, its note and the cards, or nothing for an empty group. The tone is also the
  // heading's key, so two sections mustn't share a colour.
  const section = (
    title: (n: number) => string,
    Icon: typeof HelpIcon,
    tone: string,
    rows: readonly SmartPurchaseItem[],
    note?: ReactNode,
  ) =>
    rows.length === 0
      ? []
      : [
          <div key={tone} className={body.entry}>
            <h3 className={styles.section} style={{ '--tone': tone } as CSSProperties}>
              <Icon width={20} />
              <span data-lines="1">{title(rows.length)}</span>
            </h3>
            {note}
          </div>,
          ...rows.map((row) => entryOf(review, row)),
        ]
  // The uncertain and the not found are picked independently of each other. The two checks have to
  // exclude one another, or a row would be listed twice under one key.
  const uncertain = shown.filter(isUncertain)
  const notFound = shown.filter(isNotFound)
  // What neither check claims counts as matched, so no row falls out of the list.
  const sure = shown.filter((row) => !isUncertain(row) && !isNotFound(row))
  return [
    ...section(t.matched, CheckCircleIcon, 'var(--green-deep)', sure),
    ...section(t.needsReview, HelpIcon, 'var(--amber-deep)', uncertain, <SkipAll review={review} rows={uncertain} />),
    ...section(
      t.notFound,
      CancelledIcon,
      'var(--red-deep)',
      notFound,
      <Strip tone="warn">{t.notFoundExplained}</Strip>,
    ),
  ]
}

/**
 * Gets the uncertain rows among those shown, so with a size filter on it skips only rows of that
 * size.
 */
const SkipAll = observer(function SkipAll({
  review,
  rows,
}: {
  review: PurchaseReview
  rows: readonly SmartPurchaseItem[]
}) {
  const t = useTexts(reviewTexts)
  // Rows already settled are left out, so skipping all doesn't undo a choice made on a card.
  const open = rows.filter((row) => !isSettled(row))
  // One open row is left to its own card; the button comes with the second.
  if (open.length < 2) return null
  const skip = () => {
    // skipAll does its work first, and what it returns goes into the message.
    SnackbarHelper.showInfo(t.skippedAll(review.skipAll(open)))
  }
  return (
    <div className={body.skipAll}>
      <p>{t.pickOrSkipAll(open.length)}</p>
      <CustomButton
        kind="outlined"
        accent="var(--amber-deep)"
        minHeight={44}
        label={t.skipAll(open.length)}
        testId="purchase-skip-all"
        onTap={skip}
      />
    </div>
  )
})

const Empty = observer(function Empty({ review: { filters } }: { review: PurchaseReview }) {
  const t = useTexts(reviewTexts)
  const { clearFilters } = useTexts(olderTexts)
  // Tells a bill without rows from one whose rows are all filtered away, as only the second can be
  // helped by clearing. clear is handed over without its object, so it relies on being bound to
  // the filters.
  return filters.areOn ? (
    <StateView
      icon={<FilterIcon width={40} />}
      text={t.noneMatchFilters}
      action={{
        label: clearFilters,
        icon: <RefreshIcon />,
        testId: 'purchase-clear-filters',
        onTap: filters.clear,
      }}
    />
  ) : (
    <StateView icon={<NotesIcon width={40} />} text={t.noneHere} />
  )
})
