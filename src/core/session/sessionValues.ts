import type { Preferences } from '#platform/preferences/Preferences.ts'
import type { Secrets } from '#platform/secrets/Secrets.ts'
import { isJsonObject } from '../json/JsonObject.ts'
import { WrongJson } from '../json/WrongJson.ts'

/** Who is signed in, as the phone's preferences keep it. An empty text is a value. */
export interface SessionValues {
  readonly userId?: string
  readonly tenantId?: string
  readonly userName?: string
  readonly userEmail?: string
  readonly userRole?: string
  readonly userPhone?: string
  /** The greeting that he has chosen for himself. */
  readonly tagLine?: string
  /** Random for each sign-in, and stored beside the tokens too: it proves that both belong together. */
  readonly stamp?: string
}

const KEYS: Readonly<Record<keyof SessionValues, string>> = {
  userId: 'user_id',
  tenantId: 'tenant_id',
  userName: 'user_name',
  userEmail: 'user_email',
  userRole: 'user_role',
  userPhone: 'user_phone',
  tagLine: 'selected_tagline',
  stamp: 'session_stamp',
}
const SESSION_ID = 'session_id'

/** On which windows tell each other of sign-ins, sign-outs and renewed tokens; also the lock of what is stored. */
export const SESSION_TOPIC = 'session'
export const TOKEN = 'auth_token'
/** Copies of what the preferences keep: a browser writes those seconds later, and may be dead by then. */
export const VALUES = 'session_values'

/** Stands while entries of an ended session may still lie on the phone. */
const SIGNED_OUT = 'signed_out'

export function readValues(json: string | undefined): SessionValues | undefined {
  if (json === undefined) return undefined
  const stored: unknown = JSON.parse(json)
  if (!isJsonObject(stored)) throw new WrongJson(VALUES, 'an object', stored)
  const textOf = (name: string) => {
    const value = stored[name] ?? undefined
    if (value !== undefined && typeof value !== 'string') throw new WrongJson(name, 'a text', value)
    return value
  }
  return Object.fromEntries(Object.keys(KEYS).map((name) => [name, textOf(name)]))
}

/** "tenant/user": what belongs to one person is kept under it. */
export const ownerOf = ({ userId, tenantId }: SessionValues): string | undefined =>
  userId ? `${tenantId ?? ''}/${userId}` : undefined

/** Who is signed in, for the service worker: it can't read preferences. */
export async function storedOwner(secrets: Pick<Secrets, 'read'>): Promise<string | undefined> {
  const values = readValues(await secrets.read(VALUES))
  return values && (await secrets.read(TOKEN)) ? ownerOf(values) : undefined
}

/** `AuthService.stamp`, for the same. */
export const storedStamp = async (secrets: Pick<Secrets, 'read'>): Promise<string | undefined> =>
  readValues(await secrets.read(VALUES))?.stamp

export class SessionPreferences {
  private readonly preferences: Preferences

  constructor(preferences: Preferences) {
    this.preferences = preferences
  }

  read(): SessionValues {
    if (this.preferences.containsKey(SIGNED_OUT)) return {}
    return Object.fromEntries(Object.entries(KEYS).map(([name, key]) => [name, this.preferences.getString(key)]))
  }

  write(values: SessionValues) {
    for (const [name, key] of Object.entries(KEYS)) {
      const value = values[name as keyof SessionValues]
      if (value !== undefined) this.set(key, value)
    }
    if (!this.preferences.remove(SIGNED_OUT)) throw new Error(NOT_STORED)
  }

  get sessionId(): string | undefined {
    return this.preferences.getString(SESSION_ID)
  }

  set sessionId(id: string) {
    this.set(SESSION_ID, id)
  }

  markSignedOut() {
    this.preferences.setString(SIGNED_OUT, 'true')
  }

  isMarkedSignedOut(): boolean {
    return this.preferences.containsKey(SIGNED_OUT)
  }

  unmark() {
    this.preferences.remove(SIGNED_OUT)
  }

  /** false when an entry is still there. */
  removeAll(): boolean {
    return [...Object.values(KEYS), SESSION_ID].map((key) => this.preferences.remove(key)).every(Boolean)
  }

  private set(key: string, value: string) {
    if (!this.preferences.setString(key, value)) throw new Error(NOT_STORED)
  }
}

const NOT_STORED = 'This phone could not store the sign-in. Please free some space and try again.'
