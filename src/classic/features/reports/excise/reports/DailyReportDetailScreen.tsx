import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import {
  allBottlesOf,
  bottlesOf,
  type ExciseDailyReport,
  type StockBreakdown,
} from '#classic/data/reports/excise/ExciseDailyReport.ts'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { formatDate } from '#core/time/dateText.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { SureButton } from '#kit/forms/SureForm.tsx'
import { CloudDoneIcon, CloudUploadIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack, snacks } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { ExciseBar } from '../ExciseBar.tsx'
import styles from '../excise.module.css'
import { shortDate, TONES } from '../exciseFigures.ts'
import { Figures, Panel } from '../Panel.tsx'

export default observer(function DailyReportDetail({
  report: given,
  close,
}: ScreenProps<{ report: ExciseDailyReport }>) {
  const app = useApp()
  const excise = app.get(ExciseProvider)
  const { shops, dukaanein } = app.get(ShopSelectionProvider)
  const [uploading] = useState(() => new SureSave(app, undefined))
  // As it was opened it would still ask for an upload that is done.
  const report = excise.dailyReports.value?.find(({ id }) => id === given.id) ?? given
  const { uploadedToPortal: isUploaded, uploadTimestamp, smsConfirmation } = report
  const tone = isUploaded ? TONES.green : TONES.orange
  const Cloud = isUploaded ? CloudDoneIcon : CloudUploadIcon
  const upload = async () => {
    // What may have arrived is only looked up.
    if (uploading.state !== 'unknown' && !(await askToUpload())) return
    snack('Uploading report...', { look: 'older', ms: 2000, icon: <Ring size={16} /> })
    const end = await excise.uploadReportToPortal(uploading, report.id)
    if (end === 'saved') SnackbarHelper.showSuccess('Report uploaded successfully!', 4000)
    // It would cover why, and the button for the next try.
    else snacks.hide()
  }
  return (
    <Page look="older" top={<ExciseBar title="Daily Report" close={close} />} testId="report-detail">
      <section className={styles.banner} style={{ '--tone': tone } as CSSProperties}>
        <Cloud width={64} height={64} aria-hidden="true" />
        <strong data-testid="report-day">{shortDate(report.reportDate)}</strong>
        {shops.length > 1 && <span data-testid="report-shop">{dukaanein.get(report.shopId)}</span>}
        <span className={styles.badge} data-testid="report-status">
          {isUploaded ? 'Uploaded to Portal' : 'Pending Upload'}
        </span>
      </section>
      <div className={styles.cards} style={{ padding: '16px 16px 24px' }}>
        <Panel title="Stock Summary" testId="report-summary">
          <Figures
            isBig
            items={[
              { label: 'Opening', value: String(allBottlesOf(report.openingStock)), tone: TONES.blue },
              { label: 'Lifted', value: String(allBottlesOf(report.stockLifted)), tone: TONES.purple },
              { label: 'Sales', value: String(allBottlesOf(report.sales)), tone: TONES.orange },
              { label: 'Closing', value: String(allBottlesOf(report.closingStock)), tone: TONES.green },
            ]}
          />
        </Panel>
        <Stock title="Opening Stock" of={report.openingStock} />
        <Stock title="Sales" of={report.sales} />
        <Stock title="Closing Stock" of={report.closingStock} />
        <Stock title="Lifted Quantity" of={report.stockLifted} />
        <Stock title="Returns" of={report.returns} />
        <Panel title="Portal Upload">
          <KeyValue label="Status" value={isUploaded ? 'Uploaded' : 'Not Uploaded'} tone={tone} />
          {uploadTimestamp && <KeyValue label="Uploaded At" value={formatDate(uploadTimestamp, 'd/M/yyyy H:mm')} />}
          {smsConfirmation && <KeyValue label="SMS Confirmation" value={smsConfirmation} />}
        </Panel>
        {!isUploaded && (
          <SureButton
            look="older"
            of={uploading}
            label="Upload to Portal"
            icon={<CloudUploadIcon />}
            accent={TONES.blue}
            refused={({ message }) => message || 'Failed to upload report'}
            testId="report-upload"
            errorTestId="report-error"
            onSave={upload}
          />
        )}
      </div>
    </Page>
  )
})

const Stock = ({ title, of }: { title: string; of: StockBreakdown }) => (
  <Panel title={title}>
    <KeyValue label="Country Liquor" value={bottlesOf(of.countryLiquor)} />
    <KeyValue label="IMFL" value={bottlesOf(of.imfl)} />
    <KeyValue label="Beer" value={bottlesOf(of.beer)} />
    <KeyValue label="Wine" value={bottlesOf(of.wine)} />
    <KeyValue strong line label="Total" value={allBottlesOf(of)} tone={TONES.blue} />
  </Panel>
)

const askToUpload = () =>
  confirm({
    title: 'Upload Report',
    text: 'Are you sure you want to upload this report to the UP Excise Portal?',
    yes: 'Upload',
    no: 'Cancel',
    yesTestId: 'report-upload-yes',
    noTestId: 'report-upload-no',
  })
