/*
 * Draws a page's reduced picture with its marks, the original photo that fills the place before
 * that, and the tray without pages. A loaded picture reports itself through `tray.photoShown`, and
 * once the page's `shown` is set, `JustTaken` draws nothing more. A swipe is measured from pointer
 * down to pointer up and moves the selection in the shared tray state.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useRef } from 'react'
import { AppConfig } from '#core/config/AppConfig.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon } from '#kit/icons.ts'
import { useOriginal } from '#kit/photos/usePicture.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './BigPhoto.module.css'
import { marksOf } from './marks.ts'
import type { Panna } from './Panna.ts'
import { TrayWajahOverlay } from './TrayWajahOverlay.tsx'
import { trayTexts } from './texts/index.ts'
import { usePagePicture, useTray } from './useTray.ts'

/** How far a finger must go for another page. */
const SWIPE = 40

export const BigPhoto = observer(function BigPhoto({ page }: { page: Panna }) {
  const { tray, words } = useTray()
  const config = useApp().get(AppConfig)
  const t = useTexts(trayTexts)
  const picture = usePagePicture(page.path)
  // A ref and not state, since nothing drawn depends on it. Undefined means that no swipe has
  // begun.
  const startedAt = useRef<number>(undefined)
  const { held, needsAttention } = tray.state.stateOf(page)
  const reply = page.serverReply
  // Passed checks alone bring the overlay only with the `precheck_green_boxes` feature; a page
  // that is held or needs attention gets it either way.
  const isMarked = held || needsAttention || (config.feature('precheck_green_boxes') && !!reply?.passedChecks.length)
  const swiped = (x: number) => {
    // Without a start the way is 0 and selects nothing. From 200 to 150 it is -50, which is beyond
    // 40 and to the left, so `selectBeside` gets 1.
    const way = x - (startedAt.current ?? x)
    startedAt.current = undefined
    if (Math.abs(way) >= SWIPE) tray.state.selectBeside(way < 0 ? 1 : -1)
  }
  return (
    <div
      className={styles.swipe}
      data-testid="tray-page-swipe"
      onPointerDown={({ clientX }) => {
        startedAt.current = clientX
      }}
      onPointerUp={({ clientX }) => swiped(clientX)}
      onPointerCancel={() => {
        // Otherwise a later pointer up could be measured from a touch that was broken off.
        startedAt.current = undefined
      }}
    >
      {!picture && page.shown && <Ring size={24} />}
      {picture === 'broken' && <span className={styles.broken} data-testid={`tray-bada-${page.path}`} />}
      {picture && picture !== 'broken' && (
        <div className={styles.sheet} style={{ '--shape': picture.width / picture.height } as CSSProperties}>
          <img
            src={picture.address}
            alt={t.pageNumber(tray.state.pages.indexOf(page) + 1)}
            draggable={false}
            data-testid={`tray-bada-${page.path}`}
            onLoad={() => tray.photoShown(page, page.path)}
          />
          {isMarked && (
            <TrayWajahOverlay marks={marksOf(page, config)} labelOf={(code) => words.mark(code, page.serverReply)} />
          )}
        </div>
      )}
    </div>
  )
})

/** Lies below the page, from the camera until the page's smaller copy has been drawn. */
export const JustTaken = observer(function JustTaken() {
  const { current, comingPath } = useTray().tray.state
  const path = current ? current.path : comingPath
  // Without a path there is nothing to draw, and a page that has been shown has its own picture by
  // now.
  const isCovered = path === undefined || current?.shown
  // Has to run before the early return, because hooks must be called in the same order at each
  // drawing; undefined stands for no photo wanted.
  const address = useOriginal(isCovered ? undefined : path)
  if (isCovered) return null
  return (
    <div className={styles.taken}>{address ? <img src={address} alt="" draggable={false} /> : <Ring size={24} />}</div>
  )
})

export const EmptyTray = observer(function EmptyTray() {
  // While the tray is busy there is nothing to tap. The ring is left out when a `comingPath` is
  // known, because `JustTaken` fills the place with that photo or its own ring.
  const { tray } = useTray()
  const { takeFirstPage } = useTexts(saleSheetTexts)
  return (
    <div className={styles.empty} data-testid="tray-empty-scroll">
      {tray.state.busy ? (
        !tray.state.comingPath && <Ring size={24} />
      ) : (
        <Tap testId="tray-pehla" onTap={() => tray.camera.addPages()}>
          <AddPhotoIcon />
          {takeFirstPage}
        </Tap>
      )}
    </div>
  )
})
