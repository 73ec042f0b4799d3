/*
 * Gathers the translated names of the ways to pay from four sets of texts. The Record asks for a
 * name for each `ExpenseMethod`, so a new method won't compile until it is named here.
 */
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import type { ExpenseMethod } from '#data/money/day-reports/DeclDraft.ts'
import { salesTexts } from '#data/sales/sales/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'

/** What an expense was paid with. */
export function useExpenseMethods(): Readonly<Record<ExpenseMethod, string>> {
  const { cash } = useTexts(commonTexts)
  const { upi } = useTexts(cashTexts)
  const { card, paytm } = useTexts(salesTexts)
  const { bank } = useTexts(bankTexts)
  return { cash, upi, paytm, card, bank }
}
