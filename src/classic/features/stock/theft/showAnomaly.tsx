/*
 * Shows one anomaly in full in a sheet. The record is handed in by the caller and nothing is
 * loaded here, so the sheet keeps showing that record even if the list behind it loads anew. Words
 * take two steps, from the server's word to a text key and from there to the text, while symbols
 * and colours come straight from theftLooks.
 */
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { ANOMALY_TYPES, SEVERITIES } from '#data/stock/theft/theftKinds.ts'
import { type Anomaly, variancePercent } from '#data/stock/theft/theftRecords.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { PersonIcon, StockIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import shared from '#kit/theme/shared.module.css'
import { useDates } from '#l10n/dates/dates.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { SEVERITY_TONES, SYMBOLS } from './theftLooks.ts'

export const showAnomaly = (anomaly: Anomaly): Promise<void> =>
  showSheet(() => <AnomalyDetails anomaly={anomaly} />, {
    heights: [0.4, 0.6, 0.95],
    start: 1,
    testId: 'anomaly-details',
  })

function AnomalyDetails({ anomaly }: { anomaly: Anomaly }) {
  const t = useTexts(theftTexts)
  const dates = useDates()
  const { type, severity, zScore, value, expectedValue, detectedAt, employeeName, productName } = anomaly
  // SEVERITIES turns the server's word into a text key. The one tone feeds both inkOf and fillOf
  // below, so the tag's letters and background belong together.
  const [tone, label] = [SEVERITY_TONES[severity], t[SEVERITIES[severity]]]
  // The labels also serve as React keys below, so no two of them may be equal in any language. A
  // z-score of 2.5 reads 2.500, and a variance of 12.34 reads 12.3%.
  const figures = [
    [t.zScore, zScore.toFixed(3)],
    [t.actualValue, formatWholeSignedRupees(value)],
    [t.expectedValue, formatWholeSignedRupees(expectedValue)],
    [t.variance, `${variancePercent(anomaly).toFixed(1)}%`],
    [t.detected, dates.date(detectedAt, 'MMM d, yyyy h:mm a')],
  ] as const
  // Each figure but the first has a line. The employee and product boxes are left out when the
  // name is missing or empty.
  return (
    <div className={styles.details}>
      <SheetHead
        title={`${SYMBOLS[type]} ${t[ANOMALY_TYPES[type]]}`}
        beside={<Tag label={label} ink={inkOf(tone)} fill={fillOf(tone)} />}
      />
      <p className={shared.soft13}>{anomaly.shopName ?? t.unknownShop}</p>
      <p>{anomaly.description}</p>
      <div className={styles.box}>
        {figures.map(([name, text], at) => (
          <KeyValue key={name} isCut line={at > 0} label={name} value={text} />
        ))}
      </div>
      {employeeName && (
        <p className={styles.who} style={{ backgroundColor: fillOf('var(--orange)') }}>
          <PersonIcon width={24} color="var(--orange)" />
          {t.employeeIs(employeeName)}
        </p>
      )}
      {productName && (
        <p className={styles.who} style={{ backgroundColor: fillOf('var(--purple)') }}>
          <StockIcon width={24} color="var(--purple)" />
          {t.productIs(productName)}
        </p>
      )}
    </div>
  )
}
