import { Ring } from '#kit/controls/Ring.tsx'
import styles from './dayAccounts.module.css'

/** Shown in a card while its figures load. `isTall`: there are several of them. */
export const Loads = ({ isTall }: { isTall?: boolean }) => (
  <p className={styles.loads} data-tall={isTall || undefined} aria-busy="true">
    <Ring />
  </p>
)
