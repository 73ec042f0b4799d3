import type { App } from '#core/App.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { isRefusalOfEntry } from '#core/server/isRefusal.ts'
import { CorrectionReplyFailure } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { SourceCashExpenseClient } from '#data/desk/corrections/cashExpense/SourceCashExpenseClient.ts'
import { cashExpenseTexts } from '#data/desk/corrections/cashExpense/texts/index.ts'
import { daySourceTexts } from '#data/desk/corrections/daySource/texts/index.ts'
import type { NightScope } from '#data/desk/day-close/night/NightScope.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { expenseSheet } from '#features/money/expenses/screens.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { StepText } from '../StepText.tsx'
import { saleCloseTexts } from './texts/index.ts'

interface Night extends NightScope {
  readonly stillCurrent: () => boolean
  readonly receipt: NightReceipt
}

/**
 * Before a day is closed for good: what his night's form says was spent, and is in no book, would stay in his cash for ever.
 * Whichever way the amounts were proven, he is asked about it here unless he has answered before. Answers whether the day
 * can be closed now.
 */
export async function writeExpensesFirst(app: App, night: Night): Promise<boolean> {
  try {
    return await write(app, night)
  } catch (error) {
    AppLogger.error('The night’s expenses can’t be compared with the books', error)
    if (night.stillCurrent()) snack(app.get(Bhasha).of(cashExpenseTexts).error, { tone: 'error' })
    return false
  }
}

/** Nobody can say now what the night has cost, or what of it is written. */
export const sayNotRead = (app: App) => snack(app.get(Bhasha).of(saleCloseTexts).expensesNotRead, { tone: 'error' })

async function write(app: App, { receipt, ...scope }: Night): Promise<boolean> {
  const told = Number(receipt.formValues.expense_total)
  if (!(told > 0)) return true
  const client = await SourceCashExpenseClient.ofNight(app, { ...scope, recordId: receipt.closingRecordId })
  const attempt = await client.readSavedAttempt()
  const left = await client.night.left(told, attempt).catch((error) => {
    // Who may not read the shop's expenses closes the day as before.
    if (error instanceof CorrectionReplyFailure && isRefusalOfEntry(error.status)) return 0
    AppLogger.error('A night’s expenses can’t be looked up', error)
    if (scope.stillCurrent()) sayNotRead(app)
    return undefined
  })
  if (!left) return left === 0
  const isPaid = await askWhetherPaid(app, left)
  if (isPaid === undefined) return false
  if (isPaid) {
    // It may still arrive, and would be there beside what is written now.
    const isBooked = attempt?.end === 'unknown' && (await client.consume(attempt.category)) !== undefined
    if (isBooked) return write(app, { receipt, ...scope })
    const { shopId, businessDay: day } = scope
    const shopName = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? ''
    const end = await open(expenseSheet, { shopId, shopName, rest: { amount: left, day } })
    if (!end) return false
    // What may be there, or only in part, he is asked about.
    if (end === 'unsure' || end < left) return write(app, { receipt, ...scope })
  }
  await client.night.settle(told)
  return true
}

function askWhetherPaid(app: App, rupees: number): Promise<boolean | undefined> {
  const t = app.get(Bhasha).of(daySourceTexts)
  return confirm({
    title: t.paidFromCash,
    text: <StepText figures={[formatPaiseRupees(rupees)]} />,
    yes: app.get(Bhasha).of(cashExpenseTexts).title,
    no: t.notFromCash,
    yesTestId: 'close-expenses-write',
    noTestId: 'close-expenses-not-from-cash',
  })
}
