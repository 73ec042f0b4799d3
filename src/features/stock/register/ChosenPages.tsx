/*
 * Lists the photos chosen for one set of register pages, each with a thumbnail, its file name and
 * a mark or button at the end. Everything is read from the shared `RegisterUpload`: a sent photo
 * gets a check, an unsent one can be removed, and while the upload is busy an unsent one shows
 * neither.
 */
import { observer } from 'mobx-react-lite'
import type { PageSet } from '#data/stock/register/planPhotoJobs.ts'
import type { RegisterUpload } from '#data/stock/register/RegisterUpload.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckCircleIcon, CloseIcon } from '#kit/icons.ts'
import { V2FormSection } from '#kit/layout/FormText.tsx'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PageThumb } from './PageThumb.tsx'
import styles from './register.module.css'
import { registerTexts } from './texts/index.ts'

/** The pages of one set. Those that have gone stay in sight until all have: he would take them once more. */
export const ChosenPages = observer(function ChosenPages({ set, upload }: { set: PageSet; upload: RegisterUpload }) {
  const app = useApp()
  const { alreadySent } = useTexts(registerTexts)
  const photos = upload.chosen[set]
  // The texts change when a page comes or goes, which moves the rows. Until the list is still
  // again the remove buttons have no handler, so a quick second tap doesn't delete the page that
  // slid under the finger.
  const isStill = useStill(photos.map(({ name, size }) => `${name} ${size}`))
  // Must stay below the hooks, which React needs to run in the same order on each draw, also when
  // the set is empty.
  if (photos.length === 0) return null
  return (
    <section>
      <V2FormSection title={setLabel(app, set)} />
      {photos.map((photo, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: phones give every photo the same name
        <div key={`${at} ${photo.name} ${photo.size}`} className={styles.photo}>
          <PageThumb photo={photo} />
          <span className={styles.file} data-lines="4">
            {photo.name.split('/').at(-1)}
          </span>
          {upload.isSent(photo) ? (
            <span className={styles.gone} role="img" aria-label={alreadySent}>
              <CheckCircleIcon width={22} />
            </span>
          ) : (
            !upload.sending.busy && (
              <Tap
                className={styles.remove}
                aria-label={app.get(Bhasha).configText('stock.page.delete')}
                testId={`v2-register-hatao-${set}-${at + 1}`}
                onTap={isStill ? () => upload.remove(set, photo) : undefined}
              >
                <CloseIcon width={22} />
              </Tap>
            )
          )}
        </div>
      ))}
    </section>
  )
})
