/*
 * Decides what a person gets once his number is proven: a session with tokens, or a pending token
 * that waits for a second factor. Both paths end in login, which keeps the device limit and builds
 * the answer. Pending sign-ins, recovery codes and blocked numbers live in this object's memory.
 * Callers ask refuseBlocked themselves, since neither path looks at the blocked numbers.
 */
import { refuse } from '../answers.ts'
import { People, type Person } from '../people/People.ts'
import { type Device, type Session, Sessions, secret } from '../people/Sessions.ts'
import type { World } from '../World.ts'
import { PhoneCodes } from './PhoneCodes.ts'

/** What follows when somebody has proved that a number is his. */
export class SignIn {
  private readonly secondFactors = new Map<string, { person: Person; codeId: string; device: Device }>()
  private readonly recoveryCodes = new Map<string, Person>()
  private readonly blocked = new Set<string>()
  private readonly people: People
  private readonly sessions: Sessions
  private readonly codes: PhoneCodes

  constructor(world: World) {
    this.people = world.get(People)
    this.sessions = world.get(Sessions)
    this.codes = world.get(PhoneCodes)
  }

  block = (phone: string, isBlocked: boolean): void => {
    if (isBlocked) this.blocked.add(phone)
    else this.blocked.delete(phone)
  }

  refuseBlocked(phone: string): void {
    // An unknown number has no isActive, so the strict false lets it pass unless it was blocked;
    // it may still open a firm.
    if (this.blocked.has(phone) || this.people.withPhone(phone)?.isActive === false) {
      refuse(401, 'This number is blocked')
    }
  }

  /** A login, or the second factor that it needs first. */
  withNumber(person: Person, device: Device): object {
    if (!person.hasSecondFactor) return this.login(person, device)
    const token = secret()
    // Keeps the device of the first step, because login needs it and the second step is given
    // none.
    this.secondFactors.set(token, { person, codeId: this.codes.send(person.phone), device })
    return { requires_2fa: true, pending_token: token }
  }

  withSecondFactor(token: unknown, code: unknown): object {
    const pending = this.secondFactors.get(token as string) ?? refuse(401, 'Please sign in again')
    // The recovery code must belong to the person who is pending. Any other code goes on to the
    // check of the one that was sent.
    if (this.recoveryCodes.get(code as string) === pending.person) this.recoveryCodes.delete(code as string)
    else this.codes.check(pending.codeId, code)
    // Reached only with a good code: a wrong one throws above, and the pending token can be tried
    // again.
    this.secondFactors.delete(token as string)
    return this.login(pending.person, pending.device)
  }

  /** For who has lost his second factor. It serves once. */
  newRecoveryCode(person: Person): string {
    // Ten characters with a dash in the middle: abcdefghij becomes abcde-fghij.
    const code = secret().slice(0, 10).replace(/^.{5}/, '$&-')
    this.recoveryCodes.set(code, person)
    return code
  }

  login(person: Person, device: Device) {
    // The same device does not count against itself. With a limit of 2, two other devices refuse a
    // third, but signing in anew from one of the two leaves one other and passes.
    const others = this.sessions.of(person).filter((session) => session.device.device_id !== device.device_id)
    if (others.length >= person.maxDevices) {
      refuse(409, {
        error: 'device_limit_reached',
        message: 'Maximum device limit reached. Please logout from another device to continue.',
        active_sessions: others.map((session) => sessionJson(session)),
        max_devices: person.maxDevices,
      })
    }
    const session = this.sessions.start(person, device)
    return {
      ...this.sessions.newTokens(session),
      session_id: session.id,
      user: userJson(person),
      tenant: this.people.tenant(person.tenantId),
    }
  }
}

export const userJson = (person: Person) => ({
  id: person.id,
  username: person.firstName.toLowerCase(),
  email: person.email,
  first_name: person.firstName,
  last_name: person.lastName,
  role: person.role,
  phone: person.phone,
  tag_line: person.tagLine,
  is_active: person.isActive,
})

/**
 * Without a current session nothing is marked as current, as in the list that a refused login
 * sends.
 */
export const sessionJson = (session: Session, current?: Session) => ({
  session_id: session.id,
  ...session.device,
  last_active_at: session.lastActiveAt.toISOString(),
  login_at: session.loginAt.toISOString(),
  created_at: session.loginAt.toISOString(),
  is_current: session === current,
  is_active: true,
})
