import type { ChatMessage } from './ChatMessage.ts'

const GROUPS = 8
const MESSAGES = 60

/** The last messages of the groups opened last, for the way back into one of them. */
export class RecentChats {
  private readonly chats = new Map<string, readonly ChatMessage[]>()

  get = (key: string): readonly ChatMessage[] => this.chats.get(key) ?? []

  keep(key: string, messages: readonly ChatMessage[]): void {
    this.chats.delete(key)
    if (this.chats.size >= GROUPS) this.chats.delete(this.chats.keys().next().value!)
    this.chats.set(key, messages.slice(-MESSAGES))
  }

  forget = (key: string): void => void this.chats.delete(key)
}
