import { Button } from '#kit/controls/Button.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './groups.module.css'

/** A part of the page that could not be loaded. */
export const Failed = ({ text, onRetry, testId }: { text: string; onRetry: () => unknown; testId?: string }) => (
  <div className={styles.failed} role="alert">
    <p>{text}</p>
    <Button kind="text" look="v2" label={useTexts(commonTexts).tryAgain} onTap={onRetry} {...(testId && { testId })} />
  </div>
)
