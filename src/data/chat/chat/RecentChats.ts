import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import type { AuthService } from '#core/session/AuthService.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import { type ChatMessage, chatMessageJson, readChatMessage } from './ChatMessage.ts'

const GROUPS = 8
const MESSAGES = 60

/**
 * The last messages of the groups opened last, for the way back into one of them. When the page goes they are written
 * to a box: after a start it answers at once, while the history's database takes a cheap phone a second to load.
 */
export class RecentChats {
  private readonly session: AuthService
  private readonly box: Box
  /** By owner and group, the one opened last at the end. */
  private readonly chats = new Map<string, readonly ChatMessage[]>()
  private readonly unwritten = new Set<string>()

  constructor(app: App) {
    this.session = app.session
    this.box = app.platform.boxes.open('recent_chats')
    app.platform.lifecycle.onLeaving(() => void this.write().catch(() => {}))
    // The next person begins with nothing in memory, and finds his own in the box.
    app.session.onChange(() => {
      this.chats.clear()
      this.unwritten.clear()
    })
  }

  async load(groupId: string): Promise<readonly ChatMessage[]> {
    const key = this.keyOf(groupId)
    const known = this.chats.get(key)
    if (known) return known
    try {
      const stored = JSON.parse(String((await this.box.get(key)) ?? '[]')) as unknown[]
      return stored.map((json) => readChatMessage(new JsonFields(json)))
    } catch {
      return []
    }
  }

  keep(groupId: string, messages: readonly ChatMessage[]): void {
    const key = this.keyOf(groupId)
    this.chats.delete(key)
    if (this.chats.size >= GROUPS) this.chats.delete(this.chats.keys().next().value!)
    this.chats.set(key, messages.slice(-MESSAGES))
    this.unwritten.add(key)
  }

  forget(groupId: string): void {
    const key = this.keyOf(groupId)
    this.chats.delete(key)
    this.unwritten.delete(key)
    this.box.delete(key).catch(() => {})
  }

  private keyOf = (groupId: string) => `${this.session.owner}/${groupId}`

  private async write(): Promise<void> {
    const changed = [...this.unwritten].filter((key) => this.chats.has(key))
    this.unwritten.clear()
    if (!changed.length) return
    const texts = changed.map((key) => [key, JSON.stringify(this.chats.get(key)!.map(chatMessageJson))])
    await this.box.putAll(Object.fromEntries(texts))
    const owned = (await this.box.keys()).filter((key) => key.startsWith(this.keyOf('')))
    const dropped = owned.filter((key) => !this.chats.has(key)).slice(0, Math.max(0, owned.length - GROUPS))
    await this.box.putAll(Object.fromEntries(dropped.map((key) => [key, undefined])))
  }
}
