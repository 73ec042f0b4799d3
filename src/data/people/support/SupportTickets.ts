/*
 * Lists, reads and writes support tickets over the server, and tells whether a ticket or reply
 * that was sent has arrived. The request methods go through supportCall and hand back an answer
 * whose data is missing when it failed. booking and replies build on them: before notes what
 * already stands there, send posts with a request id, and look compares afterwards, saying
 * undefined where the server couldn't be read.
 */
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readSupportAttachment, type SupportAttachment, supportAttachmentJson } from './SupportAttachment.ts'
import { supportCall } from './supportCall.ts'

export type SupportTicket = ReturnType<typeof readTicket>

const readTicket = (ticket: JsonFields) => ({
  id: ticket.anyText('id') ?? '',
  subject: ticket.anyText('subject') ?? '',
  status: ticket.anyText('status') ?? '',
  category: ticket.anyText('category') ?? '',
  /** The support has written last. */
  isAnswered: ticket.anyText('last_msg_by') === 'agent',
  changedAt: ticket.anyDateTime('updated_at', 'created_at'),
})

export type TicketMessage = ReturnType<typeof readMessage>

const readMessage = (message: JsonFields) => ({
  isFromAgent: message.anyText('sender_role') === 'agent',
  sender: message.nonEmptyText('sender_name'),
  body: message.anyText('body') ?? '',
  attachments: message.anyList('attachments', readSupportAttachment),
  sentAt: message.anyDateTime('created_at'),
})

export type TicketThread = ReturnType<typeof readThread>

const readThread = (answer: JsonFields) => ({
  status: answer.object('ticket', readTicket, 'skip')?.status ?? '',
  /** Oldest first. */
  messages: answer.list('messages', readMessage, 'skip'),
})

/**
 * The subject finds candidates, the body and the number of attachments decide; category and
 * priority play no part in the comparison.
 */
export interface NewTicket {
  readonly subject: string
  readonly body: string
  readonly category: string
  readonly priority: string
  readonly attachments: readonly SupportAttachment[]
}

export interface Reply {
  readonly text: string
  readonly files: readonly SupportAttachment[]
}

const PATH = '/api/support/tickets'

/** What the user and the support write to each other. */
export class SupportTickets extends InApp {
  readonly #server = this.app.get(ServerTransport)
  readonly #session = this.app.session

  readonly booking: Booking<NewTicket> = {
    // Ids of the tickets that carry this subject already, so that look can leave them out.
    before: async ({ subject }) => (await this.#about(subject))?.map(({ id }) => id),
    look: async ({ subject, body, attachments }, { before = [] }) => {
      // With before holding 7, and 7 and 9 in the list now, 9 alone is looked at.
      const made = (await this.#about(subject))?.filter(({ id }) => !before.includes(id))
      // No list gives undefined, a list without a new ticket gives false.
      if (!made?.length) return made && false
      // The list shows no more than the subject, and he may have corrected the rest.
      const threads = await Promise.all(made.map(({ id }) => this.thread(id)))
      const isIt = ([first]: readonly TicketMessage[] = []) =>
        first?.body === body && first.attachments.length === attachments.length
      // One match is enough, even if another thread couldn't be read.
      if (threads.some(({ data }) => isIt(data?.messages))) return true
      // A thread that couldn't be read might be the one, so false needs them all.
      return threads.every(({ data }) => data) ? false : undefined
    },
    send: (ticket, id) => this.create(ticket, id),
  }

  #about = async (subject: string) => (await this.list()).data?.filter((ticket) => ticket.subject === subject)

  /** Messages have no id. There is one more like it, or it hasn't arrived. */
  replies = (ticket: string): Booking<Reply, number> => {
    // Counts the user's own messages with this text that hold at least these files, told by their
    // url.
    const count = async ({ text, files }: Reply) => {
      const isLike = ({ isFromAgent, body, attachments }: TicketMessage) =>
        !isFromAgent && body === text && files.every(({ url }) => attachments.some((one) => one.url === url))
      return (await this.thread(ticket)).data?.messages.filter(isLike).length
    }
    return {
      before: count,
      look: async (reply, { before = 0 }) => {
        const now = await count(reply)
        // If “ok” stood there twice before and three times now, it has arrived; still twice means
        // it hasn't.
        return now === undefined ? undefined : now > before
      },
      send: ({ text, files }, id) => this.reply(ticket, text, id, files),
    }
  }

  /**
   * Asks for 50 tickets, so a look through #about goes no further than what this gives.
   */
  list = () =>
    supportCall(this.#server, { method: 'GET', path: PATH, query: { limit: '50' } }, (answer) =>
      answer.list('tickets', readTicket, 'skip'),
    )

  thread = (id: string) =>
    supportCall(this.#server, { method: 'GET', path: apiPath`/api/support/tickets/${id}` }, readThread)

  reply(ticket: string, body: string, id: EntryId, attachments: readonly SupportAttachment[] = []) {
    const json = { body, attachments: attachments.map(supportAttachmentJson) }
    return supportCall(
      this.#server,
      { method: 'POST', path: apiPath`/api/support/tickets/${ticket}/messages`, json: withRequestId(json, id) },
      () => true,
    )
  }

  /**
   * The attachments are taken out of the ticket because the server gets them in their JSON form.
   */
  create({ attachments, ...ticket }: NewTicket, id: EntryId) {
    const json = {
      ...ticket,
      attachments: attachments.map(supportAttachmentJson),
      user_name: this.#session.getUserName() ?? '',
      user_mobile: this.#session.getUserPhone() ?? '',
    }
    return supportCall(this.#server, { method: 'POST', path: PATH, json: withRequestId(json, id) }, (answer) =>
      answer.object('ticket', readTicket),
    )
  }
}
