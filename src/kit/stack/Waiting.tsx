import { Ring } from '../controls/Ring.tsx'
import styles from './LoadedView.module.css'

/** Stands in the place of a screen until it has come. */
export const Waiting = () => (
  <div className={styles.waiting}>
    <Ring />
  </div>
)
