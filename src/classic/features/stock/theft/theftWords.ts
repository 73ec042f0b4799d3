import { failureText } from '#classic/l10n/failures/failureText.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { theftTexts } from './texts/index.ts'

export const SHOWN_MS = 4000

export const rupeesOf = (rupees: number): string => formatRupees(rupees, { paise: 'rounded', minus: '-₹' })

/** "Error: …", while something couldn't be loaded. */
export const errorOf = (app: App, { why }: { readonly why: string | undefined }): string | undefined => {
  const t = app.get(Bhasha).of(theftTexts)
  return why && t.errorIs(failureText(app, why))
}
