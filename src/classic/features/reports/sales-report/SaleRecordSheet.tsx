import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { copySale } from '#classic/data/sales/sales/copySale.ts'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { formatDate, formatIstDateTime } from '#core/time/dateText.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale } from '#data/sales/sales/dailySalesCalls.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { SureButton } from '#kit/forms/SureForm.tsx'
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
import { showSheet } from '#kit/stack/showSheet.ts'
import { useApp } from '#l10n/useApp.ts'
import { statusLook } from './saleStatus.ts'
import styles from './salesReport.module.css'

const SHAPE = { look: 'older', heights: [0.5, 0.85, 0.95], start: 1 } as const
const NOTICE_MS = 4000

/** As the server has it now; without an answer, as the list had it. */
export async function openSaleRecord(app: App, listed: DailySalesRecord): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const fetched = listed.id
    ? await blockWith(<Wait text="Loading..." />, dailySale(app.get(ApiClient), listed.id))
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
  const { status, statusText, items, approvedByName, approvedAt, notes } = record
  const { ink, fill, Icon } = statusLook(status)
  const title = (
    <>
      <Icon width={24} height={24} color={ink} aria-hidden="true" />
      Daily Sales Record
    </>
  )
  return (
    <div className={styles.record} data-testid="sale-record">
      <SheetHead title={title}>
        <p className={styles.below}>
          {formatDate(record.recordDate, 'dd MMM yyyy')}
          <Tag label={statusText.toUpperCase()} ink={ink} fill={fill} />
        </p>
      </SheetHead>
      <Place record={record} />
      <Part icon={<ReceiptIcon />} title="Sales Summary" tone="var(--accent-dark)">
        <KeyValue label="Total Amount" value={formatRupees(record.totalSales)} strong />
        <KeyValue label="Items" value={`${items.length} products`} />
        <KeyValue label="Shop" value={record.shopName || record.shopId} />
        {record.createdByName && <KeyValue label="Recorded by" value={record.createdByName} />}
      </Part>
      <Part icon={<WalletIcon />} title="Payment Breakdown" tone="var(--indigo)">
        <KeyValue label="Cash" value={formatRupees(record.totalCash)} />
        <KeyValue label="Card" value={formatRupees(record.totalCard)} />
        <KeyValue label="UPI" value={formatRupees(record.totalUpi)} />
        <KeyValue label="Credit" value={formatRupees(record.totalCredit)} />
      </Part>
      {items.length > 0 && (
        <section>
          <h3 className={styles.heading}>Items Sold</h3>
          {items.map(({ productName, brandName, size, quantity, totalAmount }, at) => (
            <Row
              // biome-ignore lint/suspicious/noArrayIndexKey: a sheet may name the same goods twice, and no line moves
              key={at}
              line
              title={productName || 'Product'}
              sub={`${brandName} ${size}`.trim()}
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
        <Part icon={<CheckCircleIcon />} title="Approval Info" tone="var(--green-deep)">
          <KeyValue label="Approved by" value={approvedByName} />
          {approvedAt && <KeyValue label="Approved at" value={formatIstDateTime(approvedAt)} />}
        </Part>
      )}
      {notes && (
        <section>
          <h3 className={styles.heading}>Notes</h3>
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
  const { links } = useApp().platform
  if (latitude === undefined || longitude === undefined) {
    return (
      <p className={styles.note}>
        <NoLocationIcon width={20} height={20} aria-hidden="true" />
        Location not captured
      </p>
    )
  }
  const show = () => {
    const query = new URLSearchParams({ api: '1', query: `${latitude},${longitude}` })
    if (!links.open(`https://${__MAP_HOST__}/maps/search/?${query}`)) {
      SnackbarHelper.showError('Could not open maps: The browser has refused it')
    }
  }
  return (
    <Part icon={<LocationIcon />} title="Sale Location" tone="var(--green-deep)">
      <KeyValue label="Latitude" value={latitude.toFixed(6)} />
      <KeyValue label="Longitude" value={longitude.toFixed(6)} />
      <KeyValue label="Accuracy" value={`${locationAccuracy ?? 'Unknown'}m`} />
      <CustomButton label="Maps" accent="var(--green-deep)" testId="sale-maps" onTap={show} />
    </Part>
  )
}

const CopyBox = observer(function CopyBox({ record, onCopied }: { record: DailySalesRecord; onCopied: () => void }) {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, undefined))
  const copy = async () => {
    if (!record.id) return SnackbarHelper.showError('Cannot copy: Record ID missing', NOTICE_MS)
    const end = await blockWith(<Wait text="Creating new draft..." />, copySale(app, saving, record))
    if (end !== 'saved') return
    onCopied()
    SnackbarHelper.showSuccess('Record copied! New draft created.', NOTICE_MS)
  }
  return (
    <div className={styles.rejected}>
      <h3 className={styles.heading}>
        <WarningIcon width={22} height={22} aria-hidden="true" />
        Record Rejected
      </h3>
      <p>Copy this record to create a new draft. Make corrections and submit again.</p>
      <SureButton
        look="older"
        of={saving}
        icon={<CopyIcon aria-hidden="true" />}
        label="Copy to New Draft"
        accent="var(--amber-deep)"
        refused={({ message }) => message || 'Failed to copy record'}
        testId="sale-copy"
        errorTestId="sale-copy-error"
        onSave={copy}
      />
    </div>
  )
})
