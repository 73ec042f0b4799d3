/*
 * Shows one person's own day at a shop in four cards: his report, the sheets, the cash he holds
 * and the expenses posted. All four read one SalesmanKhateState, which belongs to an app and a
 * shop and is loaded, followed and stopped by effects of the page. The cards take separate loads
 * from it, so one can fail while the others show their figures. Writing opens the report form with
 * what the state knows of the day, and what the form gives back leads the page to the report just
 * sent.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useMemo } from 'react'
import { formatPaise, formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { addDays } from '#core/time/businessDay.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { isExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { dayReportNoticeTexts } from '#data/money/day-reports/notices/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { cashHandoverScreen } from '#features/money/cash/screens.ts'
import { openCashCountForGroup } from '#features/money/cash-count/screens.ts'
import { V2Button } from '#kit/controls/Button.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { CalculatorIcon, SwapIcon } from '#kit/icons.ts'
import { useRefresh } from '#kit/layout/HeadedScroll.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { type Loading, LoadView, useAge } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useOnceOnline } from '#kit/layout/useOnceOnline.ts'
import { DeclDateRow } from '#kit/sales/DeclDateRow.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { AccountsCard } from './AccountsCard.tsx'
import { DeclChips } from './DeclChips.tsx'
import styles from './dayAccounts.module.css'
import { dayReportForm } from './doors.ts'
import { Loads } from './Loads.tsx'
import { SalesmanKhateState } from './SalesmanKhateState.ts'
import { SheetLines } from './SheetLines.tsx'
import type { OwnAccounts } from './screens.ts'
import { useExpenseMethods } from './useExpenseMethods.ts'

/**
 * Counted back from today: on the 10th the picker's lower bound is the 3rd.
 */
const DAYS_BACK = 7

/** What somebody has reported of the shop's money on one day, what the sheets say, and what he holds. */
export default observer(function V2SalesmanKhate({ shop, role = 'salesman' }: OwnAccounts) {
  const app = useApp()
  const dates = useTexts(dateTexts)
  const { id: shopId, name: shopName } = shop
  // Another app or shop gives a new state, and the effects that depend on it then stop the old one
  // and load the new one. Redraws in between must get the same object, or each would load again
  // and lose the chosen day.
  const state = useMemo(() => new SalesmanKhateState(app, shopId), [app, shopId])
  useEffect(() => {
    void state.load()
    // Loaded ahead: the form must also open when the line has gone meanwhile.
    dayReportForm.screen.load().catch(() => {})
    return state.stop
  }, [state])
  // What onChange returns is the effect's cleanup. The void keeps the listener's own result empty,
  // whether it has started a comeBack or not.
  useEffect(() => app.platform.lifecycle.onChange((now) => void (now === 'front' && state.comeBack())), [app, state])
  // follow gives back the function that ends the following, and React calls it when the state
  // changes or the page goes.
  useEffect(() => state.follow(), [state])
  // A refresh by hand takes the same way as a return to the front, so it can also move the page on
  // to a new day, which a plain load would not be asked to do.
  useRefresh(state.comeBack)
  const { day, today } = state
  const pickDay = async () => {
    const title = dates.changeDate
    const chosen = await pickDate({ title, min: addDays(today, -DAYS_BACK), max: today, initial: day })
    if (chosen) void state.show(chosen)
  }
  const write = async () => {
    // toWrite comes last in the spread, so its fields win over those named before it. The form
    // gives back nothing when it is closed without sending, and the page then stays as it was.
    const sent = await open(dayReportForm, { shopId, shopName, role, ...state.toWrite })
    if (sent) await state.showSent(sent)
  }
  return (
    <div className={styles.view} data-look="v2" data-testid="v2-skhate">
      <AccountsCard>
        <DeclDateRow
          date={formatDayLabel(dates, day, today)}
          dateTestId="v2-skhate-date"
          changeTestId="v2-skhate-date-change"
          onChange={pickDay}
        />
      </AccountsCard>
      <ReportCard state={state} role={role} onWrite={write} />
      <SheetCard state={state} />
      <CashCard state={state} shop={shop} />
      <ExpensesCard state={state} />
    </div>
  )
})

const ReportCard = observer(function ReportCard({
  state,
  role,
  onWrite,
}: {
  state: SalesmanKhateState
  role: string
  onWrite: () => unknown
}) {
  const t = useTexts(dayReportTexts)
  const { couldNotLoad } = useTexts(commonTexts)
  const { report, receipt } = state
  const { value, hasFailed } = report
  // True for a first load alone. While a report that is already there is loaded again, the button
  // stays usable; after a failed first load it is usable too, because isLoading has ended by then.
  const isComing = report.isLoading && value === undefined
  // Gets a function to call only after a failure, and false otherwise. It prefers renew and falls
  // back to load where a loading has no renew.
  useOnceOnline(hasFailed && (report.renew ?? report.load))
  // An age is asked for only when there is a receipt to be old. If loading fails while a receipt
  // is held, the warning is that age instead of the plain words for a failure, so the reader knows
  // the figures below are not fresh.
  const age = useAge(receipt && report.readAt)
  // noGroup has no words here because it gets its own line below in another style; with words it
  // would be told twice.
  const refused = { notAvailable: t.notOnServerYet, forbidden: t.mayNotSee, noGroup: undefined }
  const trouble = hasFailed ? (age ?? couldNotLoad) : typeof value === 'string' && refused[value]
  return (
    <AccountsCard title={t.myDayReport} testId="v2-skhate-decl">
      <div className={styles.lines}>
        {isComing && <Loads />}
        {value === 'noGroup' && <p className={styles.bad}>{t.groupNotFound}</p>}
        {trouble && (
          <p className={styles.warn} data-testid="v2-skhate-decl-status">
            {trouble}
          </p>
        )}
        {typeof value === 'object' && !receipt && (
          <p className={styles.soft} data-testid="v2-skhate-decl-status">
            {t.notSentYet}
          </p>
        )}
        {receipt && <Receipt receipt={receipt} role={role} />}
      </div>
      <V2Button
        outlined={receipt !== undefined}
        label={receipt ? t.changeAndSend : t.write}
        minHeight={46}
        fontSize={16}
        testId="v2-skhate-likho"
        // Until the user's last report has loaded, he would write a new one without knowing that one.
        onTap={isComing ? undefined : onWrite}
      />
    </AccountsCard>
  )
})

function Receipt({ receipt, role }: { receipt: DeclReceipt; role: string }) {
  const t = useTexts(dayReportTexts)
  const cash = useTexts(cashTexts)
  const { sentVersion } = useTexts(dayReportNoticeTexts)
  // Amounts that are zero and amounts that are unknown are treated differently below. A cash
  // expense or handover of 0 drops its line, while a net cash of 0 is shown and only undefined
  // drops it. A counted cash of 0 is a count and shows as an amount; undefined reads as not
  // counted.
  const { version, handedOver, netReportedCash, countedCash, pendingHandover, reconciliation, review } = receipt
  return (
    <>
      <p className={styles.soft} data-testid="v2-skhate-decl-status">
        {sentVersion(version)}
      </p>
      <KeyValue label={cash.cashReceived} value={formatPaise(receipt.cashReceived)} />
      <KeyValue label={t.digitalTotal} value={formatPaise(receipt.digitalTotal)} />
      {receipt.cashExpense > 0 && <KeyValue label={t.cashExpenses} value={formatPaise(receipt.cashExpense)} />}
      {handedOver > 0 && <KeyValue label={t.cashHandedOver} value={formatPaise(handedOver)} />}
      {netReportedCash !== undefined && (
        <KeyValue label={t.netCash} value={formatPaise(netReportedCash)} testId="v2-skhate-net" />
      )}
      <KeyValue
        label={cash.cashCounted}
        value={countedCash === undefined ? cash.notCounted : formatPaise(countedCash)}
      />
      {pendingHandover !== undefined && <KeyValue label={cash.handoverPending} value={formatPaise(pendingHandover)} />}
      <DeclChips
        milan={reconciliation.milan}
        pendingReason={reconciliation.pendingReason}
        review={review}
        role={role}
        milanTestId="v2-skhate-milan"
      />
    </>
  )
}

const SheetCard = observer(function SheetCard({ state }: { state: SalesmanKhateState }) {
  const { saleSheet } = useTexts(saleCardTexts)
  return (
    <AccountsCard title={saleSheet} testId="v2-skhate-sheet">
      <Lines of={state.sheet}>{(sheet) => <SheetLines sheet={sheet} />}</Lines>
    </AccountsCard>
  )
})

/**
 * The two amounts of this card have different units: inHand is rupees, waiting is paise. With
 * inHand 26,500 and waiting 500,000, the handover that waits is 5,000 rupees, and 21,500 would be
 * left once it is accepted. So they need different formatters, and neither may be added to the
 * other as it is. A negative inHand is possible and gets a warning under it.
 */
const CashCard = observer(function CashCard({ state, shop }: { state: SalesmanKhateState; shop: OwnAccounts['shop'] }) {
  const app = useApp()
  const t = useTexts(dayReportTexts)
  const { handOverCash } = useTexts(cashTexts)
  const { belowZero } = useTexts(ledgerTexts)
  const handOver = async () => {
    await open(cashHandoverScreen, { shopId: shop.id, shopName: shop.name })
    // Loads again however the handover screen was closed, since its result isn't looked at.
    void state.load()
  }
  return (
    <AccountsCard title={t.myCash} testId="v2-skhate-cash">
      <Lines of={state.cash} isTall>
        {({ inHand, waiting }) => (
          <>
            <KeyValue strong big label={t.cashAtShop} value={formatSignedRupees(inHand)} testId="v2-skhate-in-hand" />
            {inHand < 0 && <p className={styles.warn}>{belowZero}</p>}
            <p className={styles.small}>{t.systemBalance}</p>
            {waiting !== undefined && (
              <KeyValue label={t.handoverAwaiting} value={formatPaise(waiting)} testId="v2-skhate-waiting" />
            )}
          </>
        )}
      </Lines>
      <SideBySide keepsWords>
        <V2Button
          outlined
          icon={<CalculatorIcon />}
          label={app.get(Bhasha).configText('count.title')}
          testId="v2-skhate-cash-count"
          onTap={() => openCashCountForGroup(app, { shopId: shop.id, day: state.day })}
        />
        <V2Button outlined icon={<SwapIcon />} label={handOverCash} testId="v2-skhate-saunpo" onTap={handOver} />
      </SideBySide>
    </AccountsCard>
  )
})

const ExpensesCard = observer(function ExpensesCard({ state }: { state: SalesmanKhateState }) {
  const t = useTexts(dayReportTexts)
  const { dotPair } = useTexts(workTexts)
  const heads = useTexts(expenseTexts)
  const methods = useExpenseMethods()
  const { wrongAmount } = useTexts(ledgerTexts)
  const { receipt } = state
  // Paise from the report, not from the posted expenses: a cash expense of 8,000 and another of
  // 2,000 make 10,000, or 100 rupees. Without a receipt it is 0 and its line stays away. It can
  // stand under an empty list, which tells that expenses were written in the report but none are
  // posted.
  const claimed = receipt ? receipt.cashExpense + receipt.nonCashExpense : 0
  const methodOf = (sent: string) => {
    // Lower case has to come before the replacement, which heeds case: ' Bank_Transfer ' becomes
    // 'bank_transfer' and then 'bank'. Text that isExpenseMethod doesn't know is shown trimmed, in
    // the case it was sent in.
    const method = sent.trim().toLowerCase().replace('bank_transfer', 'bank')
    return isExpenseMethod(method) ? methods[method] : sent.trim()
  }
  return (
    <AccountsCard title={t.postedForDay} testId="v2-skhate-expenses">
      <Lines of={state.expenses}>
        {(expenses) => (
          <>
            {expenses.length === 0 && <p className={styles.soft}>{t.nonePosted}</p>}
            {expenses.map(({ id, description, categoryName, paymentMethod, amount }) => {
              // A description of nothing but spaces falls back to the category's name. An empty
              // method leaves the name alone, without a dangling dot.
              const [what, method] = [headNameFor(description.trim() || categoryName, heads), methodOf(paymentMethod)]
              return (
                <KeyValue key={id} label={method ? dotPair(what, method) : what} value={formatPaiseRupees(amount)} />
              )
            })}
            {expenses.length > 0 && <p className={styles.soft}>{wrongAmount}</p>}
            {claimed > 0 && (
              <KeyValue line label={t.expensesWritten} value={formatPaise(claimed)} testId="v2-skhate-claimed" />
            )}
          </>
        )}
      </Lines>
    </AccountsCard>
  )
})

interface LinesProps<T> {
  of: Loading<T>
  isTall?: boolean
  children: (value: T) => ReactNode
}

/**
 * The comma after T keeps the parser from reading the type parameter as a JSX tag. Children is a
 * function because it needs a loaded value, which LoadView hands to it; until then the placeholder
 * rows stand there.
 */
const Lines = <T,>({ of, isTall = false, children }: LinesProps<T>) => (
  <div className={styles.lines}>
    <LoadView of={of} skeleton={<Loads isTall={isTall} />}>
      {children}
    </LoadView>
  </div>
)
