/*
 * Names the file that failed and offers two ways on: the strip sends it again, the cross lets go
 * of it. FileToSend clears `hasFailed` as soon as a new try begins, so the line vanishes meanwhile
 * and comes back if that fails too.
 */
import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon, OfflineIcon } from '#kit/icons.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { supportTexts } from '../texts/index.ts'
import type { FileToSend } from './FileToSend.ts'
import styles from './tickets.module.css'

/** Which file hasn't got there, until it has or he does without it. */
export const FileTrouble = observer(function FileTrouble({ of }: { of: FileToSend }) {
  const t = useTexts(supportTexts)
  const older = useTexts(olderTexts)
  // Both are asked for: `hasFailed` alone would leave no name to show.
  if (!of.hasFailed || !of.file) return null
  return (
    <div className={styles.trouble} role="alert">
      <Strip
        tone="bad"
        icon={<OfflineIcon />}
        action={older.tryAnew}
        testId="file-again"
        onTap={of.send}
      >{`${of.file.name}: ${t.notUploaded}`}</Strip>
      <IconButton label={t.leaveOut} icon={<CloseIcon width={20} />} testId="file-drop" onTap={of.drop} />
    </div>
  )
})
