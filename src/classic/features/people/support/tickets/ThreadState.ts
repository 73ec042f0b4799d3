import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { SupportAttachment } from '#data/people/support/SupportAttachment.ts'
import { SupportTickets, type TicketThread } from '#data/people/support/SupportTickets.ts'
import { FileToSend } from './FileToSend.ts'

const AGAIN_MS = 10_000

/** One ticket that is open, and what the user writes in it. */
export class ThreadState extends InApp {
  text = ''
  readonly thread: Load<TicketThread>
  readonly upload: FileToSend
  readonly work: Work
  /** Of the text: each message has its own. */
  sending: ComparedSave<number>
  readonly #id: string
  readonly #tickets = this.app.get(SupportTickets)
  #sendingFile: { url: string; save: ComparedSave<number> } | undefined

  constructor(app: App, id: string) {
    super(app)
    this.#id = id
    this.sending = new ComparedSave(app)
    this.thread = new Load(app, async (kept) => {
      const answer = await kept.get(SupportTickets).thread(id)
      const shown = this.thread.value
      // The same object again, and nothing is drawn anew.
      return answer.data && shown && isSame(answer.data, shown) ? shown : answer
    })
    this.work = new Work(() => ({ text: this.text }))
    makeState(this, { thread: false, upload: false, sending: observableRef })
    this.upload = new FileToSend(app, this.sendFile)
  }

  /** Asks again and again, while somebody looks. */
  follow(): () => void {
    const { clock, lifecycle } = this.app.platform
    void this.thread.load()
    return clock.every(AGAIN_MS, () => {
      // On a bad line each question would take the place of the one before, and none would ever be answered.
      if (lifecycle.state === 'front' && !this.thread.isLoading) void this.thread.load()
    })
  }

  type(text: string) {
    this.text = text
  }

  async send(): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    const text = this.text.trim()
    if (!text) return undefined
    const end = await this.#reply(this.sending, text, [])
    if (end !== 'saved') return end
    runInAction(() => {
      this.text = ''
      this.sending = new ComparedSave(this.app)
    })
    await this.thread.load()
    return end
  }

  /** A file goes at once, as a message without words. */
  private async sendFile(file: SupportAttachment): Promise<boolean> {
    if (this.#sendingFile?.url !== file.url) this.#sendingFile = { url: file.url, save: new ComparedSave(this.app) }
    if ((await this.#reply(this.#sendingFile.save, '', [file])) !== 'saved') return false
    await this.thread.load()
    return true
  }

  #reply(save: ComparedSave<number>, text: string, files: readonly SupportAttachment[]) {
    return save.save({
      see: async () => {
        const { data } = await this.#tickets.thread(this.#id)
        const isIt = ({ isFromAgent, body, attachments }: TicketThread['messages'][number]) =>
          !isFromAgent && body === text && files.every(({ url }) => attachments.some((one) => one.url === url))
        return data?.messages.filter(isIt).length
      },
      send: (id) => this.#tickets.reply(this.#id, text, id, files),
      isDone: (now, before) => now > before,
    })
  }
}

const isSame = (a: TicketThread, b: TicketThread) => a.status === b.status && a.messages.length === b.messages.length
