/*
 * Draws a small picture for each page and, after them, the button that adds more. A tap selects
 * the page in the shared state, and the selected thumb scrolls into view whatever selected it, a
 * swipe on the big photo included. A loaded thumb reports 'shownSmall', which
 * `NormalPhotos.tryAuto` accepts as a sign that the user has seen the page.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, CheckIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { Panna } from './Panna.ts'
import styles from './ThumbStrip.module.css'
import { trayTexts } from './texts/index.ts'
import { usePagePicture, useTray } from './useTray.ts'

export const ThumbStrip = observer(function ThumbStrip() {
  const { pages } = useTray().tray.state
  return (
    <div className={styles.strip} data-testid="tray-patti">
      {pages.map((page, index) => (
        <Thumb key={page.pageId} page={page} index={index} />
      ))}
      <AddPageButton />
    </div>
  )
})

const Thumb = observer(function Thumb({ page, index }: { page: Panna; index: number }) {
  const { tray } = useTray()
  const { state } = tray
  const t = useTexts(trayTexts)
  const picture = usePagePicture(page.path)
  const place = useRef<HTMLButtonElement>(null)
  // Compared as objects: a page that gets another photo remains the same `Panna`, and so stays
  // selected.
  const isCurrent = page === state.current
  const { word } = state.stateOf(page)
  // Runs when the thumb first appears and when its selection changes, not at other drawings. With
  // 'nearest' a thumb that is already in full view doesn't move.
  useEffect(() => {
    if (isCurrent) place.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'nearest' })
  }, [isCurrent])
  return (
    <Tap
      ref={place}
      className={styles.thumb}
      data-word={word}
      aria-label={t.pageNumber(index + 1)}
      aria-current={isCurrent}
      testId={`tray-thumb-${index}`}
      onTap={() => state.select(page)}
    >
      <span className={styles.ring} data-testid={`tray-selection-${index}`}>
        <span className={styles.frame} data-testid={`tray-thumb-frame-${index}`}>
          {picture && picture !== 'broken' && (
            <img
              src={picture.address}
              alt=""
              draggable={false}
              onLoad={() => void tray.photoShown(page, page.path, 'shownSmall')}
            />
          )}
        </span>
      </span>
      {isCurrent && (
        <span className={styles.selected} data-testid={`tray-selected-${index}`}>
          <CheckIcon />
        </span>
      )}
      <span className={styles.number} data-testid={`tray-thumb-${index}-${word}`}>
        {index + 1}
      </span>
    </Tap>
  )
})

/**
 * Also used by `SendBar` while the tray has fewer than two pages. A busy tray shows a ring and
 * takes no tap, so adding can't be started twice from here.
 */
export const AddPageButton = observer(function AddPageButton() {
  const { tray } = useTray()
  const { busy } = tray.state
  const { addPage } = useTexts(saleSheetTexts)
  return (
    <Tap
      className={styles.add}
      aria-label={addPage}
      title={addPage}
      testId="tray-jodo"
      onTap={busy ? undefined : () => tray.camera.addPages()}
    >
      {busy ? <Ring size={20} /> : <AddPhotoIcon />}
    </Tap>
  )
})
