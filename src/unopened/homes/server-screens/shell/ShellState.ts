import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { unreadTotal } from '#data/chat/chat/ChatGroup.ts'
import { handleShellBack, ShellTabHistory } from '#unopened/kit/stack/ShellTabHistory.ts'

/** Which tab is shown, and from which ones somebody came. */
export class ShellState {
  current = 0
  readonly #chats: ChatFirstStore
  readonly #history = new ShellTabHistory()

  constructor(app: App) {
    this.#chats = app.get(ChatFirstStore)
    makeState(this)
  }

  get unread(): number {
    return unreadTotal(this.#chats.visible)
  }

  refreshChats() {
    void this.#chats.refresh()
  }

  go(to: number) {
    if (to === 0) this.refreshChats()
    if (to !== this.current) this.#history.push(this.current)
    this.current = to
  }

  goHome() {
    this.go(0)
  }

  /** false when there is no tab to go back to. */
  back(): boolean {
    return handleShellBack(this.current, this.#history, (tab) => {
      this.current = tab
    })
  }
}
