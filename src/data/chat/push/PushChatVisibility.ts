interface ChatOnScreen {
  readonly groupId: string
  readonly isVisible: () => boolean
}

/** Which groups are being read: nobody needs a notification for what he sees. */
export class PushChatVisibility {
  private readonly screens = new Set<ChatOnScreen>()

  /** For as long as the screen is there; the answer ends it. */
  register(groupId: string, isVisible: () => boolean): () => void {
    const screen = { groupId, isVisible }
    this.screens.add(screen)
    return () => void this.screens.delete(screen)
  }

  isVisible = (groupId: unknown): boolean =>
    [...this.screens].some((screen) => screen.groupId === groupId && screen.isVisible())
}
