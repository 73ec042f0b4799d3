/*
 * Draws the row of buttons at the foot of the call screen and ties each to CallService. What a
 * button shows is read from the session at each drawing, so nothing about the call is kept here
 * except whether a camera change is still running. The last button hangs up while the call is
 * live; afterwards it clears the call and closes the screen.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CallService } from '#data/chat/calls/CallService.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import {
  EndCallIcon,
  FlipCameraIcon,
  LoudIcon,
  MicIcon,
  MutedIcon,
  QuietIcon,
  VideoIcon,
  VideoOffIcon,
} from '#kit/icons.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { CallButton } from './CallButton.tsx'
import styles from './V2CallScreen.module.css'

/** What can be done during a call. */
export const CallControls = observer(function CallControls({ onClose }: { onClose: () => void }) {
  const calls = useApp().get(CallService)
  const t = useTexts(callTexts)
  const [isCameraBusy, setCameraBusy] = useState(false)
  const { session, isLive } = calls
  const { phase, muted, speakerOn, cameraOn } = session
  // Gives no handler once the call isn't live. The methods are handed over detached from their
  // object, so they must work without being called as `calls.x()`.
  const whileLive = (act: () => unknown) => (isLive ? act : undefined)
  const toggleCamera = async () => {
    // Takes the handler off the camera button until setCameraOn has settled. A second tap in
    // between would otherwise ask for a change based on the same old cameraOn.
    setCameraBusy(true)
    await calls.setCameraOn(!cameraOn)
    setCameraBusy(false)
  }
  const leave = () => {
    // For a call that is over already: the user needn't wait until the screen closes by itself.
    calls.reset()
    onClose()
  }
  return (
    <div className={styles.controls}>
      <CallButton
        Icon={muted ? MutedIcon : MicIcon}
        label={muted ? t.unmute : t.mute}
        look={muted ? 'on' : 'plain'}
        testId="v2-call-mute"
        onTap={whileLive(calls.toggleMute)}
      />
      <CallButton
        Icon={speakerOn ? LoudIcon : QuietIcon}
        label={t.speaker}
        look={speakerOn ? 'on' : 'plain'}
        testId="v2-call-speaker"
        onTap={calls.hasSpeakerSwitch ? whileLive(calls.toggleSpeaker) : undefined}
      />
      {(phase === 'connecting' || phase === 'active') && (
        <CallButton
          Icon={cameraOn ? VideoIcon : VideoOffIcon}
          label={cameraOn ? t.turnCameraOff : t.turnCameraOn}
          look={cameraOn ? 'on' : 'plain'}
          testId="v2-call-camera"
          onTap={isCameraBusy ? undefined : toggleCamera}
        />
      )}
      {cameraOn && (
        <CallButton
          Icon={FlipCameraIcon}
          label={t.flipCamera}
          testId="v2-call-flip"
          onTap={whileLive(calls.switchCamera)}
        />
      )}
      <CallButton
        Icon={EndCallIcon}
        label={t.endCall}
        look="end"
        testId="v2-call-end"
        onTap={isLive ? calls.hangUp : leave}
      />
    </div>
  )
})
