import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import { ChatFirstStore } from '#data/chat/ChatFirstStore.ts'
import { shopGroupsOf } from '#data/chat/groupsOfShops.ts'
import { handleShellBack, ShellTabHistory } from '#kit/stack/ShellTabHistory.ts'

/** Which tab is shown, and from which ones somebody came. */
export class ShellState {
  current = 0
  /** The chat to open there. */
  chatId: string | undefined = undefined
  readonly #chats: ChatFirstStore
  readonly #history = new ShellTabHistory()

  constructor(app: App) {
    this.#chats = app.get(ChatFirstStore)
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** Of the chats, without those that nobody wants to hear of. */
  get unread(): number {
    return this.#chats.visible.reduce((sum, { muted, unread }) => sum + (muted ? 0 : unread), 0)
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

  /** false when the shop has no chat. */
  openShopChat(shopId: string): boolean {
    const [found] = shopGroupsOf([{ id: shopId, name: '' }], this.#chats.visible)
    if (!found?.group) return false
    this.chatId = found.group.id
    this.go(0)
    return true
  }
}
