/*
 * Shows a delivery as a bill, either read-only when it is entered already or editable before it is
 * sent. Both forms share the frame, the vendor chip and the lines; they differ in what gets a tap
 * handler. The editable form works on the PurchaseSummaryState it is given, and its parts read
 * that state directly. Sending goes through the foot: vendor first, then warnings, then the submit
 * itself, then a feedback sheet, and only then does the screen close with 'submitted', which the
 * counting screen waits for.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef } from 'react'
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
import type { IsoDay } from '#core/time/businessDay.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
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
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BillPhotos } from './BillPhotos.tsx'
import { calledAs, editLine } from './editLine.tsx'
import { NOT_UPLOADED, type PurchaseSummaryState } from './PurchaseSummaryState.ts'
import styles from './purchaseByHand.module.css'
import { type PurchaseSummaryItem, type SummaryInput, worthOfLine } from './screens.ts'
import { countTexts } from './texts/index.ts'

type Props = ScreenProps<SummaryInput, 'submitted'>

/** A delivery before it is sent, or one that is entered already. */
export default function PurchaseSummaryScreen({ entered, state, close }: Props) {
  // An entered delivery wins if both are given. With neither, nothing is drawn.
  if (entered) return <Entered {...entered} close={close} />
  return state && <Summary state={state} close={close} />
}

/**
 * The vendor comes as a ready node because one form shows a plain name and the other a choice.
 */
interface FrameProps {
  day: IsoDay
  vendor: ReactNode
  bottom?: ReactNode
  close: () => unknown
  children: ReactNode
}

function Frame({ day, vendor, bottom, close, children }: FrameProps) {
  const t = useTexts(countTexts)
  const { date } = useDates()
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
      bottom={bottom}
    >
      <div className={styles.about}>
        <span>
          <CalendarIcon width={18} />
          {date(day, 'dd MMM yyyy')}
        </span>
        {vendor}
      </div>
      {children}
    </Page>
  )
}

/**
 * Takes its sums from the purchase as it was stored and doesn't add up the lines again. Neither
 * the chip nor the lines get an onTap, which is what makes this form read-only.
 */
const Entered = ({ purchase, day, close }: NonNullable<SummaryInput['entered']> & { close: () => void }) => {
  const t = useTexts(countTexts)
  const { totalAmount, notes } = useTexts(olderTexts)
  const { vendorName, receiptNumber } = purchase
  // Brings the stored items into the shape Lines expects, under the names it uses. The stock of 0
  // only fills the field and is no count, so don't show it from here.
  const items = purchase.items.map((item) => {
    return { ...item, name: item.productName, amount: item.totalAmount, stock: 0 }
  })
  return (
    <Frame day={day} vendor={<VendorChip name={vendorName} />} close={close}>
      {items.length === 0 ? (
        <NoItems close={close} />
      ) : (
        <div className={styles.summary}>
          <Lines items={items} />
          <TaxAndRoundOff purchase={purchase} />
          <KeyValue
            strong
            line
            label={totalAmount}
            value={formatExactRupees(purchase.totalAmount)}
            testId="buy-total"
          />
          {receiptNumber && <KeyValue label={t.billNumber} value={receiptNumber} />}
          {purchase.notes && <KeyValue label={notes} value={purchase.notes} />}
        </div>
      )}
    </Frame>
  )
}

interface Of {
  state: PurchaseSummaryState
}

/**
 * Has to be an observer even for the hook it calls: useThrownAway reads the saving state and the
 * items while this component renders, and its effect runs again only after such a redraw.
 */
const Summary = observer(function Summary({ state, close }: Of & Pick<Props, 'close'>) {
  const app = useApp()
  const { isEmpty, vendor, locked, entry } = state
  useThrownAway(state, close)
  const pick = async () => {
    // Closing the picker without a choice gives nothing, and the vendor chosen before then stays.
    const picked = await pickVendor({ chosenId: vendor?.id, addOne: supplierAdding(app) })
    if (picked) state.setVendor(picked)
  }
  // Without items there is no foot and so no way to submit. While locked the chip loses its tap
  // but still looks like a choice.
  return (
    <Frame
      day={entry.day.day}
      vendor={<VendorChip name={vendor?.name} onTap={locked ? undefined : pick} isChoice />}
      bottom={!isEmpty && <Foot state={state} close={close} />}
      close={close}
    >
      {isEmpty ? <NoItems close={close} /> : <Details state={state} />}
    </Frame>
  )
})

/** Of a delivery in doubt that was thrown away nothing is left to show. */
function useThrownAway({ saving, items }: PurchaseSummaryState, close: () => void) {
  const isLeft = items.length > 0
  // Starts as the state found on opening, so a summary that opens idle and empty stays and shows
  // its empty view instead of closing at once.
  const before = useRef(saving.state)
  useEffect(() => {
    // Closes only on the step from 'unknown' to 'idle' with no items left. The same step with 2
    // items stays open, and so does one from any other state. The items must be gone by the render
    // that turns idle: on the next run the earlier state is 'idle' already, and the step is
    // missed.
    if (before.current === 'unknown' && saving.state === 'idle' && !isLeft) close()
    // Has to follow the check, which needs the state of the run before.
    before.current = saving.state
  }, [saving.state, isLeft, close])
}

/**
 * The close call is wrapped so that nothing handed to onTap can pass for a result; whoever opened
 * the screen sees it end without 'submitted'.
 */
const NoItems = ({ close }: { close: () => void }) => {
  const t = useTexts(countTexts)
  const { goBack } = useTexts(olderTexts)
  return (
    <StateView
      icon={<LongReceiptIcon width={48} />}
      text={t.noItems}
      action={{ label: goBack, onTap: () => close() }}
    />
  )
}

interface VendorChipProps {
  name: string | undefined
  isChoice?: boolean
  onTap?: (() => unknown) | undefined
}

/**
 * An empty name counts as no name: the chip then asks for a vendor and data-chosen is left off.
 */
const VendorChip = ({ name, isChoice, onTap }: VendorChipProps) => {
  const { selectVendor } = useTexts(pickTexts)
  return (
    <Tap className={styles.vendor} data-chosen={name ? '' : undefined} testId="buy-vendor" onTap={onTap}>
      <ShopIcon width={20} />
      {name || selectVendor}
      {isChoice && <DropDownIcon width={22} />}
    </Tap>
  )
}

/**
 * Without onTap the lines are there to be read only.
 */
interface LinesProps {
  items: readonly PurchaseSummaryItem[]
  onTap?: ((item: PurchaseSummaryItem) => unknown) | undefined
}

/**
 * Lines are keyed by place, as the same product may stand on two of them. The amount at the side
 * comes from worthOfLine and not from multiplying the quantity and cost printed below the name, so
 * change the rule there.
 */
const Lines = ({ items, onTap }: LinesProps) => (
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
        onTap={onTap && (() => onTap(item))}
      />
    ))}
  </div>
)

const Details = observer(function Details({ state }: Of) {
  const t = useTexts(countTexts)
  const { tcs } = useTexts(boughtTexts)
  const { totalAmount, notes } = useTexts(olderTexts)
  // locked has to be passed on by hand to the lines, the switch and both sets of photos: a missing
  // handler is what stops a change there. The text fields get no such flag and rely on the
  // SureFields around them.
  const { items, locked, bill, gatePass, totals, hasTcs } = state
  return (
    <div className={styles.summary}>
      <Lines items={items} onTap={locked ? undefined : (item) => editLine(state, item)} />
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
      <KeyValue strong line label={totalAmount} value={formatExactRupees(totals.total)} testId="buy-total" />
      <SureFields of={state.entry}>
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
        <CustomTextField label={notes} lines={4} value={state.notes} testId="summary-notes" onChange={state.setNotes} />
      </SureFields>
    </div>
  )
})

/**
 * Offers the plain bar while idle and the SureButton in any other state, with the same submit
 * behind both. A repeated attempt therefore takes the same path as the first.
 */
const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  const t = useTexts(countTexts)
  // Text about the sending under way; while it is empty the button falls back to its usual label.
  const { saving, progress } = state
  const submit = async () => {
    // Once locked, neither the vendor nor the warnings are asked about again, and a tap goes
    // straight on to state.submit().
    if (!saving.locked) {
      // Comes before the warnings, so nobody agrees to those only to be stopped by a missing
      // vendor.
      if (!state.vendor) return SnackbarHelper.showWarning(t.selectVendorFirst)
      const { warnings } = state
      // An empty list asks nothing. Going back to fix ends here, before anything is sent.
      if (warnings.length > 0 && !(await askAnyway(t, warnings))) return
    }
    const { end, purchase } = await state.submit()
    // Any other end leaves the summary open, where the button below can show what went wrong.
    if (end !== 'saved') return
    // Speaks of added stock only when the answer says 'approved'. Another status, or an answer
    // without a purchase, gets the more careful "submitted".
    const subtitle = purchase?.status === 'approved' ? t.stockAdded : t.submitted
    // Waited for, so the sheet is answered or dismissed while this screen still stands under it.
    await open(aiFeedbackSheet, { flowType: 'purchase_entry', subtitle })
    close('submitted')
  }
  if (saving.state === 'idle') return <BottomActionBar label={t.submit} testId="summary-submit" onTap={submit} />
  // Only NOT_UPLOADED gets words of its own here, with the data that came along turned into the
  // number for the text. For other codes refused gives undefined and leaves the wording to the
  // button.
  return (
    <PageFoot>
      <SureButton
        of={saving}
        label={progress || t.submit}
        failed={t.notSubmitted}
        refused={({ code, data }) => (code === NOT_UPLOADED ? t.notUploaded(Number(data)) : undefined)}
        testId="summary-submit"
        errorTestId="summary-error"
        onSave={submit}
      />
    </PageFoot>
  )
})

/**
 * Answers whether to submit in spite of the warnings. The texts serve as keys of the list, so they
 * must differ from one another.
 */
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
