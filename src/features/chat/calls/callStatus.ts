/*
 * Chooses the line of words below the name on the call screen from the session's phase and, after
 * the end, from its reason.
 */
import type { CallSession } from '#data/chat/calls/CallSession.ts'
import type { callTexts } from '#data/chat/calls/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'

/**
 * End reasons that share one text: the call didn't come about or broke off.
 */
const NOT_CONNECTED = [
  'initiate_failed',
  'network',
  'ws_failed',
  'offer_failed',
  'answer_failed',
  'connection_failed',
  'connection_lost',
]

/** How a call stands, or why it has ended; "" where there is nothing to say. */
export function callStatus(
  { phase, reconnecting, endReason = '' }: Pick<CallSession, 'phase' | 'reconnecting' | 'endReason'>,
  t: TextsOf<typeof callTexts>,
): string {
  if (phase === 'ringing') return t.calling
  if (phase === 'connecting') return t.connecting
  // Empty while the talk runs well, as the screen shows the clock then.
  if (phase === 'active') return reconnecting ? t.reconnecting : ''
  if (phase === 'idle') return ''
  // From here on the call has ended. A missing reason is "" and comes out as the plain end.
  if (endReason === 'mic_denied') return t.allowMicrophone
  if (endReason === 'busy') return t.anotherCall
  return NOT_CONNECTED.includes(endReason) ? t.callDidNotConnect : t.callEnded
}
