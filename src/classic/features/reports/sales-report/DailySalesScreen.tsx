/*
 * Shows the sales report for a chosen period, with a shop filter inside it. The period and today's
 * date decide which PeriodSales is loaded, while the shop is passed on to SalesOverview and causes
 * no new load here. Both choices are read from the screen filter memory at the start and written
 * back when changed. LoadView picks between the skeleton, the failure, the empty state and the
 * overview.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { endAll } from '#core/async/endAll.ts'
import { ScreenFilterMemory } from '#core/preferences/ScreenFilterMemory.ts'
import { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import { daysOf, TIME_PERIODS, type TimePeriod } from '#data/sales/periods/salesPeriods.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { FilterChipRow } from '#kit/controls/ChoiceChips.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { ChartIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { SalesOverview } from './SalesOverview.tsx'
import styles from './salesReport.module.css'

const MEMORY = 'daily_sales'

type Props = ScreenProps<{ title?: string }>

export default observer(function DailySalesScreen({ title, close }: Props) {
  const t = useTexts(reportTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const memory = app.get(ScreenFilterMemory)
  // Returns a function so that useState reads the memory on the first render and not on later
  // ones. A missing entry gives the usual value: fifteen days, or '' for the shop.
  const remembered = (name: string, usual: string) => () => String(memory.forScreen(MEMORY).get(name) ?? usual)
  const [period, setPeriod] = useState(remembered('selectedPeriod', 'fifteenDays') as () => TimePeriod)
  const [shopId, setShopId] = useState(remembered('selectedShopId', ''))
  const today = useToday()
  // Today is among the dependencies because the days of a period are counted from it. When the
  // date changes while the screen is open, the period has to be loaded anew.
  const sales = useLoad((app) => new PeriodSales(app, daysOf(period, today)), [period, today])
  // Loads again when the app returns to the front and when the sales revision changes. A MobX
  // reaction does not run on being set up, so this adds no load of its own at the start. The
  // returned cleanup ends both subscriptions, which would otherwise go on loading an object that
  // has been replaced.
  useEffect(() => {
    const changes = app.get(SalesTaazgi)
    const comeBack = (state: 'front' | 'hidden') => void (state === 'front' && sales.load())
    return endAll([app.platform.lifecycle.onChange(comeBack), reaction(() => changes.revision, sales.load)])
  }, [app, sales])
  // A different period changes the state, and useLoad then makes the new load. Picking the current
  // one changes nothing there, so it loads directly and the tap works as a refresh.
  const show = (chosen: string) => {
    setPeriod(memory.remember(MEMORY, 'selectedPeriod', chosen as TimePeriod))
    if (chosen === period) return sales.load()
  }
  const periods = (
    <FilterChipRow
      label={t.period}
      value={period}
      items={TIME_PERIODS.map((value) => ({ value, label: t[value], testId: `report-${value}` }))}
      onPick={show}
    />
  )
  return (
    <Page
      title={title ?? t.reports}
      backTestId="report-back"
      below={periods}
      onBack={close}
      onRefresh={sales.load}
      testId="sales-report"
    >
      <LoadView
        of={sales}
        skeleton={
          <p className={styles.loading} role="status">
            <Ring size={24} />
            {t.loadingSales}
          </p>
        }
        failed={t.salesNotLoaded}
        retry={common.retry}
        retryTestId="report-retry"
        failedTestId="report-failed"
        empty={
          <ModernEmptyState
            icon={<ChartIcon width={48} />}
            title={t.noSalesData}
            text={t.noSalesFor(t[period].toLowerCase())}
            testId="report-empty"
          />
        }
      >
        {() => (
          <SalesOverview
            of={sales}
            shopId={shopId}
            onShop={(id) => setShopId(memory.remember(MEMORY, 'selectedShopId', id))}
          />
        )}
      </LoadView>
    </Page>
  )
})
