import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type DeclCountLink, type ExpenseMethod, isExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'

const HOURS_KEPT = 7 * 24

/** The fields of a day's report as somebody has left them. */
export interface TypedReport {
  readonly day: IsoDay
  /** The version of the report with which the form began: after a newer one these figures are old. */
  readonly version: number | undefined
  /** The form didn't know whether there was a report, so these figures replace whatever there is. */
  readonly isBlind: boolean
  readonly cash: string
  readonly handedOver: string
  readonly note: string
  readonly digital: readonly { readonly provider: string; readonly amount: string }[]
  readonly expenses: readonly { readonly purpose: string; readonly amount: string; readonly method: ExpenseMethod }[]
  readonly countLink: DeclCountLink | undefined
  readonly savedAt: Date
}

/** Half-typed reports: whoever looks up his day's sum in a payment app may find this app ended when he comes back. */
export const typedReports = (app: App) =>
  new DraftBox<TypedReport>(app, 'day_reports', {
    read: (json) => ({
      day: json.required('text', 'day') as IsoDay,
      version: json.wholeNumber('version'),
      isBlind: json.isTrue('isBlind'),
      cash: json.required('text', 'cash'),
      handedOver: json.required('text', 'handedOver'),
      note: json.required('text', 'note'),
      digital: json.list('digital', (one) => ({
        provider: one.required('text', 'provider'),
        amount: one.required('text', 'amount'),
      })),
      expenses: json.list('expenses', readExpense),
      countLink: json.object('countLink', readCount),
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT,
  })

function readExpense(json: JsonFields) {
  const method = json.text('method')
  return {
    purpose: json.required('text', 'purpose'),
    amount: json.required('text', 'amount'),
    method: isExpenseMethod(method) ? method : 'cash',
  }
}

const readCount = (json: JsonFields): DeclCountLink => ({
  receiptId: json.required('text', 'receiptId'),
  groupId: json.required('text', 'groupId'),
  shopId: json.required('text', 'shopId'),
  businessDate: json.required('text', 'businessDate'),
  rupees: json.required('wholeNumber', 'rupees'),
})
