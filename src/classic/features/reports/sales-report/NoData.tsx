/*
 * Renders an icon and a short text for parts, such as PaymentSplit, that have nothing to draw.
 */
import { ChartIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './salesReport.module.css'

/** In place of a chart. */
export const NoData = () => {
  const t = useTexts(reportTexts)
  return (
    <p className={styles.nothing}>
      <ChartIcon width={32} />
      {t.noData}
    </p>
  )
}
