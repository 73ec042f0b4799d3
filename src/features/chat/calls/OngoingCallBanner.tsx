/*
 * Draws the strip that stands for a live call while the call's own screen isn't visible. It takes
 * everything from CallService and keeps no state. A tap on the words goes back through showCall,
 * marked as incoming and without a calleeId, so that a screen opened anew joins the running call
 * and doesn't start a second one. The other button hangs up from where the user is.
 */
import { observer } from 'mobx-react-lite'
import { clockOfMinutes } from '#core/time/elapsedClock.ts'
import { CallService } from '#data/chat/calls/CallService.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { EndCallIcon, TalkingIcon } from '#kit/icons.ts'
import { TopStrip } from '#kit/stack/TopStrip.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { showCall } from './doors.ts'
import styles from './OngoingCallBanner.module.css'

/** Who is on the line, the way back to him, and the end. */
export default observer(function OngoingCallBanner() {
  const calls = useApp().get(CallService)
  const t = useTexts(callTexts)
  const { session, elapsedSeconds, inCallScreenVisible } = calls
  // On the call's own screen the strip would repeat what is there already.
  if (!calls.isLive || inCallScreenVisible) return null
  const { phase, peerName, direction, video } = session
  const title = peerName || t.call
  // The table has an entry for each phase the session can be in, and the current phase picks one.
  // A ringing call reads differently depending on who has called whom.
  const status = {
    ringing: direction === 'incoming' ? t.incomingCall : t.calling,
    connecting: t.connecting,
    active: clockOfMinutes(elapsedSeconds),
    idle: '',
    ended: '',
  }[phase]
  return (
    <TopStrip label={t.ongoingCall(title)}>
      <div className={styles.strip}>
        <Tap
          className={styles.back}
          testId="v2-call-strip"
          aria-label={t.ongoingCall(title)}
          onTap={() => void showCall({ peerName, video, incoming: true })}
        >
          <TalkingIcon width={18} />
          <span className={styles.words}>
            <b data-lines="1">{title}</b>
            <span>
              {status}
              {'  ·  '}
              {t.tapToReturn}
            </span>
          </span>
        </Tap>
        <Tap className={styles.end} aria-label={t.endCall} testId="v2-call-strip-end" onTap={calls.hangUp}>
          <span>
            <EndCallIcon width={18} />
          </span>
        </Tap>
      </div>
    </TopStrip>
  )
})
