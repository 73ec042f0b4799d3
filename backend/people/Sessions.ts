/*
 * Keeps the sessions of signed-in persons and the tokens that belong to them. start makes a
 * session without tokens, and newTokens then gives it an access token and a refresh token.
 * Requests come in through asking or withToken, which look the access token up in a map, while
 * refresh trades a refresh token for a new pair. Ending a session takes away both its place in the
 * list and its access tokens. kept and takeBack carry all this to the next server as JSON.
 */
import { refuse } from '../answers.ts'
import type { World } from '../World.ts'
import { People, type Person } from './People.ts'

const TOKEN_DAYS = 30
const HOUR_MS = 3_600_000

export interface Device {
  readonly device_id: string
  readonly device_name: string
  readonly device_type: string
  readonly os_name: string
  readonly os_version: string
  readonly app_version: string
  readonly ip_address?: string
  readonly login_location?: string
}

export interface Session {
  readonly id: string
  readonly person: Person
  readonly device: Device
  readonly loginAt: Date
  lastActiveAt: Date
  /** The refresh token in use, and those handed out after it that nobody has used yet. */
  refreshToken: string
  nextRefreshTokens: string[]
}

interface Tokens {
  readonly token: string
  readonly refresh_token: string
  readonly expires_at: string
}

/** Who is signed in, on which phones. */
export class Sessions {
  private all: Session[] = []
  private readonly accessTokens = new Map<string, { session: Session; until: number }>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    const atLimit = world.get(People).known('9000000008')
    // The device ids differ, so the second sign-in doesn't take the place of the first.
    for (const name of ['Old phone', 'Counter phone']) {
      this.start(atLimit, {
        ...NO_DEVICE,
        device_id: `dev_${name}`,
        device_name: name,
        os_name: 'Android',
        os_version: '11',
      })
    }
    const owner = world.get(People).known('9000000001')
    for (const [hours, device] of OWNERS) {
      const session = this.start(
        owner,
        { ...NO_DEVICE, ...device },
        new Date(world.clock.now().getTime() - 72 * HOUR_MS),
      )
      // start sets the last activity to the time of sign-in, so it has to be changed afterwards:
      // 1.5 hours ago for the tablet, though it signed in 72 hours ago.
      session.lastActiveAt = new Date(world.clock.now().getTime() - hours * HOUR_MS)
    }
    world.shows('sessions', () =>
      this.all.map(({ id, person, device }) => ({ id, phone: person.phone, device_id: device.device_id })),
    )
  }

  /**
   * Compares the objects themselves, not their ids, so a session must hold the same object that
   * People holds. The result is a new array, which lets callers end sessions while they loop over
   * it.
   */
  of = (person: Person): Session[] => this.all.filter((session) => session.person === person)

  /** A phone that signs in again takes the place of its earlier session. */
  start(person: Person, device: Device, loginAt = this.world.clock.now()): Session {
    const sameDevice = (session: Session) => session.device.device_id === device.device_id
    // An empty device_id matches nothing: phones that don't say who they are each get a session of
    // their own.
    for (const old of this.of(person)) if (device.device_id && sameDevice(old)) this.end(old)
    const session: Session = {
      id: crypto.randomUUID(),
      person,
      device,
      loginAt,
      lastActiveAt: loginAt,
      refreshToken: '',
      nextRefreshTokens: [],
    }
    this.all.push(session)
    return session
  }

  /** Who is signed in, for the server that comes after this one. */
  kept(): string {
    // JSON can't hold a Map, so each token is written with the id of its session and tied to it
    // again in takeBack.
    const tokens = [...this.accessTokens].map(([token, { session, until }]) => ({ token, id: session.id, until }))
    return JSON.stringify({ sessions: this.all, tokens })
  }

  /** Whoever was new there is unknown here, and signs in again. */
  takeBack(kept: string): void {
    const { sessions, tokens } = JSON.parse(kept) as {
      sessions: Session[]
      tokens: { token: string; id: string; until: number }[]
    }
    // JSON made copies of the persons and strings of the dates. Both are put right here, or
    // comparing persons by identity and getTime would fail.
    this.all = sessions.flatMap((session) => {
      const person = this.world.get(People).withId(session.person.id)
      return person
        ? { ...session, person, loginAt: new Date(session.loginAt), lastActiveAt: new Date(session.lastActiveAt) }
        : []
    })
    for (const { token, id, until } of tokens) {
      const session = this.all.find((one) => one.id === id)
      // A token whose session was left out above is dropped with it.
      if (session) this.accessTokens.set(token, { session, until })
    }
  }

  end(session: Session): void {
    // Once out of the list, the session can't be found by refresh either, so its refresh tokens
    // are dead too.
    this.all = this.all.filter((one) => one !== session)
    this.expire(session.person, session)
  }

  /** The access tokens stop working; a refresh still gives new ones. */
  expire(person: Person, only?: Session): void {
    // Deleting from a Map while looping over it is allowed and skips no entry.
    for (const [token, { session }] of this.accessTokens) {
      if (session.person === person && (!only || session === only)) this.accessTokens.delete(token)
    }
  }

  newTokens(session: Session): Tokens {
    const until = this.world.clock.now().getTime() + TOKEN_DAYS * 86_400_000
    const { id, tenantId, role } = session.person
    // exp counts in whole seconds, until in milliseconds. withToken goes by the until in the map
    // and doesn't read the claims.
    const claims = { sub: id, tenant_id: tenantId, role, exp: Math.floor(until / 1000) }
    const token = [{ alg: 'none', typ: 'JWT' }, claims].map(encoded).concat(secret()).join('.')
    this.accessTokens.set(token, { session, until })
    const refresh = secret()
    // With A in use, a refresh gives B, and A again gives C: A stays and [B, C] wait. Whoever then
    // sends C makes it the one in use, and A and B are worth nothing.
    if (session.refreshToken) session.nextRefreshTokens.push(refresh)
    else session.refreshToken = refresh
    return { token, refresh_token: refresh, expires_at: new Date(until).toISOString() }
  }

  /** The old token serves until a new one has been used, so a lost answer locks nobody out. */
  refresh(refreshToken: unknown, personId: unknown): Tokens {
    const session = this.all.find(
      (one) =>
        one.person.id === personId &&
        (one.refreshToken === refreshToken || one.nextRefreshTokens.includes(refreshToken as string)),
    )
    if (!session?.person.isActive) refuse(401, 'session_ended')
    // This must come before newTokens, which adds the next token to the emptied list.
    if (session.refreshToken !== refreshToken) {
      session.refreshToken = refreshToken as string
      session.nextRefreshTokens = []
    }
    return this.newTokens(session)
  }

  /** For a socket, which carries its token in the address. */
  withToken(token: string | null): Session {
    const known = this.accessTokens.get(token ?? '')
    const now = this.world.clock.now()
    // A token is already too old at the very millisecond of until. Being switched off counts here
    // too, whatever the token says.
    if (!known || known.until <= now.getTime() || !known.session.person.isActive) refuse(401, 'Unauthorized')
    known.session.lastActiveAt = now
    return known.session
  }

  asking(headers: Headers): Session {
    const session = this.withToken(headers.get('Authorization')?.replace(/^Bearer /, '') ?? null)
    const tenant = headers.get('X-Tenant-ID')
    // The header may be missing; only one that names another tenant is refused.
    if (tenant !== null && tenant !== session.person.tenantId) refuse(403, 'This is not your tenant')
    return session
  }
}

const NO_DEVICE: Device = {
  device_id: '',
  device_name: 'Unknown Device',
  device_type: 'mobile',
  os_name: '',
  os_version: '',
  app_version: '',
}

/** Where the owner is signed in besides, and how many hours ago he was there. */
const OWNERS: readonly (readonly [hours: number, device: Partial<Device>])[] = [
  [
    1.5,
    {
      device_id: 'dev_tablet',
      device_name: 'Tablet at the counter',
      device_type: 'tablet',
      os_name: 'Android',
      os_version: '13',
      app_version: '2.2.80',
      ip_address: '103.21.58.9',
      login_location: 'Bengaluru, Karnataka',
    },
  ],
  [
    30,
    {
      device_id: 'dev_computer',
      device_name: 'Office computer',
      device_type: 'desktop',
      os_name: 'Windows',
      os_version: '11',
      ip_address: '103.21.58.14',
    },
  ],
]

/**
 * Takes only the keys that NO_DEVICE has, and only strings. So ip_address and login_location never
 * come from the fields, and a number sent as os_version leaves the default.
 */
export function deviceOf(fields: Record<string, unknown>): Device {
  const sent = Object.keys(NO_DEVICE).filter((key) => typeof fields[key] === 'string')
  return { ...NO_DEVICE, ...Object.fromEntries(sent.map((key) => [key, fields[key]])) }
}

export const secret = (): string => `${crypto.randomUUID()}${crypto.randomUUID()}`.replaceAll('-', '')

/**
 * Base64 in the form for URLs, without padding. btoa throws on characters beyond Latin-1, so the
 * parts must keep to those.
 */
const encoded = (part: object): string =>
  btoa(JSON.stringify(part)).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')
