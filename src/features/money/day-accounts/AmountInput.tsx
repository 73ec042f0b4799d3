/*
 * Draws a rupee amount from a form field and sends what is typed back through `of.type`. Text and
 * error are read inside the observer, so a change to either redraws this input. The error is a
 * code until `declErrorText` words it for the user.
 */
import { observer } from 'mobx-react-lite'
import { declErrorText } from '#data/money/day-reports/declTexts.ts'
import { V2Field } from '#kit/controls/Field.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import type { FormField } from './FormField.ts'

interface Props {
  label: string
  of: FormField
  /** The label stands above the field, not beside it. */
  isAlone?: boolean
  testId: string
}

/** One amount of the report. */
export const AmountInput = observer(function AmountInput({ label, of, isAlone, testId }: Props) {
  const bhasha = useApp().get(Bhasha)
  return (
    <V2Field
      isBeside={!isAlone}
      label={label}
      prefix="₹ "
      hint="0"
      keyboard="decimal"
      filter="rupees"
      maxLength={14}
      value={of.text}
      error={of.error && declErrorText(bhasha, of.error)}
      testId={testId}
      onChange={of.type}
    />
  )
})
