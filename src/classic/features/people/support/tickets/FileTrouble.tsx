import { observer } from 'mobx-react-lite'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon, OfflineIcon } from '#kit/icons.ts'
import { NOT_UPLOADED } from '../attachments/pickSupportFile.tsx'
import type { FileToSend } from './FileToSend.ts'
import styles from './tickets.module.css'

/** Which file hasn't got there, until it has or he does without it. */
export const FileTrouble = observer(function FileTrouble({ of }: { of: FileToSend }) {
  if (!of.hasFailed || !of.file) return null
  return (
    <div className={styles.trouble} role="alert">
      <Strip
        tone="bad"
        icon={<OfflineIcon aria-hidden="true" />}
        action="Try again"
        testId="file-again"
        onTap={of.send}
      >{`${of.file.name}: ${NOT_UPLOADED}`}</Strip>
      <IconButton
        label="Leave it out"
        icon={<CloseIcon width={20} height={20} aria-hidden="true" />}
        testId="file-drop"
        onTap={of.drop}
      />
    </div>
  )
})
