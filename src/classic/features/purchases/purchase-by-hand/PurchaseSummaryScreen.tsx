import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { aiFeedbackSheet } from '#classic/features/papers/ai-feedback/screens.ts'
import { supplierAdding } from '#classic/features/purchases/vendors/screens.ts'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { TaxAndRoundOff } from '#classic/kit/goods/TaxAndRoundOff.tsx'
import { boughtTexts } from '#classic/kit/goods/texts/index.ts'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { pickVendor } from '#classic/kit/pick/pickVendor.tsx'
import { pickTexts } from '#classic/kit/pick/texts/index.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SwitchRow } from '#kit/controls/SwitchRow.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { BellIcon, CalendarIcon, DropDownIcon, LongReceiptIcon, ShopIcon, WarningIcon } from '#kit/icons.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { useBusy } from '#kit/stack/useLayer.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BillPhotos } from './BillPhotos.tsx'
import { calledAs, editLine } from './editLine.tsx'
import { PurchaseSummaryState } from './PurchaseSummaryState.ts'
import styles from './purchaseByHand.module.css'
import { type SummaryInput, worthOfLine } from './screens.ts'
import { countTexts } from './texts/index.ts'

type Props = ScreenProps<SummaryInput, 'submitted'>

/** A delivery before it is sent, or one that is entered already. */
export default observer(function PurchaseSummaryScreen({ close, ...input }: Props) {
  const app = useApp()
  const [state] = useState(() => input.state ?? new PurchaseSummaryState(app, input))
  const t = useTexts(countTexts)
  const { goBack } = useTexts(olderTexts)
  const { date } = useDates()
  const { items, progress } = state
  useBusy(progress !== '')
  const { entered } = input
  return (
    <Page
      testId="buy-summary"
      top={
        <SectionScreenHeader
          title={t.summary}
          backTestId="buy-summary-back"
          onBack={close}
          actions={<BellIcon className={styles.bell} />}
        />
      }
      bottom={items.length > 0 && !entered && <Foot state={state} close={close} />}
    >
      <div className={styles.about}>
        <span>
          <CalendarIcon width={18} />
          {date(input.day, 'dd MMM yyyy')}
        </span>
        <VendorChip state={state} />
      </div>
      {items.length === 0 ? (
        <StateView
          icon={<LongReceiptIcon width={48} />}
          text={t.noItems}
          action={{ label: goBack, onTap: () => close() }}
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
  const app = useApp()
  const { selectVendor } = useTexts(pickTexts)
  const { vendor, locked, input } = state
  const name = input.entered?.vendorName ?? vendor?.name
  const pick = async () => {
    const picked = await pickVendor({ chosenId: vendor?.id, addOne: supplierAdding(app) })
    if (picked) state.setVendor(picked)
  }
  return (
    <Tap
      className={styles.vendor}
      data-chosen={name ? '' : undefined}
      testId="buy-vendor"
      onTap={locked || input.entered ? undefined : pick}
    >
      <ShopIcon width={20} />
      {name || selectVendor}
      {!input.entered && <DropDownIcon width={22} />}
    </Tap>
  )
})

const Lines = observer(function Lines({ state }: Of) {
  const t = useTexts(countTexts)
  const { tcs } = useTexts(boughtTexts)
  const { totalAmount, notes } = useTexts(olderTexts)
  const { items, input, locked, bill, gatePass, totals, hasTcs } = state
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
            sub={`${sizeLabel(item.size)} · ${item.quantity} × ${formatExactRupees(item.costPrice)}`}
            side={<b>{formatExactRupees(worthOfLine(item))}</b>}
            testId={`buy-line-${at}`}
            onTap={locked || entered ? undefined : () => editLine(state, item)}
          />
        ))}
      </div>
      {entered ? (
        <TaxAndRoundOff purchase={entered} />
      ) : (
        <div className={styles.tcs}>
          <SwitchRow
            label={tcs}
            sub={formatExactRupees(totals.tax)}
            isOn={hasTcs}
            disabled={locked}
            testId="buy-tcs"
            onChange={state.setTcs}
          />
        </div>
      )}
      <KeyValue
        strong
        line
        label={totalAmount}
        value={formatExactRupees(entered?.totalAmount ?? totals.total)}
        testId="buy-total"
      />
      {entered ? (
        <>
          {entered.receiptNumber && <KeyValue label={t.billNumber} value={entered.receiptNumber} />}
          {entered.notes && <KeyValue label={notes} value={entered.notes} />}
        </>
      ) : (
        <SureFields of={state.saving} work={state.work}>
          <BillPhotos
            photos={bill}
            title={t.bill}
            text={t.images(bill.length)}
            question={t.addBill}
            testId="summary-bill"
            onChange={locked ? undefined : state.setBill}
          />
          <BillPhotos
            photos={gatePass}
            title={t.gatePass}
            text={t.images(gatePass.length)}
            question={t.addGatePass}
            testId="summary-pass"
            onChange={locked ? undefined : state.setGatePass}
          />
          <CustomTextField
            label={t.billNumber}
            value={state.number}
            autoCapitalize="characters"
            testId="summary-number"
            onChange={state.setNumber}
          />
          <CustomTextField
            label={notes}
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

const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  const t = useTexts(countTexts)
  const { saving, progress } = state
  useAskWhetherAnother(saving, () => {
    state.forget()
    close('submitted')
  })
  const submit = async () => {
    if (!state.vendor) return SnackbarHelper.showWarning(t.selectVendorFirst)
    const { warnings } = state
    if (saving.state !== 'unknown' && warnings.length > 0 && !(await askAnyway(t, warnings))) return
    const { missing = 0, end, purchase } = await state.submit()
    if (missing > 0) {
      return SnackbarHelper.showError(t.notUploaded(missing))
    }
    if (end !== 'saved') return
    const subtitle = purchase?.status === 'approved' ? t.stockAdded : t.submitted
    await open(aiFeedbackSheet, { flowType: 'purchase_entry', subtitle })
    close('submitted')
  }
  const label = progress || t.submit
  const onTap = progress ? undefined : submit
  if (saving.state === 'idle' || progress)
    return <BottomActionBar label={label} testId="summary-submit" onTap={onTap} />
  return (
    <PageFoot>
      <SureButton
        of={saving}
        label={label}
        failed={t.notSubmitted}
        testId="summary-submit"
        errorTestId="summary-error"
        onSave={onTap}
      />
    </PageFoot>
  )
})

const askAnyway = (t: TextsOf<typeof countTexts>, warnings: readonly string[]) =>
  confirm({
    as: 'sheet',
    icon: <WarningIcon color="var(--orange-deep)" />,
    title: t.reviewBefore,
    text: (
      <ul className={styles.warnings}>
        {warnings.map((warning) => (
          <li key={warning}>{warning}</li>
        ))}
      </ul>
    ),
    no: t.goBackAndFix,
    yes: t.submitAnyway,
    yesTestId: 'summary-anyway',
  })
