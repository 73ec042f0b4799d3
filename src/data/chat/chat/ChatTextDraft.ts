import type { App } from '#core/App.ts'
import { KeyedQueue } from '#core/async/KeyedQueue.ts'
import type { Box } from '#platform/boxes/Boxes.ts'

export interface KeptText {
  readonly text: string
  /** The message that this very text becomes when it is sent; another text has another one. */
  readonly clientMsgId: string
  /** What it answers. */
  readonly replyToId?: string | undefined
}

const NOTHING: KeptText = { text: '', clientMsgId: '' }

/** Shared by all drafts: what is still to be written, and in which order. */
class DraftWriting {
  /** Not on the disk yet. */
  readonly latest = new Map<string, KeptText>()
  /** The message that each draft would become now. */
  readonly ids = new Map<string, string>()
  readonly turns = new KeyedQueue()
  readonly sending = new KeyedQueue()
}

/** The text that somebody has begun to write in a group. It outlives the page, a dead phone, and his sign-out. */
export class ChatTextDraft {
  private readonly key: string
  private readonly idKey: string
  private readonly replyKey: string
  private readonly box: Box
  private readonly writing: DraftWriting

  constructor(app: App, scope: { tenantId: string; userId: string; groupId: string }) {
    const parts = [scope.tenantId, scope.userId, scope.groupId]
    if (parts.some((part) => !part)) throw new Error('Draft scope must be complete')
    const place = parts.map(encodeURIComponent).join(':')
    this.key = `chat_text_draft:v1:${place}`
    this.idKey = `chat_text_draft_message:v1:${place}`
    this.replyKey = `chat_text_draft_reply:v1:${place}`
    this.box = app.platform.boxes.open('chat_text_drafts')
    this.writing = app.get(DraftWriting)
  }

  /** Waits while the text is being sent: whoever opens the group again at once must not find it a second time. */
  read(): Promise<KeptText> {
    return this.writing.sending.run(this.key, async () => {
      const latest = this.writing.latest.get(this.key)
      if (latest) return latest
      const keys = [this.key, this.idKey, this.replyKey]
      const [text = '', clientMsgId = '', replyToId] = await Promise.all(keys.map((key) => this.box.get(key)))
      return {
        text: String(text),
        clientMsgId: String(clientMsgId),
        ...(replyToId && { replyToId: String(replyToId) }),
      }
    })
  }

  /** Ends when the text is on the disk; false when the phone has no room for it, and it will be lost with the page. */
  save(kept: KeptText): Promise<boolean> {
    this.writing.latest.set(this.key, kept)
    this.writing.ids.set(this.key, kept.clientMsgId)
    return this.write()
  }

  /**
   * Runs `send` once the draft is on the disk under its message's id, and then forgets it. So a page that dies between
   * the two steps leaves a draft of which one can tell that it has been sent.
   */
  send(kept: KeptText, send: () => Promise<void>): Promise<void> {
    return this.writing.sending.run(this.key, async () => {
      await this.write()
      await send()
      const isSame = (this.writing.ids.get(this.key) ?? kept.clientMsgId) === kept.clientMsgId
      if (isSame) void this.save(NOTHING)
    })
  }

  private write(): Promise<boolean> {
    const { latest, turns } = this.writing
    return turns.run(this.key, async () => {
      const newest = latest.get(this.key)
      // While one letter is written ten more are typed: the next turn takes them all.
      if (!newest) return true
      const { text, clientMsgId, replyToId } = newest
      try {
        await this.box.putAll({
          [this.key]: text || undefined,
          [this.idKey]: text ? clientMsgId : undefined,
          [this.replyKey]: text ? replyToId : undefined,
        })
      } catch {
        return false
      }
      if (latest.get(this.key) === newest) latest.delete(this.key)
      return true
    })
  }
}
