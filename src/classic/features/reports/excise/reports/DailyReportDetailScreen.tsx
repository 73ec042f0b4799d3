/*
 * Shows one daily report in full and lets the user send it to the portal. The report is looked up
 * again by id in ExciseProvider's list on each render, with the one it was opened with as
 * fallback, so the banner, the status row and the button follow the list. An upload runs from the
 * question through a progress notice to the save, and ends in a success message or in the error at
 * the button. The stock breakdowns all go through one small component that lists the kinds and
 * their total.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { allBottlesOf, type ExciseDailyReport, type StockBreakdown } from '#data/stock/excise/ExciseDailyReport.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CloudDoneIcon, CloudUploadIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack, snacks } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { formatPaperDay } from '#l10n/dates/dayText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { TONES } from '../exciseFigures.ts'
import { Figures, Panel } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'

/**
 * Being an observer, it renders again when the observable list or the state of the save changes.
 * The given report alone would stay as it was at opening.
 */
export default observer(function DailyReportDetail({
  report: given,
  close,
}: ScreenProps<{ report: ExciseDailyReport }>) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const { date } = useDates()
  const app = useApp()
  const excise = app.get(ExciseProvider)
  // The shop's name appears only with more than one shop. Nothing here loads the shops, so the
  // screen shows what the provider already holds.
  const { shops, dukaanein } = app.get(ShopSelectionProvider)
  // Kept for the life of the screen, so that after an attempt with an unclear end the next press
  // still finds the state 'unknown'.
  const [uploading] = useState(() => new SureSave(app))
  // As it was opened it would still ask for an upload that is done.
  const report = excise.dailyReports.value?.find(({ id }) => id === given.id) ?? given
  // The time of upload and the SMS text each get a row whenever they are present, whatever the
  // flag says. The card in the list is stricter and shows the SMS only on an uploaded report.
  const { uploadedToPortal: isUploaded, uploadTimestamp, smsConfirmation } = report
  // Reaches the banner as the CSS variable --tone and the status row as a prop, so both change
  // colour together.
  const tone = isUploaded ? TONES.green : TONES.orange
  const Cloud = isUploaded ? CloudDoneIcon : CloudUploadIcon
  // Asks first, except when the last attempt ended as 'unknown'. A no ends it before any notice or
  // request. Nothing here marks the report as uploaded: the button goes away once the list holds
  // it with its flag set.
  const upload = async () => {
    // What may have arrived is only looked up.
    if (uploading.state !== 'unknown' && !(await askToUpload(app))) return
    // Put up before the request, so there is a sign of progress while the answer is awaited.
    snack(t.uploading, { look: 'older', ms: 2000, icon: <Ring size={16} /> })
    // Ends with a word instead of the report. Every end but 'saved' counts as not done and takes
    // the notice down.
    const end = await excise.uploadReportToPortal(uploading, report.id)
    if (end === 'saved') SnackbarHelper.showSuccess(t.reportUploaded, 4000)
    // The notice would cover why it failed, and the button for the next try.
    else snacks.hide()
  }
  return (
    <Page title={t.dailyReport} onBack={close} testId="report-detail">
      <section className={styles.banner} style={{ '--tone': tone } as CSSProperties}>
        <Cloud width={64} height={64} />
        <strong data-testid="report-day">{formatPaperDay(report.reportDate)}</strong>
        {shops.length > 1 && <span data-testid="report-shop">{dukaanein.get(report.shopId)}</span>}
        <span className={styles.badge} data-testid="report-status">
          {isUploaded ? t.uploadedToPortal : t.pendingUpload}
        </span>
      </section>
      <div className={styles.cards} style={{ padding: '16px 16px 24px' }}>
        <Panel title={t.stockSummary} testId="report-summary">
          <Figures
            isBig
            items={[
              { label: t.opening, value: String(allBottlesOf(report.openingStock)), tone: TONES.blue },
              { label: t.lifted, value: String(allBottlesOf(report.stockLifted)), tone: TONES.purple },
              { label: t.sales, value: String(allBottlesOf(report.sales)), tone: TONES.orange },
              { label: t.closing, value: String(allBottlesOf(report.closingStock)), tone: TONES.green },
            ]}
          />
        </Panel>
        <Stock title={t.openingStock} of={report.openingStock} />
        <Stock title={t.sales} of={report.sales} />
        <Stock title={t.closingStock} of={report.closingStock} />
        <Stock title={t.liftedQuantity} of={report.stockLifted} />
        <Stock title={t.returns} of={report.returns} />
        <Panel title={t.portalUpload}>
          <KeyValue label={older.status} value={isUploaded ? t.uploaded : t.notUploaded} tone={tone} />
          {uploadTimestamp && <KeyValue label={t.uploadedAt} value={date(uploadTimestamp, 'd/M/yyyy H:mm')} />}
          {smsConfirmation && <KeyValue label={t.smsConfirmation} value={smsConfirmation} />}
        </Panel>
        {!isUploaded && (
          <SureButton
            of={uploading}
            label={t.uploadToPortal}
            icon={<CloudUploadIcon />}
            accent={TONES.blue}
            failed={t.reportNotUploaded}
            testId="report-upload"
            errorTestId="report-error"
            onSave={upload}
          />
        )}
      </div>
    </Page>
  )
})

/**
 * One panel per breakdown. The low alcohol row appears only when its list has entries, while the
 * other four kinds keep their rows even when empty. With 24 country liquor, 10 IMFL, 12 beer, no
 * wine and 6 low alcohol the total is 52; the four fixed rows alone would give 46.
 */
const Stock = ({ title, of }: { title: string; of: StockBreakdown }) => {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  return (
    <Panel title={title}>
      <KeyValue label={t.countryLiquor} value={bottlesOf(of.countryLiquor)} />
      <KeyValue label={t.imfl} value={bottlesOf(of.imfl)} />
      <KeyValue label={older.beer} value={bottlesOf(of.beer)} />
      <KeyValue label={older.wine} value={bottlesOf(of.wine)} />
      {/* It counts in the total: without its row the sum looks wrong. */}
      {of.lowAlcohol.length > 0 && <KeyValue label={t.lowAlcohol} value={bottlesOf(of.lowAlcohol)} />}
      <KeyValue strong line label={older.total} value={allBottlesOf(of)} tone={TONES.blue} />
    </Panel>
  )
}

/**
 * Runs inside a tap handler, where hooks are not allowed, so it takes the app and gets its texts
 * from Bhasha. The caller goes on only with a truthy answer.
 */
const askToUpload = (app: App) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return confirm({
    title: t.uploadReport,
    text: t.askUpload,
    yes: t.upload,
    yesTestId: 'report-upload-yes',
    noTestId: 'report-upload-no',
  })
}
