import type { App } from '#core/App.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { Credentials, ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { TokenTaazgi } from '#core/server/TokenTaazgi.ts'
import type { Platform } from '#platform/Platform.ts'

export type LastCall = Pick<ServerRequest, 'method' | 'path' | 'json'>
/** Runs while the user leaves. What it answers is sent in his name, with the next network if there is none now. */
type LastStep = () => LastCall | undefined

/** Somebody who has left, while the server doesn't know. */
interface Left {
  readonly userId: string
  readonly credentials?: Credentials
  readonly refreshToken?: string | undefined
  readonly calls: readonly LastCall[]
}

const PATIENCE_MS = 3000
const LEFT = 'left '

/** Ends the session on this phone, and on the server as soon as that can be reached. */
export class LogoutService extends InApp {
  private readonly server = this.app.get(ServerTransport)
  private readonly tokens = this.app.get(TokenTaazgi)
  private readonly session = this.app.session
  private readonly phone: Platform
  private readonly lastSteps = new Set<LastStep>()
  private readonly telling = new SingleFlight<string, void>()

  constructor(app: App) {
    super(app)
    this.phone = app.platform
    app.platform.connectivity.onChange((kind) => kind !== 'none' && void this.tellRest())
  }

  beforeLeaving(step: LastStep): () => void {
    this.lastSteps.add(step)
    return () => void this.lastSteps.delete(step)
  }

  /** Never rejects. Whatever holds the user's data empties itself first, through `AuthService.onChange`. */
  async logout(): Promise<void> {
    const { session } = this
    const [userId = '', tenantId, sessionId] = [session.getUserId(), session.getTenantId(), session.getSessionId()]
    const token = await session.getToken().catch(() => undefined)
    const refreshToken = await session.getRefreshToken().catch(() => undefined)
    const calls = [...this.lastSteps].map(quietly).filter((call) => call !== undefined)
    // Or the server goes on counting this phone among those that are signed in.
    if (sessionId) calls.push({ method: 'DELETE', path: pathOf(sessionId) })
    await session.clearSession()
    if (!token || calls.length === 0) return
    const name = LEFT + crypto.randomUUID()
    const left: Left = { userId, credentials: { token, tenantId }, refreshToken, calls }
    await this.phone.secrets.write(name, JSON.stringify(left)).catch(() => {})
    await Promise.race([this.tell(name, left), this.phone.clock.wait(PATIENCE_MS)])
  }

  /** Also at each start: the last one may have ended without a network. */
  async tellRest(): Promise<void> {
    const all = await this.phone.secrets.readAll().catch(() => ({}))
    const left = Object.entries(all).filter(([name]) => name.startsWith(LEFT))
    await Promise.all(left.map(([name, json]) => this.tell(name, JSON.parse(json) as Left)))
  }

  /** Until the server has answered, his id and token stay on the phone, sealed. */
  private tell(name: string, left: Left): Promise<void> {
    return this.telling.run(name, async () => {
      if (await this.isHeard(name, left)) await this.phone.secrets.delete(name).catch(() => {})
    })
  }

  private async isHeard(name: string, left: Left): Promise<boolean> {
    // He is back, and the server has taken up the phone's old session again.
    const now = this.session.getSessionId()
    if (now && left.calls.some(({ path }) => path === pathOf(now))) return true
    const status = await this.send(left)
    if (status !== 401) return isClear(status)
    const fresh = left.refreshToken ? await this.tokens.ask(left.refreshToken, left.userId) : 'radd'
    // A refused one has no session any more.
    if (typeof fresh === 'string') return fresh === 'radd'
    const { token, refreshToken = left.refreshToken } = fresh
    const renewed = { ...left, refreshToken, credentials: { ...left.credentials, token } }
    // The server no longer takes the old ones.
    await this.phone.secrets.write(name, JSON.stringify(renewed)).catch(() => {})
    return isClear(await this.send(renewed))
  }

  /** The last one ends the session, and with it the right to the others. Answers how that went; 0 without an answer. */
  private async send({ calls, credentials }: Left): Promise<number> {
    let status = 0
    for (const call of calls) {
      // Without any it would go in the name of whoever is signed in now, and who had the phone before may have left it.
      const reply = await this.server.send({ ...call, credentials: credentials ?? {} })
      status = reply.answered ? reply.status : 0
      if (status === 0 || status === 401) return status
    }
    return status
  }
}

/** Yes, or that there is nothing to end. */
const isClear = (status: number) => status > 0 && status < 500 && status !== 429

const pathOf = (sessionId: string) => apiPath`/api/auth/sessions/${sessionId}`

/** One that fails keeps nobody from leaving. */
function quietly(step: LastStep): LastCall | undefined {
  try {
    return step()
  } catch {
    return undefined
  }
}
