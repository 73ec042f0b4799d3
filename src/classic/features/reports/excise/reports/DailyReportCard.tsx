/*
 * Shows one daily report as a card that can be tapped: its day, whether it has been uploaded, and
 * the bottle totals. The upload flag decides the colour, the cloud icon and the status text
 * together, so the three cannot disagree. The card keeps no state and leaves the tap to its owner.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { allBottlesOf, type ExciseDailyReport } from '#data/stock/excise/ExciseDailyReport.ts'
import { ChatIcon, CloudDoneIcon, CloudUploadIcon, NextIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import shared from '#kit/theme/shared.module.css'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { TONES, tint } from '../exciseFigures.ts'
import { Figures } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'

interface Props {
  /**
   * Each stock figure on the card is this report's breakdown added up by allBottlesOf, so the
   * kinds of liquor are not told apart here.
   */
  report: ExciseDailyReport
  /** Where there are several. */
  shopName: string | undefined
  /**
   * Its result is not used by the card itself; it is handed to Card as it is.
   */
  onTap: () => unknown
}

/**
 * Lifted stock is not among the three figures, so they need not add up by themselves: 100 opening,
 * 30 sold and 110 closing fit together when 40 were lifted. The SMS strip needs both the upload
 * flag and a text, so a confirmation on a report still pending stays hidden.
 */
export function DailyReportCard({ report, shopName, onTap }: Props) {
  const t = useTexts(excisePageTexts)
  const { id, reportDate, uploadedToPortal: isUploaded, smsConfirmation: sms } = report
  const tone = isUploaded ? TONES.green : TONES.orange
  const Cloud = isUploaded ? CloudDoneIcon : CloudUploadIcon
  return (
    <Card radius={12} testId={`report-${id}`} onTap={onTap}>
      <span className={styles.panel}>
        <span className={styles.top}>
          <IconBox icon={<Cloud width={24} height={24} />} tone={tone} fill={tint(tone)} />
          <span>
            <b>{formatPaperDay(reportDate)}</b>
            <span className={shared.soft13} style={{ color: tone }}>
              {isUploaded ? t.uploaded : t.pendingUpload}
            </span>
            {shopName && (
              <>
                <br />
                <span className={shared.soft13}>{shopName}</span>
              </>
            )}
          </span>
          <NextIcon width={24} />
        </span>
        <Figures
          items={[
            { label: t.opening, value: String(allBottlesOf(report.openingStock)), tone: TONES.blue },
            { label: t.sales, value: String(allBottlesOf(report.sales)), tone: TONES.orange },
            { label: t.closing, value: String(allBottlesOf(report.closingStock)), tone: TONES.green },
          ]}
        />
        {isUploaded && sms && (
          <span className={styles.strip} style={{ color: TONES.green, backgroundColor: tint(TONES.green) }}>
            <ChatIcon width={16} />
            SMS: {sms}
          </span>
        )}
      </span>
    </Card>
  )
}
