/*
 * Asks whether expenses already written for a night's day are the ones the user is about to
 * record. `askAboutWritten` takes total, lines and opening sentence from `toldOf`, then shows one
 * of two dialogs, depending on whether a part is missing. It only answers and writes nothing into
 * the books.
 */
import type { App } from '#core/App.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { sumRupees } from '#core/money/rupees.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { headNameFor } from '#data/money/expenses/expenseHeads.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { askWhetherAnother } from '#kit/another/askWhetherAnother.ts'
import { anotherTexts } from '#kit/another/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { cashExpenseTexts } from './texts/index.ts'

/**
 * Whether a night's expenses are those that are written for its day already. They may be so in part: then neither "the
 * same" nor "another" would bring the right sum into the books.
 */
export async function askAboutWritten(app: App, written: readonly Expense[], missing: number) {
  const words = app.get(Bhasha)
  const { amount, lines, there } = toldOf(app, written)
  // With nothing missing, two answers are enough. Undefined means that he gave none, and has to be
  // told apart from false, which means the same expense.
  if (missing === 0) {
    const isAnother = await askWhetherAnother(app, { kind: 'cashExpense', amount, details: [lines.join('\n')] })
    return isAnother === undefined ? undefined : isAnother ? 'another' : 'same'
  }
  const t = words.of(anotherTexts)
  // With 200 and 180 written and 120 missing, `there` tells of 380 and the first option offers to
  // write 120.
  const said = await choose({
    title: t.isAnotherExpense,
    text: [there, ...lines].join('\n'),
    options: [
      {
        value: 'rest',
        label: words.of(cashExpenseTexts).writeRest(formatPaiseRupees(missing)),
        testId: 'source-expense-rest',
      },
      { value: 'same', label: t.isTheSame, testId: 'v2-supd-wahi' },
      { value: 'another', label: t.recordToo, testId: 'v2-supd-alag' },
    ] as const,
  })
  if (said === 'same') snack(t.notRecordedAgain)
  return said
}

/** The same expenses in words. */
export function toldOf(app: App, written: readonly Expense[]) {
  const words = app.get(Bhasha)
  const expenses = words.of(expenseTexts)
  const amount = sumRupees(written.map((one) => one.amount))
  const lines = written.map((one) => {
    // A description of blanks counts as none, and the category's name takes its place.
    return `${headNameFor(one.description.trim() || one.categoryName, expenses)} ${formatPaiseRupees(one.amount)}`
  })
  return { amount, lines, there: words.of(anotherTexts).cashExpenseThere(formatPaiseRupees(amount)) }
}
