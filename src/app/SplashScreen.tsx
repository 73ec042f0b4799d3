/*
 * Draws an icon, the app's name, a tagline and a ring. It takes no props and keeps no timer, so
 * whoever shows it also decides when it goes.
 */
import { Ring } from '#kit/controls/Ring.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import ChatBubble from '~icons/ic/baseline-chat-bubble-outline'
import styles from './SplashScreen.module.css'
import { appTexts } from './texts/index.ts'

/** Stands while the session is read and the version is checked. */
export function SplashScreen() {
  return (
    <div className={styles.splash}>
      <span className={styles.icon}>
        <ChatBubble />
      </span>
      <h1>{useTexts(commonTexts).appName}</h1>
      <p>{useTexts(appTexts).tagline}</p>
      <span className={styles.ring}>
        <Ring />
      </span>
    </div>
  )
}
