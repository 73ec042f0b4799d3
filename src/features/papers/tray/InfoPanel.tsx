/*
 * Sets the verdict of a page above two rows of actions on that page. Retaking, editing and
 * removing come from `useTray`, while `tray.normalPhotos.mark` makes it an ordinary photo and
 * closes the info panel itself if the page is the current one.
 */
import { observer } from 'mobx-react-lite'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon, CropIcon, DeleteIcon, GalleryIcon } from '#kit/icons.ts'
import { snack } from '#kit/stack/snack.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './InfoPanel.module.css'
import type { Panna } from './Panna.ts'
import { useTray } from './useTray.ts'
import { VerdictBlock } from './VerdictBlock.tsx'

/** What was found on the page, and what can be done about it. */
export const InfoPanel = observer(function InfoPanel({ page }: { page: Panna }) {
  const { tray, words, retake, edit, remove } = useTray()
  const { busy, isNormalPhotoPossible } = tray.state
  const common = useTexts(commonTexts)
  const sheet = useTexts(saleSheetTexts)
  // A busy tray leaves the button without a handler. Removal is passed without this wrapper, so it
  // stays possible while the tray is busy.
  const unlessBusy = (act: () => unknown) => (busy ? undefined : act)
  const sendAsPhoto = async () => {
    // `mark` gives false when the photo can't be read or has no bytes. If the page has changed in
    // the meantime it gives true without marking anything, so no message appears for a photo that
    // is no longer there.
    if (!(await tray.normalPhotos.mark(page))) snack(words.text('tray.normal_source_missing'), { tone: 'error' })
  }
  return (
    <section className={styles.panel} data-testid="tray-info-panel">
      <VerdictBlock page={page} />
      <div className={styles.row}>
        <Button
          kind="text"
          icon={<CameraIcon />}
          label={words.retake(page)}
          testId="tray-dobara"
          onTap={unlessBusy(() => retake(page))}
        />
        <Tap aria-label={common.edit} title={common.edit} testId="tray-edit" onTap={unlessBusy(() => edit(page))}>
          <CropIcon />
        </Tap>
      </div>
      <div className={styles.row}>
        {isNormalPhotoPossible ? (
          <Button
            kind="text"
            icon={<GalleryIcon />}
            label={words.text('tray.send_as_photo')}
            testId="tray-send-as-photo"
            onTap={unlessBusy(sendAsPhoto)}
          />
        ) : (
          <span />
        )}
        <Tap aria-label={sheet.removePage} title={sheet.removePage} testId="tray-hatao" onTap={() => remove(page)}>
          <DeleteIcon />
        </Tap>
      </div>
    </section>
  )
})
