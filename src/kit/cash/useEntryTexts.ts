import type { EntryTexts } from '#data/money/cash/ledger/cashEntryWords.ts'
import { ledgerTexts } from '#data/money/cash/ledger/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { expenseTexts } from '#data/money/expenses/texts/index.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { useToday } from '#l10n/dates/useNow.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** For `describeCashEntry`. */
export const useEntryTexts = (): EntryTexts => ({
  own: useTexts(ledgerTexts),
  cash: useTexts(cashTexts),
  expenses: useTexts(expenseTexts),
  sales: useTexts(salesTexts),
  reports: useTexts(dayReportTexts),
  dates: useTexts(dateTexts),
  today: useToday(),
})
