/*
 * Passes the visible groups of ChatFirstStore, with the search text, to shareSections. The store
 * does the loading; only the search lives here.
 */
import type { App } from '#core/App.ts'
import { makeState } from '#core/makeState.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import { type ShareSection, shareSections } from './shareSections.ts'

/** The groups to which something can be sent, and which of them are looked for. */
export class ShareToState {
  search = ''
  readonly #store: ChatFirstStore

  constructor(app: App) {
    this.#store = app.get(ChatFirstStore)
    makeState(this)
  }

  /**
   * True only while there is nothing to show: 12 groups with a refresh running give false.
   */
  get isLoading(): boolean {
    const { groups, loading } = this.#store.groups
    return loading && groups.length === 0
  }

  /**
   * A failed refresh doesn't count while groups are at hand.
   */
  get hasFailed(): boolean {
    const { groups, hasFailed } = this.#store.groups
    return hasFailed && groups.length === 0
  }

  get sections(): readonly ShareSection[] {
    return shareSections(this.#store.visible, this.search, this.#store.shopName)
  }

  load(): Promise<void> {
    return this.#store.refresh({ force: true })
  }

  type(search: string) {
    this.search = search
  }
}
