import type { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { sheetCheckTexts } from './texts/index.ts'

/** Why a sheet wasn't approved. The server's own words are in Hindi. */
export function refusalText(jhagda: JhagdaNatija | undefined, language: string, t: TextsOf<typeof sheetCheckTexts>) {
  if (jhagda?.code === 'rows_not_reviewed') return t.rowsNotReviewed
  if (jhagda?.code === 'sale_exceeds_stock') return t.saleExceedsStock
  return (language === 'hi' && jhagda?.said) || t.couldNotApprove
}
