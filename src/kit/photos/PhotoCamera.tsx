/*
 * Shows the live picture, takes one photo and closes with it. `useCamera` answers each `attempt`
 * with an open camera or with a word for why there is none; the word brings up `Instead`, where a
 * photo comes from a file or the phone's camera app. A shot that fails or takes too long stops the
 * camera and raises `attempt`, which opens it again. Closing by hand gives `refused` if the camera
 * was denied, and otherwise nothing.
 */
import { type ComponentType, useEffect, useState } from 'react'
import type { TakenPhoto } from '#core/photos/PhotoScreens.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { NoCamera } from '#platform/camera/Camera.ts'
import { Button } from '../controls/Button.tsx'
import { Ring } from '../controls/Ring.tsx'
import { Tap } from '../controls/Tap.tsx'
import { CloseIcon } from '../icons.ts'
import type { ScreenProps } from '../stack/Door.ts'
import { snack } from '../stack/snack.ts'
import styles from './PhotoCamera.module.css'
import { photoTexts } from './texts/index.ts'
import { useCamera } from './useCamera.ts'

interface CameraOverlayProps {
  /** Shows what the camera sees. Its frames can be measured. */
  readonly video: HTMLVideoElement
}

export interface PhotoCameraProps {
  readonly title?: string
  /** Stands over the live picture: hints, frames, what was taken before. */
  readonly overlay?: ComponentType<CameraOverlayProps>
}

/** Some phones never answer when another app has had the camera meanwhile. */
const LONGEST_SHOT_MS = 8000

/** The live picture and one button. A phone's own camera app may cost us the page, and the photo with it. */
export default function PhotoCamera({ title, overlay, close }: ScreenProps<PhotoCameraProps, TakenPhoto>) {
  const t = useTexts(photoTexts)
  const common = useTexts(commonTexts)
  // The platform's clock, so that a test can move it past the longest shot.
  const { clock } = useApp().platform
  const [attempt, setAttempt] = useState(0)
  const camera = useCamera(attempt)
  // In state and not in a ref, so that the effect and the overlay hear of the element when it
  // arrives.
  const [video, setVideo] = useState<HTMLVideoElement | null>(null)
  // Until the video plays the shutter can't be tapped, as there is nothing to see yet.
  const [isOn, setIsOn] = useState(false)
  const [isTaking, setIsTaking] = useState(false)
  const picture = typeof camera === 'object' ? camera.picture : undefined
  useEffect(() => {
    // HTML has no attribute for a stream, so it is set on the element, once both are there in
    // whichever order.
    if (video && picture) video.srcObject = picture
  }, [video, picture])

  // JSX takes a name in small letters for an HTML tag.
  const Overlay = overlay
  const take = async () => {
    // Without an open camera a tap does nothing.
    if (typeof camera !== 'object') return
    setIsTaking(true)
    // A failed shot and a wait that ran out both end without a photo and are treated alike below.
    // A photo that comes after the wait is ignored.
    const photo = await Promise.race([camera.takePhoto().catch(() => undefined), clock.wait(LONGEST_SHOT_MS)])
    // Or the next opening finds the camera busy.
    camera.stop()
    if (photo) return close(photo)
    // Only on this path, since with a photo the screen has closed.
    setIsTaking(false)
    // Another number is what makes `useCamera` open the camera again.
    setAttempt(attempt + 1)
    snack(t.photoNotTaken, { tone: 'error' })
  }
  return (
    <main className={styles.camera}>
      <header className={styles.bar}>
        <Tap
          className={styles.close}
          aria-label={common.close}
          testId="camera-close"
          onTap={() => close(camera === 'denied' ? 'refused' : undefined)}
        >
          <CloseIcon width={26} />
        </Tap>
        <h1>{title ?? t.takePhoto}</h1>
      </header>
      {typeof camera === 'string' ? (
        <Instead why={camera} onPhoto={close} />
      ) : (
        <>
          <div className={styles.picture}>
            <video ref={setVideo} autoPlay playsInline muted onPlaying={() => setIsOn(true)} />
            {video && picture && Overlay && <Overlay video={video} />}
            {(!isOn || isTaking) && <Ring size={24} />}
          </div>
          <Tap
            className={styles.shutter}
            aria-label={t.takePhoto}
            haptic="medium"
            testId="camera-take"
            onTap={isOn && !isTaking ? take : undefined}
          />
        </>
      )}
    </main>
  )
}

/** Ways to a photo that need nobody's permission. */
function Instead({ why, onPhoto }: { why: NoCamera; onPhoto: (photo: Blob) => void }) {
  const t = useTexts(photoTexts)
  const { camera } = useApp().platform
  const choose = async (withCamera: boolean) => {
    // When nothing was chosen there is no first file, and the screen stays for another try.
    const [photo] = await camera.chooseFiles({ camera: withCamera })
    if (photo) onPhoto(photo)
  }
  return (
    <section className={styles.instead}>
      <p role="alert" data-testid="camera-refused">
        {why === 'denied' ? t.cameraDenied : t.cameraMissing}
      </p>
      <Button label={t.chooseSaved} testId="camera-choose" onTap={() => choose(false)} />
      <Button kind="outlined" label={t.openCameraApp} testId="camera-app" onTap={() => choose(true)} />
    </section>
  )
}
