import type { App } from '#core/App.ts'
import type { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { sheetRefusal } from '#data/sales/sale-sheets/sheetRefusal.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** Why a sheet wasn't approved, for older pages: in Hindi they say it in the server's words. */
export function refusedText(app: App, jhagda?: JhagdaNatija): string {
  const { language, texts } = app.get(Bhasha)
  if (language === 'hi' && jhagda?.said) return jhagda.said
  return sheetRefusal(jhagda, language, texts.of(saleSheetTexts))
}
