/*
 * Draws the fields for an amount, a reason and notes over values that the caller owns. Nothing is
 * kept here: an edit goes out as a part with just the changed key, and shows once the caller has
 * merged it into `typed`. The quick amounts write the same `balance` as the field above them. The
 * reason travels as a key and is put into words only for display.
 */
import { observer } from 'mobx-react-lite'
import { PickField } from '#classic/kit/controls/PickField.tsx'
import { ChoiceChips, type ChoiceItem } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { choose } from '#kit/stack/choose.tsx'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { kitTexts } from '../texts/index.ts'

/**
 * Each key is at once the value handed out, the key of its text and the end of its test id, so
 * renaming one touches all three. The order is that of the list.
 */
const REASONS = [
  'fresh_start',
  'correction',
  'audit_fix',
  'reconciliation',
  'period_close',
  'system_error',
  'other',
] as const

/**
 * Looking the value up narrows any string to a known key. For '' or an unknown reason it returns
 * undefined, and the field has no value to show.
 */
export function balanceReason(t: TextsOf<typeof kitTexts>, value: string): string | undefined {
  const reason = REASONS.find((one) => one === value)
  return reason && t[reason]
}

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
  /**
   * To be merged, not put in place of the whole: `{ reason: 'audit_fix' }` says nothing about the
   * balance or the notes.
   */
  onChange: (part: Partial<Typed>) => void
}

/** What somebody holds from now on, and why, whatever he held. `typed` may be the form's own state. */
export const BalanceFields = observer(function BalanceFields(props: Props) {
  const { typed, amountLabel, reasonLabel, quick, notesLines, testId, onChange } = props
  const t = useTexts(kitTexts)
  const { notesOptional } = useTexts(olderTexts)
  // Read while rendering, which is how the observer notices changes when `typed` is observable.
  const { balance, reason, notes } = typed
  const pickReason = async () => {
    const options = REASONS.map((value) => ({ value, label: t[value], testId: `${testId}-reason-${value}` }))
    const picked = await choose<string>({ title: reasonLabel, options, selected: reason })
    // Closing the list without a choice keeps the earlier reason.
    if (picked) onChange({ reason: picked })
  }
  return (
    <>
      <CustomTextField
        label={amountLabel}
        hint="0.00"
        prefix="₹ "
        keyboard="decimal"
        filter="decimal2"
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
        label={reasonLabel}
        hint={t.chooseReason}
        value={balanceReason(t, reason)}
        testId={`${testId}-reason`}
        onTap={pickReason}
      />
      <CustomTextField
        label={notesOptional}
        hint={t.addNotes}
        lines={notesLines}
        value={notes}
        testId={`${testId}-notes`}
        onChange={(notes) => onChange({ notes })}
      />
    </>
  )
})
