/*
 * Holds the blocks below the day's main card: the money collected and its check, the one button
 * for the day, and tiles to other places. Closing a day reads all figures anew, hands them to a
 * confirming sheet, and on success shows the closed day and loads the state again. Tiles with an
 * address look up their opener in routeDoors and vanish where there is none.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { BvTile } from '#classic/kit/controls/BvTile.tsx'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { BvButton } from '#kit/controls/Button.tsx'
import { BankIcon, DocumentIcon, LabelIcon, LorryIcon, SparkleIcon, SwapIcon, TalkingIcon } from '#kit/icons.ts'
import { BvHint, BvNote, BvSection } from '#kit/layout/FormText.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { dMon } from '#unopened/kit/dates/shortDates.ts'
import { closedDayScreen, dinBandSheet } from '#unopened/sales/closed-day/screens.ts'
import { transferScreen } from '#unopened/stock/transfers/screens.ts'
import type { DayHomeState } from './DayHomeState.ts'
import { type DayFigures, purchasesWithoutAmount } from './dayFigures.ts'
import styles from './dayHome.module.css'
import { routeDoors } from './routeDoors.ts'

/** What came in, beside what should have. */
export function Collected({ figures }: { figures: DayFigures }) {
  // Without a summary `isEqual` is false, though nobody has compared anything. The note therefore
  // also asks for a defined `difference`, or an unknown result would look like a shortage.
  const { count, cash, upi, card, difference, isEqual } = figures
  // Cash and UPI keep their tiles even at 0, only faint; card gets one only above 0.
  const tiles = [['नक़द', cash], ['UPI', upi], ...(card > 0 ? [['कार्ड', card] as const] : [])] as const
  return (
    <section>
      <BvSection caption="जमा" top={0} />
      <div className={shared.chips8}>
        {tiles.map(([label, amount]) => (
          <p key={label} className={styles.collected} data-faint={amount <= 0 || undefined}>
            {label} <b>{formatExactRupees(amount)}</b>
          </p>
        ))}
      </div>
      {count > 0 && difference !== undefined && (
        <div className={styles.check}>
          {isEqual ? (
            <BvNote kind="green" mark="✓" size={12} text="हिसाब बराबर — ₹0 का फ़र्क़" testId="hisaab-farak" />
          ) : (
            <BvNote
              kind="red"
              mark="⚠"
              size={12}
              text={`${difference > 0 ? 'ज़्यादा' : 'कम'} — ${formatPaiseRupees(difference)} का फ़र्क़`}
              testId="hisaab-farak"
            />
          )}
        </div>
      )}
    </section>
  )
}

interface ActionProps {
  state: DayHomeState
  figures: DayFigures
  shop: Shop
  day: IsoDay
  /**
   * Called only while the day has no sheet at all, neither counted nor pending.
   */
  onEnter: () => unknown
}

/** What is to be done with the day: write it down, close it, or look at it. */
export const DayAction = observer(function DayAction({ state, figures, shop, day, onEnter }: ActionProps) {
  const app = useApp()
  const { count, pending } = figures
  const shopDay = { shopId: shop.id, day }
  // Loads once the screen is left, so that the button below goes by the day's present status.
  const showClosed = async () => {
    await open(closedDayScreen, { ...shopDay, shopName: shop.name })
    void state.load()
  }
  const closeDay = async () => {
    // The figures on the page may be old by now, so the sheet gets only what this call has just
    // read.
    const known = await state.figuresToClose()
    // Undefined if either the sales or the summary couldn't be read; half the figures close
    // nothing.
    if (!known) return snack('हिसाब पूरा नहीं खुला। दोबारा कोशिश करें।', { tone: 'error' })
    // Hides the outer `figures` on purpose of scope: from here on the name means the fresh ones,
    // and the old ones are out of reach.
    const { figures, summary } = known
    // One has come meanwhile, and the button says why it can't be tapped any more.
    if (figures.pending.count > 0) return
    // May be undefined; the sheet then gets no way to the purchases instead of one that does
    // nothing.
    const openPurchases = routeDoors['/purchases/list']
    // Resolves to something truthy only if the day was closed; leaving the sheet otherwise ends
    // here, with the page unchanged.
    const isClosed = await open(dinBandSheet, {
      ...shopDay,
      entries: figures.count,
      zeroPurchases: purchasesWithoutAmount(summary),
      sales: figures.sale,
      purchases: summary.purchaseAmount,
      variance: figures.difference ?? 0,
      cash: figures.cash,
      upi: figures.upi,
      openPurchases: openPurchases && (() => openPurchases(app)),
    })
    if (isClosed) await showClosed()
  }
  // Both counts matter. With 0 counted and 1 pending the day isn't empty: it goes on to the
  // closing button, which is then held back by the pending sheet.
  if (count === 0 && pending.count === 0) {
    return <BvButton radius={12} label={`बिक्री दर्ज करें — ${dMon(day)}`} testId="bikri-darj" onTap={onEnter} />
  }
  // Only a known true gets in here. Undefined falls through to the busy button, and a failed
  // lookup has become false, so the day can still be closed.
  if (state.isClosed) {
    return <BvButton outlined radius={12} label="दिन बंद है — देखें" testId="din-dekho" onTap={showClosed} />
  }
  // Becomes false with nothing pending, which both hides the hint and gives the button its
  // `closeDay`. With 1 pending the singular is used, with 3 the plural and the number.
  const why =
    pending.count === 1 ? 'पहले 1 पर्चा मंज़ूर होना बाक़ी है' : pending.count > 1 && `पहले ${pending.count} पर्चे मंज़ूर होने बाक़ी हैं`
  return (
    <div>
      <BvButton
        radius={12}
        label="दिन बंद करें"
        // Until it is known whether the day is closed, the button would become another one under the finger.
        busy={state.isClosed === undefined}
        testId="din-band-karo"
        onTap={why ? undefined : closeDay}
      />
      {why && (
        <div data-testid="din-band-wajah" className={styles.why}>
          <BvHint text={why} />
        </div>
      )}
    </div>
  )
})

export function MoneyAndStock({ shop }: { shop: Shop }) {
  const { id, name } = shop
  // The stock tile opens its screen directly, with this shop filled in as the sender, so it
  // doesn't depend on routeDoors as its neighbours do.
  return (
    <section>
      <BvSection caption="नक़दी और बैंक" top={0} />
      <div className={styles.tiles}>
        <RouteTile stacked label="भेजें" icon={<SwapIcon />} route="/finance/requests" />
        <RouteTile stacked label="जमा" icon={<BankIcon />} route="/cash-slip" />
        <BvTile
          stacked
          label="Stock move"
          icon={<LorryIcon />}
          testId="ghar-transfer"
          onTap={() => open(transferScreen, { from: { id, name } })}
        />
      </div>
    </section>
  )
}

export const Shortcuts = () => (
  <section>
    <BvSection caption="Shortcuts" top={0} />
    <div className={styles.shortcuts}>
      <RouteTile label="AI stock setup" icon={<SparkleIcon />} route="/ai-stock-setup" />
      <RouteTile label="Purchase report" icon={<DocumentIcon />} route="/purcha-report" />
      <RouteTile label="Team calls" icon={<TalkingIcon />} route="/team-calls" />
      <RouteTile label="Brand shortcuts" icon={<LabelIcon />} route="/settings/brand-shortcuts" />
    </div>
  </section>
)

interface RouteTileProps {
  label: string
  icon: ReactNode
  /**
   * Both the key into routeDoors and the end of the test id: "/cash-slip" gives "ghar/cash-slip".
   * Changing an address changes the id too.
   */
  route: string
  stacked?: boolean
}

/** Nothing where the address leads nowhere yet. */
function RouteTile({ route, ...tile }: RouteTileProps) {
  // Hooks have to run on each render, so this comes before the choice between tile and nothing.
  const app = useApp()
  const openPlace = routeDoors[route]
  return openPlace ? <BvTile {...tile} testId={`ghar${route}`} onTap={() => openPlace(app)} /> : null
}
