/*
 * Keeps one line to the server open while presence is on, and turns the frames heard on it into
 * calls that ring or stop ringing in `IncomingCalls`. A change of session closes the line, so
 * `startPresence` has to be called again for the next user. When the network is back or the app
 * comes to the front, a line that exists is told to connect anew at once.
 */
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { asText } from '#core/json/convert.ts'
import { readFrame } from '#core/json/readFrame.ts'
import { LiveLine } from '#core/server/LiveLine.ts'
import { CallLines } from './CallLines.ts'
import { readIncomingCall } from './callNotice.ts'
import { IncomingCalls } from './IncomingCalls.ts'

const DISMISSALS = ['call_dismiss', 'answered_elsewhere', 'call_cancelled', 'cancel']

/** While the app is open, the server sees that this person can be called, and tells who calls. */
export class CallPresenceService extends InApp {
  private line: LiveLine | undefined
  private readonly incoming = this.app.get(IncomingCalls)

  constructor(app: App) {
    super(app)
    app.session.onChange(() => this.stopPresence())
    const again = () => this.line?.reconnectNow()
    app.platform.connectivity.onChange((kind) => kind !== 'none' && again())
    app.platform.lifecycle.onChange((state) => state === 'front' && again())
  }

  startPresence(): void {
    // A second start keeps the line that is there, so no frame is heard twice.
    if (this.line) return
    const onText = (text: string) => this.hear(text)
    this.line = new LiveLine(this.app, {
      path: '/calls/presence',
      pauses: [1, 2, 4, 8, 16, 30],
      pingSeconds: 30,
      onText,
    })
    void this.line.connect()
  }

  stopPresence(): void {
    this.line?.close()
    this.line = undefined
  }

  private hear(text: string) {
    const frame = readFrame(text)
    const callId = asText(frame?.call_id)
    // An empty id would make `IncomingCalls.dismiss` end all offers, so a frame without one stops
    // here.
    if (!frame || !callId) return
    if (frame.type === 'incoming_call') {
      const offer = readIncomingCall(frame, 'call_type')
      // Before it rings, since accepting opens a line to the host named in this offer.
      this.app.get(CallLines).trust(offer)
      this.incoming.ring(offer)
    } else if (DISMISSALS.includes(String(frame.type))) this.incoming.dismiss(callId)
  }
}
