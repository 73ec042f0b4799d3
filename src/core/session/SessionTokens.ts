import type { Platform } from '#platform/Platform.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import { SESSION_TOPIC, TOKEN } from './sessionValues.ts'

export interface Tokens {
  readonly token: string
  readonly refreshToken: string | undefined
}

interface Shared extends Tokens {
  /** Of their session. */
  readonly stamp: string | undefined
}

/** The session that they open. */
interface Owner {
  readonly generation: () => number
  readonly stamp: () => string | undefined
  /** Reading and storing never meet, in no window. */
  readonly inTurn: <T>(step: () => Promise<T>) => Promise<T>
  /** undefined when the phone's secrets are those of another session. */
  readonly readSecret: (name: string) => Promise<string | undefined>
  readonly areSecretsOurs: () => Promise<boolean>
  readonly onNotStored: () => void
}

export const REFRESH_TOKEN = 'refresh_token'
export const RENEWED = 'tokens'
const UNSTORED = 'unstored_tokens'
const AGAIN_MS = 60_000

/** The tokens of the present session. Whichever window renews them, all use the new ones. */
export class SessionTokens {
  private token: string | undefined
  /**
   * Renewed ones that a full phone couldn't store. They work until the app ends, and in all its windows: one that took the
   * old ones from the disk would have the server end the session for all.
   */
  private unstored: Tokens | undefined
  private readonly phone: Platform
  private readonly owner: Owner

  constructor(phone: Platform, owner: Owner) {
    this.phone = phone
    this.owner = owner
    phone.windows.hear(SESSION_TOPIC, (message) => message === RENEWED && this.forget())
    phone.windows.hear(UNSTORED, (message) => {
      if (message === 'ask') return this.share()
      const { stamp, ...tokens } = message as Shared
      if (tokens.token === this.unstored?.token || !stamp || stamp !== owner.stamp()) return
      this.unstored = tokens
      this.token = undefined
    })
    phone.windows.post(UNSTORED, 'ask')
  }

  async get(): Promise<string | undefined> {
    this.token ??= this.unstored?.token
    if (this.token) return this.token
    const generation = this.owner.generation()
    const token = await this.owner.readSecret(TOKEN)
    // a token of the next session is none for who asked in this one
    if (generation !== this.owner.generation()) return undefined
    this.token = token
    return token
  }

  /** The next to ask reads it from the disk. */
  doubt() {
    this.token = undefined
  }

  getRefreshToken = async (): Promise<string | undefined> =>
    this.unstored?.refreshToken ?? this.owner.readSecret(REFRESH_TOKEN)

  forget() {
    this.token = undefined
    this.unstored = undefined
  }

  /** As `AuthService.saveTokens`. `held`: those that are tried once more. */
  save(refreshToken: string | undefined, token: string, generation: number, held?: Tokens): Promise<boolean> {
    const hasEnded = () => generation !== this.owner.generation()
    return this.owner.inTurn(async () => {
      // Newer ones may have been first in turn: the server takes no others.
      if (held && held !== this.unstored) return false
      if (hasEnded() || !(await this.owner.areSecretsOurs())) return false
      const tokens = { token, refreshToken: refreshToken ?? this.unstored?.refreshToken }
      const isStored = await this.store(tokens)
      // a sign-out that began meanwhile is next in turn, and deletes them again
      if (hasEnded()) return false
      if (isStored) {
        this.forget()
        // The others hear it before their own turn.
        this.phone.windows.post(SESSION_TOPIC, RENEWED)
      } else this.hold(tokens)
      this.token = token
      return true
    })
  }

  private async store({ token, refreshToken }: Tokens): Promise<boolean> {
    const { secrets } = this.phone
    try {
      if (refreshToken) await secrets.write(REFRESH_TOKEN, refreshToken)
      await secrets.write(TOKEN, token)
      return true
    } catch (error) {
      AppLogger.error('Renewed tokens could not be stored', error)
      return false
    }
  }

  /** They are stored as soon as the user has made room. */
  private hold(tokens: Tokens) {
    const isNews = !this.unstored
    const generation = this.owner.generation()
    this.unstored = tokens
    this.share()
    this.phone.clock.after(AGAIN_MS, () => {
      if (this.unstored === tokens) this.save(tokens.refreshToken, tokens.token, generation, tokens).catch(() => {})
    })
    if (isNews) this.owner.onNotStored()
  }

  private share() {
    const { unstored, owner, phone } = this
    if (unstored) phone.windows.post(UNSTORED, { ...unstored, stamp: owner.stamp() } satisfies Shared)
  }
}
