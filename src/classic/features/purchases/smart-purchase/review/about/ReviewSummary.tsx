/*
 * Draws the summary and the filter chips of a purchase review, all of it read from the shared
 * `review` object. The totals and status chips come from `review.counts`, the size chips from
 * `review.buckets`, and a tap hands the chip's own key back to `review.filters`. Nothing is kept
 * in local state: the components are observers and redraw when the review changes. One status and
 * one size can be chosen side by side, since the filters hold them in separate fields.
 */
import { observer } from 'mobx-react-lite'
import type { CSSProperties } from 'react'
import { CollapsibleSummary } from '#classic/kit/layout/CollapsibleSummary.tsx'
import { Stat } from '#classic/kit/layout/Stat.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { FilterIcon, InfoIcon } from '#kit/icons.ts'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { PurchaseReview } from '../PurchaseReview.ts'
import type { StatusFilter } from '../reviewOrder.ts'
import { reviewTexts } from '../texts/index.ts'
import styles from './about.module.css'
import { showBillDetailsSheet } from './billDetails.tsx'

const BAD = 'var(--red-deep)'
const DONE = 'var(--green-deep)'

/**
 * Each entry ties a status to its text and its colour, and the array order is the order on screen.
 * The status doubles as the key into `counts`, and the label names a text that takes that count.
 * `as const` keeps the labels literal so that `t[label]` stays typed, while `satisfies` rejects a
 * status that `StatusFilter` doesn't know.
 */
const FILTERS = [
  ['resolved', 'countResolved', DONE],
  ['warnings', 'countWarnings', 'var(--amber-deep)'],
  ['math_fails', 'countMathFails', BAD],
  ['not_found', 'countNotFound', BAD],
  ['disputed', 'countDisputed', 'var(--purple)'],
] as const satisfies readonly (readonly [filter: StatusFilter, label: string, tone: string])[]

interface Props {
  review: PurchaseReview
}

/**
 * `chooseVendor` isn't used here, only handed on to the details sheet. Without it the sheet shows
 * the vendor but offers no change.
 */
interface SummaryProps extends Props {
  chooseVendor?: (() => Promise<void>) | undefined
}

/** How the whole bill stands, and which of its rows are shown. */
export const ReviewSummary = observer(function ReviewSummary({ review, chooseVendor }: SummaryProps) {
  const t = useTexts(reviewTexts)
  const { counts, rows, filters, about } = review
  // Three kinds of trouble become one figure: 2 math fails, 1 not found and 0 disputed show as 3
  // failures. The chips below still count them apart.
  const failures = counts.math_fails + counts.not_found + counts.disputed
  // A tone left undefined means the `tone` prop isn't passed at all, so a zero count of warnings
  // or failures keeps the default look of `Stat`. The label is also the React key, so the four
  // texts must differ.
  const figures: readonly (readonly [label: string, value: number, tone?: string])[] = [
    [t.items, rows.length],
    [t.resolved, counts.resolved, DONE],
    [t.warnings, counts.warnings, counts.warnings ? BAD : undefined],
    [t.failures, failures, failures ? BAD : undefined],
  ]
  // One known detail is enough for the info button. When all three are empty or undefined the
  // sheet would have a heading and nothing under it.
  const hasDetails = Boolean(about.vendorName || about.billNumber || about.billDate)
  return (
    <CollapsibleSummary
      id="ai_validation"
      testId="purchase-summary"
      header={
        <span className={styles.stats}>
          {figures.map(([label, value, tone]) => (
            <Stat key={label} as="inline" label={label} value={`${value}`} {...(tone && { tone })} />
          ))}
        </span>
      }
      aside={
        hasDetails && (
          <IconButton
            label={t['purchase.bill_details']}
            icon={<InfoIcon width={22} />}
            testId="purchase-details"
            onTap={() => showBillDetailsSheet(review, chooseVendor)}
          />
        )
      }
    >
      <div className={styles.filters}>
        {FILTERS.map(([filter, label, tone]) => (
          <FilterChip
            key={filter}
            label={t[label](counts[filter])}
            tone={tone}
            isOn={filters.status === filter}
            testId={`filter-${filter}`}
            onTap={() => filters.toggleStatus(filter)}
          />
        ))}
      </div>
    </CollapsibleSummary>
  )
})

interface ChipProps {
  label: string
  /**
   * A second, smaller line; when it is missing or empty, no `small` element is drawn.
   */
  sub?: string
  tone: string
  isOn: boolean
  testId: string
  onTap: () => void
}

/**
 * Shared by the status and the size chips. It holds no state: `isOn` comes from the filters, and
 * `aria-pressed` tells a screen reader the same. The cast is needed because `CSSProperties`
 * doesn't know custom properties such as `--tone`.
 */
const FilterChip = ({ label, sub, tone, isOn, testId, onTap }: ChipProps) => (
  <Tap
    className={styles.filter}
    style={{ '--tone': tone } as CSSProperties}
    data-reach
    aria-pressed={isOn}
    haptic="light"
    testId={testId}
    onTap={onTap}
  >
    {label}
    {sub && <small>{sub}</small>}
  </Tap>
)

const INDIGO = 'var(--indigo)'

/** One chip for each size of bottles on the bill. */
export const SizeFilter = observer(function SizeFilter({ review }: Props) {
  const t = useTexts(reviewTexts)
  const { items } = useTexts(olderTexts)
  const { all } = useTexts(commonTexts)
  const sizes = useTexts(sizeRangeTexts)
  const { buckets, filters } = review
  // This return has to stay below the `useTexts` calls, because React needs the same hooks in the
  // same order on each render, with or without buckets.
  if (buckets.length === 0) return null
  // Adds one field over all buckets: two sizes with 24 and 12 bottles give 36. The totals ignore
  // the chosen size, so they stay put while somebody filters.
  const sum = (key: 'count' | 'bottles' | 'stock') => buckets.reduce((total, bucket) => total + bucket[key], 0)
  return (
    <section className={styles.sizes}>
      <p>
        <FilterIcon width={16} />
        <b>{t.filterBySize}</b>
        <span>{filters.size ? t.showingSize(rangeName(sizes, filters.size)) : t.tapSize}</span>
        <span className={shared.soft}>
          {t.sizesTotal(items(sum('count')), t.bottles(sum('bottles')), sum('stock'))}
        </span>
      </p>
      <div className={styles.filters}>
        <FilterChip
          label={all}
          tone={INDIGO}
          isOn={!filters.size}
          testId="size-all"
          onTap={() => filters.toggleSize(undefined)}
        />
        {buckets.map(({ label, count, bottles, stock }, at) => (
          <FilterChip
            key={label}
            label={rangeName(sizes, label)}
            sub={t.sizeAbout(items(count), t.bottles(bottles), stock)}
            tone={INDIGO}
            isOn={filters.size === label}
            testId={`size-${at}`}
            onTap={() => filters.toggleSize(label)}
          />
        ))}
      </div>
    </section>
  )
})
