import styles from './CountBadge.module.css'

interface Props {
  n: number
  /** More than that reads "99+". */
  cap?: number
  /** Another colour than red. */
  fill?: string
  testId?: string
}

/** How many wait. Nothing at 0. */
export const CountBadge = ({ n, cap = 99, fill, testId }: Props) =>
  n > 0 && (
    <span className={styles.badge} style={{ backgroundColor: fill }} data-testid={testId}>
      {n > cap ? `${cap}+` : n}
    </span>
  )
