import styles from './Waiting.module.css'

/** Stands in the place of a screen or a list until it has come: rows, as on most of them. Light enough for the first page. */
export const Waiting = ({ testId }: { testId?: string }) => (
  <div className={styles.rows} aria-busy="true" data-testid={testId} />
)
