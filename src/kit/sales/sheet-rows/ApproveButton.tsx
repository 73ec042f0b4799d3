/*
 * Draws the approval button from the state kept in `sheet.approval`; being an observer, it follows
 * that state without props for it. While saving, the button is busy. When the outcome is unknown,
 * a notice appears and the label changes, but a tap still calls the same `onApprove`.
 */
import { observer } from 'mobx-react-lite'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { Button } from '#kit/controls/Button.tsx'
import { formTexts } from '#kit/forms/texts/index.ts'
import { FormError } from '#kit/layout/FormError.tsx'
import { useTexts } from '#l10n/useTexts.ts'

interface Props {
  sheet: CheckedSheet
  label: string
  look: 'v2' | 'older'
  /** Missing while the sheet can't be approved. */
  onApprove: (() => unknown) | undefined
}

/** Approves the sheet, and says while nobody knows whether that has arrived. */
export const ApproveButton = observer(function ApproveButton({ sheet, label, look, onApprove }: Props) {
  const t = useTexts(formTexts)
  const { state } = sheet.approval
  const isUnknown = state === 'unknown'
  return (
    <>
      <FormError text={isUnknown ? t.notKnownYet : undefined} isOpen />
      <Button
        look={look}
        minHeight={48}
        label={isUnknown ? t.checkAgain : label}
        busy={state === 'saving'}
        testId="parcha-manzoor"
        onTap={onApprove}
      />
    </>
  )
})
