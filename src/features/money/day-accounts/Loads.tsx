import { Ring } from '#kit/controls/Ring.tsx'
import styles from './dayAccounts.module.css'

/** Shown in a card while its figures load. */
export const Loads = () => (
  <p className={styles.loads} aria-busy="true">
    <Ring />
  </p>
)
