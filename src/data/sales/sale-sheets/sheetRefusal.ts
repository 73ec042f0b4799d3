import type { TextsOf } from '#l10n/texts.ts'
import type { JhagdaNatija } from './JhagdaNatija.ts'
import type { saleSheetTexts } from './texts/index.ts'

/** Why a sheet wasn't approved. The server's own words are in Hindi. */
export function sheetRefusal(jhagda: JhagdaNatija | undefined, language: string, t: TextsOf<typeof saleSheetTexts>) {
  if (jhagda?.code === 'rows_not_reviewed') return t.rowsNotReviewed
  if (jhagda?.code === 'sale_exceeds_stock') return t.saleExceedsStock
  return (language === 'hi' && jhagda?.said) || t.couldNotApprove
}
