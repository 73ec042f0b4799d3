import { refuse } from '../answers.ts'
import type { ServerSocket } from '../LiveSockets.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'

interface SaidLine {
  readonly from: string
  readonly text: string
  readonly attachments: readonly unknown[]
}

interface SupportSession {
  readonly id: string
  readonly code: string
  readonly person: Person
  isOpen: boolean
  /** Who is in it. */
  agent: string
  consent: { readonly screen: boolean; readonly control: boolean }
  readonly lines: SaidLine[]
  /** How many pictures have come, and the newest one. */
  frames: number
  frame: Uint8Array<ArrayBuffer>
  line: ServerSocket | undefined
  /** What waits until the phone has a line again. */
  untold: object[]
}

const NO_CONSENT = { screen: false, control: false }

/** Live help: who has asked for it, what the agents see, and what both write. */
export class SupportSessions {
  private readonly all: SupportSession[] = []

  constructor(world: World) {
    world.shows('support_sessions', () =>
      this.all.map(({ id, code, person, isOpen, agent, consent, lines, frames, frame }) => ({
        id,
        code,
        phone: person.phone,
        is_open: isOpen,
        agent,
        consent,
        lines,
        frames,
        frame_size: frame.length,
      })),
    )
  }

  /** One for each person: whoever asks again hasn't heard of the first. */
  open(person: Person): SupportSession {
    for (const older of this.all) if (older.person === person) this.end(older)
    const session: SupportSession = {
      id: crypto.randomUUID(),
      code: String(crypto.getRandomValues(new Uint32Array(1))[0]! % 1_000_000).padStart(6, '0'),
      person,
      isOpen: true,
      agent: '',
      consent: NO_CONSENT,
      lines: [],
      frames: 0,
      frame: new Uint8Array(),
      line: undefined,
      untold: [],
    }
    this.all.push(session)
    return session
  }

  own(person: Person, id: string | null): SupportSession {
    return this.all.find((one) => one.id === id && one.person === person) ?? refuse(404, 'You have no such session')
  }

  /** The newest one of this person. */
  newest = (person: Person): SupportSession | undefined => this.all.findLast((one) => one.person === person)

  /** A phone whose line was down at the end hears of it here: a refused line would only be tried again. */
  join(session: SupportSession, line: ServerSocket): void {
    if (!session.isOpen) {
      line.send({ type: 'session_ended' })
      return
    }
    session.line = line
    line.onClose(() => {
      if (session.line === line) session.line = undefined
    })
    line.onText((text) => this.hear(session, JSON.parse(text)))
    line.onBytes((bytes) => {
      session.frames += 1
      session.frame = bytes
    })
    for (const message of session.untold.splice(0)) line.send(message)
  }

  say(session: SupportSession, text: string, attachments: readonly unknown[]): void {
    session.lines.push({ from: session.agent, text, attachments })
    this.tell(session, { type: 'chat', from: session.agent, data: { text, attachments } })
  }

  /** What only counts at this moment is lost without a line. */
  point = (session: SupportSession, message: object): void => session.line?.send(message)

  tell(session: SupportSession, message: object): void {
    if (session.line) session.line.send(message)
    else session.untold.push(message)
  }

  /** `isTold`: the phone has said so itself. */
  end(session: SupportSession, isTold = false): void {
    if (!session.isOpen) return
    session.isOpen = false
    if (!isTold) this.tell(session, { type: 'session_ended' })
  }

  private hear(session: SupportSession, message: { type?: string; from?: string; data?: Record<string, unknown> }) {
    const { type, from = '', data = {} } = message
    if (type === 'consent') session.consent = { screen: data.screen === true, control: data.control === true }
    else if (type === 'end_session') this.end(session, true)
    else if (type === 'chat') {
      const attachments = Array.isArray(data.attachments) ? data.attachments : []
      session.lines.push({ from, text: String(data.text ?? ''), attachments })
    }
  }
}
