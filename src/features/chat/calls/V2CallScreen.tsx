/*
 * The full screen of a call, for one to be started as well as for one that runs already. Call
 * starts the call when it was opened with a callee, then draws what CallService holds: pictures or
 * avatar, name, and clock or status. useCallScreen ties the screen's life to the call's: it
 * reports whether the screen is on top, handles the way back, and closes the screen some time
 * after the call has ended. Going away for another reason leaves the call running.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect } from 'react'
import { clockOfSeconds } from '#core/time/elapsedClock.ts'
import { CallService } from '#data/chat/calls/CallService.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { V2ChatAvatar } from '#kit/avatar/V2ChatAvatar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBack, useIsOnTop } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CallControls } from './CallControls.tsx'
import { callStatus } from './callStatus.ts'
import type { CallScreenInput } from './doors.ts'
import { StreamView } from './StreamView.tsx'
import styles from './V2CallScreen.module.css'

type Props = ScreenProps<CallScreenInput>

const Call = observer(function Call({ calleeId, peerName, video = false, incoming = false, close }: Props) {
  const app = useApp()
  const calls = app.get(CallService)
  const t = useTexts(callTexts)
  // Opened with calleeId '7' and not incoming, the screen may start a call. Without a calleeId, as
  // from the strip, or for an incoming call, it just joins what is there.
  const mayStart = Boolean(calleeId) && !incoming
  // Stands before the effect that starts the call, as effects run in their order: the phase is
  // watched already when the call begins.
  useCallScreen(calls, close, mayStart)
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, with what the screen was opened for
  useEffect(() => {
    // A call that is live already is kept and shown instead of starting another. `calleeId` is
    // asked for again because `mayStart` doesn't tell the type checker that it is set.
    if (calleeId && mayStart && !calls.isLive) void calls.startCall({ calleeId, peerName, video })
  }, [])

  const { session, media, elapsedSeconds } = calls
  const { phase, reconnecting } = session
  // The session knows best who is on the line; the name given at opening fills in until it does.
  const name = session.peerName || peerName || t.call
  // The wish for video counts from the first drawing on, before the session has taken it up. Once
  // the call has ended, just what the session says counts.
  const isVideo = session.video || (video && phase !== 'ended')
  // With the other camera off there may still be a stream, but it isn't drawn, and the avatar
  // takes its place.
  const remote = session.remoteVideo && session.remoteCameraOn ? media?.remote : undefined
  const own = session.cameraOn ? media?.camera : undefined
  const status = callStatus(session, t)
  return (
    <div className={styles.screen}>
      {remote && (
        <>
          <StreamView
            className={styles.remote}
            stream={remote}
            tick={media?.remoteTrackTick}
            testId="v2-call-remote-video"
          />
          <div className={styles.shade} />
        </>
      )}
      <div className={styles.who} data-beside={own ? '' : undefined}>
        <p className={styles.kind}>{isVideo ? t.videoCall : t.voiceCall}</p>
        {!remote && (
          <V2ChatAvatar seed={`user:${session.peerId || calleeId || name}`} name={name} kind="person" size={112} />
        )}
        <h1 className={styles.name} data-lines="4">
          {name}
        </h1>
        {phase === 'active' && !reconnecting ? (
          <p className={styles.state} data-testid="v2-call-duration">
            {clockOfSeconds(elapsedSeconds)}
          </p>
        ) : (
          status && (
            <p className={styles.state} role="status" data-testid="v2-call-status">
              {status}
            </p>
          )
        )}
      </div>
      {own && <StreamView className={styles.own} stream={own} testId="v2-call-local-video" />}
      <CallControls onClose={close} />
    </div>
  )
})

export default Call

/**
 * Long enough to read why the call has ended, in milliseconds.
 */
const READ_THE_END_MS = 1600

/** Only the user's own way back ends the call. The screen may also go because a notification leads elsewhere. */
function useCallScreen(calls: CallService, close: () => void, mayStart: boolean) {
  const { platform } = useApp()
  const isOnTop = useIsOnTop()
  const { cameraNotOn } = useTexts(callTexts)

  useBack(
    useCallback(() => {
      // Going back doesn't wait for the end to be read: the call is hung up, cleared and its
      // screen closed in one go.
      calls.hangUp()
      calls.reset()
      close()
    }, [calls, close]),
  )

  // Reports at once and then with each change, so that a screen lying over this one counts as not
  // seen.
  useEffect(() => reaction(isOnTop, calls.showScreen, { fireImmediately: true }), [calls, isOnTop])
  // The reaction above is gone when the screen closes and can't report that any more, so it is
  // done here.
  useEffect(() => () => calls.showScreen(false), [calls])
  // What `awake` returns is the cleanup, so it holds no longer than this screen.
  useEffect(() => platform.awake(), [platform])
  useEffect(
    () =>
      reaction(
        () => calls.cameraFailures,
        () => snack(cameraNotOn, { tone: 'error' }),
      ),
    [calls, cameraNotOn],
  )

  // biome-ignore lint/correctness/useExhaustiveDependencies: `close` is another one with each picture
  useEffect(() => {
    let stopWaiting = () => {}
    // A call that was over before the way back to it had ended leaves nothing to show.
    let hasSeenCall = !mayStart
    // While something lies over the screen the value is undefined, so coming back to the top
    // counts as a change and the phase is handled afresh.
    const stop = reaction(
      // What lies over it stays; the end can be read afterwards.
      () => (isOnTop() ? calls.session.phase : undefined),
      (phase) => {
        // Each change cancels the wait of the one before. An end that was covered after one second
        // gets its full 1600 ms again once it is seen, and a new call isn't closed by the timer of
        // the last one.
        stopWaiting()
        // An outgoing call traced: `idle` at opening leaves the screen, as no call was seen;
        // `ringing` sets hasSeenCall; a later `idle` closes it. Opened for a running call,
        // hasSeenCall is true from the start and the first `idle` closes.
        if (phase === 'idle' && hasSeenCall) close()
        hasSeenCall ||= phase !== undefined && phase !== 'idle'
        if (phase !== 'ended') return
        stopWaiting = platform.clock.after(READ_THE_END_MS, () => {
          calls.reset()
          close()
        })
      },
      { fireImmediately: true },
    )
    // Both have to go: a timer left over would reset the service and close after the screen is
    // gone.
    return () => {
      stop()
      stopWaiting()
    }
  }, [calls, platform, isOnTop])
}
