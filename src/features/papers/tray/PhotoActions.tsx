/*
 * Draws a round button and the menu that it opens, whose open state is kept here and not in the
 * tray. The entries go through `item`, which closes the menu before it acts. Checking the page as
 * a page again takes two steps: `normalPhotos.unmark`, then a start of the worker.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { MoreIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Panna } from './Panna.ts'
import { trayTexts } from './texts/index.ts'
import { useTray } from './useTray.ts'
import styles from './V2TrayScreen.module.css'

/** For a page that goes as an ordinary photo: there is nothing to be told about it, only to be done. */
export const PhotoActions = observer(function PhotoActions({ page }: { page: Panna }) {
  const { tray, words, retake, edit, remove } = useTray()
  const { busy, isNormalPhotoPossible } = tray.state
  const [isOpen, setIsOpen] = useState(false)
  const sheet = useTexts(saleSheetTexts)
  const common = useTexts(commonTexts)
  const t = useTexts(trayTexts)
  // An entry is off while the tray is busy, unless the caller says otherwise: removal passes false
  // and so still works then. An entry that is off stays visible but has no handler.
  const item = (testId: string, label: string, act: () => unknown, isOff = busy) => {
    const choose = () => {
      setIsOpen(false)
      return act()
    }
    return (
      <Tap role="menuitem" testId={testId} onTap={isOff ? undefined : choose}>
        {label}
      </Tap>
    )
  }
  const checkAsPage = () => {
    // Comes before the worker starts, because it clears `normalPhoto` and the old results. It also
    // sets `saleChecksChosen`, which keeps `tryAuto` from turning the page into an ordinary photo
    // again.
    tray.normalPhotos.unmark(page)
    void tray.worker.start()
  }
  return (
    <>
      {isNormalPhotoPossible && <p className={styles.photoNote}>{t.goesAsPhoto}</p>}
      <Tap
        className={styles.round}
        aria-label={t.moreActions}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        testId="tray-photo-actions"
        onTap={() => setIsOpen(!isOpen)}
      >
        <MoreIcon />
      </Tap>
      {isOpen && (
        <>
          <Tap className={styles.outside} aria-label={common.close} onTap={() => setIsOpen(false)} />
          <div role="menu" className={styles.menu}>
            {item('tray-dobara', sheet.takeItAgain, () => retake(page))}
            {item('tray-edit', common.edit, () => edit(page))}
            {isNormalPhotoPossible && item('tray-send-as-photo', words.text('tray.use_sale_checks'), checkAsPage)}
            {item('tray-hatao', sheet.removePage, () => remove(page), false)}
          </div>
        </>
      )}
    </>
  )
})
