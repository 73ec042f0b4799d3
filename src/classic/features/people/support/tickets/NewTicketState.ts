/*
 * Holds a ticket while it is written and sends it through an Entry. The same fields serve the
 * form, the kept draft (`typed`) and what goes to the support (`request`). Files take a way of
 * their own: FileToSend uploads one and hands it to `attach`. `send` checks that the ticket is
 * whole, saves the entry, and then finds the ticket to answer with.
 */
import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import {
  readSupportAttachment,
  type SupportAttachment,
  supportAttachmentJson,
} from '#data/people/support/SupportAttachment.ts'
import { type NewTicket, type SupportTicket, SupportTickets } from '#data/people/support/SupportTickets.ts'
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
  /**
   * What is missing, in words for the user; '' if nothing is. Every change and every new file
   * clears it until the next check.
   */
  wrong = ''
  readonly upload: FileToSend
  readonly entry: Entry<NewTicket>
  readonly #tickets = this.app.get(SupportTickets)
  /**
   * Filled by the entry's `send` below. It stays undefined if no answer with a ticket came through
   * there, and then the list is searched.
   */
  #made: SupportTicket | undefined

  constructor(app: App) {
    super(app)
    this.entry = new Entry(app, {
      ...this.#tickets.booking,
      form: 'ticket',
      typed: {
        // The draft keeps the texts as typed, and attachments as JSON, which
        // `readSupportAttachment` reads again in `bringBack`.
        read: () => {
          const { subject, body, category, priority, attachments } = this
          return { subject, body, category, priority, attachments: attachments.map(supportAttachmentJson) }
        },
        bringBack: (typed) => {
          this.change({
            subject: typed.required('text', 'subject'),
            body: typed.required('text', 'body'),
            category: typed.required('text', 'category'),
            priority: typed.required('text', 'priority'),
          })
          this.attachments = typed.list('attachments', readSupportAttachment)
        },
      },
      waits: true,
      day: 'none',
      // Trimmed only on the way out: ' A page ' stays so in the field and goes as 'A page'.
      request: () => {
        const { category, priority, attachments } = this
        return { subject: this.subject.trim(), body: this.body.trim(), category, priority, attachments }
      },
      // `save` tells only how it ended, so the ticket itself is caught here as it passes.
      send: async (ticket, id) => {
        const answer = await this.#tickets.create(ticket, id)
        this.#made = answer.data
        return answer
      },
    })
    makeState(this, { upload: false, entry: false, attachments: observableRef })
    // FileToSend calls `attach` as a function of its own, so it must be bound to this object.
    this.upload = new FileToSend(app, this.attach)
  }

  change(part: Partial<Pick<this, 'subject' | 'body' | 'category' | 'priority'>>) {
    Object.assign(this, part)
    this.wrong = ''
  }

  /**
   * A new array, since `attachments` is observed by reference and a push would go unnoticed. true
   * tells FileToSend that the file is taken, and it lets go of it.
   */
  attach(attachment: SupportAttachment): true {
    this.attachments = [...this.attachments, attachment]
    this.wrong = ''
    return true
  }

  /** Answers it once the support has it. */
  async send(): Promise<SupportTicket | undefined> {
    // A locked entry goes straight to `save`, without the check or another try at a failed file.
    if (!this.entry.saving.locked && !(await this.#isWhole())) return undefined
    if ((await this.entry.save()) !== 'saved') return undefined
    // Where its answer was lost, it is the newest of its name.
    return this.#made ?? (await this.#tickets.list()).data?.find(({ subject }) => subject === this.subject.trim())
  }

  async #isWhole(): Promise<boolean> {
    // What he has attached goes with it, until he leaves it out himself.
    if (this.upload.hasFailed) await this.upload.send()
    // Leaves `wrong` alone: FileTrouble already shows this one.
    if (this.upload.hasFailed) return false
    const t = this.app.get(Bhasha).of(supportTexts)
    const isSaid = this.body.trim() !== '' || this.attachments.length > 0
    // The subject is asked for first. With 'A page', a body of blanks and no file it is
    // `sayOrAttach`; one attached file makes it ''.
    this.wrong = this.subject.trim() ? (isSaid ? '' : t.sayOrAttach) : t.subjectNeeded
    return this.wrong === ''
  }
}
