/*
 * Covers the app with the news that the session has ended. The button leads nowhere itself: it
 * calls onClose, which in Root merely lowers the flag, and the page beneath is the router's
 * affair.
 */
import { Button } from '#kit/controls/Button.tsx'
import { Cover } from '#kit/stack/Cover.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import Lock from '~icons/ic/outline-lock'
import styles from './SessionExpiredNotice.module.css'

export default function SessionExpiredNotice({ onClose }: { onClose: () => void }) {
  const t = useTexts(workTexts)
  return (
    <Cover className={styles.notice}>
      <span className={styles.icon}>
        <Lock />
      </span>
      <h2>{t.sessionExpired}</h2>
      <p>{t.sessionExpiredText}</p>
      <Button label={t.logIn} minHeight={44} fontSize={15} radius={12} accent="var(--navy)" onTap={onClose} />
    </Cover>
  )
}
