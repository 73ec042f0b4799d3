import type { App } from '#core/App.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import { type EqualEntry, isColleagues, soonOrNever } from '#core/pending/EqualEntry.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import type { Expense } from './Expense.ts'
import type { ExpenseCategory } from './ExpenseCategory.ts'
import { ExpenseService, type NewExpense } from './ExpenseService.ts'

interface ExpenseToWrite extends Omit<NewExpense, 'categoryId' | 'day'> {
  /** Asked once more when the server has shown that the phone's clock is wrong. */
  readonly day: () => BookingDay
  /** A function gets the category first, or makes it. If it answers a refusal, nothing is written. */
  readonly category: ExpenseCategory | (() => Promise<ExpenseCategory | ApiResponse>)
  readonly nameFor?: NameFor
}

/** A head's name in the user's language: a colleague may have written it in another. */
type NameFor = (name: string) => string

interface SentExpense extends Omit<NewExpense, 'categoryId'> {
  readonly category: ExpenseCategory
  /** The ids of that day's expenses before this one was sent. */
  readonly before: readonly string[]
}

export type ExpenseSave = LastingSave<SentExpense>

/**
 * Writes one expense into the books, once, whatever becomes of the answer. A listed expense doesn't tell when it was
 * written, and seldom by whom; only its id says that it is new. So the day's list is read right before the first try, and
 * without it nothing is sent.
 */
export const expenseSave = (app: App, form: 'expense' | 'older-expense', nameFor?: NameFor): ExpenseSave =>
  new LastingSave<SentExpense>(app, {
    form,
    other: { form: form === 'expense' ? 'older-expense' : 'expense' },
    // No shop in the key: after a reload another one may be chosen, and the expense must be found all the same.
    place: '',
    read: readSent,
    send: ({ category, before, ...expense }, id) =>
      app.get(ExpenseService).createExpense({ ...expense, categoryId: category.id }, id),
    look: async (sent) => {
      const { data } = await listed(app, sent)
      const isDone = data && (await hasOwn(app, data, (one) => isOf(one, sent)))
      return isDone === undefined ? undefined : { isDone }
    },
    equal: async (sent) => {
      const data = (await soonOrNever(app.platform.clock, listed(app, sent))) ?? []
      return colleagues(
        data.filter(({ id }) => !sent.before.includes(id)),
        sent,
        app.session.getUserId(),
        nameFor,
      )
    },
  })

export const writeExpense = (app: App, sure: ExpenseSave, { category, day, nameFor, ...given }: ExpenseToWrite) =>
  sure.save(async () => {
    const found = typeof category === 'function' ? await category() : category
    if (found instanceof ApiResponse) return found
    let expense = { ...given, day: day() }
    let before = await listed(app, expense)
    // The phone's clock may have been changed since the server's last answer. Only the answer to `listed` has shown
    // that, and by it the form was opened on another day.
    if (expense.day !== day()) {
      expense = { ...given, day: day() }
      before = await listed(app, expense)
    }
    const { data } = before
    if (!data) return notSent(before)
    const sent = { ...expense, category: found, before: data.map(({ id }) => id) }
    const find = () => colleagues(data, sent, app.session.getUserId(), nameFor)
    return (await sure.saving.unlessAnother(find)) ?? sent
  })

/**
 * A colleague's expense of the same day and amount, with the same head or description: both may mean the same money. If
 * the newest equal one is the user's own, he has been asked already: whoever is asked with every tea no longer reads
 * the question. `nameFor`: a colleague may have named the head in another language, or used a second category for it.
 */
function colleagues(
  listed: readonly Expense[],
  sent: SentExpense,
  me: string | undefined,
  nameFor: NameFor = (name) => name,
): EqualEntry | undefined {
  const isAlike = (one: string, other: string) =>
    isSameWording(nameFor(one).toLowerCase(), nameFor(other).toLowerCase())
  const isEqual = ({ amount, categoryName, description }: Expense) =>
    toPaise(amount) === toPaise(sent.amount) &&
    (isAlike(categoryName, sent.category.name) || isAlike(description, sent.description))
  const timeOf = ({ createdAt }: Expense) => createdAt?.getTime() ?? 0
  const [newest] = listed.filter(isEqual).sort((a, b) => timeOf(b) - timeOf(a))
  if (!newest || !isColleagues(newest.createdBy, me)) return undefined
  const { id, amount, categoryName, description, createdAt: at } = newest
  return { kind: 'expense', id, amount, details: [categoryName, description].map(nameFor), at }
}

const listed = (app: App, { shopId, day }: Pick<NewExpense, 'shopId' | 'day'>) =>
  app.get(ExpenseService).getExpenses({ shopId, from: day, to: day })

const isOf = (one: Expense, sent: SentExpense) =>
  !sent.before.includes(one.id) &&
  isSameWording(one.categoryName, sent.category.name) &&
  toPaise(one.amount) === toPaise(sent.amount) &&
  isSameWording(one.description, sent.description) &&
  one.paymentMethod === sent.paymentMethod

/**
 * Whether one of the wanted expenses may be the user's own. One by another author is a colleague's for certain only if
 * the server knows the user by the session's id: otherwise the user's own would never be recognised, and be written
 * twice. undefined: nobody can say now.
 */
export async function hasOwn(
  app: App,
  listed: readonly Expense[],
  isWanted: (one: Expense) => boolean,
): Promise<boolean | undefined> {
  const me = app.session.getUserId()
  const authors = listed.filter(isWanted).map(({ createdBy }) => createdBy)
  if (!authors.every((author) => isColleagues(author, me))) return true
  if (authors.length === 0 || listed.some(({ createdBy }) => createdBy === me)) return false
  // No other expense of that day shows by which id the server knows the user. The list of the team does.
  const { data, statusCode } = await app.get(CashClient).getTenantUsers()
  // The line that has lost the answer to the expense may fail here, too.
  if (!data && !isRefusal(statusCode)) return undefined
  const team = new Set(data?.map(({ id }) => id))
  return !team.has(me ?? '') || !authors.every((author) => team.has(author ?? ''))
}

const readSent = (json: JsonFields): SentExpense => ({
  shopId: json.required('text', 'shopId'),
  amount: json.required('number', 'amount'),
  description: json.required('text', 'description'),
  day: json.required('text', 'day') as BookingDay,
  paymentMethod: json.required('text', 'paymentMethod'),
  notes: json.text('notes'),
  category: json.object('category', (one) => ({ id: one.required('text', 'id'), name: one.required('text', 'name') }))!,
  before: json.texts('before'),
})

/** Servers tidy up blanks, and an expense that isn't recognised would be written again. */
export const isSameWording = (one: string, other: string): boolean => tidy(one) === tidy(other)
const tidy = (text: string) => text.trim().replace(/\s+/g, ' ')

/** A failure before anything was written. The status stays: it tells whether the server could be reached. */
export const notSent = ({ said, reason, statusCode, code }: ApiResponse): ApiResponse =>
  new ApiResponse({ success: false, said, reason, statusCode, code, mayHaveArrived: false })
