/*
 * Shows one shop's register for one month as a sheet of days, in bottles or rupees. The page makes
 * its own MonthlyRegisterProvider, gives it the selected shop once that is known, and from then on
 * draws whichever load the provider holds. Stepping the month replaces that load, while the switch
 * between bottles and rupees only changes how the same report is drawn. Register narrows the
 * report by the filter and passes rows and day columns on to SheetView.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { MonthlyRegisterReport } from '#data/stock/printed-registers/MonthlyRegister.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { PeriodStepper } from '#kit/controls/PeriodStepper.tsx'
import { ErrorMarkIcon, NumbersIcon, RupeeIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { SkeletonList, SkeletonLoader } from '#kit/layout/Skeleton.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import { MonthlyRegisterProvider } from './MonthlyRegisterProvider.ts'
import styles from './monthlyRegister.module.css'
import { RegisterFilters, SummaryChips } from './RegisterFilters.tsx'
import { dayColumns, registerSheetOf, type SheetFilter } from './registerSheet.ts'
import { SheetView } from './SheetView.tsx'

/**
 * Neither a category nor a size is chosen: the filter each opened page begins with.
 */
const ALL: SheetFilter = { category: undefined, size: undefined }

export default observer(function MonthlyRegister({ close }: ScreenProps<object>) {
  const t = useTexts(reportTexts)
  const app = useApp()
  const { selectedShop, dukaanein, ensureLoaded } = app.get(ShopSelectionProvider)
  const { date } = useDates()
  // Made once for each mounted page and not shared through the app, so a register opened anew
  // begins at the current month, in bottles and without a shop.
  const [state] = useState(() => new MonthlyRegisterProvider(app))
  // The filter outlives a change of month.
  const [filter, setFilter] = useState(ALL)
  useEffect(() => void ensureLoaded(), [ensureLoaded])
  // Undefined until a shop is selected. The effect below then waits, and the page asks for a shop
  // instead of loading.
  const shopId = selectedShop?.id
  useEffect(() => {
    // A shop that is chosen elsewhere meanwhile isn't followed.
    if (shopId && !state.shopId) state.setShop(shopId)
  }, [state, shopId])
  // After midnight another column is today's.
  useToday()
  // shiftMonth is taken off its object here, and toggleView is handed over in the same way below.
  // Both use `this`, so they work only as long as they are bound to the state.
  const { month, showAmount, shiftMonth } = state
  // Label and icon name what a tap will bring, not what is shown now: with rupees on the sheet,
  // the button offers quantities.
  const toggle = showAmount ? { label: t.showQuantity, Icon: NumbersIcon } : { label: t.showAmount, Icon: RupeeIcon }
  const actions = (
    <IconButton
      label={toggle.label}
      icon={<toggle.Icon width={24} height={24} />}
      testId="register-toggle"
      onTap={state.toggleView}
    />
  )
  // The subtitle names the provider's shop and not the selected one, so it matches the sheet even
  // after another shop is chosen elsewhere. In the current month onNext is undefined; one step
  // back, "2026-02" sorts before "2026-03" and the way forward is open again.
  const top = (
    <>
      <CustomAppBar title={t.monthlyRegister} subtitle={dukaanein.get(state.shopId)} actions={actions} onBack={close} />
      <div className={styles.month}>
        <PeriodStepper
          label={<b>{date(`${month}-01` as IsoDay, 'MMMM yyyy')}</b>}
          testId="register-month"
          onPrev={() => shiftMonth(-1)}
          onNext={state.canGoToNextMonth() ? () => shiftMonth(1) : undefined}
        />
      </div>
    </>
  )
  return (
    <Page ownScroll top={top} testId="monthly-register">
      {state.shopId ? (
        <LoadView
          of={state.register}
          skeleton={
            <div className={styles.skeleton}>
              <SkeletonList count={10} row={<SkeletonLoader height={32} />} />
            </div>
          }
          failed={t.monthRegisterNotLoaded}
          icon={<ErrorMarkIcon width={48} />}
          retryTestId="register-retry"
        >
          {(report) =>
            report.categories.length === 0 ? (
              <StateView text={t.emptyMonth} />
            ) : (
              <Register report={report} showAmount={showAmount} filter={filter} onFilter={setFilter} />
            )
          }
        </LoadView>
      ) : (
        <StateView text={t.shopForRegister} />
      )}
    </Page>
  )
})

/**
 * The filter belongs to the page and is only passed through here, because this component exists
 * only while a report with categories is on show.
 */
interface RegisterProps {
  report: MonthlyRegisterReport
  showAmount: boolean
  filter: SheetFilter
  onFilter: (filter: SheetFilter) => void
}

/**
 * Two kinds of emptiness are kept apart: a month without categories never gets here, while a
 * filter that leaves no rows is told below the filters, so it can still be changed. The filters
 * get the whole report, the summary chips only the filtered sheet.
 */
function Register({ report, showAmount, filter, onFilter }: RegisterProps) {
  const t = useTexts(reportTexts)
  // With thousands of goods, a tap on rupees or bottles would add all of them up again.
  const sheet = useMemo(() => registerSheetOf(report, filter), [report, filter])
  // Kept out of the memo above because the columns depend on the day as well: at midnight they are
  // made anew without adding up the rows again.
  const columns = dayColumns(report, useToday())
  return (
    <div className={styles.register}>
      <RegisterFilters report={report} filter={filter} onFilter={onFilter} />
      <SummaryChips sheet={sheet} />
      {sheet.rows.length === 0 ? (
        <StateView text={t.noneMatch} />
      ) : (
        <SheetView rows={sheet.rows} columns={columns} showAmount={showAmount} />
      )}
    </div>
  )
}
