import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { aiFeedbackSheet } from '#classic/features/papers/ai-feedback/screens.ts'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { BellIcon, CalendarIcon, DropDownIcon, LongReceiptIcon, ShopIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBusy } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { BillPhotos } from './BillPhotos.tsx'
import { calledAs, editLine } from './editLine.tsx'
import { PurchaseSummaryState } from './PurchaseSummaryState.ts'
import { pickVendor } from './pickVendor.tsx'
import styles from './purchaseByHand.module.css'
import type { SummaryInput } from './screens.ts'

type Props = ScreenProps<SummaryInput, 'submitted'>

const rupees = (amount: number) => formatRupees(amount, { paise: 'whenNeeded' })

/** A delivery before it is sent, or one that is entered already. */
export default observer(function PurchaseSummaryScreen({ close, ...input }: Props) {
  const app = useApp()
  const [state] = useState(() => input.state ?? new PurchaseSummaryState(app, input))
  const { items, progress } = state
  useBusy(progress !== '')
  const { entered } = input
  return (
    <Page
      look="older"
      testId="buy-summary"
      top={
        <SectionScreenHeader
          title="Purchase Summary"
          backTestId="buy-summary-back"
          onBack={() => close()}
          actions={<BellIcon className={styles.bell} aria-hidden="true" />}
        />
      }
      bottom={items.length > 0 && !entered && <Foot state={state} close={close} />}
    >
      <div className={styles.about}>
        <span>
          <CalendarIcon width={18} height={18} aria-hidden="true" />
          {formatDate(input.day, 'dd MMM yyyy')}
        </span>
        <VendorChip state={state} />
      </div>
      {items.length === 0 ? (
        <StateView
          look="older"
          icon={<LongReceiptIcon width={48} height={48} aria-hidden="true" />}
          text="No items"
          action={{ label: 'Go Back', onTap: () => close() }}
        />
      ) : (
        <Lines state={state} />
      )}
    </Page>
  )
})

interface Of {
  state: PurchaseSummaryState
}

const VendorChip = observer(function VendorChip({ state }: Of) {
  const { vendor, locked, input } = state
  const name = input.entered?.vendorName ?? vendor?.name
  const pick = async () => {
    const picked = await pickVendor(vendor?.id)
    if (picked) state.setVendor(picked)
  }
  return (
    <Tap
      className={styles.vendor}
      data-chosen={name ? '' : undefined}
      testId="buy-vendor"
      onTap={locked || input.entered ? undefined : pick}
    >
      <ShopIcon width={20} height={20} aria-hidden="true" />
      {name || 'Select Vendor'}
      {!input.entered && <DropDownIcon width={22} height={22} aria-hidden="true" />}
    </Tap>
  )
})

const Lines = observer(function Lines({ state }: Of) {
  const { items, input, locked, bill, gatePass, totals } = state
  const { entered } = input
  return (
    <div className={styles.summary}>
      <div data-testid="buy-lines">
        {items.map((item, at) => (
          <Row
            // biome-ignore lint/suspicious/noArrayIndexKey: a bill may name one product twice
            key={at}
            line
            title={<DisplayNameText {...calledAs(item)} maxLines={2} />}
            sub={`${item.size} · ${item.quantity} × ${rupees(item.costPrice)}`}
            side={<b>{rupees(item.quantity * item.costPrice)}</b>}
            testId={`buy-line-${at}`}
            onTap={locked || entered ? undefined : () => editLine(state, item)}
          />
        ))}
      </div>
      <KeyValue label="TCS (2%)" value={rupees(entered?.taxAmount ?? totals.tax)} />
      <KeyValue
        strong
        line
        label="Total Amount"
        value={rupees(entered?.totalAmount ?? totals.total)}
        testId="buy-total"
      />
      {entered ? (
        <>
          {entered.receiptNumber && <KeyValue label="Invoice / Receipt number" value={entered.receiptNumber} />}
          {entered.notes && <KeyValue label="Notes" value={entered.notes} />}
        </>
      ) : (
        <SureFields of={state.saving}>
          <BillPhotos
            photos={bill}
            title="Bill / Receipt"
            text={photosText(bill.length)}
            question="Add Bill / Receipt"
            testId="summary-bill"
            onChange={locked ? undefined : state.setBill}
          />
          <BillPhotos
            photos={gatePass}
            title="Gate Pass / Transport Pass"
            text={photosText(gatePass.length)}
            question="Add Gate Pass / Transport Pass"
            testId="summary-pass"
            onChange={locked ? undefined : state.setGatePass}
          />
          <CustomTextField
            label="Invoice / Receipt number"
            value={state.number}
            autoCapitalize="characters"
            testId="summary-number"
            onChange={state.setNumber}
          />
          <CustomTextField
            label="Notes"
            lines={4}
            value={state.notes}
            testId="summary-notes"
            onChange={state.setNotes}
          />
        </SureFields>
      )}
    </div>
  )
})

const photosText = (count: number) => (count === 0 ? 'No images yet' : `${count} image${count > 1 ? 's' : ''}`)

const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  const { saving, progress } = state
  useAskWhetherAnother(saving, () => {
    state.forget()
    close('submitted')
  })
  const submit = async () => {
    if (!state.vendor) return SnackbarHelper.showWarning('Please select a vendor first')
    const { warnings } = state
    if (saving.state !== 'unknown' && warnings.length > 0 && !(await askAnyway(warnings))) return
    const { missing = 0, end, purchase } = await state.submit()
    if (missing > 0) {
      return SnackbarHelper.showError(`Could not upload ${missing} image(s). Please retry before submitting.`)
    }
    if (end !== 'saved') return
    const subtitle = purchase?.status === 'approved' ? 'Stock added successfully' : 'Purchase submitted for approval'
    SnackbarHelper.showSuccess(subtitle)
    await open(aiFeedbackSheet, { flowType: 'purchase_entry', subtitle })
    close('submitted')
  }
  const label = progress || 'Submit for Approval'
  const onTap = progress ? undefined : submit
  if (saving.state === 'idle' || progress)
    return <BottomActionBar label={label} testId="summary-submit" onTap={onTap} />
  return (
    <PageFoot>
      <SureButton
        look="older"
        of={saving}
        label={label}
        refused={({ mayHaveArrived, message }) => (mayHaveArrived ? message || 'Failed to submit' : undefined)}
        testId="summary-submit"
        errorTestId="summary-error"
        onSave={onTap}
      />
    </PageFoot>
  )
})

const askAnyway = (warnings: readonly string[]) =>
  confirm({
    as: 'sheet',
    icon: <WarningIcon color="var(--orange-deep)" aria-hidden="true" />,
    title: 'Review before submitting',
    text: (
      <ul className={styles.warnings}>
        {warnings.map((warning) => (
          <li key={warning}>{warning}</li>
        ))}
      </ul>
    ),
    no: 'Go back & fix',
    yes: 'Submit anyway',
    yesTestId: 'summary-anyway',
  })
