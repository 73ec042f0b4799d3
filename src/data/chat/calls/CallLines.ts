import { InApp } from '#core/InApp.ts'
import { asText } from '#core/json/convert.ts'
import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'
import { CALL_HOST, pushBox } from '../push/pushBox.ts'
import { CallApi, type CallKey } from './CallApi.ts'
import { type CallRole, callSocketUri } from './callSocketUri.ts'
import { type LineListener, openLine, sayOnLine } from './openLine.ts'

const WITHIN_MS = 10_000

/** Opens the line of a call, in the name of whoever is signed in. */
export class CallLines extends InApp {
  private readonly phone: Platform = this.app.platform
  private readonly session = this.app.session
  private readonly api = this.app.get(CallApi)
  private callHost: string | undefined

  /**
   * For what the server itself has said, in its answer to a call or on the signed-in line: its calls may have a host of
   * their own. It is remembered for the pushes that wake the phone: of the hosts that they name, only this one is believed.
   */
  trust({ wsUrl }: Pick<CallKey, 'wsUrl'>): void {
    if (!wsUrl || !URL.canParse(wsUrl) || new URL(wsUrl).protocol !== 'wss:') return
    const { origin } = new URL(wsUrl)
    if (origin === this.callHost) return
    this.callHost = origin
    void pushBox(this.phone.boxes)
      .put(CALL_HOST, origin)
      .catch(() => {})
  }

  /** undefined when it can't be had, or the call has ended meanwhile. */
  async open(
    key: CallKey,
    role: CallRole,
    isWanted: () => boolean,
    listener: LineListener,
  ): Promise<SocketChannel | undefined> {
    const open = async () => openLine(this.phone, await this.address(key, role), WITHIN_MS, listener)
    let line = await open()
    if (!line && isWanted() && (await this.renewToken())) line = await open()
    if (isWanted()) return line
    line?.close()
    return undefined
  }

  /** That a call won't be, where it has no line that could tell. Who isn't reached hears it from the server later. */
  async giveUp(key: CallKey, role: CallRole): Promise<void> {
    await this.address(key, role).then(
      (address) => sayOnLine(this.phone, address, role === 'caller' ? 'cancel' : 'decline'),
      () => {},
    )
  }

  /** A line can't say that a token has run out. A call that has an answer renews it. */
  private async renewToken(): Promise<boolean> {
    const before = await this.session.getToken()
    await this.api.iceServers()
    return before !== (await this.session.getToken())
  }

  private async address(key: CallKey, role: CallRole): Promise<string> {
    const [token = '', deviceId, known] = await Promise.all([
      this.session.getToken(),
      this.phone.device.deviceId(),
      pushBox(this.phone.boxes)
        .get(CALL_HOST)
        .catch(() => undefined),
    ])
    const callHost = this.callHost ?? asText(known)
    return callSocketUri(key, role, { serverUrl: this.phone.defaultServerUrl, callHost, token, deviceId })
  }
}
