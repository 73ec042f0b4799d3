import { observer } from 'mobx-react-lite'
import { ChoiceChips, type ChoiceItem } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { PickField } from '#kit/controls/PickField.tsx'
import { withDecimals } from '#kit/controls/typedText.ts'
import { choose } from '#kit/stack/choose.tsx'

const REASONS = [
  { value: 'fresh_start', label: 'Fresh Start - New Period' },
  { value: 'correction', label: 'Balance Correction' },
  { value: 'audit_fix', label: 'Audit Adjustment' },
  { value: 'reconciliation', label: 'Cash Reconciliation' },
  { value: 'period_close', label: 'Period/Month Close' },
  { value: 'system_error', label: 'System Error Fix' },
  { value: 'other', label: 'Other (See Notes)' },
] as const

export const balanceReason = (value: string): string | undefined => REASONS.find((one) => one.value === value)?.label

/** A pasted "₹1,234.50" keeps its value; of a text that begins otherwise nothing is left. */
export const balanceTyped = (text: string): string => withDecimals(/^[₹\d.,\s]*/.exec(text)![0], 2)

interface Typed {
  readonly balance: string
  readonly reason: string
  readonly notes: string
}

interface Props {
  typed: Typed
  amountLabel: string
  reasonLabel: string
  quick: readonly ChoiceItem<string>[]
  notesLines: number
  /** "…-balance", "…-reason" and "…-reason-correction". */
  testId: string
  onChange: (part: Partial<Typed>) => void
}

/** What somebody holds from now on, and why, whatever he held. `typed` may be the form's own state. */
export const BalanceFields = observer(function BalanceFields(props: Props) {
  const { typed, amountLabel, reasonLabel, quick, notesLines, testId, onChange } = props
  const { balance, reason, notes } = typed
  const pickReason = async () => {
    const options = REASONS.map((one) => ({ ...one, testId: `${testId}-reason-${one.value}` }))
    const picked = await choose<string>({ title: reasonLabel, options, selected: reason })
    if (picked) onChange({ reason: picked })
  }
  return (
    <>
      <CustomTextField
        label={amountLabel}
        hint="0.00"
        prefix="₹ "
        keyboard="decimal"
        filter={balanceTyped}
        value={balance}
        testId={`${testId}-balance`}
        onChange={(balance) => onChange({ balance })}
      />
      <ChoiceChips
        label={amountLabel}
        look="outlined"
        items={quick}
        value={balance}
        onPick={(balance) => onChange({ balance })}
      />
      <PickField
        look="older"
        label={reasonLabel}
        hint="Select a reason"
        value={balanceReason(reason)}
        testId={`${testId}-reason`}
        onTap={pickReason}
      />
      <CustomTextField
        label="Notes (Optional)"
        hint="Add additional notes..."
        lines={notesLines}
        value={notes}
        testId={`${testId}-notes`}
        onChange={(notes) => onChange({ notes })}
      />
    </>
  )
})
