import { Ring } from '#kit/controls/Ring.tsx'
import styles from './dayAccounts.module.css'

/** In a card whose figures are on their way. */
export const Loads = () => (
  <p className={styles.loads} aria-busy="true">
    <Ring />
  </p>
)
