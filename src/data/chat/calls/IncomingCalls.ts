import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { CallService, type IncomingCall } from './CallService.ts'

/** Longer than the server lets a call ring. */
export const RING_MS = 76_000

/**
 * Who is calling this phone now. The live line, a notification and other windows tell of the same call, in any order:
 * each is here once, by its `callId`, and what has ended doesn't begin again.
 */
export class IncomingCalls extends InApp {
  offers: readonly IncomingCall[] = []
  readonly #over = new Set<string>()
  readonly #calls = this.app.get(CallService)
  readonly #clock = this.app.platform.clock

  constructor(app: App) {
    super(app)
    makeState(this, { offers: observableRef })
    app.session.onChange(this.clear)
    const { calls } = app.platform
    let silence = new AbortController()
    reaction(
      () => this.ringing !== undefined,
      (isRinging) => {
        silence.abort()
        silence = new AbortController()
        // A call that can't be heard can still be seen.
        if (isRinging) calls.ring(silence.signal).catch(() => {})
      },
    )
  }

  /** None during a call: it couldn't be taken. Two who call each other at once get through when one of both has failed. */
  get ringing(): IncomingCall | undefined {
    return this.#calls.isLive ? undefined : this.offers[0]
  }

  ring(offer: IncomingCall) {
    const { callId } = offer
    if (!callId || this.#over.has(callId)) return
    if (this.offers.some((one) => one.callId === callId)) return
    this.offers = [...this.offers, offer]
    this.#clock.after(RING_MS, () => this.offers.includes(offer) && this.decline(offer))
  }

  /** Only this one, or all when the server names none. A call that runs goes on. */
  dismiss(callId: string) {
    for (const id of callId ? [callId] : this.offers.map((one) => one.callId)) this.#over.add(id)
    this.offers = this.offers.filter((one) => !this.#over.has(one.callId))
  }

  accept(offer: IncomingCall): Promise<boolean> {
    this.dismiss(offer.callId)
    return this.#calls.answerCall(offer)
  }

  decline(offer: IncomingCall) {
    this.dismiss(offer.callId)
    void this.#calls.declineCall(offer)
  }

  private clear() {
    this.offers = []
    this.#over.clear()
  }
}
