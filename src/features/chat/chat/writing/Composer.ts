import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { makeState } from '#core/makeState.ts'
import { isBlank, plainText } from '#core/text/plainText.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { ChatTextDraft, type KeptText } from '#data/chat/chat/ChatTextDraft.ts'
import type { ReplyTarget } from './ReplyTarget.ts'

/** What is being written in a group. It is on the disk with each letter, and leaves it when the outbox has the message. */
export class Composer {
  text = ''
  busy = false
  /** The last text couldn't be taken, and still stands in the field. */
  failed = false
  /** The phone doesn't keep what is written: it would be gone with the page. */
  isUnsafe = false
  field: HTMLTextAreaElement | null = null
  readonly work: Work
  #clientMsgId: string = crypto.randomUUID()
  #draft: ChatTextDraft | undefined
  #restored: Promise<void> | undefined
  #isRestoring = false
  readonly #groupId: string
  readonly #reply: ReplyTarget
  readonly #outbox: ChatOutbox
  readonly #onSend: () => void

  /** `onSend`: the user has said something, whatever becomes of it. */
  constructor(app: App, groupId: string, reply: ReplyTarget, onSend = () => {}) {
    this.#groupId = groupId
    this.#reply = reply
    this.#onSend = onSend
    this.#outbox = app.get(ChatOutbox)
    const [tenantId, userId] = [app.session.getTenantId(), app.session.getUserId()]
    this.#draft = tenantId && userId ? new ChatTextDraft(app, { tenantId, userId, groupId }) : undefined
    this.work = new Work(() => (this.isUnsafe ? { text: this.text } : {}))
    makeState(this, { field: false })
  }

  get hasText(): boolean {
    return !isBlank(this.text)
  }

  write(typed: string) {
    const text = plainText(typed)
    if (text === this.text) return
    this.text = text
    this.#clientMsgId = crypto.randomUUID()
    // Nobody sees yet what the old text answered, and the next one would answer it too.
    if (!text) this.#reply.dropLeft(this.#reply.leftId)
    void this.keep()
  }

  /** Brings back what was half written here. */
  restore(): Promise<void> {
    this.#restored ??= this.restoreOnce()
    return this.#restored
  }

  /** Words that come from elsewhere stand behind those that are there already. Answers whether a restart would keep them. */
  async add(text: string): Promise<boolean> {
    await this.restore()
    if (text.trim()) this.write([this.text.trimEnd(), text].filter(Boolean).join('\n'))
    await this.keep()
    return !this.isUnsafe
  }

  async send(): Promise<void> {
    const body = this.text.trim()
    if (!this.hasText || this.busy) return
    const [sent, draft, groupId] = [this.kept, this.#draft, this.#groupId]
    const ticket = this.#reply.ticket()
    const { replyToId } = sent
    this.busy = true
    this.failed = false
    this.#onSend()
    const enqueue = async () => {
      const { clientMsgId } = sent
      await this.#outbox.enqueue({ groupId, body, clientMsgId, ...(replyToId && { replyToId }) })
      runInAction(() => this.taken(sent.text))
      if (ticket) this.#reply.drop(ticket)
      else this.#reply.dropLeft(replyToId)
    }
    try {
      await (draft ? draft.send(sent, enqueue) : enqueue())
    } catch {
      runInAction(() => {
        this.failed = true
      })
    }
    runInAction(() => {
      this.busy = false
    })
  }

  /** Another message is answered, or none: a restart would bring back the one before. */
  async targetChanged(): Promise<void> {
    if (this.hasText) await this.keep()
  }

  focus() {
    this.field?.focus()
  }

  /** Before a sheet or the camera opens, or the keyboard would cover it. */
  blur() {
    this.field?.blur()
  }

  /** Somebody else is signed in. What was written waits for its owner. */
  leave() {
    this.#draft = undefined
    this.text = ''
    this.failed = false
  }

  private get kept(): KeptText {
    return { text: this.text, clientMsgId: this.#clientMsgId, replyToId: this.#reply.messageId }
  }

  /** What was typed while it was on its way stays. */
  private taken(text: string) {
    if (!this.text.startsWith(text)) return
    const more = this.text.slice(text.length)
    if (more.trim()) this.write(more.trimStart())
    else this.text = ''
  }

  private async restoreOnce(): Promise<void> {
    this.#isRestoring = true
    await this.readDraft().finally(() => {
      this.#isRestoring = false
    })
    if (this.text) await this.keep()
  }

  private async readDraft(): Promise<void> {
    const draft = this.#draft
    const found = await draft?.read()
    if (!found?.text || !draft) return
    if (found.clientMsgId && (await this.#outbox.knows(found.clientMsgId))) {
      // The page died after the message was safe, and before its draft was gone.
      if (!this.text) void draft.save({ text: '', clientMsgId: '' })
      return
    }
    if (draft !== this.#draft) return
    runInAction(() => {
      // Alone, the answer to a question would be a number that nobody has asked for.
      this.#reply.bringBack(found.replyToId)
      if (this.text) this.write(`${found.text.trimEnd()}\n${this.text}`)
      else {
        this.text = found.text
        this.#clientMsgId = found.clientMsgId || this.#clientMsgId
      }
    })
  }

  private async keep(): Promise<void> {
    // The empty field would take the place of the words that are still to be brought back.
    if (this.#isRestoring) return
    const { kept } = this
    const draft = this.#draft
    const isSafe = (await draft?.save(kept)) ?? true
    if (draft !== this.#draft || kept.clientMsgId !== this.#clientMsgId) return
    runInAction(() => {
      this.isUnsafe = !isSafe
    })
  }
}
