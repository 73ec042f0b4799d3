/*
 * Shows a dialog that offers a newer version and can be put off. The exported function pushes it
 * on the page stack and returns at once, without waiting for an answer. The caller learns only of
 * a skip, through onSkip; going on to the update just closes the dialog.
 */
import { observer } from 'mobx-react-lite'
import type { AppVersionConfig } from '#core/update/AppVersionConfig.ts'
import { Button } from '#kit/controls/Button.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Haptics } from '#platform/haptics/Haptics.ts'
import { updateTexts } from './texts/index.ts'
import styles from './UpdateDialog.module.css'
import { UpdateDialog } from './UpdateDialog.tsx'
import { useUpdate } from './useUpdate.ts'

/** Offers a newer version. Closed without an answer, it comes again at the next start. */
export function showSoftUpdateDialog(config: AppVersionConfig, onSkip: () => void, haptics: Haptics) {
  haptics.light()
  void pageStack.push({
    as: 'dialog',
    // The stack supplies close, so both buttons can take the dialog away themselves.
    content: (close) => <SoftUpdateDialog config={config} onSkip={onSkip} onClose={close} />,
  })
}

interface Props {
  config: AppVersionConfig
  onSkip: () => void
  onClose: () => void
}

const SoftUpdateDialog = observer(function SoftUpdateDialog({ config, onSkip, onClose }: Props) {
  const { later } = useTexts(commonTexts)
  const t = useTexts(updateTexts)
  // Without an update to start, only the button for later is shown.
  const update = useUpdate(config.storeUrl)
  // Only this button reports a skip; any other way of closing the dialog leaves onSkip uncalled.
  const skip = () => {
    onSkip()
    onClose()
  }
  // Closes first, so the dialog isn't left open behind whatever the update brings up.
  const open = () => {
    onClose()
    update?.()
  }
  return (
    <UpdateDialog
      title={t.updateAvailable}
      text={t.versionAvailable(config.latestVersion)}
      notes={config.releaseNotes && <p className={styles.notes}>{config.releaseNotes}</p>}
      actions={
        <>
          <Button kind="text" label={later} haptic="light" testId="soft-update-later" onTap={skip} />
          {update && <Button label={t.updateNow} haptic="medium" testId="soft-update-now" onTap={open} />}
        </>
      }
    />
  )
})
