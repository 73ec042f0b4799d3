/*
 * Opens one sale in a sheet, with its place, summary, payments, items, approval and notes.
 * openSaleRecord fetches the record behind a blocking wait and then shows SaleRecordSheet with
 * whatever it has. A rejected sale also gets CopyBox, which copies it into a new draft and closes
 * the sheet once that is saved. The smaller components draw from the record they are handed and
 * change nothing in it.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { saleStatusLabel } from '#classic/kit/sales/saleStatusLabel.ts'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { kitTexts } from '#classic/kit/texts/index.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { rowCount } from '#data/sales/periods/saleGroups.ts'
import { copySale } from '#data/sales/sale-entry/copySale.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { isPaymentUnsaid } from '#data/sales/sales/paymentOf.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  CheckCircleIcon,
  CopyIcon,
  LocationIcon,
  NoLocationIcon,
  ReceiptIcon,
  WalletIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { Amount } from '#kit/layout/Amount.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { showSheet } from '#kit/stack/showSheet.ts'
import { statusLook } from '#kit/theme/statusLook.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './salesReport.module.css'

const SHAPE = { look: 'older', heights: [0.5, 0.85, 0.95], start: 1 } as const
const NOTICE_MS = 4000

/** As the server has it now; without an answer, as the list had it. */
export async function openSaleRecord(app: App, listed: DailySalesRecord): Promise<void> {
  // The texts come from the app and not through useTexts, because this is a plain async function
  // and hooks work only while rendering.
  const t = app.get(Bhasha).of(reportTexts)
  // Taken before the wait, to be compared after it. If the session changes in between, no sheet
  // opens, so a sale fetched for one user is not shown to the next.
  const isSameSession = app.session.sameAsNow()
  // A record with an empty id can't be asked for, so there is no wait and the listed one is shown.
  // The same fallback serves when the fetch brings no data.
  const fetched = listed.id
    ? await blockWith(<Wait text={t.loading} />, dailySale(app.get(ApiClient), listed.id))
    : undefined
  if (isSameSession()) {
    await showSheet((close) => <SaleRecordSheet record={fetched?.data ?? listed} close={close} />, SHAPE)
  }
}

const Wait = ({ text }: { text: string }) => (
  <p className={styles.wait}>
    <Ring size={24} />
    {text}
  </p>
)

function SaleRecordSheet({ record, close }: { record: DailySalesRecord; close: () => void }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const kit = useTexts(kitTexts)
  const common = useTexts(commonTexts)
  const { paymentUnsaid } = useTexts(saleCardTexts)
  // Status picks the look and decides whether the copy box appears; statusText gives the tag its
  // label and decides on the approval part. A change to one has to keep the other in mind.
  const { status, statusText, items, approvedByName, approvedAt, notes } = record
  const { date, moment } = useDates()
  const { ink, fill, icon: Icon } = statusLook('reports', status)
  const title = (
    <>
      <Icon width={24} color={ink} />
      {t.saleRecord}
    </>
  )
  // When the way of payment is unsaid, one sentence stands in for the four amounts, which could be
  // read as real figures. The approval part needs both the approved status and a name, and the
  // time of approval shows only inside it. The copy box gets the sheet's own close, to call after
  // a successful copy.
  return (
    <div className={styles.record} data-testid="sale-record">
      <SheetHead title={title}>
        <p className={styles.below}>
          {date(record.recordDate, 'dd MMM yyyy')}
          <Tag label={saleStatusLabel(kit, statusText).toUpperCase()} ink={ink} fill={fill} />
        </p>
      </SheetHead>
      <Place record={record} />
      <Part icon={<ReceiptIcon />} title={t.salesSummary} tone="var(--accent-dark)">
        <KeyValue label={older.totalAmount} value={formatRupees(record.totalSales)} strong />
        <KeyValue label={t.items} value={older.products(rowCount(record))} />
        <KeyValue label={common.shop} value={record.shopName || record.shopId} />
        {record.createdByName && <KeyValue label={t.recordedBy} value={record.createdByName} />}
      </Part>
      <Part icon={<WalletIcon />} title={t.paymentBreakdown} tone="var(--indigo)">
        {isPaymentUnsaid(record) ? (
          <p>{paymentUnsaid}</p>
        ) : (
          <>
            <KeyValue label={common.cash} value={formatRupees(record.totalCash)} />
            <KeyValue label={older.card} value={formatRupees(record.totalCard)} />
            <KeyValue label={older.upi} value={formatRupees(record.totalUpi)} />
            <KeyValue label={older.credit} value={formatRupees(record.totalCredit)} />
          </>
        )}
      </Part>
      {items.length > 0 && (
        <section>
          <h3 className={styles.heading}>{t.itemsSold}</h3>
          {items.map(({ productName, brandName, size, quantity, totalAmount }, at) => (
            <Row
              // biome-ignore lint/suspicious/noArrayIndexKey: a sheet may name the same goods twice, and no line moves
              key={at}
              line
              title={productName || older.product}
              sub={`${brandName} ${sizeLabel(size)}`.trim()}
              side={
                <Amount text={formatRupees(totalAmount)} tone="var(--green-deep)">
                  x{quantity}
                </Amount>
              }
            />
          ))}
        </section>
      )}
      {statusText === 'approved' && approvedByName && (
        <Part icon={<CheckCircleIcon />} title={t.approvalInfo} tone="var(--green-deep)">
          <KeyValue label={t.approver} value={approvedByName} />
          {approvedAt && <KeyValue label={t.approvedAt} value={moment(approvedAt)} />}
        </Part>
      )}
      {notes && (
        <section>
          <h3 className={styles.heading}>{older.notes}</h3>
          <p>{notes}</p>
        </section>
      )}
      {status === 'rejected' && <CopyBox record={record} onCopied={close} />}
    </div>
  )
}

interface PartProps {
  icon: ReactNode
  title: string
  tone: string
  children: ReactNode
}

/**
 * The tone colours the heading alone. The icon is hidden from screen readers, as the title beside
 * it already names the part.
 */
const Part = ({ icon, title, tone, children }: PartProps) => (
  <Card pad="8px 14px 12px">
    <h3 className={styles.heading} style={{ color: tone }}>
      <span aria-hidden="true">{icon}</span>
      {title}
    </h3>
    {children}
  </Card>
)

function Place({ record: { latitude, longitude, locationAccuracy } }: { record: DailySalesRecord }) {
  const t = useTexts(reportTexts)
  const older = useTexts(olderTexts)
  const { links } = useApp().platform
  // Checked against undefined so that a coordinate of 0 still counts as a place. The return stands
  // after the hooks, which React needs called in the same order on every render.
  if (latitude === undefined || longitude === undefined) {
    return (
      <p className={styles.note}>
        <NoLocationIcon width={20} />
        {t.noLocation}
      </p>
    )
  }
  // The link carries the coordinates as they are, not rounded like the rows. URLSearchParams
  // encodes the comma, so 18.5 and 73.8 become query=18.5%2C73.8. When the platform reports that
  // the link did not open, an error is shown.
  const show = () => {
    const query = new URLSearchParams({ api: '1', query: `${latitude},${longitude}` })
    if (!links.open(`https://${__MAP_HOST__}/maps/search/?${query}`)) {
      SnackbarHelper.showError(t.mapsNotOpened)
    }
  }
  // Six decimals are shown even for short values: 18.5 reads 18.500000. Only a missing accuracy
  // reads as unknown; an accuracy of 0 still shows as "0 m".
  return (
    <Part icon={<LocationIcon />} title={t.saleLocation} tone="var(--green-deep)">
      <KeyValue label={t.latitude} value={latitude.toFixed(6)} />
      <KeyValue label={t.longitude} value={longitude.toFixed(6)} />
      <KeyValue label={t.accuracy} value={locationAccuracy === undefined ? older.unknown : `${locationAccuracy} m`} />
      <CustomButton label={t.maps} accent="var(--green-deep)" testId="sale-maps" onTap={show} />
    </Part>
  )
}

/**
 * Offers to copy a rejected sale into a draft. The save and the button work on the same SureSave,
 * so the button can show how the save stands, and observer redraws the box when MobX state read
 * here changes.
 */
const CopyBox = observer(function CopyBox({ record, onCopied }: { record: DailySalesRecord; onCopied: () => void }) {
  const t = useTexts(reportTexts)
  const app = useApp()
  // Made once, in the state initialiser, so that later renders keep the same save. A new one on
  // each render would lose track of an attempt under way.
  const [saving] = useState(() => new SureSave(app))
  const copy = async () => {
    // Without an id there is no stored sale to copy from, so it stops before anything is sent.
    if (!record.id) return SnackbarHelper.showError(t.cannotCopy, NOTICE_MS)
    const end = await blockWith(<Wait text={t.creatingDraft} />, copySale(app, saving, record))
    // Any end but 'saved' leaves the sheet open, with the button still there for another try.
    if (end !== 'saved') return
    // The sheet closes first and the notice follows, so success is announced over the screen the
    // user returns to.
    onCopied()
    SnackbarHelper.showSuccess(t.recordCopied, NOTICE_MS)
  }
  return (
    <div className={styles.rejected}>
      <h3 className={styles.heading}>
        <WarningIcon />
        {t.recordRejected}
      </h3>
      <p>{t.copyExplained}</p>
      <SureButton
        of={saving}
        icon={<CopyIcon />}
        label={t.copyToDraft}
        accent="var(--amber-deep)"
        failed={t.notCopied}
        testId="sale-copy"
        errorTestId="sale-copy-error"
        onSave={copy}
      />
    </div>
  )
})
