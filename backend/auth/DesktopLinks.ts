/*
 * Follows each code from the computer that shows it to the session a phone opens for it. `show`
 * makes the link, `waiting` finds it for a phone, `letIn` starts the session, and the computer
 * learns of it by asking `stateOf`. Whether a desktop is still signed in isn't stored here but
 * read from `Sessions`, so a session ended elsewhere also turns its link to 'out'.
 */
import { refuse } from '../answers.ts'
import type { Person } from '../people/People.ts'
import { type Session, Sessions, secret } from '../people/Sessions.ts'
import type { World } from '../World.ts'

const QR_LASTS_MS = 60_000

/** How a computer names itself. */
interface Desktop {
  readonly browser: string
  readonly os: string
  readonly ip: string
}

interface DesktopLink {
  readonly id: string
  readonly qr: string
  readonly desktop: Desktop
  readonly until: number
  /** Once somebody has let it in. */
  session?: Session
  token?: string
  linkedAt?: Date
}

/** Computers that are signed in by a phone: each shows a QR code, and the phone says yes. */
export class DesktopLinks {
  private all: DesktopLink[] = []
  private readonly sessions: Sessions
  private readonly world: World

  constructor(world: World) {
    this.world = world
    this.sessions = world.get(Sessions)
  }

  show(desktop: Desktop, isExpired: boolean): DesktopLink {
    // An expired code ends at this very moment, and since the end itself counts as too late, it is
    // dead at once.
    const until = this.world.clock.now().getTime() + (isExpired ? 0 : QR_LASTS_MS)
    const link = { id: crypto.randomUUID(), qr: `bv-link:1:${secret()}`, desktop, until }
    this.all.push(link)
    return link
  }

  /** One that can still be let in, for somebody who asks from a phone. */
  waiting(asking: Session, qr: unknown): DesktopLink {
    if (asking.device.device_type === 'desktop') fail(403, 'link_needs_phone')
    const link = this.all.find((one) => one.qr === qr)
    // Comes before the check of time, so a code that was used says so even after its minute is
    // over.
    if (link?.session) fail(409, 'link_already_used')
    if (!link || this.world.clock.now().getTime() >= link.until) refuse(410, 'This code has expired')
    return link
  }

  /**
   * Checks neither age nor earlier use, so the link should come fresh from `waiting`; a second
   * call would put a new session over the first.
   */
  letIn(link: DesktopLink, person: Person): void {
    const { browser, os } = link.desktop
    link.session = this.sessions.start(person, {
      device_id: `desktop_${link.id}`,
      device_name: browser,
      device_type: 'desktop',
      os_name: os,
      os_version: '',
      app_version: '',
    })
    link.token = this.sessions.newTokens(link.session).token
    link.linkedAt = this.world.clock.now()
  }

  linkedTo = ({ person }: Session): DesktopLink[] =>
    this.all.filter((link) => link.session?.person === person && this.isIn(link))

  remove(asking: Session, id: string): void {
    const link = this.linkedTo(asking).find((one) => one.id === id) ?? refuse(404, 'No such desktop')
    // The link itself stays in the list, so the computer that asks next hears 'out' and not a 404.
    this.sessions.end(link.session!)
  }

  /** What the computer hears when it asks how its code stands. */
  stateOf(qr: unknown): { state: 'waiting' | 'expired' | 'in' | 'out'; name?: string; token?: string | undefined } {
    const link = this.all.find((one) => one.qr === qr) ?? refuse(404, 'No such code')
    // Time matters only until somebody is let in; after that the session alone decides.
    if (!link.session) return { state: this.world.clock.now().getTime() < link.until ? 'waiting' : 'expired' }
    return this.isIn(link) ? { state: 'in', name: link.session.person.firstName, token: link.token } : { state: 'out' }
  }

  private isIn = ({ session }: DesktopLink) =>
    session !== undefined && this.sessions.of(session.person).includes(session)
}

/**
 * The same code goes out under both `code` and `error`.
 */
const fail = (status: number, code: string): never => refuse(status, { code, error: code })
