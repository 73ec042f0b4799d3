/** What the server sends to a phone, also while the app is closed. */
export interface PushMessage {
  /** "" when it has none. */
  readonly id: string
  readonly title?: string
  readonly body?: string
  readonly data: Readonly<Record<string, unknown>>
}

export interface PushListener {
  /** `mayShow`: the app is on the screen, so it decides whether a notification is needed. Else that is done already. */
  onMessage?(message: PushMessage, mayShow: boolean): void
  /** A notification was tapped; what came with it lies in the box "push". */
  onTap(): void
}

/** Messages to this phone. Its token is the address under which the server reaches it. */
export interface Push {
  /** Whether this browser can get them at all, as it runs now. */
  supported(): Promise<boolean>
  /** Only reads. "default": nobody has been asked yet. */
  permission(): Promise<NotificationPermission>
  /** After a tap only: browsers refuse a question that nobody asked for. */
  ask(): Promise<NotificationPermission>
  /** Only with the permission. It may be another one at each start. */
  token(): Promise<string | undefined>
  /** Works without a network too. From then on nothing arrives under the old token. */
  deleteToken(): Promise<void>
  listen(listener: PushListener): Promise<void>
  show(message: PushMessage): Promise<void>
  /** Takes all notifications off the screen. */
  clear(): Promise<void>
}
