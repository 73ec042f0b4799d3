/*
 * Keeps support tickets with their messages, and requests to be called back, in two lists in
 * memory. On start it writes two demo tickets for every person and six call-backs for one of them,
 * dated backwards from the world's clock. All messages go through `say`, which adds them at the
 * end, so the last message tells when a ticket changed and who wrote last. Tickets and call-backs
 * belong to a Person object and are matched by identity, so callers must pass the object itself,
 * not a copy.
 */
import { refuse } from '../answers.ts'
import { demoId } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import type { World } from '../World.ts'

export const AGENT = 'Neha'
const HOUR_MS = 3_600_000

interface Message {
  readonly sender_role: 'agent' | 'user'
  readonly sender_name: string
  readonly body: string
  readonly attachments: readonly unknown[]
  readonly created_at: string
}

interface Ticket {
  readonly id: string
  readonly person: Person
  readonly subject: string
  readonly category: string
  readonly priority: string
  readonly created_at: string
  status: string
  readonly messages: Message[]
}

interface CallBack {
  readonly id: string
  readonly person: Person
  readonly reason: string
  readonly note: string
  readonly user_mobile: string
  readonly preferred_time: string | undefined
  readonly created_at: string
  status: string
}

/**
 * The text and attachments of a new ticket are not fields of the ticket: `open` splits them off
 * and makes them its first message.
 */
type NewTicket = Pick<Ticket, 'subject' | 'category' | 'priority'> & Pick<Message, 'body' | 'attachments'>
type NewCallBack = Pick<CallBack, 'reason' | 'note' | 'user_mobile' | 'preferred_time'>

/** What people have written to the support, and by whom they want to be called. */
export class SupportDesk {
  private readonly tickets: Ticket[] = []
  private readonly callBacks: CallBack[] = []
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const people = world.get(People)
    for (const person of people.all) {
      const resolved = this.demoTicket(person, 'The app asked for the code twice', 'app_issue', 80, 'resolved')
      // The answer is dated 76 hours back, four hours after the question. Messages must be added
      // oldest first, because the last one in the list is taken for the newest.
      this.say(resolved, 'agent', 'Your number is set right now. Please sign in once more.', [], 76)
      const answered = this.demoTicket(person, 'Last night’s sale isn’t in the report', 'data_issue', 5, 'answered')
      this.say(answered, 'agent', 'Which shop is it, please? A photo of the page would help.', [], 2)
    }
    const owner = people.known('9000000001')
    const reasons = ['Billing', 'Sales', 'Stock / Inventory', 'Login / Account', 'Other', 'Sales']
    // The position pairs each status with its reason and also sets the age: the first is from now,
    // the sixth from 150 hours ago.
    for (const [at, status] of ['new', 'calling', 'done', 'cancelled', 'scheduled', 'done'].entries()) {
      const call = { reason: reasons[at]!, note: '', user_mobile: owner.phone, preferred_time: undefined }
      this.callBacks.push({
        id: demoId(`call-back ${at}`),
        person: owner,
        ...call,
        status,
        created_at: this.ago(at * 30),
      })
    }
    // `ticketJson` leaves the messages out, so they are put back here.
    world.shows('support_tickets', () => this.tickets.map((one) => ({ ...ticketJson(one), messages: one.messages })))
    world.shows('support_callbacks', () => this.callBacks.map(callBackJson))
  }

  /**
   * Sorting comes before the cut, so the 50 kept are those with the latest messages. The filter
   * has already made a new array, and the stored order does not change.
   */
  ticketsOf = (person: Person): Ticket[] =>
    this.tickets
      .filter((one) => one.person === person)
      .sort((a, b) => changedAt(b).localeCompare(changedAt(a)))
      .slice(0, 50)

  /**
   * Somebody else's ticket gives the same answer as an unknown id, so the answer does not tell
   * whether it exists.
   */
  ownTicket = (person: Person, id: string): Ticket =>
    this.tickets.find((one) => one.id === id && one.person === person) ?? refuse(404, 'You have no such ticket')

  open(person: Person, { body, attachments, ...ticket }: NewTicket): Ticket {
    const made = { id: crypto.randomUUID(), person, ...ticket, status: 'open', created_at: this.ago(0), messages: [] }
    this.tickets.push(made)
    this.say(made, 'user', body, attachments)
    return made
  }

  /**
   * A new message from the user opens the ticket again, even one that was resolved.
   */
  write(ticket: Ticket, body: string, attachments: readonly unknown[]): void {
    this.say(ticket, 'user', body, attachments)
    ticket.status = 'open'
  }

  /** What an agent does; without a text he only says how far it is. */
  answer(id: string, body: string, status: string): void {
    const ticket = this.tickets.find((one) => one.id === id) ?? refuse(404, 'No such ticket')
    if (body) this.say(ticket, 'agent', body, [])
    // A given status wins. Without one, a text makes the ticket 'answered', and with neither it
    // stays as it was: text and 'resolved' give 'resolved', text alone gives 'answered'.
    ticket.status = status || (body ? 'answered' : ticket.status)
  }

  callBacksOf = (person: Person): CallBack[] =>
    this.callBacks
      .filter((one) => one.person === person)
      .sort((a, b) => b.created_at.localeCompare(a.created_at))
      .slice(0, 50)

  askToCall(person: Person, call: NewCallBack): CallBack {
    const made = { id: crypto.randomUUID(), person, ...call, status: 'new', created_at: this.ago(0) }
    this.callBacks.push(made)
    return made
  }

  /**
   * Hands out the stored object itself, so a status set on it stays in the list.
   */
  callback = (id: string): CallBack => this.callBacks.find((one) => one.id === id) ?? refuse(404, 'No such call-back')

  private demoTicket(person: Person, subject: string, category: string, hours: number, status: string): Ticket {
    // Phone and subject together keep the ids apart, as each person gets two demo tickets with
    // different subjects.
    const id = demoId(`ticket ${person.phone} ${subject}`)
    const ticket: Ticket = {
      id,
      person,
      subject,
      category,
      priority: 'normal',
      status,
      created_at: this.ago(hours),
      messages: [],
    }
    this.tickets.push(ticket)
    this.say(ticket, 'user', `${subject}. Please look into it.`, [], hours)
    return ticket
  }

  private say(ticket: Ticket, role: Message['sender_role'], body: string, attachments: readonly unknown[], hours = 0) {
    const sender_name = role === 'agent' ? AGENT : fullName(ticket.person)
    ticket.messages.push({ sender_role: role, sender_name, body, attachments, created_at: this.ago(hours) })
  }

  /**
   * Counts back from the world's clock, not the computer's. Being a field, it is set before the
   * constructor's body runs, which already needs it.
   */
  private ago = (hours: number) => new Date(this.world.clock.now().getTime() - hours * HOUR_MS).toISOString()
}

/**
 * A ticket without messages counts as changed when it was made.
 */
const changedAt = ({ messages, created_at }: Ticket) => messages.at(-1)?.created_at ?? created_at

export const ticketJson = (ticket: Ticket) => {
  const { person, messages, ...rest } = ticket
  return {
    ...rest,
    user_mobile: person.phone,
    last_msg_by: messages.at(-1)?.sender_role,
    updated_at: changedAt(ticket),
  }
}

export const callBackJson = ({ person, ...callBack }: CallBack) => ({ ...callBack, user_name: fullName(person) })
