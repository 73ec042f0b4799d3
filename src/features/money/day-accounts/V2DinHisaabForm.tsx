/*
 * Draws the form for a day's report and sends it. One DayReportState, made when the form opens, is
 * shared by all cards: inputs write into its fields, and the summary reads the amounts from its
 * draft. Sending goes through check, a question if an earlier version is replaced, and submit;
 * only a receipt closes the form. Each card observes the state by itself, so a change redraws just
 * the pieces that read it.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { formatPaise } from '#core/money/amountText.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { DigitalProvider } from '#data/money/day-reports/declChecks.ts'
import { declErrorText } from '#data/money/day-reports/declTexts.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { pickDate } from '#kit/dates/pickDate.ts'
import { AddIcon } from '#kit/icons.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import { DeclDateRow } from '#kit/sales/DeclDateRow.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBack, useBusy } from '#kit/stack/useLayer.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { AccountsCard } from './AccountsCard.tsx'
import { AmountInput } from './AmountInput.tsx'
import { CountAndNote } from './CountAndNote.tsx'
import { DayReportState } from './DayReportState.ts'
import styles from './dayAccounts.module.css'
import type { DayReportInput } from './doors.ts'
import { ExpenseRowCard } from './ExpenseRowCard.tsx'
import { Loads } from './Loads.tsx'
import { SheetLines } from './SheetLines.tsx'

/**
 * The form closes with a day, so whoever opened it learns which one was sent or tried.
 */
type Props = ScreenProps<DayReportInput, IsoDay>

const Form = observer(function Form({ close, ...given }: Props) {
  const app = useApp()
  const t = useTexts(dayReportTexts)
  // The function form of useState makes the state once per opened form; props that change later
  // don't reach it.
  const [state] = useState(() => new DayReportState(app, given))
  // What start() returns is handed to React as the effect's cleanup, so it runs when the form goes
  // away.
  useEffect(() => state.start(), [state])
  const fields = useRef<HTMLDivElement>(null)
  const { busy, error } = state.sending
  useBusy(busy)
  // While a report is on its way the form can't be left, or its outcome would reach nobody. Busy
  // is read from the state at the moment of the tap, not from the last drawing. The page's back
  // button and useBack share this function, so both keep the rule.
  const leave = () => {
    if (!state.sending.busy) close(state.triedDay)
  }
  useBack(leave)
  // The order matters: check() must yield a draft before anything is asked, and nothing is
  // submitted before the user has agreed to replace a version.
  const send = async () => {
    const draft = state.check()
    if (!draft) {
      // The marks reach the page only when the fields are drawn anew, so the search waits for the
      // next frame. It finds the first marked field in page order and does nothing if there is
      // none.
      snack(t.fixMarkedFields, { tone: 'error' })
      // The marked fields may stand far above the button.
      requestAnimationFrame(() => fields.current?.querySelector('[aria-invalid]')?.scrollIntoView({ block: 'center' }))
      return
    }
    const { replaced } = state
    // Without an earlier version the left side is already true and no question appears. With
    // version 2 in place, the question names 2 and sending waits for the answer.
    const isSure =
      !replaced ||
      (await confirm({
        title: t.alreadySent,
        text: t.replacesVersion(replaced.version),
        yes: t.sendNewVersion,
        yesTestId: 'v2-hisaab-resubmit-ok',
      }))
    // Saying no gives false and skips submit; a submit without a receipt ends the same way. In
    // both cases the form stays open with what was typed.
    const receipt = isSure && (await state.submit(draft))
    if (!receipt) return
    snack(t.recorded, { tone: 'success' })
    // The day comes from the receipt, so the opener gets the one that was recorded.
    close(receipt.businessDate as IsoDay)
  }
  return (
    <V2Page
      work={state.work}
      pad="12px 16px"
      title={t.myDayReport}
      onBack={leave}
      bottom={
        <PageFoot>
          <FormError text={error} testId="v2-hisaab-error" />
          <V2Button label={t.send} minHeight={54} busy={busy} testId="v2-hisaab-submit" onTap={send} />
        </PageFoot>
      }
    >
      <div ref={fields}>
        <DateCard state={state} shopName={given.shopName} />
        <DigitalCard state={state} />
        <ExpensesCard state={state} />
        <CountAndNote state={state} />
        <Summary state={state} />
        <SheetCard state={state} />
      </div>
    </V2Page>
  )
})

export default Form

/** Fields that rest while the report is on its way. */
const Fields = observer(function Fields({ state, children }: { state: DayReportState; children: ReactNode }) {
  // A disabled fieldset switches off the native controls inside it, so the inputs needn't know
  // about sending.
  return (
    <fieldset className={styles.fields} disabled={state.sending.busy}>
      {children}
    </fieldset>
  )
})

const DateCard = observer(function DateCard({ state, shopName }: { state: DayReportState; shopName: string }) {
  const bhasha = useApp().get(Bhasha)
  const { cashReceived } = useTexts(cashTexts)
  const dates = useTexts(dateTexts)
  const { day, today, firstDay, dayError } = state
  const pickDay = async () => {
    // The picker offers only firstDay to today. A day outside that range can't be its starting
    // point, so it begins at today instead.
    const initial = day < firstDay || day > today ? today : day
    const chosen = await pickDate({ title: dates.changeDate, min: firstDay, max: today, initial })
    // Closing the picker without a choice leaves the day and the fields as they are.
    if (chosen) void state.show(chosen)
  }
  return (
    <AccountsCard>
      <Fields state={state}>
        <DeclDateRow
          date={formatDayLabel(dates, day, today)}
          note={shopName}
          dateTestId="v2-hisaab-date"
          changeTestId="v2-hisaab-date-change"
          onChange={pickDay}
        />
        {dayError && <p className={styles.bad}>{declErrorText(bhasha, dayError)}</p>}
        <AmountInput label={cashReceived} of={state.fields.cash} testId="v2-hisaab-cash" />
      </Fields>
    </AccountsCard>
  )
})

const DigitalCard = observer(function DigitalCard({ state }: { state: DayReportState }) {
  const t = useTexts(dayReportTexts)
  const labels = useProviderLabels()
  // Hidden providers have a field too, since ReportFields makes one for each known provider. "More
  // apps" only changes which are drawn, and the button goes once all are. The method is passed on
  // detached, so it must stay bound to its object.
  return (
    <AccountsCard title={t.digitalPayments}>
      <Fields state={state}>
        {state.fields.shownProviders.map((one) => (
          <AmountInput
            key={one}
            label={labels[one]}
            of={state.fields.digital.get(one)!}
            testId={`v2-hisaab-digital-${one}`}
          />
        ))}
      </Fields>
      {!state.fields.showAllApps && (
        <div className={styles.more}>
          <Button
            look="v2"
            kind="text"
            label={t.moreApps}
            testId="v2-hisaab-more-apps"
            onTap={state.fields.showMoreApps}
          />
        </div>
      )}
      <DigitalTotal state={state} />
      <p className={styles.small}>{t.rowsAreSeparate}</p>
    </AccountsCard>
  )
})

/** A piece of its own, so that the fields above it aren't drawn anew with each digit. */
const DigitalTotal = observer(function DigitalTotal({ state }: { state: DayReportState }) {
  const { digitalTotal } = useTexts(dayReportTexts)
  return (
    <KeyValue
      strong
      label={digitalTotal}
      value={formatPaise(state.draft.digitalTotal)}
      testId="v2-hisaab-digital-total"
    />
  )
})

/**
 * The Record type demands a label for each provider: one added to DigitalProvider without a label
 * here doesn't compile.
 */
function useProviderLabels(): Readonly<Record<DigitalProvider, string>> {
  const t = useTexts(dayReportTexts)
  const { upi } = useTexts(cashTexts)
  const { card, paytm } = useTexts(salesTexts)
  return { upi, paytm, phonepe: t.phonePe, gpay: t.googlePay, card, other: t.otherPayment }
}

const ExpensesCard = observer(function ExpensesCard({ state }: { state: DayReportState }) {
  const bhasha = useApp().get(Bhasha)
  const t = useTexts(dayReportTexts)
  const { expensesError } = state
  // Rows are keyed by id and not by place, so removing one doesn't hand its inputs to the row
  // below. The place is passed along separately. At the limit of rows the add button gets no
  // handler.
  return (
    <AccountsCard title={t.expenses}>
      <Fields state={state}>
        <StillRows ids={state.fields.rows.map(({ id }) => String(id))}>
          {state.fields.rows.map((row, index) => (
            <ExpenseRowCard key={row.id} state={state} row={row} index={index} />
          ))}
        </StillRows>
      </Fields>
      <V2Button
        outlined
        icon={<AddIcon />}
        label={t.addExpense}
        testId="v2-hisaab-expense-add"
        onTap={state.fields.mayAddRow ? state.fields.addRow : undefined}
      />
      {expensesError && <p className={styles.bad}>{declErrorText(bhasha, expensesError)}</p>}
    </AccountsCard>
  )
})

const Summary = observer(function Summary({ state }: { state: DayReportState }) {
  const t = useTexts(dayReportTexts)
  const cash = useTexts(cashTexts)
  // These amounts come from the draft and not from the fields' texts, so nothing is parsed here.
  // They are in paise, as formatPaise expects.
  const { declaredTotal, cashExpense, nonCashExpense, netCash, countedCash, fields } = state.draft
  // An amount not typed yet shows as zero, but a missing count does not: undefined reads "not
  // counted", while a count of 0 is shown as an amount. The minus signs are only text in front of
  // the figures. Expenses not paid in cash stand below the divider, apart from the net cash, and
  // only when there are some.
  return (
    <AccountsCard title={t.inThisReport}>
      <div className={styles.lines}>
        <KeyValue label={t.received} value={formatPaise(declaredTotal)} testId="v2-hisaab-declared-total" />
        <KeyValue label={cash.cashReceived} value={formatPaise(fields.cashReceived ?? 0)} />
        <KeyValue label={t.cashExpenses} value={`−${formatPaise(cashExpense)}`} testId="v2-hisaab-cash-expense" />
        <KeyValue label={cash.cashHandedOver} value={`−${formatPaise(fields.handedOver ?? 0)}`} />
        <KeyValue strong big label={t.netCash} value={formatPaise(netCash)} testId="v2-hisaab-net" />
        <p className={styles.small}>{t.onlyCashFlows}</p>
        <hr className={styles.divider} />
        <KeyValue
          label={cash.cashCounted}
          value={countedCash === undefined ? cash.notCounted : formatPaise(countedCash)}
          testId="v2-hisaab-counted-value"
        />
        {nonCashExpense > 0 && <KeyValue label={t.digitalExpenses} value={formatPaise(nonCashExpense)} />}
      </div>
    </AccountsCard>
  )
})

const SheetCard = observer(function SheetCard({ state }: { state: DayReportState }) {
  const t = useTexts(dayReportTexts)
  const { saleSheet } = useTexts(saleCardTexts)
  // The sheet has its own loading and retry inside this card, so the other cards can be filled in
  // meanwhile. Its figures are only shown, not compared with the typed ones here. The closing
  // sentence stands outside LoadView and therefore also appears while the sheet loads or after it
  // has failed.
  return (
    <AccountsCard title={saleSheet}>
      <div className={styles.lines}>
        <LoadView of={state.sheet} skeleton={<Loads />} retryTestId="v2-hisaab-sheet-retry">
          {(sheet) => (
            <SheetLines sheet={sheet} receivedTestId="v2-hisaab-sheet-received" noneTestId="v2-hisaab-sheet-none" />
          )}
        </LoadView>
        <p className={styles.small} data-testid="v2-hisaab-server-compares">
          {t.afterSending}
        </p>
      </div>
    </AccountsCard>
  )
})
