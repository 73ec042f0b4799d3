/*
 * Draws one pickable row for a set of register pages: the set's label, its page count against the
 * limit, and how many have gone already. The figures come from the shared RegisterUpload, read
 * inside an observer so that the row follows its changes, and a tap goes back to the same object.
 */
import { observer } from 'mobx-react-lite'
import type { PageSet } from '#data/stock/register/planPhotoJobs.ts'
import { MOST_REGISTER_PAGES, type RegisterUpload } from '#data/stock/register/RegisterUpload.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { PickLine } from '#kit/controls/PickLine.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './register.module.css'
import { registerTexts } from './texts/index.ts'

/** The beer pages, or the others: how many there are. The next photos go to the one that is picked. */
export const PageSetLine = observer(function PageSetLine({ set, upload }: { set: PageSet; upload: RegisterUpload }) {
  const app = useApp()
  const { alreadySent } = useTexts(registerTexts)
  const sent = upload.sentPages(set)
  // While loose photos wait for their set no row looks picked, even the one equal to upload.set.
  return (
    <PickLine
      group="v2-register-set"
      isPicked={upload.loose.length === 0 && upload.set === set}
      disabled={upload.sending.busy}
      testId={`v2-register-${set}`}
      title={
        <span className={styles.name}>
          {setLabel(app, set)}
          <span className={styles.count} data-testid={`v2-register-ginti-${set}`}>
            {upload.pageCount(set)}/{MOST_REGISTER_PAGES[set]}
          </span>
        </span>
      }
      sub={sent > 0 ? `${alreadySent}: ${sent}` : undefined}
      onPick={() => upload.choose(set)}
    />
  )
})
