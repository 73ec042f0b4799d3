import { CheckIcon, DoubleTickIcon } from '#kit/icons.ts'
import styles from './cards.module.css'

/** A photo of its label has proved the product; whole: of both labels. */
export const SeenMark = ({ isWhole }: { isWhole: boolean }) => (
  <span className={styles.seen}>{isWhole ? <DoubleTickIcon /> : <CheckIcon />}</span>
)

/** So many rows are this one bottle. */
export const DupMark = ({ count }: { count: number }) => count > 1 && <span className={styles.dup}>⧉ {count}</span>

/** Its name was never checked. */
export const UncheckedMark = ({ isChecked }: { isChecked: boolean }) =>
  !isChecked && <span className={styles.unchecked} />
