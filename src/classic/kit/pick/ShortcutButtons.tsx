/*
 * Puts a save and a cancel button under a form, both tied to one `SureSave`. While that is saving,
 * cancel has no tap. If a request may have arrived, no refusal is worded here; otherwise `refused`
 * is worked into the network hint.
 */
import { observer } from 'mobx-react-lite'
import { SureButton } from '#classic/kit/forms/SureButton.tsx'
import type { SureSave } from '#core/pending/SureSave.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { pickTexts } from './texts/index.ts'

interface Props {
  of: SureSave
  label: string
  danger?: boolean
  refused: string
  /** Said when the server doesn't want the text, and gives no reason. */
  unsafe?: string
  /**
   * Undefined as long as there is nothing fit to be saved.
   */
  onSave: (() => unknown) | undefined
  /**
   * Called without arguments, so a caller can hand over a `close` whose argument would be an
   * answer.
   */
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
  const t = useTexts(pickTexts)
  const { cancel } = useTexts(commonTexts)
  return (
    <>
      <SureButton
        of={of}
        {...button}
        failed={unsafe}
        refused={({ mayHaveArrived }) => (mayHaveArrived ? undefined : t.checkNetwork(refused))}
        testId="shortcut-save"
        errorTestId="shortcut-error"
      />
      <CustomButton
        kind="text"
        label={cancel}
        testId="shortcut-cancel"
        onTap={of.state === 'saving' ? undefined : () => onCancel()}
      />
    </>
  )
})
