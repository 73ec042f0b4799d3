/*
 * Covers the app with a dialog that names the installed and the needed version. Its props have the
 * shape that UpdateGate finds in the public file. It draws no way to close it, so it goes only
 * when whoever shows it takes it away.
 */
import { observer } from 'mobx-react-lite'
import { Button } from '#kit/controls/Button.tsx'
import { DownloadIcon } from '#kit/icons.ts'
import { Cover } from '#kit/stack/Cover.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { updateTexts } from './texts/index.ts'
import styles from './UpdateDialog.module.css'
import { UpdateDialog } from './UpdateDialog.tsx'
import type { NeededVersion } from './UpdateGate.ts'
import { useLookForUpdate, useUpdate } from './useUpdate.ts'

/** Stays until the app is renewed, or a document says that it may go on. */
export const UpdateGateDialog = observer(function UpdateGateDialog({ installed, latest, notes, link }: NeededVersion) {
  const t = useTexts(updateTexts)
  // Can be undefined, and then the dialog stands without a button. Empty notes likewise leave out
  // the whole block with its heading.
  const update = useUpdate(link)
  useLookForUpdate()
  return (
    <Cover className={styles.gate}>
      <UpdateDialog
        title={t.updateRequired}
        text={t.newerNeeded(installed, latest)}
        notes={
          notes && (
            <div className={styles.whatsNew}>
              <strong>{t.whatsNew}</strong>
              <p>{notes}</p>
            </div>
          )
        }
        actions={
          update && <Button label={t.updateNow} icon={<DownloadIcon />} testId="update-gate-now" onTap={update} />
        }
      />
    </Cover>
  )
})
