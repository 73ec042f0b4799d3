import styles from './Waiting.module.css'

/** Stands in the place of a screen or a list until it has come: rows, as on most of them. Light enough for the first page. */
export const Waiting = ({ isScreen, testId }: { isScreen?: boolean; testId?: string }) => (
  <div className={styles.rows} data-screen={isScreen || undefined} aria-busy="true" data-testid={testId} />
)
