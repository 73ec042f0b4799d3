import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { CallApi } from './CallApi.ts'

const FALLBACK: readonly RTCIceServer[] = [{ urls: __STUN_SERVER__ }]

/** Who helps two phones to find each other: asked once in each session. */
export class IceServers extends InApp {
  private known: readonly RTCIceServer[] | undefined
  private readonly asking = new SingleFlight<number, readonly RTCIceServer[]>()

  constructor(app: App) {
    super(app)
    app.session.onChange(() => {
      this.known = undefined
    })
  }

  async load(): Promise<readonly RTCIceServer[]> {
    const { session } = this.app
    return this.known ?? this.asking.run(session.generation, () => this.ask(session.sameAsNow()))
  }

  private async ask(isSame: () => boolean): Promise<readonly RTCIceServer[]> {
    const told = await this.app.get(CallApi).iceServers()
    // Without an answer the next call asks again: behind some networks none connects without a relay.
    if (told.length === 0) return FALLBACK
    if (isSame()) this.known = told
    return told
  }
}
