import { observer } from 'mobx-react-lite'
import type { SureSave } from '#core/pending/SureSave.ts'
import { Button } from '#kit/controls/Button.tsx'
import { SureButton } from '#kit/forms/SureForm.tsx'

interface Props {
  of: SureSave
  label: string
  danger?: boolean
  refused: string
  /** Said when the server doesn't want the text, and gives no reason. */
  unsafe?: string
  onSave: (() => unknown) | undefined
  onCancel: () => void
}

/** Below whatever changes a shortcut. */
export const ShortcutButtons = observer(function ShortcutButtons({
  of,
  refused,
  unsafe = refused,
  onCancel,
  ...button
}: Props) {
  return (
    <>
      <SureButton
        look="older"
        of={of}
        {...button}
        refused={({ mayHaveArrived, message }) =>
          mayHaveArrived ? message || unsafe : `${refused}. Check your network and try again.`
        }
        testId="shortcut-save"
        errorTestId="shortcut-error"
      />
      <Button
        kind="text"
        look="older"
        label="Cancel"
        testId="shortcut-cancel"
        onTap={of.state === 'saving' ? undefined : () => onCancel()}
      />
    </>
  )
})
