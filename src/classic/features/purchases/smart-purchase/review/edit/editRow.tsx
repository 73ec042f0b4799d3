/*
 * Shows the edit sheet of one row and carries out what it was closed with. While it is open,
 * everything typed stays in a TypedRow in the sheet's own state, and on each render the shown
 * figures are worked out anew from that and the row. The sheet itself changes nothing: it closes
 * with either the changed fields or the name of a next step, and editRow then calls the review or
 * the dialog for that step. Whatever was typed is gone when the sheet closes in any way but by
 * saving.
 */
import { type ReactNode, useState } from 'react'
import { DisplayNameText } from '#classic/kit/names/DisplayNameText.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { App } from '#core/App.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { RowChange, SmartPurchaseItem } from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { ClockIcon, DeleteIcon, ForwardIcon, ReceiptIcon, StockIcon, UploadIcon, WarningIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { ActionChip } from '../cards/ActionChip.tsx'
import type { PurchaseReview } from '../PurchaseReview.ts'
import { pickAlternative } from '../pick/pickAlternative.tsx'
import { productName, wantsPastPurchase } from '../rowChecks.ts'
import { exactRupees } from '../rupees.ts'
import { reviewTexts } from '../texts/index.ts'
import { disambiguateRow } from './disambiguateRow.tsx'
import styles from './edit.module.css'
import {
  fieldsOf,
  isNoAmount,
  SHORTAGE_REASONS,
  savedFields,
  stockLine,
  type TypedRow,
  twoDecimals,
  typeAmount,
  typeCost,
  typeReceived,
} from './editFields.ts'
import { removeRowWithUndo } from './removeRow.ts'

/**
 * How the sheet was left. Only save carries data; the words name a step that editRow starts once
 * the sheet has closed. Cancel gives none of these but undefined.
 */
type EditEnd = { readonly save: RowChange } | 'product' | 'pastBill' | 'remove'

/** Puts right what was read of a row, or says that it is something else. */
export async function editRow(app: App, review: PurchaseReview, row: SmartPurchaseItem): Promise<void> {
  const end = await showSheet<EditEnd>((close) => <EditSheet row={row} onEnd={close} />, {
    maxHeight: 0.95,
    testId: 'purchase-edit',
  })
  // Undefined means that he cancelled. The review may also have been left while the sheet was
  // open, and then nothing may be changed any more.
  if (!end || !review.isShown) return
  // The removal asks once more by itself, so this tap alone doesn't take the row out.
  if (end === 'remove') return removeRowWithUndo(app, review, row)
  if (end === 'pastBill') return disambiguateRow(app, review, row)
  if (end === 'product') {
    await pickAlternative(review, row)
    // The sheet comes back whether or not another product was picked, so that the figures can
    // still be put right. It starts afresh, without what was typed before.
    return review.isShown ? editRow(app, review, row) : undefined
  }
  // The change may be an empty object, when nothing typed differs from the row.
  review.change(row, end.save)
  app.platform.haptics.medium()
}

/**
 * Calling onEnd without a value means cancel.
 */
interface Props {
  row: SmartPurchaseItem
  onEnd: (end?: EditEnd) => void
}

function EditSheet({ row, onEnd }: Props) {
  const t = useTexts(reviewTexts)
  const { cancel } = useTexts(commonTexts)
  // Each reason is also the key of its text, so a new one in SHORTAGE_REASONS needs a text of the
  // same name.
  const reasons = SHORTAGE_REASONS.map((value) => ({ value, label: t[value] }))
  const { validAmount } = useTexts(dayReportTexts)
  // A field that was emptied is kept here as an empty text, not as a missing key. That is why it
  // stays empty instead of springing back to the row's figure.
  const [typed, setTyped] = useState<TypedRow>({})
  // Typing in one field can fill another. With 12 bottles billed and "10" typed as received,
  // savedFields reckons 12 - 10 = 2 as short, and the field for short shows 2 until somebody types
  // there himself.
  const fields = fieldsOf(typed, row)
  // Not from the first key on: "1," may become "1,250".
  const [isAsked, setAsked] = useState(false)
  // After the first refused save this stays on, so a mark goes as soon as the text can be read and
  // comes back if it can't. It judges the shown text, which for an untouched field is the figure
  // worked out for it.
  const errorOf = (text: string) => (isAsked && isNoAmount(text) ? validAmount : undefined)
  const save = () => {
    // Only typed prices are checked. An untouched one is undefined, which isNoAmount takes as an
    // empty text; that has to pass, since of amount and cost at most one is ever typed.
    if ([typed.amount, typed.cost, typed.duty].some(isNoAmount)) setAsked(true)
    else onEnd({ save: savedFields(typed, row) })
  }
  const { brandName, size } = row
  const { lastCost, resolvedDisplayName } = rowValues(row)
  // Two sizes of one brand are called the same: whoever has picked the wrong one must get back.
  const mayChange = resolvedDisplayName !== brandName || row.alternativeMatches.length > 0
  // With 12 billed, 1 leaked and 2 short, this says that 12 - 3 = 9 bottles go into stock. It is
  // empty when nothing is missing, and the line is then left out.
  const toStock = stockLine(t, typed, row)
  // For fields whose typing leaves the other typed texts alone. Amount and cost each drop the
  // other, and received drops short, so these three go through typeAmount, typeCost and
  // typeReceived; with this setter a stale text would stay beside the new one.
  const plain = (key: keyof TypedRow) => (text: string) => setTyped({ ...typed, [key]: text })
  return (
    <div className={styles.sheet}>
      <SheetHead title={t.editItem} />
      <div className={styles.source}>
        <p>
          <ReceiptIcon width={18} />
          <span>{[brandName, size].filter(Boolean).join(' · ')}</span>
        </p>
        {mayChange && (
          <Tap testId="edit-product" onTap={() => onEnd('product')}>
            <ForwardIcon width={18} />
            <span>
              {`${t.matchedAs} `}
              <DisplayNameText {...productName(row)} maxLines={2} />
            </span>
            <b>{t.change}</b>
          </Tap>
        )}
      </div>
      <SideBySide>
        <Figure
          label={t.billedQty}
          isWhole
          value={fields.quantity}
          testId="edit-quantity"
          onChange={plain('quantity')}
        />
        <Figure
          label={t.totalRupees}
          value={fields.amount}
          error={errorOf(fields.amount)}
          testId="edit-amount"
          onChange={(text) => setTyped(typeAmount(typed, text))}
        />
        <Figure
          label={t.costAuto}
          value={fields.cost}
          error={errorOf(fields.cost)}
          testId="edit-cost"
          onChange={(text) => setTyped(typeCost(typed, text))}
        />
        <Figure
          label={t.dutyPerBottle}
          value={fields.duty}
          error={errorOf(fields.duty)}
          testId="edit-duty"
          onChange={plain('duty')}
        />
      </SideBySide>
      <p className={styles.hint}>{t.howCostFills}</p>
      {lastCost !== undefined && (
        <ActionChip
          tone="var(--indigo)"
          icon={<ClockIcon />}
          label={t.lastCostAgain(exactRupees(lastCost))}
          testId="edit-last-cost"
          onTap={() => setTyped(typeCost(typed, twoDecimals(lastCost)))}
        />
      )}
      {wantsPastPurchase(row) && (
        <Box title={t.helpUsPick} icon={<UploadIcon width={20} />}>
          <p>{t.helpUsPickExplained}</p>
          <CustomButton label={t.uploadPast} testId="edit-past" onTap={() => onEnd('pastBill')} />
        </Box>
      )}
      <Box title={t.reportShortage} icon={<WarningIcon width={20} />}>
        <Figure
          label={t.received}
          isWhole
          value={fields.received}
          testId="edit-received"
          onChange={(text) => setTyped(typeReceived(typed, text))}
        />
        <p>{t.splitMissing}</p>
        <SideBySide>
          <Figure label={t.leakage} isWhole value={fields.leakage} testId="edit-leakage" onChange={plain('leakage')} />
          <Figure label={t.shortReceived} isWhole value={fields.short} testId="edit-short" onChange={plain('short')} />
        </SideBySide>
        {toStock && (
          <p className={styles.toStock} role="status" data-testid="edit-to-stock">
            <StockIcon width={18} />
            {toStock}
          </p>
        )}
        <ChoiceChips
          look="outlined"
          items={reasons}
          value={fields.reason}
          onPick={(reason) => setTyped({ ...typed, reason: reason === fields.reason ? undefined : reason })}
        />
      </Box>
      <CustomButton
        kind="text"
        danger
        icon={<DeleteIcon />}
        label={t.removeFromPurchase}
        testId="edit-remove"
        onTap={() => onEnd('remove')}
      />
      <div className={styles.ends}>
        <CustomButton kind="outlined" label={cancel} onTap={() => onEnd()} />
        <CustomButton accent="var(--indigo)" label={t.saveChanges} testId="edit-save" onTap={save} />
      </div>
    </div>
  )
}

/**
 * isWhole is for bottle counts; without it the field takes rupees with decimals. An error marks
 * the field as invalid and is left undefined while there is nothing to say.
 */
interface FigureProps {
  label: string
  value: string
  isWhole?: boolean
  error?: string | undefined
  testId: string
  onChange: (text: string) => void
}

/**
 * Keyboard and filter are set together from isWhole, so that the keys offered fit the text let
 * through. isWhole is taken out here, and all other props go on to the text field as they are.
 */
const Figure = ({ isWhole, ...props }: FigureProps) => (
  <CustomTextField {...props} keyboard={isWhole ? 'numeric' : 'decimal'} filter={isWhole ? 'whole' : 'decimal2'} />
)

const Box = ({ title, icon, children }: { title: string; icon: ReactNode; children: ReactNode }) => (
  <section className={styles.box}>
    <h3>
      {icon}
      {title}
    </h3>
    {children}
  </section>
)
