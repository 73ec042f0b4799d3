/*
 * A page of buttons that opens the screens around calls one by one, for looking at them without a
 * real call. Most entries are plain doors opened without input. The last button plays an incoming
 * call from ringing to answer and shows the answer in a snack.
 */
import { IncomingCalls } from '#data/chat/calls/IncomingCalls.ts'
import { Button } from '#kit/controls/Button.tsx'
import type { Door } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { callHistoryScreen, callReliabilityScreen, dialerScreen } from '#unopened/chat/calls/screens.ts'
import { callPicker, incomingCallScreen } from './doors.ts'
import { callsScreen } from './screens.ts'

/**
 * The label serves as the React key too, so it must be unique; an object's keys are.
 */
const doors: Readonly<Record<string, Door<object, unknown>>> = {
  Calls: callsScreen,
  'Whom to call': callPicker as Door<object, unknown>,
  'Older: teammates': dialerScreen,
  'Older: history': callHistoryScreen,
  'Older: reliability': callReliabilityScreen,
}

export default function CallsGallery() {
  const incoming = useApp().get(IncomingCalls)
  const ring = async () => {
    const [callId, name, peerId] = [crypto.randomUUID(), 'Sunita Agarwal', '2']
    const key = { roomToken: undefined, wsUrl: undefined, type: 'internal' }
    // Must come before the screen opens: IncomingCallScreen closes itself as soon as the ringing
    // call isn't the one with its callId.
    incoming.ring({ callId, callerName: name, callerId: peerId, ...key })
    snack(`The answer: ${await open(incomingCallScreen, { callId, name, peerId })}`)
    // Runs once the screen has closed, whatever the answer was, so that the made-up call doesn't
    // go on ringing.
    incoming.dismiss(callId)
  }
  return (
    <main style={{ display: 'grid', gap: 16, padding: 16 }}>
      {Object.entries(doors).map(([label, door]) => (
        <Button key={label} label={label} onTap={() => open(door)} />
      ))}
      <Button label="Somebody calls" onTap={ring} />
    </main>
  )
}
