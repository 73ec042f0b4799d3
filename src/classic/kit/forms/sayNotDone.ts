import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { SnackbarHelper } from '../stack/SnackbarHelper.ts'

/** For a write of an older screen that has no form: why it isn't saved, as far as anybody knows. */
export function sayNotDone(app: App, { state, refusal, isCurrent }: SureSave, failed: string) {
  const bhasha = app.get(Bhasha)
  const { notKnownYet, notSavedNoNetwork } = bhasha.of(formTexts)
  if (!isCurrent) return
  if (state === 'unknown') return SnackbarHelper.showWarning(notKnownYet, 8000)
  const { mayHaveArrived = true, statusCode = 0 } = refusal ?? {}
  const why = statusCode < 500 ? failureText(bhasha, refusal, failed) : failed
  SnackbarHelper.showError(mayHaveArrived ? why : notSavedNoNetwork)
}
