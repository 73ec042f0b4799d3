/*
 * Shows the photo that `StageMotion` moves about, with frames drawn on the canvas around the
 * cells. Until the photo is painted, a notice stands in its place: a ring while loading, or words
 * after a failure. Once it is painted, invisible-to-the-canvas elements follow the page and the
 * asked cell, so that tests can find them.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useState } from 'react'
import { Ring } from '#kit/controls/Ring.tsx'
import { type DrawOnPhoto, PhotoCanvas } from '#kit/photos/PhotoCanvas.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './SawaalPhotoStage.module.css'
import type { StageMotion } from './StageMotion.ts'

const framesOf =
  (stage: StageMotion): DrawOnPhoto =>
  () => {
    // Questions without a box have nothing to frame and are left out.
    const others = stage.others.flatMap(({ box, answer }) => (box ? [{ box, isAnswered: answer !== undefined }] : []))
    return { painter: 'questions', values: { asked: stage.question?.box, others } }
  }

/** The page that is asked about, with a frame around each cell in question. */
export const SawaalPhotoStage = observer(function SawaalPhotoStage({ stage }: { stage: StageMotion }) {
  const { configText } = useApp().get(Bhasha)
  // Kept in state so that the canvas gets the same array at each render. The function inside reads
  // the stage when it is called, so it still finds the present question.
  const [layers] = useState(() => [framesOf(stage)])
  const { sight, hasFailed } = stage
  const isShown = sight.isPainted
  return (
    <div className={styles.stage} data-shown={isShown || undefined}>
      {/* After a painter that failed it gets new canvases. */}
      <PhotoCanvas key={hasFailed ? 'failed' : 'whole'} sight={sight} layers={layers} touch={stage.touch}>
        {isShown && <Marks stage={stage} />}
      </PhotoCanvas>
      {!isShown && (
        <div className={styles.notice}>{hasFailed ? <p>{configText('dq.photo_failed')}</p> : <Ring size={24} />}</div>
      )}
    </div>
  )
})

/** Where the page and the cell are seen. */
const Marks = observer(function Marks({ stage }: { stage: StageMotion }) {
  const { photo, place } = stage.sight
  if (!photo) return null
  // Turns shares of the photo into screen pixels. With a photo 200 wide, a scale of 1.5 and the
  // place at x 10, a share of 0.5 lies at 10 + 0.5 × 200 × 1.5 = 160.
  const at = (x: number, y: number, w: number, h: number): CSSProperties => ({
    left: place.x + x * photo.width * place.scale,
    top: place.y + y * photo.height * place.scale,
    width: w * photo.width * place.scale,
    height: h * photo.height * place.scale,
  })
  const box = stage.question?.box
  return (
    <>
      <span className={styles.mark} style={at(0, 0, 1, 1)} data-testid="sawaal-panna" />
      {box && <span className={styles.mark} style={at(box.x, box.y, box.w, box.h)} data-testid="sawaal-dabba" />}
    </>
  )
})
