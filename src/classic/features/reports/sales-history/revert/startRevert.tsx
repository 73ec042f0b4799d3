import { requestRevertOtp } from '#classic/data/sales/sales/revertCode.ts'
import { SaleDecisions } from '#classic/data/sales/sales/SaleDecisions.ts'
import type { RevertProof } from '#classic/data/sales/sales/saleEntryCalls.ts'
import { rowCount, shopNameOf } from '#classic/data/sales/sales/saleGroups.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { blockWith } from '#classic/kit/stack/blockWith.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { formatDate } from '#core/time/dateText.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { UndoIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { defineScreen } from '#kit/stack/defineScreen.ts'
import { open } from '#kit/stack/open.tsx'
import { Busy, Warning } from '../recordActions.tsx'
import type { CodeSheetEnd, CodeSheetInput } from './RevertCodeSheet.tsx'
import styles from './revert.module.css'

const codeSheet = defineScreen<CodeSheetInput, CodeSheetEnd>(() => import(`./RevertCodeSheet.tsx`), {
  as: 'sheet',
  look: 'older',
  maxHeight: 0.95,
  dismissable: false,
})

const askWhy = (record: DailySalesRecord) =>
  askReason({
    title: 'Revert Sale',
    icon: <UndoIcon width={26} height={26} color="var(--red-deep)" aria-hidden="true" />,
    text: (
      <div className={styles.about}>
        <Warning text="This will restore stock to inventory and require OTP verification." />
        <b>Record Details</b>
        <KeyValue label="Shop" value={shopNameOf(record)} />
        <KeyValue label="Date" value={formatDate(record.recordDate, 'd MMM yyyy')} />
        <KeyValue label="Amount" value={formatRupees(record.totalSales)} />
        <KeyValue label="Items" value={`${rowCount(record)} products`} />
      </div>
    ),
    label: 'Reason for revert *',
    hint: 'Enter reason...',
    missing: 'Please enter a reason for reverting',
    yes: 'Request OTP',
    no: 'Cancel',
    danger: true,
    yesTestId: 'revert-request',
    fieldTestId: 'revert-reason',
  })

/** Takes an approved sale back, for whoever has a reason and proves by two codes who he is. */
export async function startRevert(app: App, record: DailySalesRecord): Promise<void> {
  const isSameSession = app.session.sameAsNow()
  const reason = await askWhy(record)
  if (reason === undefined) return
  let resendFrom: Date | undefined
  for (;;) {
    const { data: codes, message } = await blockWith(<Busy />, requestRevertOtp(app, record.id))
    if (!isSameSession()) return
    if (!codes) return SnackbarHelper.showError(`❌ Failed to send OTP: ${message || 'Unknown error'}`, 4000)
    app.platform.haptics.medium()
    const end = await open(codeSheet, { codes, resendFrom })
    if (!end) return
    if ('email' in end) return verifyAndRevert(app, record, { ...end, reason })
    resendFrom = end.resendFrom
  }
}

async function verifyAndRevert(app: App, record: DailySalesRecord, proof: RevertProof): Promise<void> {
  const saving = new SureSave(app, undefined)
  const revert = () => app.get(SaleDecisions).revert(saving, record.id, proof)
  let end: unknown = await blockWith(<Busy />, revert())
  if (!saving.isCurrent) return
  if (end === 'refused' && saving.refusal?.mayHaveArrived) {
    return SnackbarHelper.showError(`❌ Failed to revert: ${saving.refusal.message || 'Unknown error'}`, 4000)
  }
  if (end !== 'saved') {
    // Without a line: the codes still hold, and one tap is enough.
    const question = { title: 'Revert Sale', yes: 'Verify & Revert', no: 'Cancel', testId: 'revert-again' }
    end = (await askSure({ ...question, saving, save: revert })) && 'saved'
  }
  if (end === 'saved') SnackbarHelper.showSuccess('✅ Sale reverted successfully. Stock has been restored.', 4000)
}
