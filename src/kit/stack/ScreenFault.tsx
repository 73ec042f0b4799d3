/*
 * Draws an alert with a title and a button to try again, and a button to close only when `onLeave`
 * is given.
 */
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { Button } from '../controls/Button.tsx'
import styles from './ScreenFault.module.css'
import { stackTexts } from './texts/index.ts'

interface Props {
  /**
   * Each kind is also the key of its title in `stackTexts`, so a new one needs a text there.
   */
  kind: 'notOpened' | 'fault'
  onRetry: () => void
  onLeave?: (() => void) | undefined
}

/** In place of a screen that didn't load or broke: another try, and the way back. */
export function ScreenFault({ kind, onRetry, onLeave }: Props) {
  const t = useTexts(stackTexts)
  const common = useTexts(commonTexts)
  return (
    <div className={styles.fault} role="alert">
      <p className={styles.title}>{t[kind]}</p>
      {kind === 'notOpened' && <p>{t.notOpenedHint}</p>}
      <Button label={common.retry} onTap={onRetry} />
      {onLeave && <Button kind="text" label={common.close} onTap={onLeave} />}
    </div>
  )
}
