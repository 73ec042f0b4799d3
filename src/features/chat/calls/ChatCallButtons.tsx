/*
 * Two icon buttons, for video and for voice, that open the call screen for the given person. Both
 * go through v2OpenCall and differ just in its last argument.
 */
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CallIcon, VideoIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { v2OpenCall } from './doors.ts'

/** Calls the other one of a direct chat. */
export default function ChatCallButtons({ calleeId, name }: { calleeId: string; name: string }) {
  const { videoCall, voiceCall } = useTexts(callTexts)
  // Makes a handler for one kind of call: `call(true)` is the video one. The promise is dropped,
  // as it ends when the call's screen has closed.
  const call = (video: boolean) => () => void v2OpenCall(calleeId, name, video)
  return (
    <>
      <Tap title={videoCall} aria-label={videoCall} testId="v2-dm-video-call" onTap={call(true)}>
        <VideoIcon width={24} />
      </Tap>
      <Tap title={voiceCall} aria-label={voiceCall} testId="v2-dm-voice-call" onTap={call(false)}>
        <CallIcon width={22} />
      </Tap>
    </>
  )
}
