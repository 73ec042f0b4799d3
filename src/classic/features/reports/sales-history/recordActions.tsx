import { validationOf } from '#classic/data/sales/sales/AIValidationResult.ts'
import { SaleDecisions } from '#classic/data/sales/sales/SaleDecisions.ts'
import { saleValidation } from '#classic/data/sales/sales/saleEntryCalls.ts'
import { rowCount, shopNameOf } from '#classic/data/sales/sales/saleGroups.ts'
import { type SaleDecision, showSaleDetails } from '#classic/features/sales/sale-details/screens.ts'
import { showAiValidation } from '#classic/features/sales/sale-review/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { CancelledIcon, CheckCircleIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import styles from './history.module.css'

const SHOWN_MS = 4000

function tell(end: SaleDecision | undefined) {
  if (end === 'approved') SnackbarHelper.showSuccess('Daily sales record approved successfully', SHOWN_MS)
  if (end === 'rejected') SnackbarHelper.showWarning('Daily sales record rejected', SHOWN_MS)
}

const mayDecide = (app: App, { status }: DailySalesRecord) =>
  status === 'pending' && app.get(AuthProvider).may('approveSales')

/** All of a sale. What is decided there is done: to ask here again would send it twice. */
export const showRecordDetails = async (app: App, record: DailySalesRecord): Promise<void> =>
  tell(await showSaleDetails(record, mayDecide(app, record)))

const approveRecord = async (record: DailySalesRecord): Promise<void> => {
  const isDone = await askSure({
    as: 'sheet',
    title: 'पर्चा मंज़ूर करें',
    icon: <CheckCircleIcon width={26} height={26} color="var(--green-deep)" aria-hidden="true" />,
    about: (
      <>
        <KeyValue label="दुकान" value={record.shopName || record.shopId} />
        <KeyValue label="रकम" value={formatRupees(record.totalSales)} />
        <KeyValue label="सामान" value={rowCount(record)} />
        <Warning text="मंज़ूर करते ही stock घट जाएगा।" />
      </>
    ),
    yes: 'Approve',
    no: 'Cancel',
    accent: 'var(--green-deep)',
    save: (saving, _reason, app) => app.get(SaleDecisions).approve(saving, record),
    refused: ({ message }) => `Failed to approve: ${message}`,
    testId: 'history-approve',
  })
  tell(isDone && 'approved')
}

const rejectRecord = async (record: DailySalesRecord): Promise<void> => {
  const isDone = await askSure({
    as: 'sheet',
    title: 'Reject Sales Record',
    icon: <CancelledIcon width={26} height={26} color="var(--red-deep)" aria-hidden="true" />,
    about: (
      <>
        <KeyValue label="Shop" value={record.shopName || record.shopId} />
        <KeyValue label="Amount" value={formatRupees(record.totalSales)} />
      </>
    ),
    reason: { label: 'Reason for rejection *', hint: 'Enter reason...', missing: 'Please enter a reason' },
    yes: 'Reject',
    no: 'Cancel',
    danger: true,
    save: (saving, reason, app) => app.get(SaleDecisions).sendBack(saving, record.id, reason),
    refused: ({ message }) => `Failed to reject: ${message}`,
    testId: 'history-reject',
  })
  tell(isDone && 'rejected')
}

/** The report closes before it calls one of these: there nothing was sent yet. */
export async function showValidation(app: App, record: DailySalesRecord): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const { data } = await blockWith(<Busy />, saleValidation(app.get(ApiClient), record.id))
  if (!isSameSession()) return
  const decisions = { onApprove: () => approveRecord(record), onReject: () => rejectRecord(record) }
  await showAiValidation({
    sale: record,
    shopName: shopNameOf(record),
    validation: data ?? validationOf(record),
    canAct: mayDecide(app, record),
    ...(app.get(AuthProvider).may('approveSales') && decisions),
  })
}

/** Covers the screen while the server is asked. */
export const Busy = () => (
  <span className={styles.busy}>
    <Ring size={24} />
  </span>
)

export const Warning = ({ text }: { text: string }) => (
  <p className={styles.warning}>
    <WarningIcon width={20} height={20} aria-hidden="true" />
    {text}
  </p>
)
