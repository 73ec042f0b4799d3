/*
 * Keeps a WebSocket open for one group and turns its text frames into listener calls. `connect`
 * takes a number from `startAttempt`, waits for a token and opens the channel, whose callbacks act
 * only while that number is current. A closed channel or a missing token leads to `drop`, which
 * plans the next `connect`. After `close`, neither `connect` nor `reconnectNow` does anything.
 */
import { makeObservable, observable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { backOff } from '#core/async/backOff.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Platform } from '#platform/Platform.ts'
import type { SocketChannel } from '#platform/sockets/Sockets.ts'
import { type ChatMessage, readChatMessage } from './ChatMessage.ts'

export interface ChatSocketListener {
  onConnect(): void
  onMessage(message: ChatMessage): void
  onTyping(userId: string): void
  onReceiptUpdate(): void
}

const pauseAfter = backOff([1, 2, 5, 10, 20, 30])

/** The live line of one open group. It comes back by itself until it is closed. */
export class ChatSocket {
  connected = false
  private readonly groupId: string
  private readonly listener: ChatSocketListener
  private readonly phone: Platform
  private readonly session: AuthService
  private channel: SocketChannel | undefined
  private cancelRetry = () => {}
  private drops = 0
  /** Each attempt has a number: what an older one still brings is nobody's any more. */
  private attempt = 0
  private isClosed = false

  constructor(app: App, groupId: string, listener: ChatSocketListener) {
    this.phone = app.platform
    this.session = app.session
    this.groupId = groupId
    this.listener = listener
    makeObservable(this, { connected: observable })
  }

  async connect(): Promise<void> {
    if (this.isClosed) return
    const attempt = this.startAttempt()
    const token = await this.session.getToken().catch(() => undefined)
    // During the wait for the token, `close` or another `connect` may have raised the number;
    // going on would open a channel that no longer belongs to the current attempt.
    if (attempt !== this.attempt) return
    if (!token) return this.drop()
    const isOurs = () => attempt === this.attempt
    this.channel = this.phone.sockets.open(this.address(token), {
      onOpen: () => {
        if (!isOurs()) return
        // Only an opened channel resets the count: three failures in a row ask for `pauseAfter` of
        // 1, 2 and 3, and the first drop after an open asks for 1 again.
        this.drops = 0
        this.become(true)
        this.listener.onConnect()
      },
      onMessage: (text) => {
        if (isOurs()) this.hear(text)
      },
      onClose: () => {
        if (isOurs()) this.drop()
      },
    })
  }

  /** Doesn't wait for the next attempt, as after coming back to the app. */
  reconnectNow(): void {
    // An attempt that is still opening doesn't count as connected, so it is abandoned and begun
    // anew.
    if (this.isClosed || this.connected) return
    this.drops = 0
    void this.connect()
  }

  sendTyping(): void {
    this.channel?.send('{"type":"typing"}')
  }

  close(): void {
    this.isClosed = true
    // Also cancels a planned retry and makes the channel's own `onClose` outdated, so it can't
    // plan another.
    this.startAttempt()
    this.become(false)
  }

  /** Whatever was under way before is closed and no longer heard. */
  private startAttempt(): number {
    this.cancelRetry()
    const old = this.channel
    this.channel = undefined
    this.attempt += 1
    // Comes after the number is raised: an `onClose` caused by this call must not reach `drop`
    // again.
    old?.close()
    return this.attempt
  }

  private drop() {
    this.become(false)
    // Must precede the new timer, because it calls `cancelRetry`.
    this.startAttempt()
    this.drops += 1
    this.cancelRetry = this.phone.clock.after(pauseAfter(this.drops), () => void this.connect())
  }

  private become(connected: boolean) {
    runInAction(() => {
      this.connected = connected
    })
  }

  /** Holds the token: never to be logged. */
  private address(token: string): string {
    const url = new URL(`${this.phone.defaultServerUrl}/chat/ws`)
    url.protocol = url.protocol === 'https:' ? 'wss:' : 'ws:'
    url.searchParams.set('token', token)
    url.searchParams.set('group_id', this.groupId)
    return url.href
  }

  private hear(text: string) {
    const frame = readFrame(text)
    if (frame?.type === 'message' && isJsonObject(frame.message)) {
      this.listener.onMessage(readChatMessage(new JsonFields(frame.message)))
    } else if (frame?.type === 'typing' && typeof frame.user_id === 'string') {
      this.listener.onTyping(frame.user_id)
    } else if (frame?.type === 'receipt_update' && frame.group_id === this.groupId) {
      this.listener.onReceiptUpdate()
    }
  }
}

/**
 * Text that isn't JSON, or isn't a JSON object, gives undefined, which `hear` passes over like an
 * unknown type.
 */
function readFrame(text: string) {
  try {
    const frame: unknown = JSON.parse(text)
    return isJsonObject(frame) ? frame : undefined
  } catch {
    return undefined
  }
}
