/*
 * Says why the app can't run, with the kind of fault serving directly as the key of its title
 * among the texts. Blocked storage gets a hint as well.
 */
import { Button } from '#kit/controls/Button.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Notice } from './Notice.tsx'
import { appTexts } from './texts/index.ts'

export type StartFaultKind = 'insecureAddress' | 'browserTooOld' | 'storageBlocked' | 'broken'

/** In place of the whole app, when it can't run. */
export function StartFault({ kind }: { kind: StartFaultKind }) {
  const t = useTexts(appTexts)
  const { tryAgain } = useTexts(commonTexts)
  // A reload changes neither the address nor the browser, so those two kinds get no button.
  const canRetry = kind === 'storageBlocked' || kind === 'broken'
  return (
    <Notice title={t[kind]}>
      {kind === 'storageBlocked' && <p>{t.storageBlockedHint}</p>}
      {canRetry && <Button label={tryAgain} onTap={() => location.reload()} />}
    </Notice>
  )
}
