import type { App } from '#core/App.ts'
import type { JhagdaNatija } from '#data/sales/sale-sheets/JhagdaNatija.ts'
import { refusalText } from '#features/sales/sheet-check/refusalText.ts'
import { sheetCheckTexts } from '#features/sales/sheet-check/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** Why a sheet wasn't approved, for older pages: in Hindi they say it in the server's words. */
export function refusedText(app: App, jhagda?: JhagdaNatija): string {
  const { language, texts } = app.get(Bhasha)
  if (language === 'hi' && jhagda?.said) return jhagda.said
  return refusalText(jhagda, language, texts.of(sheetCheckTexts))
}
