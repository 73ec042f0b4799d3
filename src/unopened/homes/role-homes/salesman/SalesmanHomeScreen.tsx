/*
 * Finds out first whether there is a shop at all, and only then shows its day. ShopDay makes one
 * SalesmanDayState and gives it to the header, the strip of days and the cards that open an entry.
 * The figures do not pass through it: the state sets the filter of the DashboardProvider, and the
 * cards read their amounts there.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { RangeStrip } from '#classic/kit/dates/RangeStrip.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { NoShopAssignedView } from '#unopened/kit/home/NoShopAssignedView.tsx'
import { homePlaces } from '../places.ts'
import { useFollowing } from '../useFollowing.ts'
import { ClosingCard } from './cards/ClosingCard.tsx'
import { CashBankCard, PurchaseCard, TransferCard } from './cards/DayCards.tsx'
import { SalesCard } from './cards/SalesCard.tsx'
import { ServerCards } from './cards/ServerCards.tsx'
import { SalesmanDayState } from './SalesmanDayState.ts'
import { SalesmanHeader } from './SalesmanHeader.tsx'
import styles from './salesman.module.css'

/** One shop's day, for whoever sells there. */
export default observer(function SalesmanHome() {
  const shops = useApp().get(ShopSelectionProvider)
  // void drops the promise, because React would take a returned value for the effect's clean-up.
  useEffect(() => void shops.ensureLoaded(), [shops])
  // Asked before loading and failure, so a reload that runs or fails does not take the page away
  // from someone who has a shop.
  if (shops.shops.length > 0 || shops.selectedShop) return <ShopDay />
  // The first drawing comes before the effect has run: nothing is loading yet, and hasLoaded alone
  // keeps "no shop" from flashing up.
  if (!shops.failure && (shops.isLoading || !shops.hasLoaded)) return <Waiting />
  return (
    <Page>
      <NoShopAssignedView hasFailed={Boolean(shops.failure)} onRetry={shops.loadShops} />
    </Page>
  )
})

const ShopDay = observer(function ShopDay() {
  const app = useApp()
  const t = useTexts(commonTexts)
  const dashboard = app.get(DashboardProvider)
  // Made once for as long as the page is mounted. A new one at each drawing would forget the
  // chosen range and the picked day.
  const [state] = useState(() => new SalesmanDayState(app))
  useFollowing(state)
  // Inferred, as no summary and no loading could also mean that nothing was asked for yet: that is
  // so until a shop filter is set.
  const hasFailed = !dashboard.summary && !dashboard.isLoading && dashboard.shopFilter !== undefined
  return (
    <Page onRefresh={dashboard.loadDashboard} testId="salesman-home">
      <SalesmanHeader state={state} />
      {state.range && (
        <div className={styles.strip}>
          <RangeStrip
            rangeLabel={state.range}
            selectedDate={state.stripDate}
            onDateTapped={state.pick}
            hasData={() => false}
            all={{ label: t.all, onTap: () => state.pick(undefined) }}
          />
        </div>
      )}
      <div className={styles.cards}>
        {hasFailed && (
          <Strip tone="bad" action={t.tryAgain} testId="home-failed" onTap={dashboard.loadDashboard}>
            {t.couldNotLoad}
          </Strip>
        )}
        <SalesCard state={state} />
        <PurchaseCard state={state} />
        <ClosingCard />
        <ServerCards part="cashSlip" />
        <CashBankCard onOpen={() => homePlaces.cash(app)} />
        <TransferCard />
        <ServerCards part="shortcuts" />
      </div>
    </Page>
  )
})
