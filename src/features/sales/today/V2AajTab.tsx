/*
 * Shows what the user's shops have sold in a chosen period: the picker, the day queries and the
 * total above, and a row for each shop. One AajState feeds them all: the picker changes its range,
 * which loads every shop anew, and each row fills when its own answer comes. The total appears
 * only once all shops are good; until then Missing tells how many are there, or offers another
 * try. A tap on a shop opens its drilldown and afterwards reads that one row again.
 */
import { Observer, observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { painted } from '#core/async/painted.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { businessToday } from '#core/time/businessDay.ts'
import { fixedDays, isSameRange, type V2BikriRange, windowOf, windowQuery } from '#data/sales/periods/V2BikriRange.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { SawaalPravesh } from '#features/desk/day-queries/screens.ts'
import { salesDrilldown } from '#features/sales/sales-drilldown/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { InfoIcon } from '#kit/icons.ts'
import { useAge } from '#kit/layout/LoadView.tsx'
import { StillTop } from '#kit/layout/StillTop.tsx'
import { useKeptTop } from '#kit/layout/useKeptTop.ts'
import { useLoad } from '#kit/layout/useLoad.ts'
import { useOnceOnline } from '#kit/layout/useOnceOnline.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { usePeriodLabel } from '#kit/sales-period/periodLabel.ts'
import { V2BikriExplorer } from '#kit/sales-period/V2BikriExplorer.tsx'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AajRow } from './AajRow.tsx'
import { AajState } from './AajState.ts'
import { AajTotals } from './AajTotals.tsx'
import type { TodayProps } from './screens.ts'
import styles from './today.module.css'

/** So high are the queries and the total: of several shops, and of one. */
const [SEVERAL_REM, ONE_REM] = [25.0625, 15.5]

export default observer(function V2AajTab({ shops, openAccounts }: TodayProps) {
  const clock = useApp().get(ServerClock)
  // Joined to one string, so that a new array with the same shops keeps the state and its figures.
  const ids = shops.map(({ id }) => id).join()
  const state = useLoad((app) => new AajState(app, ids.split(',')), [ids])
  // start returns its own end, which React calls when the tab goes or the state is replaced.
  useEffect(() => state.start(), [state])
  const isOfNow = state.isOfNow()
  // Loads when a drawing finds the rows to be of other days. load sets the new key before its
  // first await, so the rows are of now again at once and this doesn't run in circles.
  useEffect(() => {
    if (!isOfNow) void state.load()
  }, [isOfNow, state])

  const sheet = useTexts(saleCardTexts)
  const common = useTexts(commonTexts)
  const labelOf = usePeriodLabel()
  const { range } = state
  const days = windowOf(range, clock.now())
  const openShop = async ({ id, name }: TodayProps['shops'][number]) => {
    // Read at the tap, since the tab may have been drawn before midnight.
    const now = clock.now()
    const [today, days] = [businessToday(now), windowOf(range, now)]
    // The kinds 'mahina' and 'saal' are ruled out by name, because their window too can begin and
    // end today, as on the first day of a month. Only a true single day gets openDay.
    const isToday = range.kind !== 'mahina' && range.kind !== 'saal' && days?.from === today && days.to === today
    await open(salesDrilldown, {
      shopId: id,
      shopName: name,
      label: labelOf(range),
      dates: labelOf(fixedDays(range, now)),
      window: windowQuery(range, now),
      openDay: isToday ? () => openAccounts(id) : undefined,
    })
    // That page has read the shop's sales later, and may have shown another sum than this row.
    void state.rowOf(id)?.load()
  }

  // The kind of range and the number of shops are part of the key, because both change how high
  // the part above the rows is.
  const { last, onSize } = useKeptTop(
    `today_top/${shops.length}/${range.kind}`,
    shops.length > 1 ? SEVERAL_REM : ONE_REM,
  )
  // A ref, because changing it must not draw the tab again; StillTop reads it through a function.
  const isAsked = useRef(false)
  const show = async (range: V2BikriRange) => {
    isAsked.current = true
    await state.show(range)
    // Another range was chosen during the wait. That later call still needs the flag, and clears
    // it itself.
    if (!isSameRange(range, state.range)) return
    // The new figures must be on the screen before the flag falls, or their change of height would
    // no longer count as asked for.
    await painted()
    isAsked.current = false
  }

  // The Observer keeps its reads of round and isWhole to itself, so they don't draw the rows
  // again. Rows of other days are passed as undefined and show dots instead of old sums.
  return (
    <div className={styles.tab} data-look="v2">
      <V2BikriExplorer range={range} onChange={show} hasChips />
      <Observer>
        {() => (
          <StillTop key={ids} last={last} onSize={onSize} isAsked={() => isAsked.current} isComing={!state.isWhole}>
            <div className={styles.above}>
              <SawaalPravesh shops={shops} se={days?.from} tak={days?.to} asked={state.round} />
              <Total state={state} isOfNow={isOfNow} />
            </div>
          </StillTop>
        )}
      </Observer>
      <section className={styles.shops}>
        <header className={styles.heads}>
          <p className={styles.name}>
            <span>{common.shop}</span>
          </p>
          <p className={styles.figures}>
            <span>{sheet.approvedSheet}</span>
            <span>{sheet.pendingSheet}</span>
          </p>
        </header>
        <ul>
          {shops.map((shop) => (
            <AajRow
              key={shop.id}
              shop={shop}
              row={isOfNow ? state.rowOf(shop.id) : undefined}
              onTap={() => openShop(shop)}
              onRetry={state.load}
            />
          ))}
        </ul>
      </section>
    </div>
  )
})

interface TotalProps {
  state: AajState
  isOfNow: boolean
}

/** By itself: the whole tab would else be drawn anew with every shop that comes. */
const Total = observer(function Total({ state, isOfNow }: TotalProps) {
  const { good, shopCount } = state
  // A shop that is loading for the first time, has failed or is incomplete is not in good, so with
  // 6 of 7 the total stays away.
  return isOfNow && good.length === shopCount ? <AajTotals rows={good} /> : <Missing state={state} />
})

/** In place of a total that would lack a shop. */
const Missing = observer(function Missing({ state }: { state: AajState }) {
  const t = useTexts(salesTexts)
  const age = useAge(state.oldSince)
  const { missing, good, shopCount } = state
  // Gets false while nothing is missing, so there is then no load to repeat.
  useOnceOnline(missing > 0 && state.load)
  // One failed shop is enough to offer the retry, even while others are still coming. Rows of
  // another day count as 0 shops here, however many were good.
  if (missing === 0 || !state.isOfNow()) {
    return (
      <p className={styles.coming} data-testid="v2-aaj-kul-aa-raha">
        {t.totalWaiting(state.isOfNow() ? good.length : 0, shopCount)}
      </p>
    )
  }
  return (
    <Tap className={styles.missing} testId="v2-aaj-kul-ruka" onTap={state.load}>
      <InfoIcon width={22} />
      <span>
        {t.totalNotShown(missing)}
        {age && <small data-testid="today-age">{age}</small>}
      </span>
    </Tap>
  )
})
