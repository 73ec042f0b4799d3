/*
 * Lets the user type a supplier's bill and save it as a purchase. One SlipState is shared by the
 * three parts below: the supplier card and the lines write to it through its setters, and the foot
 * reads from it whether saving is allowed and why not. Each part is an observer, so a change made
 * in one shows in the others. After a successful save the screen closes and hands the purchase to
 * whoever opened it.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { StockPurchase } from '#classic/data/purchases/purchases/StockPurchase.ts'
import { OptionBox } from '#classic/kit/controls/BvTile.tsx'
import { askNumber, askText } from '#classic/kit/forms/askNumber.tsx'
import { statusLabel } from '#classic/kit/goods/purchaseWords.ts'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { showProductSheet } from '#classic/kit/pick/productPickers.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { formatDate } from '#core/time/dateText.ts'
import { useAskWhetherAnother } from '#kit/another/useAskWhetherAnother.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { NextIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvSection } from '#kit/layout/FormText.tsx'
import { BvKV } from '#kit/layout/KeyValue.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { FooterVerdict } from './FooterVerdict.tsx'
import { LineCard } from './LineCard.tsx'
import { type PurchaseLine, SlipState } from './SlipState.ts'
import type { SlipInput } from './screens.ts'
import styles from './slipEntry.module.css'
import { showVendorSheet } from './VendorSheet.tsx'

const rupees = (amount: number) => formatRupees(amount, { paise: 'whenNeeded' })

type Props = ScreenProps<SlipInput, StockPurchase>

/** A supplier's bill, typed line by line. */
export default observer(function PurchaseEntryScreen({ close, ...input }: Props) {
  const app = useApp()
  // Built once when the screen mounts. A new SlipState on each render would lose what has been
  // typed.
  const [state] = useState(() => new SlipState(app, input))
  useEffect(() => state.start(), [state])
  // Verified says less than ready to save: it needs a rate on every line and a matching total,
  // while saving also needs a supplier and at least one bottle.
  const { isVerified, day } = state
  // filter(Boolean) drops a missing shop name together with its separator, leaving the day alone.
  const subtitle = [input.shopName, formatDate(day, 'd MMM')].filter(Boolean).join(' · ')
  return (
    <Page
      look="bv"
      testId="slip-entry"
      top={
        <BvHeader
          title="Add purchase"
          subtitle={subtitle}
          pill={isVerified ? 'Verified' : 'Unverified'}
          pillAmber={!isVerified}
          back="Back"
          backTestId="slip-back"
          onBack={() => close()}
        />
      }
      bottom={<Foot state={state} close={close} />}
    >
      <div className={styles.content}>
        <SureFields of={state.saving}>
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
  const { vendor, invoiceNo } = state
  const pickVendor = async () => {
    // Nothing picked leaves the earlier supplier in place.
    const picked = await showVendorSheet()
    if (picked) state.setVendor(picked)
  }
  const editInvoice = async () => {
    const asked = { title: 'Invoice no.', hint: 'TP/2026/41827', value: invoiceNo, testId: 'slip-text' }
    const typed = await askText(asked)
    // An empty text is an answer too and clears the number; only undefined changes nothing. The
    // state trims what it is given.
    if (typed !== undefined) state.setInvoiceNo(typed)
  }
  return (
    <BvCard>
      <Choice label="Supplier" value={vendor?.name} missing="Chunein" testId="slip-vendor" onTap={pickVendor} />
      <Choice label="Invoice no." value={invoiceNo} missing="Likhein" line testId="slip-invoice" onTap={editInvoice} />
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
 * An empty value counts as missing, which is what the invoice number is at the start. Then the
 * prompt stands in its place, in the accent colour.
 */
const Choice = ({ value, missing, labelWidth = 88, testId, onTap, ...row }: ChoiceProps) => (
  <Tap className={styles.row} testId={testId} onTap={onTap}>
    <BvKV
      {...row}
      labelWidth={labelWidth}
      value={value || missing}
      tone={value ? undefined : 'var(--accent)'}
      icon={<NextIcon width={18} height={18} color="var(--ink-faint)" aria-hidden="true" />}
    />
  </Tap>
)

const Lines = observer(function Lines({ state }: Of) {
  const { lines, check, totals, footer, footerSource, marked, lineToFix } = state
  // Keyed by the line itself and not by its position, so removing a line above doesn't send the
  // scroll to the wrong card.
  const places = useRef(new Map<PurchaseLine, HTMLElement>())
  const add = async () => {
    // The sheet is given the shop of this bill; closing it without a choice adds no line.
    const product = await showProductSheet(state.input.shopId)
    if (product) state.add(product)
  }
  const editFooter = async () => {
    const asked = { title: 'Parcha footer says (₹)', value: footer, isDecimal: true, testId: 'slip-number' }
    const typed = await askNumber(asked)
    // Compared with undefined so that a footer of 0 is kept as a typed total.
    if (typed !== undefined) state.setFooter(typed)
  }
  // Marks the line, which colours its card for two seconds if it has a rate, and scrolls to it.
  // The target is the first line without a rate, or else the first line of the bill.
  const fix = () => {
    if (!lineToFix) return
    state.mark(lineToFix)
    places.current.get(lineToFix)?.scrollIntoView({ behavior: 'smooth', block: 'start' })
  }
  // Makes a ref callback for one line. React runs the returned cleanup when the element goes or
  // the callback is replaced; as each render makes a new callback, the entry is deleted and set
  // again, and removed lines don't stay in the map.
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
      <OptionBox label={lines.length === 0 ? '+ Add line' : '+ Add another line'} testId="slip-add" onTap={add} />
      <BvSection caption="Footer check" top={16} />
      <BvCard>
        <Total label="Lines add up to">{rupees(totals.subtotal)}</Total>
        <Choice
          label={['Parcha footer says', footerSource].filter(Boolean).join(' · ')}
          labelWidth={190}
          value={footer === undefined ? undefined : rupees(footer)}
          missing="Bharein"
          line
          testId="slip-footer"
          onTap={editFooter}
        />
        <FooterVerdict check={check} lineToFix={lineToFix && lines.indexOf(lineToFix) + 1} onFix={fix} />
      </BvCard>
      {footer !== undefined && check.state !== 'match' && (
        <div className={styles.hint}>
          <BvHint text={`TCS 2% ke saath jod ${rupees(totals.total)} — parcha usse mile to bhi chalega`} />
        </div>
      )}
    </div>
  )
})

const Total = ({ label, children }: { label: string; children: ReactNode }) => (
  <BvKV label={label} labelWidth={190} value={children} testId="slip-total" />
)

/**
 * Holds the save button and the hint under it. While canSave is false the button gets no handler,
 * and the hint names the first thing still lacking. The hint is hidden while the outcome of a save
 * is unknown.
 */
const Foot = observer(function Foot({ state, close }: Of & Pick<Props, 'close'>) {
  const { saving, canSave, gateHint } = state
  useAskWhetherAnother(saving, () => {
    state.forget()
    close()
  })
  const save = async () => {
    const { end, purchase } = await state.save()
    // Any other end keeps the screen open with everything that was typed.
    if (end !== 'saved') return
    // A saved bill may come back without its purchase, so the message then does without id and
    // status. With one, it quotes the first eight characters of the id.
    const said = purchase
      ? [`Purchase darj — ${purchase.id.slice(0, 8)}`, statusLabel[purchase.status]]
      : ['Purchase darj']
    SnackbarHelper.showSuccess(said.join(' · '))
    close(purchase)
  }
  return (
    <PageFoot>
      <SureButton
        of={saving}
        look="bv"
        label="Save purchase"
        refused={({ mayHaveArrived, message }) => (mayHaveArrived ? message || 'Server ne mana kiya' : undefined)}
        testId="slip-save"
        errorTestId="slip-error"
        onSave={canSave ? save : undefined}
      />
      {saving.state !== 'unknown' && <BvHint text={gateHint} />}
    </PageFoot>
  )
})
