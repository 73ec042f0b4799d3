/*
 * Turns an entry of the cash ledger into a title, a detail and a note in the user's language.
 * describeCashEntry first hands the entry to describeCashEvent, which builds its words from
 * `params`; when that gives undefined, the message key picks the wording or, failing that, the
 * transaction type. Both take their wording from the texts passed in and keep no state between
 * entries.
 */
import { asNumber } from '#core/json/convert.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import { dayOf } from '#core/time/readTime.ts'
import type { CashTransaction } from '#data/money/cash/CashTransaction.ts'
import type { cashTexts } from '#data/money/cash/texts/index.ts'
import type { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import type { expenseTexts } from '#data/money/expenses/texts/index.ts'
import type { salesTexts } from '#data/sales/sales/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import type { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { ledgerTexts } from './texts/index.ts'

export interface EntryTexts {
  readonly own: TextsOf<typeof ledgerTexts>
  readonly cash: TextsOf<typeof cashTexts>
  readonly expenses: TextsOf<typeof expenseTexts>
  readonly sales: TextsOf<typeof salesTexts>
  readonly reports: TextsOf<typeof dayReportTexts>
  readonly dates: TextsOf<typeof dateTexts>
  /** Days of another year than today's are written with their year. */
  readonly today: IsoDay
}

/**
 * `note` is filled for events alone: an entry worded by its kind leaves it "" and shows a
 * Devanagari description as detail or title instead.
 */
interface EntryWords {
  readonly title: string
  readonly detail: string
  readonly note: string
}

type Entry = Pick<
  CashTransaction,
  'transactionType' | 'description' | 'transactionDate' | 'createdAt' | 'counterpartyName' | 'messageKey' | 'params'
>

/**
 * Looked up with the trimmed message key. 'cash_other' gives "", which `??` keeps, so such an
 * entry ends in the default case even if its type is 'sale'; a key that isn't listed gives
 * undefined and lets the type decide.
 */
const KINDS: ReadonlyMap<string | undefined, string> = new Map([
  ['cash_sale', 'sale'],
  ['cash_deposit', 'submission'],
  ['cash_given', 'collection_given'],
  ['cash_received', 'collection_received'],
  ['cash_expense', 'expense'],
  ['cash_adjustment', 'adjustment'],
  // The server says that the entry is none of these, whatever its type is.
  ['cash_other', ''],
])

/**
 * One matching character is enough. Without a `g` flag, test() remembers no position from the
 * entry before.
 */
const DEVANAGARI = /[\u0900-\u097f]/

/** A line of somebody's cash ledger, as a shopkeeper would say it. */
export function describeCashEntry(entry: Entry, texts: EntryTexts): EntryWords {
  const event = describeCashEvent(entry, texts)
  if (event) return event
  const { own, cash, expenses, reports, dates, today } = texts
  const date = entry.transactionDate ?? entry.createdAt
  const day = date && formatDayLabel(dates, businessToday(date), today)
  const name = entry.counterpartyName?.trim()
  const written = entry.description.trim()
  // The server's own descriptions are English and technical.
  const said = DEVANAGARI.test(written) ? written : ''
  // A description in Devanagari replaces the detail, while the title stays as the kind has it.
  const words = (title: string, detail: string) => ({ title, detail: said || detail, note: '' })
  switch (KINDS.get(entry.messageKey?.trim()) ?? entry.transactionType) {
    case 'sale':
      // Doesn't go through `words`, so the description of a sale isn't shown, even in Devanagari.
      return { title: day ? own.saleOf(day) : own.sale, detail: own.cashFromSale, note: '' }
    case 'submission':
    case 'deposit':
      return words(name ? own.depositedIn(name) : cash.bankDeposit, own.takenToBank)
    case 'collection_given':
    case 'request_given':
      return words(name ? cash.handedTo(name) : cash.cashHandedOver, own.leftYourHands)
    case 'collection_received':
    case 'request_received':
      return words(name ? own.receivedFrom(name) : cash.cashReceived, cash.cashReceived)
    case 'expense':
    case 'payment':
    case 'purchase':
      return words(cash.expense, expenses.paidFromCash)
    case 'adjustment':
    case 'admin_adjustment':
      return words(reports.adjustment, own.balanceCorrected)
    default:
      // With no kind to name, the description itself becomes the title and the day moves below it.
      return { title: said || own.otherEntry, detail: day ?? '', note: '' }
  }
}

/** Words for an event that the server describes in `params`; undefined when a value is missing. */
export function describeCashEvent({ params, description }: Entry, texts: EntryTexts): EntryWords | undefined {
  // A missing event, null and blanks all become "" and so end in undefined, which sends the caller
  // on to the kind.
  const event = params?.event === undefined || params.event === null ? '' : String(params.event).trim()
  if (!params || !event) return undefined
  const date = typeof params.date === 'string' ? dayOf(params.date) : undefined
  const day = date && formatDayLabel(texts.dates, date, texts.today)
  const rupees = asNumber(params.amount)
  const amount = rupees === undefined ? undefined : formatPaiseRupees(rupees)
  // A note that is blank or isn't text gives way to the description, here in whatever script it is
  // written.
  const note = (typeof params.note === 'string' && params.note.trim()) || description.trim()
  const { expenses, sales, reports } = texts
  // Stands before the check of the amount, because an expense needs no more than its day.
  if (event === 'expense') return day ? { title: texts.cash.expense, detail: day, note } : undefined
  if (amount === undefined) return undefined
  const corrected = (detail: string) => ({ title: reports.adjustment, detail, note })
  if (event === 'expense_deleted') return corrected(expenses.deleted(amount))
  if (event === 'expense_changed') return corrected(expenses.changed(amount))
  // Without a day, this and the next case fall through to undefined, though the amount is known.
  if (event === 'sale_reverted' && day) return corrected(sales.salesAwaitingAgain(day, amount))
  if (event === 'sale_rejected' && day) return corrected(sales.salesRejected(day, amount))
  return undefined
}
