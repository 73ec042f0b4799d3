/*
 * Stands in for a list that couldn't be loaded: a line of text and a button that calls the given
 * onRetry again.
 */
import { V2Button } from '#kit/controls/Button.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './queries.module.css'

export function LoadFailed({ onRetry }: { onRetry: () => Promise<void> }) {
  const { configText } = useApp().get(Bhasha)
  return (
    <div className={styles.middle}>
      <p>{configText('dq.load_failed')}</p>
      <V2Button outlined minHeight={46} label={configText('dq.retry')} testId="sawaal-phir" onTap={onRetry} />
    </div>
  )
}
