/*
 * Opens two dialogs over the page stack, one for adding codes in bulk and one for marking codes as
 * damaged. Both take their codes from a text field through codesIn, one for each line. Marking
 * goes through a SureSave, which the fields, the save button and the provider's call share, and
 * the dialog closes once the answer is "saved".
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { excisePageTexts } from '../texts/index.ts'
import { codesIn } from './codeLook.tsx'

interface Closing {
  close: () => void
}

/**
 * Content is rendered as a component, not called, so it can use hooks and keeps its state for as
 * long as the dialog is open.
 */
const show = (label: string, Content: (props: Closing) => React.ReactNode) =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label, dismissable: 'back' },
    // The wrapper drops whatever argument a button passes to its handler, so the dialog closes
    // without a result.
    content: (close) => <Content close={() => close()} />,
  })

export const bulkAdd = (app: App) => {
  // Runs in a tap handler, where hooks aren't allowed, so the texts come from the app instead.
  const t = app.get(Bhasha).of(excisePageTexts)
  return show(t.bulkAddTitle, BulkAdd)
}
export const markDamaged = (app: App) => {
  const t = app.get(Bhasha).of(excisePageTexts)
  return show(t.markDamagedTitle, MarkDamaged)
}

/** A code belongs to a product, which nobody can choose here: nothing is saved. */
function BulkAdd({ close }: Closing) {
  const t = useTexts(excisePageTexts)
  const common = useTexts(commonTexts)
  const [typed, type] = useState('')
  const add = () => {
    // With nothing but blank lines the tap has no effect and the dialog stays open.
    if (codesIn(typed).length === 0) return
    close()
    SnackbarHelper.showError(t.bulkAddOff, 4000)
  }
  return (
    <DialogFrame title={t.bulkAddTitle}>
      <CustomTextField
        label={t.codes}
        hint={t.codesHint}
        message={t.onePerLine}
        lines={5}
        value={typed}
        testId="bulk-codes"
        onChange={type}
      />
      <CustomButton label={common.add} testId="bulk-add" onTap={add} />
      <CustomButton kind="outlined" label={common.cancel} onTap={close} />
    </DialogFrame>
  )
}

const MarkDamaged = observer(function MarkDamaged({ close }: Closing) {
  const t = useTexts(excisePageTexts)
  const older = useTexts(olderTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  // Made once for each opened dialog. A new SureSave at every drawing would lose track of the save
  // under way.
  const [saving] = useState(() => new SureSave(app))
  const [typed, type] = useState('')
  const [reason, setReason] = useState('')
  const work = useWork(() => ({ typed, reason }))
  // Worked out anew from the text at each drawing, so the button's state and the codes sent come
  // from the same input.
  const codes = codesIn(typed)
  const mark = async () => {
    // Any other outcome leaves the dialog open with the codes and the reason still in it.
    if ((await app.get(ExciseProvider).markCodesDamaged(saving, codes, reason)) !== 'saved') return
    close()
    SnackbarHelper.showSuccess(t.markedDamaged, 4000)
  }
  // Saving needs at least one code and a reason; without them the button gets no handler. Cancel
  // loses its handler while a save is running.
  return (
    <DialogFrame title={t.markDamagedTitle}>
      <SureFields of={saving} work={work}>
        <CustomTextField
          label={t.codes}
          hint={t.codesHint}
          lines={3}
          value={typed}
          testId="damaged-codes"
          onChange={type}
        />
        <CustomTextField label={older.reason} value={reason} testId="damaged-reason" onChange={setReason} />
      </SureFields>
      <SureButton
        danger
        of={saving}
        label={t.markDamaged}
        failed={t.notMarkedDamaged}
        testId="damaged-save"
        errorTestId="damaged-error"
        onSave={codes.length > 0 && reason ? mark : undefined}
      />
      <CustomButton
        kind="outlined"
        label={common.cancel}
        testId="damaged-cancel"
        onTap={saving.state === 'saving' ? undefined : close}
      />
    </DialogFrame>
  )
})
