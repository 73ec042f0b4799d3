import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import type { Box } from '#platform/boxes/Boxes.ts'

/** Shared by all drafts: what is still to be written, and in which order. */
class DraftWriting {
  readonly latest = new Map<string, string>()
  readonly turns = new KeyedQueue()
}

/** The text that somebody has begun to write in a group. It outlives the page, a dead phone, and his sign-out. */
export class ChatTextDraft {
  private readonly key: string
  private readonly box: Box
  private readonly writing: DraftWriting

  constructor(app: App, scope: { tenantId: string; userId: string; groupId: string }) {
    const parts = [scope.tenantId, scope.userId, scope.groupId]
    if (parts.some((part) => !part)) throw new Error('Draft scope must be complete')
    this.key = ['chat_text_draft:v1', ...parts.map(encodeURIComponent)].join(':')
    this.box = app.platform.boxes.open('chat_text_drafts')
    this.writing = app.get(DraftWriting)
  }

  async read(): Promise<string> {
    return this.writing.latest.get(this.key) ?? String((await this.box.get(this.key)) ?? '')
  }

  /** Ends when the text is on the disk; false when the phone has no room for it, and it will be lost with the page. */
  save(text: string): Promise<boolean> {
    const { latest, turns } = this.writing
    latest.set(this.key, text)
    return turns.run(this.key, async () => {
      const newest = latest.get(this.key)
      // While one letter is written ten more are typed: the next turn takes them all.
      if (newest === undefined) return true
      try {
        await (newest ? this.box.put(this.key, newest) : this.box.delete(this.key))
      } catch {
        return false
      }
      if (latest.get(this.key) === newest) latest.delete(this.key)
      return true
    })
  }
}
