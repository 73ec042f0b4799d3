import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import type { NightDraft, NightPairs } from '#data/desk/day-close/night/NightDraft.ts'
import type { SaleFinanceStep } from '#data/desk/day-close/SaleFinanceClient.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { closedAmountTexts } from './texts/index.ts'

/** In rupees. */
interface DayAmounts {
  readonly cash?: number | undefined
  readonly upi?: number | undefined
  readonly expenses?: number | undefined
}

/** "₹20,000 cash", "₹60 UPI": one line each, as far as they are known. */
export const amountLines = (t: TextsOf<typeof closedAmountTexts>, amounts: DayAmounts): readonly string[] =>
  (['cash', 'upi', 'expenses'] as const).flatMap((name) => {
    const rupees = amounts[name]
    return rupees === undefined ? [] : [t[name](formatPaiseRupees(rupees))]
  })

/** Of a night as the server holds it. */
export const amountsOfNight = ({ cash_total, upi_total, expense_total }: JsonObject): DayAmounts => ({
  cash: Number(cash_total),
  upi: Number(upi_total),
  expenses: Number(expense_total),
})

/** As a closed sale was paid. */
export const amountsOfPayment = ({ enrollment }: Pick<SaleFinanceStep, 'enrollment'>): DayAmounts => ({
  cash: Number(enrollment.written_nc_cents) / 100,
  upi: Number(enrollment.written_upi_cents) / 100,
})

/** Of a form that is about to be sent. */
export function amountsOfDraft(draft: NightDraft): DayAmounts {
  const { denominations, upi, expenses } = draft.formValues()
  const sum = (pairs: NightPairs) => pairs.reduce((all, [, value]) => all + value, 0)
  return {
    cash: denominations.reduce((all, [note, count]) => all + Number(note) * count, 0),
    upi: sum(upi),
    expenses: sum(expenses),
  }
}
