import { createAtom } from 'mobx'
import type { Locks } from '#platform/locks/Locks.ts'
import type { Secrets } from '#platform/secrets/Secrets.ts'
import type { Windows } from '#platform/windows/Windows.ts'
import type { App } from '../App.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { PuraniAppSafai } from './PuraniAppSafai.ts'
import { REFRESH_TOKEN, RENEWED, SessionTokens } from './SessionTokens.ts'
import {
  ownerOf,
  readValues,
  SESSION_TOPIC,
  SessionPreferences,
  type SessionValues,
  TOKEN,
  VALUES,
} from './sessionValues.ts'

export interface NewSession {
  readonly token: string
  readonly refreshToken?: string
  readonly userId: string
  readonly tenantId?: string
  readonly userName: string
  readonly email: string
  readonly role: string
  readonly phone?: string
  readonly tagLine?: string
}

const STAMP = 'session_stamp'
const SESSION_ID = 'session_id'
const ALL_SECRETS = [TOKEN, REFRESH_TOKEN, STAMP, VALUES, SESSION_ID]
const LAST_USER = 'share_in_last_user'

/**
 * Who is signed in on this phone. `generation` moves with every sign-in and sign-out, here or in another window:
 * work that began under an earlier one belongs to somebody else.
 */
export class AuthService {
  private newest = 0
  /** Lets views and computed values of the last session notice that it has ended. */
  private readonly seen = createAtom('session')
  private readonly secrets: Secrets
  private readonly locks: Locks
  private readonly windows: Windows
  private readonly preferences: SessionPreferences
  private readonly cleanUp: PuraniAppSafai
  private readonly lastUser: { get(): string; set(id: string): void }
  private readonly changed = new Set<() => void>()
  private readonly expired = new Set<() => void>()
  private readonly otherUser = new Set<() => unknown>()
  private readonly notStored = new Set<() => void>()
  private values: SessionValues
  private readonly tokens: SessionTokens
  /** Whether a session lies here that the preferences don't know is certain only after this. */
  private readonly settled: Promise<void>

  constructor(app: App) {
    const { preferences, secrets, locks, windows } = app.platform
    this.secrets = secrets
    this.locks = locks
    this.windows = windows
    this.preferences = new SessionPreferences(preferences)
    this.cleanUp = app.get(PuraniAppSafai)
    this.lastUser = {
      get: () => preferences.getString(LAST_USER, ''),
      set: (id) => void preferences.setString(LAST_USER, id),
    }
    this.values = this.preferences.read()
    this.tokens = new SessionTokens(app.platform, {
      generation: () => this.generation,
      stamp: () => this.values.stamp,
      inTurn: (step) => this.inTurn(step),
      readSecret: (name) => this.readSecret(name),
      areSecretsOurs: () => this.tokensAreOurs(),
      onNotStored: () => callAll(this.notStored),
    })
    this.settled = this.inTurn(() => this.settle()).catch(() => {})
    windows.hear(SESSION_TOPIC, (message) => {
      if (message !== RENEWED) this.become(message as SessionValues)
    })
  }

  get generation(): number {
    this.seen.reportObserved()
    return this.newest
  }

  /** Ask the answer after a wait: whether the session is still the one of now. */
  sameAsNow(): () => boolean {
    const { generation } = this
    return () => generation === this.generation
  }

  /** Known at once. */
  get owner(): string | undefined {
    return ownerOf(this.values)
  }

  /** Random for each sign-in: whoever had the phone before can't have written it beside anything. */
  get stamp(): string | undefined {
    return this.values.stamp
  }

  getTenantId = () => this.values.tenantId
  getUserId = () => this.values.userId
  getUserName = () => this.values.userName
  getUserEmail = () => this.values.userEmail
  getUserRole = () => this.values.userRole
  getUserPhone = () => this.values.userPhone
  getTagLine = () => this.values.tagLine
  getSessionId = () => (this.values.userId ? this.preferences.sessionId : undefined)

  /** Waits for a sign-in or sign-out that is still being stored. Rejects while the phone's secrets can't be read. */
  async getToken(): Promise<string | undefined> {
    if (!this.values.userId) await this.settled
    return this.values.userId ? this.tokens.get() : undefined
  }

  async getRefreshToken(): Promise<string | undefined> {
    return this.values.userId ? this.tokens.getRefreshToken() : undefined
  }

  /** Another window may have stored a newer one. */
  rereadToken(): Promise<string | undefined> {
    this.tokens.doubt()
    return this.getToken()
  }

  async isAuthenticated(): Promise<boolean> {
    return Boolean(await this.getToken())
  }

  /** Hears every sign-in and sign-out. Whatever holds a user's data empties itself here. */
  onChange(listener: () => void): () => void {
    this.changed.add(listener)
    return () => void this.changed.delete(listener)
  }

  /** Hears once that the server has ended the session. */
  onExpired(listener: () => void): () => void {
    this.expired.add(listener)
    return () => void this.expired.delete(listener)
  }

  /** Hears that the phone is too full for renewed tokens: after a restart of the app the user may have to sign in. */
  onNotStored(listener: () => void): () => void {
    this.notStored.add(listener)
    return () => void this.notStored.delete(listener)
  }

  /** Another person than the last one has signed in: what still waits for that one is dropped here. */
  onOtherUser(listener: () => unknown): () => void {
    this.otherUser.add(listener)
    return () => void this.otherUser.delete(listener)
  }

  async saveSession(next: NewSession): Promise<void> {
    const sameUser = this.values.userId === next.userId
    const values: SessionValues = {
      userId: next.userId,
      tenantId: next.tenantId ?? (sameUser ? this.values.tenantId : undefined),
      userName: next.userName,
      userEmail: next.email,
      userRole: next.role,
      userPhone: next.phone ?? (sameUser ? this.values.userPhone : undefined),
      tagLine: next.tagLine ?? (sameUser ? this.values.tagLine : undefined),
      stamp: crypto.randomUUID(),
    }
    const stored = this.inTurn(async () => {
      if (!sameUser && !(await this.forget())) throw new Error('The last sign-in could not be removed from this phone.')
      await this.secrets.write(STAMP, values.stamp!)
      if (next.refreshToken) await this.secrets.write(REFRESH_TOKEN, next.refreshToken)
      await this.secrets.write(TOKEN, next.token)
      // last: with it the sign-in counts, whatever becomes of the preferences
      await this.secrets.write(VALUES, JSON.stringify(values))
      this.mustBe(values)
      this.preferences.write(values)
    })
    this.become(values)
    try {
      await stored
      this.mustBe(values)
    } catch (error) {
      await this.clearSession()
      throw error
    }
    this.windows.post(SESSION_TOPIC, values)
    // a clean-up that is still under way would take the new session for an old one
    await this.cleanUp.markDone(['secure', 'prefs'])
    await this.handOver(next.userId)
  }

  /** The same person under another name, in another role, or with another greeting: nobody empties himself. */
  async changeUser(part: Pick<SessionValues, 'userName' | 'userRole' | 'tagLine'>): Promise<void> {
    const values = { ...this.values, ...part }
    this.values = values
    // The server has it in any case.
    await this.inTurn(async () => {
      if (this.values !== values || !(await this.tokensAreOurs())) return
      await this.secrets.write(VALUES, JSON.stringify(values))
      this.preferences.write(values)
    }).catch(() => {})
  }

  async saveSessionId(id: string): Promise<void> {
    const { generation } = this
    // only signing out needs it, so a failure is no reason to refuse the sign-in
    await this.inTurn(async () => {
      if (generation !== this.generation) return
      this.preferences.sessionId = id
      await this.secrets.write(SESSION_ID, id)
    }).catch(() => {})
  }

  /**
   * false, and nothing is stored, when the session that asked for the new tokens has ended. They count also where the phone
   * has no room for them: the server no longer takes the old ones.
   */
  saveTokens(refreshToken: string | undefined, token: string, generation = this.generation): Promise<boolean> {
    return this.tokens.save(refreshToken, token, generation)
  }

  /** Everybody empties himself at once; whatever can't be deleted now is deleted at the next start. */
  async clearSession(): Promise<void> {
    this.preferences.markSignedOut()
    const forgotten = this.inTurn(() => this.forgetAndUnmark())
    this.become({})
    this.windows.post(SESSION_TOPIC, {})
    await forgotten.catch(() => {})
  }

  /** The server has ended the session of that generation. */
  async expire(generation: number): Promise<void> {
    if (generation !== this.generation) return
    const cleared = this.clearSession()
    callAll(this.expired)
    await cleared
  }

  /** Whoever signs out while a sign-in is being stored, here or in another window, has the last word. */
  private mustBe(values: SessionValues) {
    if (this.values !== values) throw new Error('The sign-in has ended while it was being stored.')
  }

  private become(values: SessionValues) {
    this.values = values
    this.tokens.forget()
    this.newest += 1
    this.seen.reportChanged()
    callAll(this.changed)
  }

  /** Reading, storing and clearing never meet, in no window. */
  private inTurn<T>(step: () => Promise<T>): Promise<T> {
    return this.locks.exclusive(SESSION_TOPIC, step)
  }

  /** A browser may die, or refuse, between two steps of a sign-out or sign-in. */
  private async settle() {
    if (this.generation > 0) return
    const stored = this.preferences.read()
    if (stored.stamp !== this.values.stamp) return this.become(stored)
    if (await this.restore()) return
    const isHalf =
      this.values.userId !== undefined && !((await this.tokensAreOurs()) && (await this.secrets.read(TOKEN)))
    if (!(isHalf || this.preferences.isMarkedSignedOut()) || this.generation > 0) return
    this.preferences.markSignedOut()
    if (isHalf) this.become({})
    await this.forgetAndUnmark()
  }

  /** The browser died before the preferences knew of the last sign-in: they are empty, or still name somebody else. */
  private async restore(): Promise<boolean> {
    const kept = readValues(await this.secrets.read(VALUES))
    if (!kept?.userId || kept.stamp === this.values.stamp) return false
    const isWhole = (await this.secrets.read(STAMP)) === kept.stamp && (await this.secrets.read(TOKEN))
    const sessionId = await this.secrets.read(SESSION_ID)
    if (!isWhole || this.generation > 0 || this.preferences.isMarkedSignedOut()) return false
    this.preferences.removeAll()
    this.preferences.write(kept)
    if (sessionId) this.preferences.sessionId = sessionId
    this.become(kept)
    void this.handOver(kept.userId)
    return true
  }

  private async forgetAndUnmark() {
    if (await this.forget()) this.preferences.unmark()
  }

  private async forget(): Promise<boolean> {
    const deleted = await Promise.allSettled(ALL_SECRETS.map((name) => this.secrets.delete(name)))
    return this.preferences.removeAll() && deleted.every(({ status }) => status === 'fulfilled')
  }

  private readSecret(name: string): Promise<string | undefined> {
    const { generation } = this
    return this.inTurn(async () => {
      const isOurs = await this.tokensAreOurs()
      if (generation !== this.generation) return undefined
      if (isOurs) return this.secrets.read(name)
      // another window has signed somebody in or out, and its message is still on the way
      this.become(this.preferences.read())
      return undefined
    })
  }

  private async tokensAreOurs(): Promise<boolean> {
    return (await this.secrets.read(STAMP)) === this.values.stamp
  }

  private async handOver(userId: string) {
    if (!userId || this.lastUser.get() === userId) return
    if (this.lastUser.get()) await Promise.allSettled([...this.otherUser].map(async (drop) => drop()))
    this.lastUser.set(userId)
  }
}

function callAll(listeners: ReadonlySet<() => void>) {
  for (const listener of [...listeners]) {
    try {
      listener()
    } catch (error) {
      // the others still have to hear it, or they keep showing somebody else's data
      AppLogger.error('A listener to the session has failed', error)
    }
  }
}
