import { ChartIcon } from '#kit/icons.ts'
import styles from './salesReport.module.css'

/** In place of a chart. */
export const NoData = () => (
  <p className={styles.nothing}>
    <ChartIcon width={32} height={32} aria-hidden="true" />
    No data available
  </p>
)
