/*
 * Draws the bar above the tray from observed state: a close button, a title, and a delete button
 * while a page is current. With two or more pages the title tells the position among them,
 * otherwise the shop's label.
 */
import { observer } from 'mobx-react-lite'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, DeleteIcon } from '#kit/icons.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { useTray } from './useTray.ts'
import styles from './V2TrayScreen.module.css'

export const TrayHeader = observer(function TrayHeader({ onClose }: { onClose: () => unknown }) {
  const { tray, words, remove } = useTray()
  const { pages, current, currentIndex } = tray.state
  const common = useTexts(commonTexts)
  const sheet = useTexts(saleSheetTexts)
  // currentIndex counts from 0, so index 2 of five pages reads as page 3 of 5. Without a current
  // page it is -1, which makes the page number 0.
  const position = { page: currentIndex + 1, total: pages.length }
  return (
    <header className={styles.bar}>
      <Tap className={styles.round} aria-label={common.close} testId="tray-band" onTap={onClose}>
        <CloseIcon />
      </Tap>
      <h1 className={styles.title} data-lines="1">
        {pages.length > 1 ? (
          <span role="status" data-testid="tray-page-position">
            {words.text('tray.page_position', position)}
          </span>
        ) : (
          tray.state.input.shopLabel
        )}
      </h1>
      {current ? (
        <Tap
          className={styles.round}
          aria-label={sheet.removePage}
          testId="tray-top-hatao"
          onTap={() => remove(current)}
        >
          <DeleteIcon />
        </Tap>
      ) : (
        <span />
      )}
    </header>
  )
})
