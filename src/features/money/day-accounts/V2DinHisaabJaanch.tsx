/*
 * Shows what the staff of a shop have reported for one day, together with what the sheets of that
 * day say. Without a shop id there is nothing to load, so the page asks for a shop and makes no
 * state. Otherwise Check makes a JaanchState, loads it and hands the same object to the strip and
 * to the list, which read separate parts of it. A chosen date or a refresh goes through that
 * state, and the observers redraw from what it then holds.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { may } from '#core/access/permissions.ts'
import { formatPaise } from '#core/money/amountText.ts'
import type { DeclSheet } from '#data/money/day-reports/DeclSheet.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { pickDate } from '#kit/dates/pickDate.ts'
import { V2FormCard } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { DeclDateRow } from '#kit/sales/DeclDateRow.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './dayAccounts.module.css'
import { JaanchState } from './JaanchState.ts'
import { ReportRow } from './ReportRow.tsx'
import type { DayAccountCheck, OwnAccounts } from './screens.ts'

/**
 * Lower bound of the date picker, an ISO day like the others it gets. The upper bound is the
 * state's today, so a coming day isn't offered.
 */
const FIRST_DAY = '2000-01-01'

export default function V2DinHisaabJaanch({ shop, role, close }: ScreenProps<DayAccountCheck>) {
  const t = useTexts(dayReportTexts)
  const head = <V2Header title={t.staffReports} onBack={close} />
  return shop?.id ? (
    <Check shop={shop} role={role} head={head} />
  ) : (
    <V2Page pad="16px" top={head}>
      <p className={styles.accent} data-testid="v2-jaanch-pick-shop">
        {t.chooseShop}
      </p>
    </V2Page>
  )
}

interface Props {
  shop: OwnAccounts['shop']
  role: string
  head: React.ReactNode
}

const Check = observer(function Check({ shop, role, head }: Props) {
  const app = useApp()
  const t = useTexts(dayReportTexts)
  const dates = useTexts(dateTexts)
  // The initialiser runs at the first render of this mount, so later redraws keep the same state
  // with its chosen day and loaded values.
  const [state] = useState(() => new JaanchState(app, shop.id))
  useEffect(() => {
    void state.load()
    // Handed over uncalled for React to run on unmount, so stop must work when called without its
    // object, as must refresh and load where they are passed on below.
    return state.stop
  }, [state])
  const { day, today } = state
  const pickDay = async () => {
    const chosen = await pickDate({ title: dates.changeDate, min: FIRST_DAY, max: today, initial: day })
    // A picker that was closed without a choice leaves the day as it is.
    if (chosen) void state.show(chosen)
  }
  return (
    <V2Page pad="12px 16px" top={head} onRefresh={state.refresh}>
      <V2FormCard>
        <DeclDateRow
          date={formatDayLabel(dates, day, today)}
          note={shop.name}
          changeTestId="v2-jaanch-date-change"
          onChange={pickDay}
        />
      </V2FormCard>
      {!may(role, 'checkDeclarations') && (
        <p className={styles.soft} data-testid="v2-jaanch-view-only">
          {t.viewOnly}
        </p>
      )}
      <SheetStrip state={state} />
      <Reports state={state} role={role} />
    </V2Page>
  )
})

const SheetStrip = observer(function SheetStrip({ state }: { state: JaanchState }) {
  const t = useTexts(dayReportTexts)
  const { couldNotLoad } = useTexts(commonTexts)
  // A value wins over a failure below: figures that the state still holds stay in the strip when
  // loading them again fails.
  const { value, hasFailed } = state.sheet
  const words = ({ records, received, credit }: DeclSheet) => {
    if (records === 0) return t.noSheetYet
    const sold = `${t.receivedOnSheets} ${formatPaise(received)}`
    // Both amounts are paise. Received 4,711,000 with no credit gives the first part alone, for
    // 47,110 rupees; a credit of 50,000 adds a second part for 500 rupees.
    return credit > 0 ? `${sold} · ${t.creditOnSheets} ${formatPaise(credit)}` : sold
  }
  return (
    <p className={styles.strip} data-testid="v2-jaanch-sheet">
      {value ? words(value) : hasFailed ? couldNotLoad : '…'}
    </p>
  )
})

const Reports = observer(function Reports({ state, role }: { state: JaanchState; role: string }) {
  const t = useTexts(dayReportTexts)
  const { value, isLoading, hasFailed } = state.reports
  return (
    <LoadView
      of={{ value, isLoading, hasFailed, load: state.load, renew: state.refresh }}
      failedTestId="v2-jaanch-status"
    >
      {(reports) => {
        // The loaded value may be a word instead of an object with receipts, so the words must be
        // dealt with before receipts is read. Any word besides noGroup and forbidden reads as not
        // on the server yet.
        if (reports === 'noGroup') return <p className={styles.bad}>{t.groupNotFound}</p>
        if (typeof reports === 'string') {
          return (
            <p className={styles.warn} data-testid="v2-jaanch-status">
              {reports === 'forbidden' ? t.mayNotSee : t.notOnServerYet}
            </p>
          )
        }
        // An empty list is a proper answer, that nobody has reported, and so looks different from
        // a failure.
        if (reports.receipts.length === 0) {
          return (
            <p className={styles.soft} data-testid="v2-jaanch-empty">
              {t.noReports}
            </p>
          )
        }
        return reports.receipts.map((receipt) => (
          <ReportRow key={receipt.id} state={state} receipt={receipt} role={role} />
        ))
      }}
    </LoadView>
  )
})
