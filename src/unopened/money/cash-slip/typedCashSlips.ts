import type { App } from '#core/App.ts'
import { DraftBox, wholeHoursSince } from '#core/drafts/DraftBox.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import type { TypedSlip } from '#unopened/money/cash/slip/CashSlipForm.ts'

/** The next evening has a slip of its own. */
export const HOURS_KEPT = 12

export const EMPTY_SLIP: TypedSlip = { paytm: '', nightCash: '', expense: '', expenseNote: '', cashLeft: '' }

/** The fields of a night's slip as somebody has left them. */
interface KeptSlip {
  readonly typed: TypedSlip
  readonly photoPaths: readonly string[]
  readonly day: IsoDay
  readonly savedAt: Date
}

/** Phones with little memory end the app while the camera is open. */
export const typedCashSlips = (app: App) =>
  new DraftBox<KeptSlip>(app, 'cash_slips', {
    read: (json) => ({
      typed: json.object('typed', (typed) => ({
        paytm: typed.text('paytm') ?? '',
        nightCash: typed.text('nightCash') ?? '',
        expense: typed.text('expense') ?? '',
        expenseNote: typed.text('expenseNote') ?? '',
        cashLeft: typed.text('cashLeft') ?? '',
      }))!,
      photoPaths: json.texts('photoPaths'),
      day: json.required('text', 'day') as IsoDay,
      savedAt: json.required('dateTime', 'savedAt'),
    }),
    expired: ({ savedAt }, now) => wholeHoursSince(savedAt, now) >= HOURS_KEPT,
    files: ({ photoPaths }) => photoPaths,
  })
