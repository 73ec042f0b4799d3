/*
 * Puts the add button, the words on the tray's standing and the send button into one bar, all
 * worked out from `tray.state` and `words` at each drawing. For the current page it shows either a
 * reason with ways out or a summary of its marks. Taps go to `onSend` whether the tray is ready or
 * not, so the one who passes it has to deal with a tray that isn't.
 */
import { observer } from 'mobx-react-lite'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CameraIcon, DeleteIcon, SendIcon } from '#kit/icons.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Panna } from './Panna.ts'
import styles from './SendBar.module.css'
import { AddPageButton } from './ThumbStrip.tsx'
import { useTray } from './useTray.ts'

/** How the tray stands, and the button that sends it. While it can't be sent, a tap shows why. */
export const SendBar = observer(function SendBar({ onSend }: { onSend: () => unknown }) {
  const { tray, words } = useTray()
  // `stateOf` is called below without its object, so it has to keep working when detached from the
  // state.
  const { pages, current, isReady, stateOf } = tray.state
  const common = useTexts(commonTexts)
  // One page that goes to review is enough to mark the whole button. A tray that isn't ready gets
  // no mark at all.
  const isReview = isReady && pages.some((page) => stateOf(page).goesToReview)
  const status = words.trayStatus()
  const reason = current && words.holdReason(current)
  // A reason takes the place of the summary.
  const summary = current && !reason && words.marksSummary(current)
  return (
    <footer className={styles.bar}>
      {pages.length < 2 && <AddPageButton />}
      <div className={styles.words}>
        <b data-testid="tray-bhejo-likha" data-ready={isReady}>
          {words.sendLabel()}
        </b>
        {summary && (
          <span className={styles.fine} data-testid="tray-theek-saar">
            {summary}
          </span>
        )}
        {current && reason && <Reason page={current} reason={reason} />}
      </div>
      <span data-testid="tray-bhejo-ruka">
        <Tap
          className={styles.send}
          data-ready={isReady ? (isReview ? 'review' : 'yes') : undefined}
          aria-label={isReady ? common.send : status}
          testId="tray-bhejo"
          onTap={onSend}
        >
          <SendIcon data-testid={isReady ? 'tray-send-ready' : 'tray-send-review'} />
        </Tap>
      </span>
    </footer>
  )
})

/**
 * A page that needs attention gets the words alone; otherwise a new photo and removal are offered
 * beside them. Retaking has no handler while the tray is busy, removal keeps its own.
 */
const Reason = observer(function Reason({ page, reason }: { page: Panna; reason: string }) {
  const { tray, retake, remove: removePage } = useTray()
  const { needsAttention } = tray.state.stateOf(page)
  const { takeItAgain } = useTexts(saleSheetTexts)
  const { discard } = useTexts(photoTexts)
  return (
    <>
      <span className={needsAttention ? styles.attention : styles.held} data-testid="tray-ruka-wajah">
        {reason}
      </span>
      {!needsAttention && (
        <span className={styles.chips}>
          <Tap testId="tray-wajah-dobara" onTap={tray.state.busy ? undefined : () => retake(page)}>
            <CameraIcon />
            {takeItAgain}
          </Tap>
          <Tap testId="tray-wajah-hatao" onTap={() => removePage(page)}>
            <DeleteIcon />
            {discard}
          </Tap>
        </span>
      )}
    </>
  )
})
