import styles from './CountBadge.module.css'

interface Props {
  n: number
  /** More than that reads "99+". */
  cap?: number
  /** Another colour than red. */
  fill?: string | undefined
  /** Read aloud in place of the bare number. */
  label?: string
  testId?: string
}

/** How many wait. Nothing at 0. */
export function CountBadge({ n, cap = 99, fill, label, testId }: Props) {
  if (n <= 0) return null
  const text = n > cap ? `${cap}+` : String(n)
  return (
    <span
      className={styles.badge}
      style={{ backgroundColor: fill }}
      role="img"
      aria-label={label ?? text}
      data-testid={testId}
    >
      {text}
    </span>
  )
}
