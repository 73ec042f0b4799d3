import { useTexts } from '#l10n/useTexts.ts'
import styles from './queries.module.css'
import { dayQueriesTexts } from './texts/index.ts'

/** Below whatever says that the queries are answered or closed: alone, it would pass for the close of the day. */
export const SaleClosesInChat = () => <p className={styles.elsewhere}>{useTexts(dayQueriesTexts).saleClosesInChat}</p>
