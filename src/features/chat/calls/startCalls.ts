import { autorun, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { CallPresenceService } from '#data/chat/calls/CallPresenceService.ts'
import { CallService, type IncomingCall } from '#data/chat/calls/CallService.ts'
import { type CallWords, readIncomingCall, type TappedCall } from '#data/chat/calls/callNotice.ts'
import { IncomingCalls, RING_MS } from '#data/chat/calls/IncomingCalls.ts'
import { callTexts } from '#data/chat/calls/texts/index.ts'
import { FCMService } from '#data/chat/push/FCMService.ts'
import { CALL_WORDS, pushBox, TAPPED_CALL, takeTap } from '#data/chat/push/pushBox.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { PushMessage } from '#platform/push/Push.ts'
import { incomingCallScreen, showCall } from './doors.ts'

const SHOW_AGAIN_MS = 300

/** With each session: from now on this person can be called. */
export async function startCalls(app: App): Promise<void> {
  app.get(CallPresenceService).startPresence()
  await app.get(Ringing).takeTapped()
}

/** Brings each call that rings onto the screen, and whoever takes it to its own. */
class Ringing extends InApp {
  private readonly calls = this.app.get(CallService)
  private readonly incoming = this.app.get(IncomingCalls)
  /** Ends when no ringing screen is open. */
  private shown: Promise<void> | undefined

  constructor(app: App) {
    super(app)
    app.get(FCMService).handlers.call = this.hear
    const { platform } = app
    // Heard from the start, and not only once the phone is registered for notifications.
    void platform.push.listen({ onTap: () => void this.takeTapped() }).catch(() => {})
    autorun(() => {
      const { accept, decline, incomingCall, missedCall } = app.get(Bhasha).of(callTexts)
      const words: CallWords = { accept, decline, incomingCall, missedCall }
      void pushBox(platform.boxes)
        .put(CALL_WORDS, JSON.stringify(words))
        .catch(() => {})
    })
    reaction(
      () => this.incoming.ringing !== undefined,
      (isRinging) => {
        if (isRinging) this.shown ??= this.show()
      },
      { fireImmediately: true },
    )
  }

  /** A notification has brought the app up. */
  takeTapped = async (): Promise<void> => {
    const tapped = await takeTap(this.app, TAPPED_CALL)
    if (!tapped) return
    const { data, isAccepted, at } = JSON.parse(tapped) as TappedCall
    const age = this.app.platform.clock.now().getTime() - at
    // One from the future was written by hand, for whoever signs in next.
    if (!(age >= 0 && age <= RING_MS)) return
    const offer = readIncomingCall(data, 'type')
    if (isAccepted) await this.take(offer)
    else this.incoming.ring(offer)
  }

  private hear = ({ data }: PushMessage) => {
    const offer = readIncomingCall(data, 'type')
    if (data.kind === 'incoming_call') this.incoming.ring(offer)
    else this.incoming.dismiss(offer.callId)
  }

  private async take(offer: IncomingCall) {
    void this.incoming.accept(offer)
    // The page of the ringing call closes by itself now, and would take along what lies over it.
    await this.shown
    if (this.calls.session.callId !== offer.callId) return
    await showCall({ calleeId: offer.callerId, peerName: offer.callerName, incoming: true })
  }

  private async show() {
    for (let offer = this.incoming.ringing; offer; offer = this.incoming.ringing) {
      const { callId, callerName: name, callerId: peerId = '' } = offer
      const answer = await open(incomingCallScreen, { callId, name, peerId })
      if (answer === 'accept') void this.take(offer)
      else if (answer === 'decline') this.incoming.decline(offer)
      // A notification has led elsewhere, and it still rings.
      else if (this.incoming.ringing === offer) await this.app.platform.clock.wait(SHOW_AGAIN_MS)
    }
    this.shown = undefined
  }
}
