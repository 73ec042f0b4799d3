import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { keepTyped } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import {
  readSupportAttachment,
  type SupportAttachment,
  supportAttachmentJson,
} from '#data/people/support/SupportAttachment.ts'
import { type SupportTicket, SupportTickets } from '#data/people/support/SupportTickets.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { supportTexts } from '../texts/index.ts'
import { FileToSend } from './FileToSend.ts'

/** A question to the support, while it is written. */
export class NewTicketState extends InApp {
  subject = ''
  body = ''
  category = 'app_issue'
  priority = 'normal'
  attachments: readonly SupportAttachment[] = []
  wrong = ''
  readonly work: Work
  readonly upload: FileToSend
  readonly sending: ComparedSave<readonly SupportTicket[]>
  readonly #tickets = this.app.get(SupportTickets)

  constructor(app: App) {
    super(app)
    this.sending = new ComparedSave(app)
    this.work = new Work(() => {
      const { subject, body, category, priority, attachments } = this
      return { subject, body, category, priority, attachments: attachments.map(supportAttachmentJson) }
    })
    makeState(this, { upload: false, sending: false, attachments: observableRef })
    this.upload = new FileToSend(app, this.attach)
  }

  /** Begins with what was typed when the app ended, or when he went back. The answer ends it, and keeps the rest. */
  start(): () => void {
    return keepTyped(this.app, {
      form: 'ticket',
      sure: this.sending,
      work: this.work,
      bringBack: (typed) => {
        this.change({
          subject: typed.required('text', 'subject'),
          body: typed.required('text', 'body'),
          category: typed.required('text', 'category'),
          priority: typed.required('text', 'priority'),
        })
        this.attachments = typed.list('attachments', readSupportAttachment)
      },
    })
  }

  change(part: Partial<Pick<this, 'subject' | 'body' | 'category' | 'priority'>>) {
    Object.assign(this, part)
    this.wrong = ''
  }

  attach(attachment: SupportAttachment): true {
    this.attachments = [...this.attachments, attachment]
    this.wrong = ''
    return true
  }

  /** Answers it once the support has it. */
  async send(): Promise<SupportTicket | undefined> {
    // What he has attached goes with it, until he leaves it out himself.
    if (this.upload.hasFailed) await this.upload.send()
    if (this.upload.hasFailed) return undefined
    const { category, priority, attachments } = this
    const [subject, body] = [this.subject.trim(), this.body.trim()]
    const t = this.app.get(Bhasha).of(supportTexts)
    const isSaid = body !== '' || attachments.length > 0
    this.wrong = subject ? (isSaid ? '' : t.sayOrAttach) : t.subjectNeeded
    if (this.wrong) return undefined
    let made: SupportTicket | undefined
    const end = await this.sending.save({
      see: async () => (await this.#tickets.list()).data?.filter((ticket) => ticket.subject === subject),
      send: async (id) => {
        const answer = await this.#tickets.create({ subject, body, category, priority, attachments }, id)
        made = answer.data
        return answer
      },
      isDone: (now, before) => {
        made = now.find(({ id }) => before.every((one) => one.id !== id))
        return made !== undefined
      },
    })
    return end === 'saved' ? (made ?? (await this.#newest(subject))) : undefined
  }

  /** A later tap looks by what the first one has begun, and its answer stays there. */
  async #newest(subject: string) {
    const known = new Set(this.sending.before?.map(({ id }) => id))
    return (await this.#tickets.list()).data?.find((one) => one.subject === subject && !known.has(one.id))
  }
}
