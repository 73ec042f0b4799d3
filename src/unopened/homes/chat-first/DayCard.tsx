/*
 * Draws the main card of the day home: the sale on top, its split by size, what purchases and
 * expenses take off it, and what should be in hand at the end. The caller passes in finished
 * figures, while the summary and the change in percent are read from the state as it renders, so
 * those parts fill in when they arrive. A figure that isn't known shows as a dash or in words, not
 * as zero. Rows that lead elsewhere share one helper, which loads the state again after the visit.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { formatExactRupees, formatRupees } from '#core/money/rupees.ts'
import { addDays, type DayRange } from '#core/time/businessDay.ts'
import { formatDate } from '#core/time/dateText.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { HourglassIcon } from '#kit/icons.ts'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { useApp } from '#l10n/useApp.ts'
import { dMon } from '#unopened/kit/dates/shortDates.ts'
import type { DayHomeState } from './DayHomeState.ts'
import { type DayFigures, purchasesWithoutAmount } from './dayFigures.ts'
import styles from './dayHome.module.css'
import { routeDoors } from './routeDoors.ts'

/**
 * `from` is needed only for the caption of a period; `to` also gives the weekday that the change
 * is compared with.
 */
interface Props extends DayRange {
  state: DayHomeState
  figures: DayFigures
  isDay: boolean
}

type Of = Pick<Props, 'state'>

/** What was sold, what goes off it, and what should be in hand. */
export const DayCard = observer(function DayCard({ state, figures, from, to, isDay }: Props) {
  // `expected` is undefined as long as there is no summary, which is not the same as 0: the card
  // then shows a dash, and a retry link once the summary has failed.
  const { count, sale, expected, pending } = figures
  // The data attributes get `|| undefined` because React leaves out an undefined one but would
  // write false as the text "false". A change of 0 is a real result and shows as ↑ 0.0%, hence the
  // test against undefined; -12.34 shows as ↓ 12.3%. With no sheet counted, 0 stands for what
  // should be in hand: purchases of 500 against no sale would otherwise read as -500.
  return (
    <section className={styles.card}>
      <div className={styles.head}>
        <h2 className={styles.small}>{isDay ? 'कुल बिक्री' : `कुल बिक्री · ${dMon(from)} – ${dMon(to)}`}</h2>
        <p className={styles.total} data-faint={count === 0 || undefined} data-testid="kul-bikri">
          {formatExactRupees(sale)}
        </p>
        <div className={styles.under}>
          {state.change !== undefined && (
            <span className={styles.change} data-down={state.change < 0 || undefined} data-testid="kul-badlav">
              {`${state.change < 0 ? '↓' : '↑'} ${Math.abs(state.change).toFixed(1)}% · पिछले ${formatDate(addDays(to, -1), 'EEE')} से`}
            </span>
          )}
          <To state={state} route="/sales/list" testId="parche-dekho">{`${count} पर्चे`}</To>
        </div>
      </div>
      <Sizes state={state} figures={figures} />
      <Purchases state={state} />
      <Expenses state={state} />
      <div className={styles.expected}>
        <span>हाथ में होना चाहिए</span>
        {expected === undefined ? (
          <span className={styles.unknown}>
            <b data-testid="haath-mein">—</b>
            {state.hasSummaryFailed && (
              <BvLink text="Dobara koshish" testId="summary-dobara" onTap={state.loadSummary} />
            )}
          </span>
        ) : (
          <b data-faint={count === 0 || undefined} data-testid="haath-mein">
            {formatExactRupees(count > 0 ? expected : 0)}
          </b>
        )}
      </div>
      {pending.count > 0 && (
        <p className={styles.pending} data-testid="manzoori-baki">
          <HourglassIcon width={14} />
          {`${pending.count} ${pending.count === 1 ? 'पर्चा' : 'पर्चे'} मंज़ूरी बाक़ी · ${formatRupees(pending.amount, { paise: 'rounded', minus: 'none' })}`}
        </p>
      )}
    </section>
  )
})

interface ToProps extends Of {
  /**
   * A key of routeDoors, compared as it stands; an address without an entry there gives plain
   * text.
   */
  route: string
  /**
   * Replaces the link style and isn't added to it, so a row has to bring its whole look.
   */
  className?: string | undefined
  testId: string
  children: ReactNode
}

/** Leads to the page behind an address; without one it only says what it says. */
function To({ state, route, className = styles.link, testId, children }: ToProps) {
  const app = useApp()
  const openPlace = routeDoors[route]
  // Loads only after the opener's promise has resolved; if that rejects, no load follows. The `?.`
  // is there for the type alone, since `go` is attached only where `openPlace` exists.
  const go = async () => {
    await openPlace?.(app)
    // What he has written down there counts here.
    void state.load()
  }
  return openPlace ? (
    <Tap className={className} testId={testId} onTap={go}>
      {children}
    </Tap>
  ) : (
    <div className={className} data-testid={testId}>
      {children}
    </div>
  )
}

const Sizes = observer(function Sizes({ state, figures }: Pick<Props, 'state' | 'figures'>) {
  const { sizes } = figures
  // Without a summary both lists are empty, and the counter below stays hidden.
  const { stockedSizeBuckets: stocked = [], coveredSizeBuckets: covered = [] } = state.summary ?? {}
  // Compares how many there are, not which ones: 3 covered of 5 stocked reads as 3 of 5, and 5 of
  // 5 as all. Two empty lists also count as all, but then nothing is shown.
  const isAll = covered.length >= stocked.length
  // The first size sets the scale, so the list has to come with the largest amount first. Amounts
  // of 4000 and 1000 give bars of 100% and 25%. An amount below zero gets an empty bar, and a
  // first amount of 0 leaves all bars empty instead of dividing by zero.
  const most = sizes?.[0]?.[1] ?? 0
  // Undefined sizes mean that the long sheets are still to come; an empty list means that there is
  // nothing to split, perhaps because the sheets still wait for approval.
  return (
    <div className={styles.sizes}>
      <p className={styles.sizesHead}>
        <span>नाप के हिसाब से</span>
        {stocked.length > 0 && (
          <span data-all={isAll || undefined} data-testid="naap-darj">
            {isAll ? `सभी ${stocked.length} नाप दर्ज` : `${stocked.length} में से ${covered.length} नाप दर्ज`}
          </span>
        )}
      </p>
      {!sizes ? (
        <SizesComing state={state} />
      ) : sizes.length === 0 ? (
        <p className={styles.none}>{figures.pending.count > 0 ? 'मंज़ूरी के बाद यहाँ दिखेगा' : 'इस दिन की कोई entry नहीं'}</p>
      ) : (
        <ul className={styles.bars}>
          {sizes.map(([size, amount]) => (
            <li key={size}>
              <span>{size}</span>
              <span className={styles.track} data-beer={size === 'Beer' || undefined}>
                <i style={{ width: `${most > 0 ? Math.max(0, (amount / most) * 100) : 0}%` }} />
              </span>
              <span>{formatExactRupees(amount)}</span>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
})

/** Lists cut long sheets; they come whole, one by one. */
const SizesComing = observer(function SizesComing({ state: { sales } }: Of) {
  // Anything but a failure counts as still coming, so the skeleton also stands before the first
  // answer.
  if (!sales.long.hasFailed) return <BvKankaal rows={2} />
  // Fetches only the long sheets again; the rest of the card stays as it is.
  return <BvLink text="Dobara koshish" testId="naap-dobara" onTap={sales.long.load} />
})

/** Without a summary nobody knows what was bought or spent. */
const unknownWords = (state: DayHomeState) => (state.hasSummaryFailed ? 'summary नहीं मिला' : 'अभी पता नहीं')

const Purchases = observer(function Purchases({ state }: Of) {
  const { summary } = state
  // A purchase without an amount makes what should be in hand too high, so it marks the row even
  // when others have amounts.
  const isOpen = summary !== undefined && purchasesWithoutAmount(summary) > 0
  // The missing amount is checked before the plain count. The number shown is `purchaseCount`, not
  // how many lack an amount.
  const words = !summary
    ? unknownWords(state)
    : isOpen
      ? `${summary.purchaseCount} दर्ज, रक़म नहीं`
      : summary.purchaseCount > 0
        ? `${summary.purchaseCount} दर्ज`
        : 'कुछ दर्ज नहीं'
  return (
    <To
      state={state}
      route="/purchases/list"
      className={`${styles.row} ${isOpen ? styles.open : ''}`}
      testId="ghatao-khareed"
    >
      <span>
        घटाएँ ख़रीद <small>{words}</small>
      </span>
      <b>{summary ? formatExactRupees(summary.purchaseAmount) : '—'}</b>
    </To>
  )
})

const Expenses = observer(function Expenses({ state }: Of) {
  const { expenseAmount } = state.summary ?? {}
  // An unknown amount counts as none here, so the row offers to add one. It also means that
  // `expenseAmount` is surely defined wherever `hasSome` is true, which the `!` below relies on.
  const hasSome = (expenseAmount ?? 0) > 0
  const words = expenseAmount === undefined ? 'अभी पता नहीं' : hasSome ? formatExactRupees(expenseAmount) : 'कुछ जोड़ा नहीं'
  return (
    <To state={state} route="/expenses" className={styles.row} testId="ghatao-kharch">
      <span>
        घटाएँ ख़र्च <small>{words}</small>
      </span>
      {hasSome ? <b>{formatExactRupees(expenseAmount!)}</b> : <span className={styles.add}>+ जोड़ें</span>}
    </To>
  )
})
