import { makeObservable, observable, runInAction } from 'mobx'
import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'
import type { App } from '../App.ts'
import { backOff } from '../async/backOff.ts'
import type { AuthService } from '../session/AuthService.ts'

interface Line {
  /** From "/chat" on. */
  readonly path: string
  readonly query?: Readonly<Record<string, string>>
  /** How many seconds to wait after each failure in a row. */
  readonly pauses: readonly number[]
  /** How often the server hears that this side is still there. */
  readonly pingSeconds?: number
  readonly onConnect?: () => void
  readonly onText: (text: string) => void
}

/** A server that takes no connection, and doesn't refuse it either, is tried again after this. */
const OPEN_WITHIN_MS = 10_000

/** A live line to the server, in the name of whoever is signed in. It comes back by itself until it is closed. */
export class LiveLine {
  connected = false
  private readonly line: Line
  private readonly phone: Platform
  private readonly session: AuthService
  private readonly pauseAfter: (failures: number) => number
  private channel: SocketChannel | undefined
  private cancelTimer = () => {}
  private drops = 0
  /** The number of the newest attempt. What the channel of an older one still brings is ignored. */
  private attempt = 0
  private isClosed = false

  constructor(app: App, line: Line) {
    this.phone = app.platform
    this.session = app.session
    this.line = line
    this.pauseAfter = backOff(line.pauses)
    makeObservable(this, { connected: observable })
  }

  async connect(): Promise<void> {
    if (this.isClosed) return
    const attempt = this.startAttempt()
    const token = await this.session.getToken().catch(() => undefined)
    if (attempt !== this.attempt) return
    if (!token) return this.drop()
    const isOurs = () => attempt === this.attempt
    this.cancelTimer = this.phone.clock.after(OPEN_WITHIN_MS, () => this.drop())
    this.channel = this.phone.sockets.open(this.address(token), {
      onOpen: () => {
        if (!isOurs()) return
        this.drops = 0
        this.cancelTimer()
        this.cancelTimer = this.ping()
        this.become(true)
        this.line.onConnect?.()
      },
      onMessage: (text) => {
        if (isOurs()) this.line.onText(text)
      },
      onClose: () => {
        if (isOurs()) this.drop()
      },
    })
  }

  /** Connects now instead of at the next attempt: for a user who comes back to the app. */
  reconnectNow(): void {
    if (this.isClosed || this.connected) return
    this.drops = 0
    void this.connect()
  }

  /** false: nothing has left. */
  send(message: object): boolean {
    return this.channel?.send(JSON.stringify(message)) ?? false
  }

  sendBytes(bytes: Uint8Array<ArrayBuffer>): boolean {
    return this.channel?.send(bytes) ?? false
  }

  /**
   * Call this when the network has gone. The browser notices it only a minute later, and until then seems to send what
   * never arrives.
   */
  lose(): void {
    if (this.connected) this.drop()
  }

  close(): void {
    this.isClosed = true
    this.startAttempt()
    this.become(false)
  }

  private ping(): () => void {
    const { pingSeconds } = this.line
    return pingSeconds ? this.phone.clock.every(pingSeconds * 1000, () => this.send({ type: 'ping' })) : () => {}
  }

  /** Whatever was under way before is closed and no longer heard. */
  private startAttempt(): number {
    this.cancelTimer()
    const old = this.channel
    this.channel = undefined
    this.attempt += 1
    old?.close()
    return this.attempt
  }

  private drop() {
    this.become(false)
    this.startAttempt()
    this.drops += 1
    this.cancelTimer = this.phone.clock.after(this.pauseAfter(this.drops), () => void this.connect())
  }

  private become(connected: boolean) {
    runInAction(() => {
      this.connected = connected
    })
  }

  /** Holds the token: never to be logged. */
  private address(token: string): string {
    const url = new URL(this.phone.defaultServerUrl + this.line.path)
    url.protocol = url.protocol === 'https:' ? 'wss:' : 'ws:'
    for (const [name, value] of Object.entries({ token, ...this.line.query })) url.searchParams.set(name, value)
    return url.href
  }
}
