/*
 * Holds how long theft messages stay and how a load's failure is worded.
 */
import type { App } from '#core/App.ts'
import type { Load } from '#core/async/Load.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { theftTexts } from './texts/index.ts'

export const SHOWN_MS = 4000

/** "Error: …", while something couldn't be loaded. */
export const errorOf = (app: App, { failure }: Pick<Load<unknown>, 'failure'>): string | undefined => {
  // Asks Bhasha directly, as useTexts is a hook and this is a plain function.
  const t = app.get(Bhasha).of(theftTexts)
  return failure && t.errorIs(failureText(app.get(Bhasha), failure))
}
