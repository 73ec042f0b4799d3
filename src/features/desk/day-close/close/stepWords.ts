import { formatPaise, formatPaiseRupees } from '#core/money/amountText.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { NightReceipt } from '#data/desk/day-close/night/readNightReceipt.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { type DinKaHisaab, isInBooks, sumInBooks } from '#data/sales/sales/dayTotals.ts'
import type { Bhasha } from '#l10n/Bhasha.ts'
import { amountLines, amountsOfNight } from '../dayAmounts.ts'
import { closedAmountTexts } from '../texts/index.ts'
import type { CloseState } from './CloseState.ts'
import { saleCloseTexts } from './texts/index.ts'

interface Known {
  readonly days: readonly DinKaHisaab[]
  readonly night: NightReceipt | undefined
  /** As the sale was paid, in paise. */
  readonly upi: number | undefined
}

/** What the next step does, in plain words, with the figure that it is about. */
export function stepWords(bhasha: Bhasha, state: CloseState, { days, night, upi }: Known) {
  const t = bhasha.of(saleCloseTexts)
  const { step, typedPages, pages, close, isFinance } = state
  const sheets = days.find(({ day }) => day === close?.businessDay)?.records ?? []
  const ofSale = () => [soldOnSheets(sheets)].filter((one) => one !== undefined)
  const ofNight = () => {
    if (!night) return { figures: [] }
    const amounts = amountsOfNight(night.formValues)
    const differs: string[] = []
    // A sale that was typed counts as cash, also what came by UPI: then the cash of every later day is wrong, too.
    if (upi !== undefined && upi !== toPaise(amounts.upi ?? 0)) differs.push(t.upiOnSheets(formatPaise(upi)))
    // Only what the night names leaves the cash. It may know of more than the sheets.
    const spent = sumInBooks(sheets, 'totalExpense')
    if (spent > (amounts.expenses ?? 0)) differs.push(t.expensesOnSheets(formatPaiseRupees(spent)))
    return { figures: amountLines(bhasha.of(closedAmountTexts), amounts), differs }
  }
  switch (step) {
    case 'enroll':
      return { plain: t.enroll, figures: [t.pages(Number(typedPages))] }
    case 'seal':
      return { plain: t.seal, figures: [t.pages(pages)] }
    case 'execute':
      return { plain: t.execute, figures: ofSale() }
    case 'finance_report':
      return { plain: t.makePdf }
    default:
      return isFinance ? { plain: t.lastChange, ...ofNight() } : { plain: t.closeSale, figures: ofSale() }
  }
}

/** As a day's sheets add up; undefined without any that counts. */
export const soldOnSheets = (sheets: readonly DailySalesRecord[] = []): string | undefined =>
  sheets.some(isInBooks) ? formatPaiseRupees(sumInBooks(sheets, 'totalSales')) : undefined
