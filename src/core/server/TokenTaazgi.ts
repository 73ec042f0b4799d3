import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { SingleFlight } from '../async/SingleFlight.ts'
import type { AuthService } from '../session/AuthService.ts'
import type { Tokens } from '../session/SessionTokens.ts'
import { asObject } from './ApiResponse.ts'
import { exchange } from './exchange.ts'

/** taaza: there are new tokens. radd: the server has refused. atka: it failed otherwise, as when the line is lost. */
export type SessionTaazgi = 'taaza' | 'radd' | 'atka'

const SECONDS = 12

/** Gets new tokens: one refresh at a time, whoever asks, in whichever window. */
export class TokenTaazgi {
  private readonly session: AuthService
  private readonly phone: Platform
  private readonly flights = new SingleFlight<number, SessionTaazgi>()

  constructor(app: App) {
    this.session = app.session
    this.phone = app.platform
  }

  /** `failed` is the token that the server no longer takes. */
  refresh(failed?: string): Promise<SessionTaazgi> {
    const { generation } = this.session
    const work = () => this.phone.locks.exclusive('session-refresh', () => this.renew(generation, failed))
    return this.flights.run(generation, work).catch(() => 'atka')
  }

  private async renew(generation: number, failed?: string): Promise<SessionTaazgi> {
    const stored = await this.session.rereadToken()
    if (failed && stored && stored !== failed) return 'taaza'
    const refreshToken = await this.session.getRefreshToken()
    const userId = this.session.getUserId()
    if (generation !== this.session.generation) return 'atka'
    if (!refreshToken || !userId) return 'radd'

    const tokens = await this.ask(refreshToken, userId)
    // a refusal says nothing of whoever has signed in since
    if (generation !== this.session.generation) return 'atka'
    if (typeof tokens === 'string') return tokens
    return (await this.session.saveTokens(tokens.refreshToken, tokens.token, generation)) ? 'taaza' : 'atka'
  }

  /** Nothing is kept of what it answers. */
  async ask(refreshToken: string, userId: string): Promise<Tokens | 'radd' | 'atka'> {
    const body = JSON.stringify({ refresh_token: refreshToken, user_id: userId })
    const headers = { 'Content-Type': 'application/json' }
    const url = new URL(`${this.phone.defaultServerUrl}/api/auth/refresh`)
    const init: RequestInit = { method: 'POST', headers, body, credentials: 'omit', redirect: 'error' }
    const reply = await exchange(this.phone, url, init, { headSeconds: SECONDS, bodySeconds: SECONDS })
    if (!reply.answered) return 'atka'
    if (reply.status === 401 || reply.status === 403) return 'radd'
    const tokens = reply.status === 200 ? asObject(reply.json) : undefined
    if (typeof tokens?.token !== 'string' || !tokens.token) return 'atka'
    const next = typeof tokens.refresh_token === 'string' ? tokens.refresh_token : undefined
    return { token: tokens.token, refreshToken: next }
  }
}
