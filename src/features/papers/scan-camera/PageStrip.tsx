/*
 * Shows the newest kept pages as small pictures beside the button that finishes the scan. Each
 * picture is decoded at a small size straight from its blob and painted on a canvas, so no object
 * URL has to be released.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import styles from './ModernScanCamera.module.css'
import type { ScanCameraState } from './ScanCameraState.ts'

/**
 * Of six pages the last four are drawn, while the button still counts all six.
 */
const SHOWN = 4
/** Twice its width on the screen. */
const WIDTH = 80

/** The last pages that were kept, and the way out with all of them. */
export const PageStrip = observer(function PageStrip({ camera }: { camera: ScanCameraState }) {
  const { configText } = useApp().get(Bhasha)
  return (
    <div className={styles.strip}>
      {camera.pages.slice(-SHOWN).map(({ path, photo }) => (
        <SmallPhoto key={path} photo={photo} />
      ))}
      <Tap className={styles.done} testId="camera-done" onTap={camera.isCapturing ? undefined : camera.finish}>
        {configText('camera.done', { n: camera.pages.length })}
      </Tap>
    </div>
  )
})

function SmallPhoto({ photo }: { photo: Blob }) {
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null)
  useEffect(() => {
    if (!canvas) return
    let isShown = true
    const draw = (small: ImageBitmap) => {
      canvas.width = small.width
      canvas.height = small.height
      if (isShown) canvas.getContext('2d')?.drawImage(small, 0, 0)
      // Gives the bitmap's memory back at once instead of waiting for the garbage collector.
      small.close()
    }
    // With only a width given the height follows in proportion: 1000 × 1500 becomes 80 × 120. A
    // photo that can't be decoded leaves its canvas empty, without an error.
    createImageBitmap(photo, { resizeWidth: WIDTH }).then(draw, () => {})
    return () => {
      isShown = false
    }
  }, [canvas, photo])
  return <canvas ref={setCanvas} />
}
