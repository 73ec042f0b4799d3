/*
 * Turns a status into a sentence for the user, with a button to try again when a handler is given.
 */
import { photoManifestTexts } from '#data/chat/photo-manifest/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './PhotoManifest.module.css'

const WORDS = { 401: 'loginChanged', 403: 'notAllowed', 404: 'noList' } as const
/**
 * Narrows the number to a key of WORDS, so that the lookup type-checks; 0 or 500 is no key and
 * falls to 'didNotLoad'.
 */
const isKnown = (status: number): status is keyof typeof WORDS => status in WORDS

/** Without `onRetry` there is nothing left to do but to go back. */
export function ManifestFault({ status, onRetry }: { status: number; onRetry?: (() => unknown) | undefined }) {
  const t = useTexts(photoManifestTexts)
  return (
    <div className={styles.fault}>
      <p role="alert" data-testid="photo-manifest-error">
        {t[isKnown(status) ? WORDS[status] : 'didNotLoad']}
      </p>
      {onRetry && <Button kind="text" look="v2" label={t.tryAgain} testId="photo-manifest-retry" onTap={onRetry} />}
    </div>
  )
}
