import { Button } from '#kit/controls/Button.tsx'
import styles from './PhotoManifest.module.css'
import { statusWords } from './statusWords.ts'

/** Without `onRetry` there is nothing left to do but to go back. */
export const ManifestFault = ({ status, onRetry }: { status: number; onRetry?: (() => unknown) | undefined }) => (
  <div className={styles.fault}>
    <p role="alert" data-testid="photo-manifest-error">
      {statusWords(status)}
    </p>
    {onRetry && <Button kind="text" look="v2" label="फिर कोशिश करें" testId="photo-manifest-retry" onTap={onRetry} />}
  </div>
)
