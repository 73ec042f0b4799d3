import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import type { Attachment } from './ChatMedia.ts'
import { type GroupPolicy, openPolicy } from './groupPolicy.ts'

/** As it goes over the line. */
export interface Message {
  readonly id: string
  readonly group_id: string
  readonly seq: number
  readonly client_msg_id: string
  readonly body: string
  readonly kind: string
  readonly attachments: readonly Attachment[]
  readonly created_at: string
  readonly sender_id: string | null
  readonly sender_name: string
  /** On whose behalf the desk speaks. */
  readonly actor_name?: string
  readonly reply_to_id: string | null
  readonly hidden: boolean
  readonly metadata: Readonly<Record<string, unknown>>
  readonly message_key?: string
  readonly params?: Readonly<Record<string, unknown>>
}

export type NewMessage = Partial<Omit<Message, 'id' | 'group_id' | 'seq'>>

/** How far one member has come. */
interface Membership {
  lastReadSeq: number
  muted: boolean
  readonly delivered: Set<string>
  readonly read: Set<string>
  readonly readTimes: Map<string, string>
  readonly hiddenForMe: Set<string>
}

export interface Workspace {
  readonly scope: string
  readonly label: string
  readonly template: string
  readonly shop_ids: readonly string[]
  readonly revision: number
}

export interface GroupForm {
  readonly id: string
  readonly tenantId: string
  name: string
  readonly kind: 'shop' | 'dm' | 'ops'
  readonly shopId?: string
  readonly profile?: string
  workspace?: Workspace
  readonly imageLimitKb?: number
  readonly pictureLimitKb?: number
  readonly belongs: (person: Person) => boolean
  /** What was written before the world began: so many messages, each made by its number. */
  readonly past?: { readonly count: number; readonly write: (seq: number) => NewMessage }
  readonly unreadAtStart?: number | ((person: Person) => number)
  readonly mutedAtStart?: boolean
  /** Who made it by hand, and when. */
  readonly createdBy?: Person
  readonly createdAt?: string
  readonly policy?: Partial<GroupPolicy>
}

export class Group {
  readonly form: GroupForm
  readonly id: string
  policy: GroupPolicy
  /** The group's own picture; each change of it is a new revision. */
  picture = { url: '', revision: 0 }
  /** Rises with each change of who may enter by hand. */
  rosterRevision = 1
  private readonly byHand = new Map<string, boolean>()
  private readonly memberships = new Map<string, Membership>()
  private written: Message[] | undefined

  constructor(form: GroupForm) {
    this.form = form
    this.id = form.id
    this.policy = { ...openPolicy(), ...form.policy }
  }

  get imageLimitKb(): number | undefined {
    return this.form.imageLimitKb
  }

  /** Message n stands at n - 1. Ten thousand of them are made only when somebody looks. */
  get messages(): readonly Message[] {
    return this.all()
  }

  get lastSeq(): number {
    return this.written?.length ?? this.form.past?.count ?? 0
  }

  /** Known without making all the others. */
  get last(): Message | undefined {
    return this.written ? this.written.at(-1) : this.lastSeq ? this.past(this.lastSeq) : undefined
  }

  belongs = (person: Person): boolean => person.isActive && this.includes(person)

  /** Also somebody who is switched off, and so reads nothing. */
  includes = (person: Person): boolean =>
    person.tenantId === this.form.tenantId && (this.byHand.get(person.id) ?? this.form.belongs(person))

  /** Not by the rule of a shop. */
  isByHand = (person: Person): boolean => this.form.kind === 'ops' || this.byHand.has(person.id)

  /** Whatever the group's own rule says of him. */
  setMember(person: Person, isMember: boolean): void {
    this.byHand.set(person.id, isMember)
    this.rosterRevision += 1
  }

  /** 403 for everybody else. */
  of(person: Person): Membership {
    if (!this.belongs(person)) refuse(403, { code: 'not_a_member', error: 'You are not a member of this group' })
    const known = this.memberships.get(person.id)
    if (known) return known
    const { past, unreadAtStart = 0, mutedAtStart = false } = this.form
    const unread = typeof unreadAtStart === 'function' ? unreadAtStart(person) : unreadAtStart
    const membership = {
      lastReadSeq: Math.max(0, (past?.count ?? 0) - unread),
      muted: mutedAtStart,
      delivered: new Set<string>(),
      read: new Set<string>(),
      readTimes: new Map<string, string>(),
      hiddenForMe: new Set<string>(),
    }
    this.memberships.set(person.id, membership)
    return membership
  }

  add(message: NewMessage): Message {
    const added = this.whole(this.lastSeq + 1, { ...message }, crypto.randomUUID())
    this.all().push(added)
    return added
  }

  /** Gone for everybody. Its place stays. */
  hide = (message: Message): Message => this.put(emptied(message))

  /** In the place of what was said before. */
  put(message: Message): Message {
    this.all()[message.seq - 1] = message
    return message
  }

  /** What this member may see of a message. */
  shown = (message: Message, { hiddenForMe }: Membership): Message =>
    hiddenForMe.has(message.id) ? emptied(message) : message

  private all(): Message[] {
    this.written ??= Array.from({ length: this.lastSeq }, (_, index) => this.past(index + 1))
    return this.written
  }

  private past(seq: number): Message {
    return this.whole(seq, this.form.past!.write(seq), demoMessageId(this.id, seq))
  }

  private whole(seq: number, message: NewMessage, id: string): Message {
    return {
      client_msg_id: '',
      body: '',
      kind: 'text',
      attachments: [],
      created_at: new Date(0).toISOString(),
      sender_id: null,
      sender_name: '',
      reply_to_id: null,
      hidden: false,
      metadata: {},
      ...message,
      id,
      group_id: this.id,
      seq,
    }
  }
}

/** Known without making the message: a reply names it. */
export const demoMessageId = (groupId: string, seq: number): string =>
  groupId.slice(0, 24) + seq.toString(16).padStart(12, '0')

const emptied = ({ message_key: _key, params: _params, ...message }: Message): Message => ({
  ...message,
  body: '',
  attachments: [],
  metadata: {},
  hidden: true,
})
