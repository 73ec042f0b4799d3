/*
 * Lets the user type a supplier's bill in the language of the app and save it as a purchase. One
 * SlipState is shared by the supplier card, the lines and the foot: the first two write to it
 * through its setters, and the foot takes from it whether it can be saved and the reason if not.
 * Dialogs and sheets return undefined when there is no answer, and the state is then left as it
 * was. A successful save closes the screen with the purchase as its result.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useRef, useState } from 'react'
import { deliveredBrandsScreen } from '#classic/features/stock/brands/screens.ts'
import { OptionBox } from '#classic/kit/controls/BvTile.tsx'
import { askNumber, askText } from '#classic/kit/forms/askNumber.tsx'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { showProductSheet } from '#classic/kit/pick/productPickers.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { NextIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvSection } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import { FooterVerdict } from './FooterVerdict.tsx'
import { askCases, LineCard } from './LineCard.tsx'
import { type PurchaseLine, SlipState } from './SlipState.ts'
import type { SlipInput } from './screens.ts'
import styles from './slipEntry.module.css'
import { slipTexts } from './texts/index.ts'
import { showVendorSheet } from './VendorSheet.tsx'

type Props = ScreenProps<SlipInput, StockPurchase>

/** A supplier's bill, typed line by line. */
export default observer(function SlipEntryScreen({ close, ...input }: Props) {
  const app = useApp()
  const t = useTexts(slipTexts)
  const { back } = useTexts(commonTexts)
  const { date } = useDates()
  // Kept for the life of the screen: the initializer runs on mounting, so later renders go on with
  // the same typed bill.
  const [state] = useState(() => new SlipState(app, input))
  // The pill follows rates and total only. It can read as verified while saving still waits for a
  // supplier or for a first bottle.
  const { isVerified, day } = state
  // Without a shop name the day stands alone, with no stray separator.
  const subtitle = [input.shopName, date(day, 'd MMM')].filter(Boolean).join(' · ')
  return (
    <Page
      look="bv"
      testId="slip-entry"
      top={
        <BvHeader
          title={t.addPurchase}
          subtitle={subtitle}
          pill={isVerified ? t.verified : t.unverified}
          pillAmber={!isVerified}
          back={back}
          backTestId="slip-back"
          onBack={close}
        />
      }
      bottom={<Foot state={state} close={close} />}
    >
      <div className={styles.content}>
        <SureFields of={state.entry}>
          <Supplier state={state} />
          <Lines state={state} />
        </SureFields>
      </div>
    </Page>
  )
})

interface Of {
  state: SlipState
}

const Supplier = observer(function Supplier({ state }: Of) {
  const app = useApp()
  const { vendor, invoiceNo } = state
  const t = useTexts(slipTexts)
  const { supplier } = useTexts(olderTexts)
  const pickVendor = async () => {
    const picked = await showVendorSheet(app)
    // Only the setter touches the state, so a sheet closed without a choice keeps the earlier
    // supplier.
    if (picked) state.setVendor(picked)
  }
  const editInvoice = async () => {
    const asked = { title: t.invoiceNo, hint: 'TP/2026/41827', value: invoiceNo, testId: 'slip-text' }
    const typed = await askText(asked)
    // Clearing the field gives an empty text, which is written and brings the prompt back;
    // undefined is the only answer that is ignored.
    if (typed !== undefined) state.setInvoiceNo(typed)
  }
  return (
    <BvCard>
      <Choice label={supplier} value={vendor?.name} missing={t.choose} testId="slip-vendor" onTap={pickVendor} />
      <Choice label={t.invoiceNo} value={invoiceNo} missing={t.write} line testId="slip-invoice" onTap={editInvoice} />
    </BvCard>
  )
})

interface ChoiceProps {
  label: string
  value: string | undefined
  /** Says what to do while there is none. */
  missing: string
  line?: boolean
  labelWidth?: number
  testId: string
  onTap: () => unknown
}

/**
 * Uses `||`, so an empty text shows the prompt just as undefined does. An amount of 0 still shows,
 * because the footer is formatted into a text before it gets here.
 */
const Choice = ({ value, missing, labelWidth = 88, testId, onTap, ...row }: ChoiceProps) => (
  <Tap className={styles.row} testId={testId} onTap={onTap}>
    <BvKV
      {...row}
      labelWidth={labelWidth}
      value={value || missing}
      tone={value ? undefined : 'var(--accent)'}
      icon={<NextIcon width={18} color="var(--ink-faint)" />}
    />
  </Tap>
)

const Lines = observer(function Lines({ state }: Of) {
  // lineToFix is a line object, and the verdict wants its number from 1: the third line has index
  // 2 and becomes 3. With no lines it stays undefined, and no button is offered.
  const { lines, check, totals, footer, marked, lineToFix } = state
  const t = useTexts(slipTexts)
  const { enter } = useTexts(workTexts)
  // Finds the element of a line for scrolling. The line object is the key, as positions shift when
  // a line is removed.
  const places = useRef(new Map<PurchaseLine, HTMLElement>())
  // Picks a product, adds its line at once and then asks for the cases. If that question goes
  // unanswered the line stays with 0 cases and 0 bottles, to be filled in on its card.
  const add = async () => {
    // Handed to the product sheet as the way out when a brand isn't there yet. Once the brands
    // screen closes, add starts over with a new sheet.
    const addBrands = async () => {
      await open(deliveredBrandsScreen)
      await add()
    }
    const product = await showProductSheet(state.input.shopId, addBrands)
    if (product) await askCases(t, state.add(product))
  }
  const editFooter = async () => {
    const asked = { title: `${t.footerSays} (₹)`, value: footer, isDecimal: true, testId: 'slip-number' }
    const typed = await askNumber(asked)
    // A typed 0 is a footer like any other; undefined leaves the earlier one.
    if (typed !== undefined) state.setFooter(typed)
  }
  // The mark is set before scrolling and taken off again by the state after two seconds, unless
  // another line has it by then.
  const fix = () => {
    if (!lineToFix) return
    state.mark(lineToFix)
    places.current.get(lineToFix)?.scrollIntoView({ behavior: 'smooth', block: 'start' })
  }
  // The ref for one line's element. Its returned cleanup takes the entry out when the element
  // goes, and also between renders, since each render makes a new callback that sets it again.
  const keep = (line: PurchaseLine) => (element: HTMLElement | null) => {
    if (element) places.current.set(line, element)
    return () => void places.current.delete(line)
  }
  return (
    <div>
      <StillRows ids={lines.map(({ key }) => String(key))}>
        {lines.map((line, at) => (
          <div key={line.key} ref={keep(line)} className={styles.line}>
            <LineCard line={line} number={at + 1} isMarked={line === marked} onRemove={() => state.remove(line)} />
          </div>
        ))}
      </StillRows>
      <OptionBox label={lines.length === 0 ? t.addLine : t.addAnotherLine} testId="slip-add" onTap={add} />
      <BvSection caption={t.footerCheck} top={16} />
      <BvCard>
        <Total label={t.linesAddUpTo}>{formatExactRupees(totals.subtotal)}</Total>
        <Choice
          label={[t.footerSays, footer !== undefined && t.byHand].filter(Boolean).join(' · ')}
          labelWidth={190}
          value={footer === undefined ? undefined : formatExactRupees(footer)}
          missing={enter}
          line
          testId="slip-footer"
          onTap={editFooter}
        />
        <FooterVerdict check={check} lineToFix={lineToFix && lines.indexOf(lineToFix) + 1} onFix={fix} />
      </BvCard>
      {footer !== undefined && check.state !== 'match' && (
        <div className={styles.hint}>
          <BvHint text={t.orWithTcs(formatExactRupees(totals.total))} />
        </div>
      )}
    </div>
  )
})

const Total = ({ label, children }: { label: string; children: ReactNode }) => (
  <BvKV label={label} labelWidth={190} value={children} testId="slip-total" />
)

const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  // The button works if the bill can be saved or if saving is locked, so a locked save can be
  // pressed again whatever canSave says. Otherwise it has no handler, and gateHint gives the
  // reason below it, except while the outcome is unknown.
  const { saving, canSave, gateHint } = state
  const t = useTexts(slipTexts)
  const older = useTexts(olderTexts)
  const save = async () => {
    const { end, purchase } = await state.save()
    // The screen closes only after a confirmed save; any other end leaves the bill open.
    if (end !== 'saved') return
    // The purchase can be undefined even after a save, and then the message is just that it was
    // recorded. Otherwise it adds the first eight characters of the id and the status in the
    // user's language.
    const said = purchase ? `${t.recorded} — ${purchase.id.slice(0, 8)} · ${older[purchase.status]}` : t.recorded
    SnackbarHelper.showSuccess(said)
    close(purchase)
  }
  return (
    <PageFoot>
      <SureButton
        of={saving}
        look="bv"
        label={t.save}
        failed={t.refused}
        testId="slip-save"
        errorTestId="slip-error"
        onSave={saving.locked || canSave ? save : undefined}
      />
      {saving.state !== 'unknown' && <BvHint text={gateHint} />}
    </PageFoot>
  )
})
