/*
 * Shows a form for one row in a sheet and hands its outcome to the state. RowForm keeps what is
 * typed as text and turns it into numbers on saving, so half-typed input never reaches the state.
 * The sheet ends with the edited figures, with 'remove', or with nothing when it is closed
 * otherwise, and then the row stays as it was.
 */
import { type ReactNode, useState } from 'react'
import { NumberStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { showSheet } from '#classic/kit/stack/showSheet.ts'
import type { SalesSummaryItem } from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { withoutSize } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { AmountField } from '#kit/controls/Field.tsx'
import { DropIcon } from '#kit/icons.ts'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { RowEdit, SalesSummaryState } from '../SalesSummaryState.ts'
import styles from '../summary.module.css'
import { salesSummaryTexts } from '../texts/index.ts'

/** Price and bottles of one row. */
export async function editRow(state: SalesSummaryState, row: SalesSummaryItem): Promise<void> {
  // Leakage is offered where the state has an entry, as it has for a sale from a reading.
  const end = await showSheet<RowEdit | 'remove'>((close) => (
    <RowForm row={row} hasLeakage={state.entry !== undefined} onEnd={close} />
  ))
  if (end === 'remove') state.remove(row.key)
  else if (end) state.edit(row.key, end)
}

interface Props {
  row: SalesSummaryItem
  /** Only some sales can tell of it. */
  hasLeakage: boolean
  onEnd: (end: RowEdit | 'remove') => void
}

function RowForm({ row, hasLeakage, onEnd }: Props) {
  const t = useTexts(salesSummaryTexts)
  const { quantity: quantityWord, save: saveWord } = useTexts(olderTexts)
  const { remove } = useTexts(commonTexts)
  const names = useTexts(readSaleTexts)
  const { openingStock, mrp } = row
  // Undefined until the price is touched. The field shows the mrp rounded to two places, say
  // 470.456 as 470.46, and this keeps the rounded figure from being saved as a new price.
  const [rate, setRate] = useState<string>()
  const [quantity, setQuantity] = useState(`${row.quantity}`)
  // No leakage is shown as an empty field, which Number turns back into 0 on saving.
  const [leakage, setLeakage] = useState(row.leakage < 1 ? '' : `${row.leakage}`)
  // An emptied field gives 0 and passes, "12a" gives NaN and takes the action off the save button.
  const isWrong = Number.isNaN(Number(rate ?? ''))
  // An untouched or emptied price is passed on as undefined, whereas a typed "0" is a price of 0,
  // as the text isn't empty.
  const save = () =>
    onEnd({ quantity: Number(quantity), leakage: Number(leakage), rate: rate ? Number(rate) : undefined })
  return (
    <div className={shared.stack14}>
      <SheetHead title={withoutSize(shownName(names, row.brandName), row.size)} />
      <p className={shared.soft14}>{t.openingOf(openingStock)}</p>
      <AmountField
        look="older"
        isBeside
        label={t.rateInRupees}
        value={rate ?? `${Math.round(mrp * 100) / 100}`}
        error={isWrong ? t.wrongRate : undefined}
        testId="edit-rate"
        onChange={setRate}
      />
      <Count label={quantityWord} value={quantity} max={openingStock} testId="edit-quantity" onChange={setQuantity} />
      {hasLeakage && (
        <Count
          label={t.leakage}
          icon={<DropIcon width={18} />}
          value={leakage}
          testId="edit-leakage"
          onChange={setLeakage}
        />
      )}
      <SideBySide min={110}>
        <CustomButton kind="outlined" danger label={remove} testId="edit-remove" onTap={() => onEnd('remove')} />
        <CustomButton label={saveWord} testId="edit-save" onTap={isWrong ? undefined : save} />
      </SideBySide>
    </div>
  )
}

interface CountProps {
  label: string
  icon?: ReactNode
  value: string
  /** "+" ends there; typing doesn't. */
  max?: number
  testId: string
  onChange: (digits: string) => void
}

/**
 * The stepper gets the count both as a number and as typed. An emptied field can so stay empty
 * while plus and minus reckon from 0. Both ways of changing it report text.
 */
const Count = ({ label, icon, value, max, testId, onChange }: CountProps) => (
  <div className={styles.line}>
    <span className={styles.label}>
      {icon}
      {label}
    </span>
    <NumberStepper
      label={label}
      minusLabel={`${label} −`}
      plusLabel={`${label} +`}
      value={Number(value)}
      max={max}
      typed={value}
      testId={testId}
      onType={onChange}
      onChange={(count) => onChange(`${count}`)}
    />
  </div>
)
