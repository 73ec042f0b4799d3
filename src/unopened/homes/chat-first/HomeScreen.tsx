/*
 * Puts the home page together and holds the choice of day and period. The outer component waits
 * for a selected shop; the inner one turns the choice into a range, builds a DayHomeState for it
 * and hands that to the card and the sections. Another choice or shop gives a new state, while the
 * sheets of the last week are shared between them. Loading again is set off by pulling, by tapping
 * what is already marked, by coming back from an entry, and by news of sales.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { debounce } from '#core/async/debounce.ts'
import { addDays, type DayRange, type IsoDay, phoneToday } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { type BvPeriod, BvSegment } from '#kit/controls/Segment.tsx'
import { pickRange } from '#kit/dates/pickDate.ts'
import { ShopIcon } from '#kit/icons.ts'
import { BvNote } from '#kit/layout/FormText.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { BvKankaal } from '#kit/layout/Skeleton.tsx'
import { BvKhali } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { open } from '#kit/stack/open.tsx'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { DayStrip } from '#unopened/kit/dates/DayStrip.tsx'
import { saleEntryScreen } from '#unopened/sales/size-entry/screens.ts'
import { DayCard } from './DayCard.tsx'
import { DayHomeState, weekOf } from './DayHomeState.ts'
import { Collected, DayAction, MoneyAndStock, Shortcuts } from './DaySections.tsx'
import { periodRange } from './dayFigures.ts'
import styles from './dayHome.module.css'
import { HomeHeader } from './HomeHeader.tsx'

const AGAIN = 'Dobara koshish'
/** A sale that was entered may raise it several times. */
const PAUSE_MS = 300

interface Choice {
  readonly day: IsoDay
  readonly period: BvPeriod
  /**
   * Set by the range picker and kept when another period is chosen, so that the picker can open
   * with it again.
   */
  readonly range?: DayRange | undefined
}

/** One shop's day in figures, and the way to closing it. */
export default observer(function HomeScreen() {
  const { selectedShop, ensureLoaded, loadShops, isLoading } = useApp().get(ShopSelectionProvider)
  // `void` drops the promise, since an effect may return only a cleanup function.
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  const today = useToday()
  const [chosen, choose] = useState<Choice>()
  // The default isn't stored, so an untouched page moves on with `today` at the change of date.
  // Once something is chosen, that day stays.
  const choice = chosen ?? { day: today, period: 'Day' }
  // The choice is kept up here, so switching the shop doesn't lose the day one was looking at.
  if (selectedShop) return <ShopDays shop={selectedShop} today={today} choice={choice} choose={choose} />
  return (
    <Page look="bv" top={<HomeHeader />} testId="chat-first-home">
      {isLoading ? (
        <BvKankaal rows={4} />
      ) : (
        <BvKhali
          icon={<ShopIcon width={40} />}
          message="कोई दुकान चुनी नहीं है।"
          action={{ label: AGAIN, onTap: loadShops }}
        />
      )}
    </Page>
  )
})

interface Props {
  shop: Shop
  today: IsoDay
  choice: Choice
  choose: (choice: Choice) => void
}

const ShopDays = observer(function ShopDays({ shop, today, choice, choose }: Props) {
  const app = useApp()
  const { day, period, range } = choice
  const { from, to } = periodRange(period, day, range)
  const isDay = period === 'Day'
  const { id: shopId, name: shopName } = shop
  // `day` is left out of the dependencies: going from day to day must pass on the same object, or
  // the week would be fetched anew each time.
  const week = useMemo(() => weekOf(app, shopId, today), [app, shopId, today])
  // The dependencies are plain values besides `week`, so an equal choice in a new object doesn't
  // throw the state away.
  const state = useLoad(
    (app) => new DayHomeState(app, { shopId, day, today, from, to, isDay }, week),
    [shopId, day, today, from, to, isDay, week],
  )
  useEffect(() => {
    // Three changes in quick succession, each within 300 ms of the last, end in one load.
    const reload = debounce(PAUSE_MS, () => void state.load(), app.platform.clock)
    // A reaction runs its effect only when the revision changes, not at the start, so the first
    // load isn't doubled.
    const stop = reaction(
      () => app.get(SalesTaazgi).revision,
      () => reload(),
    )
    // First no new calls, then the waiting one is dropped; otherwise a timer could still load a
    // state that the page has left.
    return () => {
      stop()
      reload.cancel()
    }
  }, [app, state])
  // What is marked already is loaded anew.
  const pickDay = (picked: IsoDay) => {
    // A day tapped during a custom period leaves that period and shows the day alone.
    if (period === 'Custom') return choose({ ...choice, day: picked, period: 'Day' })
    return picked === day ? state.load() : choose({ ...choice, day: picked })
  }
  const pickPeriod = async (picked: BvPeriod) => {
    if (picked !== 'Custom') return picked === period ? state.load() : choose({ ...choice, period: picked })
    // Custom asks again even if it is already selected, as that is the way to change the range.
    // With today at 2024-05-10 one can go back to 2022-01-01, and the picker first offers
    // 2024-05-04 to 2024-05-10, seven days.
    const chosen = await pickRange({
      min: `${Number(today.slice(0, 4)) - 2}-01-01`,
      max: today,
      initial: range ?? { from: addDays(today, -6), to: today },
    })
    // Leaving the picker keeps the old choice. The day becomes the end of the range, which
    // DayHomeState expects of its `day`.
    if (chosen) choose({ period: picked, range: chosen, day: chosen.to })
  }
  // Takes its own `day`, because the note about missing entries opens a day other than the marked
  // one. It loads only if the screen reports an entry.
  const enterSale = async (day: IsoDay) => {
    if (await open(saleEntryScreen, { shopId, shopName, day })) void state.load()
  }
  // A shop without a creation date sets no lower limit; otherwise its date is turned into a day
  // first, to be compared with days.
  const missing = state.missing(shop.createdAt && phoneToday(shop.createdAt))
  // The note speaks of the last week whatever day or period is chosen, and its button takes the
  // last day in the list; the length check makes the `!` sound. The closing button appears for a
  // single day only, as a period can't be closed.
  return (
    <Page look="bv" top={<HomeHeader shop={shop} />} onRefresh={state.load} testId="chat-first-home">
      <div className={styles.choice}>
        <DayStrip selected={day} done={state.done} onSelect={pickDay} />
        <BvSegment selected={period} onSelect={pickPeriod} />
        {missing.length > 0 && (
          <BvNote
            kind="amber"
            mark="⚠"
            size={12}
            text={`इस हफ़्ते ${missing.length} दिन की entry बाक़ी है`}
            action="ठीक करें"
            testId="din-baaki"
            actionTestId="din-baaki-theek"
            onAction={() => enterSale(missing.at(-1)!)}
          />
        )}
      </div>
      <LoadView
        of={state}
        skeleton={<BvKankaal rows={4} />}
        failed="बिक्री का रिकॉर्ड नहीं मिला"
        retry={AGAIN}
        icon={<ShopIcon width={40} />}
      >
        {(figures) => (
          <div className={styles.blocks}>
            <DayCard state={state} figures={figures} from={from} to={to} isDay={isDay} />
            <Collected figures={figures} />
            {isDay && (
              <DayAction state={state} figures={figures} shop={shop} day={day} onEnter={() => enterSale(day)} />
            )}
            <MoneyAndStock shop={shop} />
            <Shortcuts />
          </div>
        )}
      </LoadView>
    </Page>
  )
})
