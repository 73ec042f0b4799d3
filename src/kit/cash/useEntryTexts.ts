import type { EntryTexts } from '#data/cash/ledger/cashEntryWords.ts'
import { ledgerTexts } from '#data/cash/ledger/texts/index.ts'
import { cashTexts } from '#data/cash/texts/index.ts'
import { dayReportTexts } from '#data/day-reports/texts/index.ts'
import { expenseTexts } from '#data/expenses/texts/index.ts'
import { salesTexts } from '#data/sales/texts/index.ts'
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
