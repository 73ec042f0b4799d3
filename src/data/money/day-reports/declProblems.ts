/*
 * Checks a draft report before it may leave the phone. `declProblems` goes through the whole draft
 * without stopping at the first fault, so the form can mark every wrong field at once. Codes carry
 * no wording; `declErrorText` turns them into text. The limits on days, sums and bytes stand
 * beside those on single fields, since a draft whose fields are all fine can still be too large as
 * a whole.
 */
import { businessToday, daysBetween, type IsoDay } from '#core/time/businessDay.ts'
import { type DeclDraft, type DeclExpense, isCounted, isExpenseMethod } from './DeclDraft.ts'
import { DIGITAL_PROVIDERS, isExactDay } from './declChecks.ts'

export type DeclError =
  | 'dateMissing'
  | 'dateFuture'
  | 'dateTooOld'
  | 'cashMissing'
  | 'amountInvalid'
  | 'expensePurpose'
  | 'expenseAmount'
  | 'expenseMethod'
  | 'tooManyExpenses'
  | 'totalTooLarge'
  | 'noteTooLong'
  | 'countMismatch'
  | 'bodyTooLarge'

export interface DeclProblem {
  readonly error: DeclError
  /** Missing when the report as a whole is wrong. */
  readonly field?: string
  /** Which row of the form, where there are several. */
  readonly index?: number
}

export const MOST_REPORTED_EXPENSES = 20
export const LONGEST_PURPOSE = 120
export const LONGEST_NOTE = 280
const MOST_PAISE = 99_999_999_999
const MOST_BYTES = 16_384
/**
 * Stands in while the body is measured: only its length counts, and every UUID has 36 characters.
 */
const ANY_ID = '00000000-0000-4000-8000-000000000000'

/** All that is wrong with the draft; if nothing is, it may be sent. `mostDays`: how far back this person may report. */
export function declProblems(draft: DeclDraft, mostDays: number, today = businessToday()): readonly DeclProblem[] {
  const { shopId, businessDate, cashReceived, digital, expenses, handedOver, countLink, note } = draft.fields
  const problems: DeclProblem[] = []
  const add = (isWrong: boolean, error: DeclError, field?: string) => {
    if (isWrong) problems.push({ error, ...(field && { field }) })
  }
  const wrongDay = dateError(businessDate, mostDays, today)
  if (wrongDay) add(true, wrongDay, 'business_date')
  add(cashReceived === undefined, 'cashMissing', 'cash_received')
  for (const provider of DIGITAL_PROVIDERS) {
    // A provider that isn't in the map is fine; one that is there without a readable amount is
    // not.
    add(digital.has(provider) && digital.get(provider) === undefined, 'amountInvalid', `digital.${provider}`)
  }
  add(handedOver === undefined, 'amountInvalid', 'handed_over')
  const isOther = countLink && (countLink.shopId !== shopId || countLink.businessDate !== businessDate)
  add(Boolean(isOther), 'countMismatch', 'cash_count')
  add(draft.countedExpenses.length > MOST_REPORTED_EXPENSES, 'tooManyExpenses', 'expenses')
  // All rows are passed, not just the counted ones, so `index` stays the row's place in the form.
  problems.push(...expenses.flatMap(expenseProblems))
  const spent = draft.cashExpense + draft.nonCashExpense
  // A missing `handedOver` counts as 0 here: undefined would make the sum NaN, and no limit would
  // ever be exceeded.
  const sums = [draft.digitalTotal, spent, draft.declaredTotal, draft.cashExpense + (handedOver ?? 0)]
  add(Math.max(...sums) > MOST_PAISE, 'totalTooLarge')
  add(note.trim().length > LONGEST_NOTE, 'noteTooLong', 'note')
  // Bytes, not letters: a Devanagari letter takes three in UTF-8.
  const bytes = new TextEncoder().encode(JSON.stringify(draft.toSubmitBody(ANY_ID))).length
  add(bytes > MOST_BYTES, 'bodyTooLarge')
  return problems
}

function dateError(day: string, mostDays: number, today: IsoDay): DeclError | undefined {
  if (!isExactDay(day)) return 'dateMissing'
  // Days compare as plain text only because `isExactDay` has let through nothing but the full
  // form.
  if (day > today) return 'dateFuture'
  return daysBetween(day as IsoDay, today) > mostDays ? 'dateTooOld' : undefined
}

function expenseProblems(expense: DeclExpense, index: number): readonly DeclProblem[] {
  if (!isCounted(expense)) return []
  const purpose = expense.purpose.trim()
  const isUnclear = purpose === '' || purpose.length > LONGEST_PURPOSE || [...purpose].some(isControl)
  // One row can give up to three problems. An amount of 0 is as wrong as a missing one.
  return [
    ...(isUnclear ? [{ error: 'expensePurpose', field: 'expenses.purpose', index } as const] : []),
    ...(expense.amount ? [] : [{ error: 'expenseAmount', field: 'expenses.amount', index } as const]),
    ...(isExpenseMethod(expense.method) ? [] : [{ error: 'expenseMethod', field: 'expenses.method', index } as const]),
  ]
}

const isControl = (letter: string) => letter < ' ' || letter === '\x7F'
