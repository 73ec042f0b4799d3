/*
 * Draws the scan camera's screen from what `ScanCameraState` holds and sends taps back to it. The
 * state is made once, started when the screen appears, and given `close`, so the way out runs
 * through it. `LivePicture` attaches the stream to a video element and then hands that element to
 * the state. The latest rating, `view.latest`, feeds the score and the chips, while
 * `view.isSteady` decides the frame, the ticks and whether a tap on the shutter needs a question
 * first.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useEffect, useState } from 'react'
import { overallScore } from '#data/papers/photo-quality/ScanQualityResult.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { CameraIcon, CheckIcon, CloseIcon, InfoIcon, SparkleIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useLayerWork } from '#kit/stack/useLayer.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './ModernScanCamera.module.css'
import { PageStrip } from './PageStrip.tsx'
import { QualityChips } from './QualityChips.tsx'
import type { ScanCameraInput } from './ScanCameraInput.ts'
import { ScanCameraState } from './ScanCameraState.ts'
import { doubtAbout, scanStatus } from './scanStatus.ts'
import { showCameraTips } from './showCameraTips.tsx'

const HALF_GOOD = 45

/** The live picture, and what the user must do to get a page that can be read. */
export default observer(function ModernScanCamera({
  close,
  ...input
}: ScreenProps<ScanCameraInput, readonly string[]>) {
  const app = useApp()
  const common = useTexts(commonTexts)
  const { configText } = app.get(Bhasha)
  // The initialiser runs once, so the state keeps the `input` of the first render, although the
  // rest object is a new one each time.
  const [camera] = useState(() => new ScanCameraState(app, input, close))
  useEffect(() => camera.start(), [camera])
  // Going back and the cross at the top call the same function, so both ways out behave alike.
  useBack(camera.leave)
  // Without `onPage`, three kept pages are reported as 3. With it the number is always 0, and
  // pages alone don't count as work that could be lost.
  useLayerWork(useWork(() => ({ pages: input.onPage ? 0 : camera.pages.length })))
  const { view, phase, note } = camera
  const score = overallScore(view.latest)
  // The time is read while drawing, so the words belong to the moment of this render; `take` reads
  // it afresh.
  const status = configText(scanStatus(camera, app.platform.clock.now().getTime()))
  // Steadiness comes before the score: a steady view with 30 is 'good', an unsteady one with 45 is
  // 'half' and with 44 'bad'.
  const state = view.isSteady ? 'good' : score >= HALF_GOOD ? 'half' : 'bad'

  // The shutter hands this over only while the phase is 'ready' and no capture is running, so
  // neither is checked here.
  const take = async () => {
    // The question comes only for an unsteady view, and not at all when the input brings a
    // `pageCheck`.
    if (!view.isSteady && !input.pageCheck) {
      // Title and text are fixed at the tap. The view may change behind the question, but its
      // words don't.
      const { title, text } = doubtAbout(camera, app.platform.clock.now().getTime())
      const isMeant = await confirm({
        title: configText(title),
        text: text && configText(text),
        yes: configText('camera.capture_anyway'),
        no: configText('camera.keep_adjusting'),
      })
      // Anything but a yes goes back to adjusting, with no picture taken.
      if (!isMeant) return
    }
    await camera.capture()
  }
  // A failed camera replaces all the controls, shutter included, with the message and another try.
  // `refusals` is the key of the status line: a new count makes a new element, so its shake can
  // start over. Without a light, an empty span takes the button's place in the bar. The shutter
  // gets the score as a share, 45 as 0.45. The hold-still notice goes once the shot is taken and
  // comes back while a page is checked.
  return (
    <main className={styles.camera} data-state={state} data-testid="scan-camera">
      <LivePicture camera={camera} />
      {phase === 'ready' && <span className={styles.frame} data-steady={view.isSteady} aria-hidden="true" />}
      <header className={styles.bar}>
        <Tap className={styles.icon} aria-label={common.close} testId="camera-leave" onTap={camera.leave}>
          <CloseIcon />
        </Tap>
        <div className={styles.title}>
          <h1>{input.title}</h1>
          {input.subtitle && <p>{input.subtitle}</p>}
        </div>
        {camera.camera?.light ? (
          <Tap
            className={styles.icon}
            aria-label={configText('camera.light')}
            aria-pressed={camera.isLightOn}
            testId="camera-light"
            onTap={camera.toggleLight}
          >
            <SparkleIcon />
          </Tap>
        ) : (
          <span className={styles.icon} />
        )}
      </header>
      {phase === 'failed' ? (
        <section className={styles.failed}>
          <div role="alert">
            <p>{configText('camera.busy')}</p>
            {camera.isDenied && <p>{configText('camera.denied')}</p>}
          </div>
          <Button label={configText('camera.try_again')} testId="camera-retry" onTap={camera.open} />
        </section>
      ) : (
        <footer className={styles.controls}>
          {note && (
            <p
              className={styles.note}
              role="status"
              data-warning={note.isWarning || undefined}
              data-testid={note.isWarning ? 'camera-note-warn' : 'camera-note'}
            >
              {configText(note.key, note.n === undefined ? {} : { n: note.n })}
            </p>
          )}
          <QualityChips quality={view.latest} />
          <p key={camera.refusals} className={styles.status} data-shaken={camera.refusals > 0}>
            {view.isSteady && <CheckIcon />}
            {status}
          </p>
          {camera.isMultiPage && camera.pages.length > 0 && <PageStrip camera={camera} />}
          <div className={styles.row}>
            <Tap
              className={styles.side}
              aria-label={configText('camera.tips_title')}
              testId="camera-help"
              onTap={() => showCameraTips(configText)}
            >
              <InfoIcon />
            </Tap>
            <Tap
              className={styles.shutter}
              style={{ '--score': score / 100 } as CSSProperties}
              aria-label={view.isSteady ? configText('camera.sharp_tap') : status}
              testId="camera-shutter"
              onTap={phase === 'ready' && !camera.isCapturing ? take : undefined}
            >
              <span>{camera.isCapturing ? <Ring size={24} /> : view.isSteady ? <CheckIcon /> : <CameraIcon />}</span>
            </Tap>
            <Tap
              className={styles.side}
              aria-label={configText('camera.tip_auto')}
              aria-pressed={view.autoCapture}
              testId="camera-auto"
              onTap={view.toggleAuto}
            >
              AUTO
            </Tap>
          </div>
        </footer>
      )}
      {((camera.isCapturing && !camera.isShotTaken) || camera.isChecking) && (
        <div className={styles.hold} data-testid="camera-hold-still">
          <b>{configText(camera.isChecking ? 'camera.checking' : 'camera.hold_still')}</b>
        </div>
      )}
      {camera.isFlashing && <span className={styles.flash} aria-hidden="true" />}
    </main>
  )
})

/**
 * A component of its own, so a change of rating or status doesn't have to draw the video again.
 */
const LivePicture = observer(function LivePicture({ camera }: { camera: ScanCameraState }) {
  // Kept as state and not as a ref: the element's arrival must cause a render, or the effect below
  // would not run for it.
  const [video, setVideo] = useState<HTMLVideoElement | null>(null)
  const picture = camera.camera?.picture
  useEffect(() => {
    // Element and stream come at different times, and the work waits for both.
    if (!video || !picture) return
    // `srcObject` has no HTML attribute, so it is set on the element itself. It comes before
    // `shownIn`, which thus gets a video that already has its stream.
    video.srcObject = picture
    camera.shownIn(video)
  }, [camera, video, picture])
  // When the stream goes, the element goes too and `video` becomes null. The next stream gets a
  // new element and is attached afresh.
  return picture ? <video ref={setVideo} className={styles.picture} autoPlay playsInline muted /> : null
})
