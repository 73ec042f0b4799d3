import type { Platform } from '#platform/Platform.ts'
import type { App } from '../App.ts'
import { AppLogger } from '../logging/AppLogger.ts'
import type { AuthService } from '../session/AuthService.ts'
import { exchange, unanswered } from './exchange.ts'
import { ServerClock } from './ServerClock.ts'
import type { Credentials, ServerReply, ServerRequest, Unanswered } from './ServerRequest.ts'
import { type Address, addressOf, isOpenPath, isSmsPath } from './serverPaths.ts'
import { TokenTaazgi } from './TokenTaazgi.ts'

/** One trip to the server, as those who watch see it. */
interface ObservedCall {
  readonly method: string
  readonly url: string
  readonly headers: Headers
  readonly body: unknown
}
/** Called when a call begins. The function that it returns is called with the reply. */
export type CallObserver = (call: ObservedCall) => ((reply: ServerReply) => void) | undefined

type VersionListener = (minimum: string, latest: string | undefined) => void

const REPEAT_AFTER_MS = [1000, 2000, 4000]

/**
 * Every call to the server. It alone knows tokens, time-outs and repeats, and it never rejects. What was asked under
 * one session is never sent, repeated or answered under another.
 */
export class ServerTransport {
  private readonly phone: Platform
  private readonly session: AuthService
  private readonly tokens: TokenTaazgi
  private readonly clock: ServerClock
  private readonly server: string
  private readonly observers = new Set<CallObserver>()
  private readonly versionListeners = new Set<VersionListener>()

  constructor(app: App) {
    this.phone = app.platform
    this.session = app.session
    this.tokens = app.get(TokenTaazgi)
    this.clock = app.get(ServerClock)
    this.server = new URL(app.platform.defaultServerUrl).href.replace(/\/$/, '')
  }

  /**
   * The number of the present session. Work of several calls passes it to each of them, and so ends with its session.
   */
  get generation(): number {
    return this.session.generation
  }

  observe(observer: CallObserver): () => void {
    this.observers.add(observer)
    return () => void this.observers.delete(observer)
  }

  /** Hears the oldest version that the server still serves, and the latest one. */
  onVersionHeaders(listener: VersionListener): () => void {
    this.versionListeners.add(listener)
    return () => void this.versionListeners.delete(listener)
  }

  async send(request: ServerRequest): Promise<ServerReply> {
    try {
      const address = addressOf(request.path, request.query ?? {}, this.server)
      if (isSmsPath(address.url.pathname)) return unanswered('stopped', false)
      return await this.sendAsOne(request, address)
    } catch (error) {
      AppLogger.error(`${request.method} ${request.path} can't be sent`, error)
      return unanswered('stopped', false)
    }
  }

  private async sendAsOne(request: ServerRequest, address: Address): Promise<ServerReply> {
    const generation = request.generation ?? this.session.generation
    const isBound = request.generation !== undefined || isOfSession(request, address)
    const hasMoved = () => isBound && generation !== this.session.generation
    const repeats = !request.once && (request.method === 'GET' || request.recognised)

    // The last reply after which the request may have reached the server. A later try that never left the phone doesn't
    // change that.
    let lastSeen: ServerReply | undefined
    for (let tries = 0; ; tries++) {
      const reply = hasMoved() ? unanswered('sessionChanged', false) : await this.sendSigned(request, address, hasMoved)
      if (mayHaveArrived(reply)) lastSeen = reply
      if (hasMoved()) return unanswered('sessionChanged', Boolean(lastSeen))
      const wait = REPEAT_AFTER_MS[tries]
      const timedOut = !reply.answered && reply.reason === 'timeout'
      // a phone on a Wi-Fi without internet says that it is online, and its user would wait for all repeats
      const isWorthIt = timedOut && repeats && wait && (await this.phone.connectivity.reachable())
      if (!isWorthIt) return lastSeen ?? reply
      await this.phone.clock.wait(wait)
    }
  }

  private async sendSigned(request: ServerRequest, address: Address, hasMoved: () => boolean): Promise<ServerReply> {
    const { generation } = this.session
    const credentials = await this.credentialsFor(request, address)
    if ('answered' in credentials) return credentials
    if (hasMoved()) return unanswered('sessionChanged', false)
    const reply = await this.trip(request, address, credentials)
    if (!isTokenRefused(reply) || !credentials.token || !isOfSession(request, address) || hasMoved()) return reply

    const outcome = await this.tokens.refresh(credentials.token)
    if (hasMoved()) return reply
    if (outcome === 'atka') return unanswered('offline', false)
    if (outcome === 'taaza') {
      const again = await this.trip(request, address, { ...credentials, token: await this.session.getToken() })
      if (request.may401 || !isTokenRefused(again)) return again
    }
    await this.session.expire(generation)
    return reply
  }

  private async credentialsFor(request: ServerRequest, address: Address): Promise<Credentials | Unanswered> {
    if (!address.isOurs) return {}
    if (request.credentials) return request.credentials
    const { token: needsToken = 'needed', tenant: needsTenant = 'ifKnown' } = request
    const token = needsToken === 'none' ? undefined : await this.session.getToken()
    const tenantId = needsTenant === 'none' ? undefined : this.session.getTenantId()
    if (!token && needsToken === 'needed' && !isOpenPath(address.url.pathname)) return unanswered('signedOut', false)
    if (!tenantId && needsTenant === 'needed') return unanswered('noTenant', false)
    return { token, tenantId }
  }

  private async trip(request: ServerRequest, { url, isOurs }: Address, credentials: Credentials): Promise<ServerReply> {
    const { method, json, form } = request
    const text = request.jsonText ?? (json === undefined ? undefined : JSON.stringify(json))
    const headers = new Headers({ Accept: 'application/json', ...request.headers })
    if (text !== undefined) headers.set('Content-Type', 'application/json')
    if (credentials.token) headers.set('Authorization', `Bearer ${credentials.token}`)
    if (credentials.tenantId) headers.set('X-Tenant-ID', credentials.tenantId)
    const init: RequestInit = {
      method,
      headers,
      body: form ?? text,
      redirect: request.redirect,
      credentials: 'omit',
      // the browser's own cache would show one person's answers to the next
      ...(isOurs && { cache: 'no-store' }),
    }
    const seen = { method, url: url.href, headers, body: form ?? json }
    const ends = [...this.observers].map((observer) => quietly(() => observer(seen)))
    const askedAt = this.phone.clock.now()
    const reply = await exchange(this.phone, url, init, request)
    for (const end of ends) quietly(() => end?.(reply))
    if (reply.answered && isOurs) {
      this.clock.hear(reply.headers, askedAt)
      this.tellVersions(reply.headers)
    }
    return reply
  }

  private tellVersions(headers: Headers) {
    const first = (name: string) => headers.get(name)?.split(',')[0]?.trim() || undefined
    const minimum = first('X-Min-App-Version')
    if (!minimum) return
    for (const listener of this.versionListeners) quietly(() => listener(minimum, first('X-Latest-App-Version')))
  }
}

/** Whoever only watches can't make a call fail. */
function quietly<T>(work: () => T): T | undefined {
  try {
    return work()
  } catch (error) {
    AppLogger.error('Whoever watches the server calls has failed', error)
    return undefined
  }
}

/** A 401 has changed nothing on the server. */
const mayHaveArrived = (reply: ServerReply) => (reply.answered ? reply.status !== 401 : reply.mayHaveArrived)

const isTokenRefused = (reply: ServerReply) => reply.answered && reply.status === 401

const isOfSession = (request: ServerRequest, { url, isOurs }: Address) =>
  isOurs && !request.credentials && request.token !== 'none' && !isOpenPath(url.pathname)
