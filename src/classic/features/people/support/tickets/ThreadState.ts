import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { typedIn } from '#core/pending/typedIn.ts'
import type { SupportAttachment } from '#data/people/support/SupportAttachment.ts'
import { type Reply, SupportTickets, type TicketThread } from '#data/people/support/SupportTickets.ts'
import { FileToSend } from './FileToSend.ts'

const AGAIN_MS = 10_000

/** One ticket that is open, and what the user writes in it. */
export class ThreadState extends InApp {
  text = ''
  readonly thread: Load<TicketThread>
  readonly upload: FileToSend
  /** What he writes. */
  readonly entry: Entry<Reply, number>
  readonly #id: string
  readonly #tickets = this.app.get(SupportTickets)
  #file: { readonly url: string; readonly sure: ReturnType<typeof entryOf<Reply, number>> } | undefined

  constructor(app: App, id: string) {
    super(app)
    this.#id = id
    this.thread = new Load(app, async (kept) => {
      const answer = await kept.get(SupportTickets).thread(id)
      const shown = this.thread.value
      // The same object again, and nothing is drawn anew.
      return answer.data && shown && isSame(answer.data, shown) ? shown : answer
    })
    this.entry = new Entry(app, {
      form: `reply|${id}`,
      typed: typedIn(this, 'text'),
      waits: true,
      day: 'none',
      request: () => ({ text: this.text.trim(), files: [] }),
      ...this.#tickets.replies(id),
    })
    makeState(this, { thread: false, upload: false, entry: false })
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
    if (!this.text.trim()) return undefined
    const end = await this.entry.save()
    if (end !== 'saved') return end
    runInAction(() => {
      this.text = ''
    })
    this.entry.beginAnew()
    await this.thread.load()
    return end
  }

  /** A file goes at once, as a message without words. */
  private async sendFile(file: SupportAttachment): Promise<boolean> {
    if (this.#file?.url !== file.url)
      this.#file = { url: file.url, sure: entryOf(this.app, this.#tickets.replies(this.#id)) }
    if ((await this.#file.sure.save({ text: '', files: [file] })) !== 'saved') return false
    await this.thread.load()
    return true
  }
}

const isSame = (a: TicketThread, b: TicketThread) => a.status === b.status && a.messages.length === b.messages.length
