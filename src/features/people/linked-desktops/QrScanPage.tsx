/*
 * Shows the camera's picture and closes with the first non-empty text read from it. When useCamera
 * gives a string instead of an object, a message and a way back take the picture's place. The
 * reading loop needs both the video element and the picture, and ends when the page goes.
 */
import { useEffect, useState } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { BackButton } from '#kit/layout/TopBar.tsx'
import { useCamera } from '#kit/photos/useCamera.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './linkedDesktops.module.css'
import { linkTexts } from './texts/index.ts'

/**
 * The pause follows a finished read, so reads don't overlap and there are at most ten a second.
 */
const BETWEEN_LOOKS_MS = 100

/** The live picture, until it shows a QR code. */
export default function QrScanPage({ close }: ScreenProps<object, string>) {
  const { platform } = useApp()
  const camera = useCamera()
  // State and not a ref: the effect has to run again once the element exists.
  const [video, setVideo] = useState<HTMLVideoElement | null>(null)
  const picture = typeof camera === 'object' ? camera.picture : undefined
  useEffect(() => {
    if (!video || !picture) return
    video.srcObject = picture
    let isLooking = true
    const look = async () => {
      while (isLooking) {
        // Between two pictures a camera may give none; the next look finds it.
        const texts = await platform.qrScanner.read(video).catch(() => [])
        // Empty texts are passed over: ['', 'abc'] closes with 'abc'.
        const found = texts.find(Boolean)
        // The page may have gone during the read; then close must not be called.
        if (found && isLooking) return close(found)
        await platform.clock.wait(BETWEEN_LOOKS_MS)
      }
    }
    void look()
    return () => {
      isLooking = false
    }
  }, [video, picture, platform, close])
  return (
    <main className={styles.scanner}>
      <BackButton testId="v2-qr-wapas" onBack={close} />
      {typeof camera === 'string' ? <NoCamera onBack={close} /> : <video ref={setVideo} autoPlay playsInline muted />}
    </main>
  )
}

function NoCamera({ onBack }: { onBack: () => void }) {
  const { noCamera } = useTexts(linkTexts)
  const { back } = useTexts(commonTexts)
  return (
    <section className={styles.noCamera}>
      <p role="alert" data-testid="v2-qr-camera-nahi">
        {noCamera}
      </p>
      <V2Button label={back} onTap={onBack} />
    </section>
  )
}
