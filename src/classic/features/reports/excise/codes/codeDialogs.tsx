import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { Button } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { DialogFrame } from '#kit/stack/DialogFrame.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { useApp } from '#l10n/useApp.ts'
import { codesIn } from './codeLook.tsx'

interface Closing {
  close: () => void
}

const show = (label: string, Content: (props: Closing) => React.ReactNode) =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label, dismissable: 'back' },
    content: (close) => <Content close={() => close()} />,
  })

export const bulkAdd = () => show('Bulk Add Security Codes', BulkAdd)
export const markDamaged = () => show('Mark Codes as Damaged', MarkDamaged)

/** A code belongs to a product, which nobody can choose here: nothing is saved. */
function BulkAdd({ close }: Closing) {
  const [typed, type] = useState('')
  const add = () => {
    if (codesIn(typed).length === 0) return
    close()
    SnackbarHelper.showError('Bulk add abhi band hai — product chune bina codes save karna galat data banata', 4000)
  }
  return (
    <DialogFrame look="older" title="Bulk Add Security Codes">
      <CustomTextField
        label="Security Codes"
        hint="Enter codes (one per line)"
        message="Enter one code per line"
        lines={5}
        value={typed}
        testId="bulk-codes"
        onChange={type}
      />
      <Button look="older" label="Add" testId="bulk-add" onTap={add} />
      <Button look="older" kind="outlined" label="Cancel" onTap={close} />
    </DialogFrame>
  )
}

const MarkDamaged = observer(function MarkDamaged({ close }: Closing) {
  const app = useApp()
  const [saving] = useState(() => new SureSave(app, undefined))
  const [typed, type] = useState('')
  const [reason, setReason] = useState('')
  const codes = codesIn(typed)
  const mark = async () => {
    if ((await app.get(ExciseProvider).markCodesDamaged(saving, codes, reason)) !== 'saved') return
    close()
    SnackbarHelper.showSuccess('Codes marked as damaged', 4000)
  }
  return (
    <DialogFrame look="older" title="Mark Codes as Damaged">
      <SureFields of={saving}>
        <CustomTextField
          label="Security Codes"
          hint="Enter codes (one per line)"
          lines={3}
          value={typed}
          testId="damaged-codes"
          onChange={type}
        />
        <CustomTextField label="Reason" value={reason} testId="damaged-reason" onChange={setReason} />
      </SureFields>
      <SureButton
        look="older"
        danger
        of={saving}
        label="Mark Damaged"
        testId="damaged-save"
        errorTestId="damaged-error"
        onSave={codes.length > 0 && reason ? mark : undefined}
      />
      <Button
        look="older"
        kind="outlined"
        label="Cancel"
        testId="damaged-cancel"
        onTap={saving.state === 'saving' ? undefined : close}
      />
    </DialogFrame>
  )
})
