import { InApp } from '#core/InApp.ts'
import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'
import { callHostOf, keepCallHost, pushBox } from '../push/pushBox.ts'
import { CallApi, type CallKey } from './CallApi.ts'
import { type CallRole, callSocketUri } from './callSocketUri.ts'
import { type LineListener, openLine, sayOnLine } from './openLine.ts'

const WITHIN_MS = 10_000

/** Opens the line of a call, in the name of whoever is signed in. */
export class CallLines extends InApp {
  private readonly phone: Platform = this.app.platform
  private readonly session = this.app.session
  private readonly api = this.app.get(CallApi)
  private named: { readonly stamp: string; readonly host: string } | undefined

  /**
   * For what the server itself has said, in its answer to a call or on the signed-in line: its calls may have a host of
   * their own. It is remembered for the pushes that wake the phone: of the hosts that they name, only this one is believed,
   * and only in this session.
   */
  trust({ wsUrl }: Pick<CallKey, 'wsUrl'>): void {
    if (!wsUrl || !URL.canParse(wsUrl) || new URL(wsUrl).protocol !== 'wss:') return
    const { origin: host } = new URL(wsUrl)
    const { stamp } = this.session
    if (!stamp || (host === this.named?.host && stamp === this.named.stamp)) return
    this.named = { stamp, host }
    void keepCallHost(pushBox(this.phone.boxes), stamp, host).catch(() => {})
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
    const { stamp } = this.session
    const [token = '', deviceId, known] = await Promise.all([
      this.session.getToken(),
      this.phone.device.deviceId(),
      callHostOf(pushBox(this.phone.boxes), stamp).catch(() => undefined),
    ])
    const callHost = this.named?.stamp === stamp ? this.named?.host : known
    return callSocketUri(key, role, { serverUrl: this.phone.defaultServerUrl, callHost, token, deviceId })
  }
}
