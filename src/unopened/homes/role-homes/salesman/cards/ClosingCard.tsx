/*
 * Shows how the sale splits into expenses, UPI and cash, and takes in what is entered for each.
 * Every entry goes the same way: make sure there is a closing, hold on to it, open a sheet, and
 * hand the sheet's answer to the DashboardProvider together with that closing. The closing is held
 * because the day on the page may change while the sheet is open. The provider keeps the entries
 * and the state of saving, and the card redraws from there.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { sumRupees } from '#core/money/rupees.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { shopTexts } from '#data/people/shops/texts/index.ts'
import { cashDetailsSheet } from '#features/money/cash-count/screens.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { DocumentIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import { addExpenseSheet, upiDetailsSheet } from '#unopened/money/expenses/screens.ts'
import { dayAmount, reconciliation } from '../salesmanFigures.ts'
import styles from './closing.module.css'

/**
 * With both undefined, reconciliation falls back to the sums in the summary.
 */
const NOTHING = { expenseTotal: undefined, upiTotal: undefined }

/** A total may have been entered without its parts. It must not go with the next entry. */
const partsOf = (parts: Readonly<Record<string, number>> | undefined, total: number | undefined, name: string) =>
  parts ?? (total ? { [name]: total } : {})

/** What the card says, and its colours. */
export interface ClosingLook {
  readonly title?: string | undefined
  readonly expenses?: string | undefined
  readonly cash?: string | undefined
  readonly upi?: string | undefined
  readonly button?: string | undefined
  /**
   * If left out, no background is set inline and the stylesheet decides.
   */
  readonly fill?: string | undefined
  readonly buttonFill?: string | undefined
}

/** Where the day's sale went: spent, paid by UPI, and in the drawer. */
export const ClosingCard = observer(function ClosingCard({ look = {} }: { look?: ClosingLook }) {
  const app = useApp()
  const t = useTexts(commonTexts)
  const { notSaved } = useTexts(formTexts)
  const { chooseShopFirst } = useTexts(shopTexts)
  const dashboard = app.get(DashboardProvider)
  const { summary, saving, isOneDay } = dashboard
  // True only while the closing loads, before the sheet is there. It keeps a second tap on
  // expenses or UPI from opening a second sheet.
  const [isOpening, setOpening] = useState(false)
  // What is entered while a whole range is shown belongs to today alone.
  const figures = summary && reconciliation(summary, isOneDay ? dashboard : NOTHING)
  // A dash means unknown, while an entered 0 is shown as an amount. 1000.9 reads ₹1,000.
  const amountOf = (rupees: number | undefined) => (rupees === undefined ? '—' : `₹${dayAmount(rupees)}`)

  /** A day is closed for one shop alone. */
  const hasShop = () => {
    if (!dashboard.closing) snack(chooseShopFirst, { tone: 'error', look: 'older' })
    return Boolean(dashboard.closing)
  }
  /** The sheet's answer takes the place of what the day has: without that it would wipe it out. */
  const isKnown = async () => {
    // Without a closing there is nothing to load, and hasShop has already said why.
    if (!hasShop()) return false
    setOpening(true)
    const isKnown = await dashboard.loadDayClosing()
    setOpening(false)
    if (!isKnown) snack(`${t.couldNotLoad}. ${t.tryAgain}.`, { tone: 'error', look: 'older' })
    return isKnown
  }
  /** The card says so itself while it shows that day. After midnight it shows another one. */
  const tell = (end: string | undefined, of: typeof dashboard.closing) => {
    // Compared by identity: the closing that the entry went to against the one shown now. If they
    // are the same, the card has its own button to try again, and a message would say it twice.
    if (end !== 'saved' && of !== dashboard.closing) snack(notSaved, { tone: 'error', look: 'older' })
  }
  // The sheet starts with what is already entered, so its answer is the whole new list and not an
  // addition. The total is summed up here from the parts, whereas the sheets for UPI and cash
  // bring theirs along.
  const addExpenses = async () => {
    if (!(await isKnown())) return
    // Taken after the load and before the sheet opens. Read after the sheet, it could be the
    // closing of another day.
    const { closing } = dashboard
    const headings = app.get(ExpenseHeaderProvider).activeHeaders
    // A total of 500 without parts becomes { Miscellaneous: 500 }, so the sheet's sum still
    // contains it. A total of 0 gives an empty list.
    const amounts = partsOf(dashboard.expenses, dashboard.expenseTotal, 'Miscellaneous')
    const spent = await open(addExpenseSheet, { headings, amounts })
    // Left without an answer, nothing is saved. An answer without entries is still an answer and
    // sets the total to 0.
    if (!spent) return
    tell(
      await dashboard.setDayClosingExpenses(Object.fromEntries(spent), sumRupees([...spent.values()]), closing),
      closing,
    )
  }
  const addUpi = async () => {
    if (!(await isKnown())) return
    const { closing } = dashboard
    // Works like the expenses: an UPI total without its parts goes into the sheet under one name.
    const amounts = partsOf(dashboard.upiBreakdown, dashboard.upiTotal, 'Other UPI')
    const upi = await open(upiDetailsSheet, { amounts })
    if (!upi) return
    tell(await dashboard.setDayClosingUpi(Object.fromEntries(upi.amounts), upi.total, closing), closing)
  }
  const countCash = async () => {
    if (!hasShop()) return
    // Held for the same reason as above: the count belongs to the day on which the sheet was
    // opened.
    const { closing } = dashboard
    const cash = await open(cashDetailsSheet, {})
    if (!cash) return
    tell(await dashboard.setDayClosingCash(Object.fromEntries(cash.denominations), cash.total, closing), closing)
  }
  // The cash tile shows what the sale leaves: 10,000 with no expenses and 1,000 by UPI gives
  // 9,000. The button to save again stands there only while a save is neither idle nor done.
  return (
    <section className={styles.closing} style={{ backgroundColor: look.fill }} data-testid="home-closing">
      <h2>
        <DocumentIcon width={18} />
        {look.title ?? 'DAY CLOSING RECONCILIATION'}
      </h2>
      <p className={styles.expenses}>
        {look.expenses ?? 'Daily Expenses'}
        <b data-testid="home-expenses">{amountOf(figures?.expenses)}</b>
      </p>
      <div className={styles.tiles}>
        <Tap className={styles.tile} testId="home-cash-in-hand" onTap={countCash}>
          {look.cash ?? 'CASH IN HAND'}
          <b>{amountOf(figures?.cash)}</b>
        </Tap>
        <Tap className={styles.tile} testId="home-upi" onTap={isOpening ? undefined : addUpi}>
          {look.upi ?? 'TOTAL UPI'}
          <b>{amountOf(figures?.upi)}</b>
        </Tap>
      </div>
      {saving && saving.state !== 'idle' && saving.state !== 'saved' && (
        <SureButton
          of={saving}
          label={t.tryAgain}
          testId="home-closing-again"
          errorTestId="home-closing-error"
          onSave={() => dashboard.saveDayClosing()}
        />
      )}
      <CustomButton
        accent={look.buttonFill ?? 'var(--blue)'}
        label={look.button ?? 'Add Expenses'}
        minHeight={48}
        busy={isOpening}
        testId="home-add-expenses"
        onTap={addExpenses}
      />
    </section>
  )
})
