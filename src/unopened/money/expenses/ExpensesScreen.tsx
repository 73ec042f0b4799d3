/*
 * Lists the expenses of the selected shop, or of all shops when none is selected, for a chosen
 * period, with their sum on top. The shop and the period together decide what is loaded, and the
 * total and the list are both drawn from that one load. Adding goes through several checks before
 * the dialog opens, and the list is loaded again afterwards. The chosen period is kept in the
 * filter memory, so the screen opens with it the next time.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees, sumRupees } from '#core/money/rupees.ts'
import { ScreenFilterMemory } from '#core/preferences/ScreenFilterMemory.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { ExpenseService, MOST_LISTED_EXPENSES } from '#data/money/expenses/ExpenseService.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import styles from '#features/money/expenses/expenses.module.css'
import { CustomButton } from '#kit/controls/Button.tsx'
import { FilterChipRow } from '#kit/controls/ChoiceChips.tsx'
import { AddIcon, OfflineIcon, ReceiptIcon, TrendDownIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { ModernEmptyState } from '#kit/layout/StateView.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { addExpense, NOTICE_MS } from './AddExpenseDialog.tsx'
import { expensesOf, PERIODS, type Period } from './expensesOf.ts'
import { methodLabel } from './paymentMethods.ts'

const Expenses = observer(function Expenses({ close }: ScreenProps<object>) {
  const app = useApp()
  const memory = app.get(ScreenFilterMemory)
  const shops = app.get(ShopSelectionProvider)
  // The void drops the promise, since an effect may return nothing but a cleanup function.
  useEffect(() => void shops.ensureLoaded(), [shops])
  // Read once, at the first render; without a remembered choice the list starts with "all".
  const [period, setPeriod] = useState(() => (memory.forScreen('expenses').get('filterPeriod') ?? 'all') as Period)
  const shopId = shops.selectedShop?.id
  // A change of shop or period gives a new load, because both are in the dependency list. Whatever
  // else expensesOf should depend on has to be added there too.
  const expenses = useLoad((app) => expensesOf(app, shopId, period), [shopId, period])
  // What remember returns becomes the new state, so memory and screen hold the same choice.
  const show = (chosen: string) => {
    setPeriod(memory.remember('expenses', 'filterPeriod', chosen as Period))
    // Picking the chip that is already chosen changes no state and so would load nothing. It is
    // taken as a wish to refresh; for a different chip the changed period starts the load by
    // itself.
    if (chosen === period) return expenses.load()
  }
  // The order matters: first a single shop is settled, then the categories are fetched, and only
  // then does the dialog open. Each refusal shows its reason and ends here, without loading the
  // list again.
  const add = async () => {
    const [only, another] = shops.shops
    // The selected shop wins. Without one, a sole shop is taken by itself; with two or more, or
    // with none, shop stays undefined and the user is asked to choose.
    const shop = shopId ?? (another ? undefined : only?.id)
    const refuse = (why: string) => SnackbarHelper.showError(why, NOTICE_MS)
    if (!shop) return refuse('Pehle dukaan chuno — kharcha kisi ek dukaan par darj hota hai')
    // Taken before the request, to compare with afterwards: while the categories are on their way
    // the session may change.
    const isHere = app.session.sameAsNow()
    const categories = await app.get(ExpenseService).getCategories()
    // Leaves silently, so that neither an error nor the dialog of the earlier session turns up in
    // the next one.
    if (!isHere()) return
    const { data } = categories
    // Missing data means the request failed and tells why. An empty list is an answer too, but one
    // with no category to book under, so it gets its own message below.
    if (!data) return refuse(failureText(app.get(Bhasha), categories, 'Category list nahi mili'))
    if (data.length === 0) return refuse('Koi expense category nahi bani — pehle web-admin se category banao')
    if (await addExpense(shop)) {
      SnackbarHelper.showSuccess('Kharcha darj ho gaya', NOTICE_MS)
    }
    // Also when he has left without knowing: whoever doesn't see it here writes it again.
    void expenses.load()
  }
  return (
    <Page
      title="Expenses"
      onBack={close}
      bottom={
        <PageFoot isPlain>
          <CustomButton icon={<AddIcon />} label="Add Expense" testId="expenses-add" onTap={add} />
        </PageFoot>
      }
      onRefresh={expenses.load}
    >
      <FilterChipRow
        label="Period"
        value={period}
        items={PERIODS.map((one) => ({ ...one, testId: `expenses-${one.value}` }))}
        onPick={show}
      />
      <div className={styles.page}>
        <Total of={expenses.value} hasFailed={expenses.hasFailed} />
        <LoadView
          of={expenses}
          failed="Kharcha list nahi mili"
          saysWhy
          icon={<OfflineIcon width={48} />}
          retry="Dobara koshish"
          retryTestId="expenses-retry"
          empty={
            <ModernEmptyState
              title="No Expenses"
              text="Add your first expense to start tracking"
              icon={<ReceiptIcon width={48} />}
            />
          }
        >
          {(all) => all.map((one) => <ExpenseCard key={one.id} expense={one} />)}
        </LoadView>
      </div>
    </Page>
  )
})

export default Expenses

/** The server lists no more than a hundred: their sum is no total then. */
function Total({ of: all, hasFailed }: { of: readonly Expense[] | undefined; hasFailed: boolean }) {
  // Stays undefined until there is a list, which is different from an empty list with the sum 0.
  // The card shows "…" while waiting and "—" after a failure, so an unknown total is not taken for
  // zero.
  const sum = all && sumRupees(all.map(({ amount }) => amount))
  // A list of exactly the limit counts as part as well, since its length can't tell whether more
  // was left out. The label then speaks of the newest expenses instead of the total.
  const isPart = all && all.length >= MOST_LISTED_EXPENSES
  return (
    <Card pad={16} fill="var(--red-wash)" line={null}>
      <div className={styles.row}>
        <div className={shared.rest}>
          <p className={styles.soft}>
            {isPart ? `Sum of the newest ${MOST_LISTED_EXPENSES} expenses` : 'Total Expenses'}
          </p>
          <p className={styles.total} data-testid="expenses-total">
            {sum === undefined ? (hasFailed ? '—' : '…') : formatRupees(sum)}
          </p>
        </div>
        <TrendDownIcon width={28} color="var(--red-live)" />
      </div>
    </Card>
  )
}

/**
 * The second line joins date, payment method and shop with dots. Empty parts are filtered out
 * first, so a missing shop name leaves no dangling dot.
 */
function ExpenseCard({ expense }: { expense: Expense }) {
  const heads = useTexts(expenseTexts)
  return (
    <Card pad={12}>
      <div className={styles.row}>
        <IconBox icon={<ReceiptIcon />} />
        <div className={shared.rest}>
          <p className={styles.name}>{headNameFor(expense.categoryName, heads)}</p>
          <p className={styles.soft}>
            {[expense.expenseDate, methodLabel(expense.paymentMethod), expense.shopName].filter(Boolean).join(' • ')}
          </p>
          {expense.description && (
            <p className={styles.details} data-lines="2">
              {expense.description}
            </p>
          )}
        </div>
        <b className={styles.spent}>{formatRupees(expense.amount)}</b>
      </div>
    </Card>
  )
}
