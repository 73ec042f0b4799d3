export interface TrayInput {
  readonly groupId: string
  /** Whose pages these are; without one the server can't check them. */
  readonly shopId: string
  readonly shopLabel: string
  /** Photos that lie on the phone already. Without any the camera opens at once. */
  readonly initialPaths?: readonly string[]
  readonly initialCaption?: string | undefined
  /** It opens by itself, with what was left in it. */
  readonly hasComeBack?: boolean
  /** The message that these pages answer. */
  readonly replyToId?: string | undefined
  /** Ordinary photos may go, too. Not in a reply: there somebody waits for a page. */
  readonly normalPhotoMode: boolean
}
